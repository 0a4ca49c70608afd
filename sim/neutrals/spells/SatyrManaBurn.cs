namespace Kelvo.Sim;

/// <summary>Burns mana, more of a wise hero, and deals as much damage.</summary>
[CreepSpell("satyr_soulstealer_mana_burn")]
public sealed class SatyrManaBurn(CreepUnit npc, AbilityDef def) : NeutralAbility(npc, def)
{
    public const string BurnFx = "particles/generic_gameplay/generic_manaburn.qpcf";

    protected override void OnSpellStart()
    {
        if (CursorTarget is not { IsAlive: true, IsMagicImmune: false } target || Absorbed(target))
            return;

        float intellect = target is HeroUnit hero ? MathF.Floor(hero.Int) : 0;
        float burnt = target.BurnMana(V("burn_amount") + intellect * V("int_multiplier"));
        Damage(target, MathF.Floor(burnt), DamageType.Magical);
        Fx.On(BurnFx, target);
        target.PlaySound("n_creep_SatyrSoulstealer.ManaBurn");
    }
}
