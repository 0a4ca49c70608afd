namespace Kelvo.Sim;

/// <summary>Each ready ability makes spells cheaper, and each one on cooldown makes them stronger.</summary>
[PassiveItem("item_harmonizer")]
public sealed class HarmonizerPassive : ItemPassive
{
    private int ready;
    private int cooling;

    public override float ManaCostStackingPct => V("manacost_reduction") * ready;
    public override float SpellAmpPct => V("spell_amp") * cooling;
    public override float ThinkInterval => 0.25f;

    public override void OnCreated() => OnThink();

    public override void OnThink()
    {
        ready = 0;
        cooling = 0;
        if (Parent is not HeroUnit hero)
            return;

        foreach (var slot in hero.Abilities)
        {
            if (slot is not { Level: > 0, Visible: true, CooldownTotal: > 0 })
                continue;

            if (slot.CooldownLeft > 0)
                cooling++;
            else
                ready++;
        }
    }
}
