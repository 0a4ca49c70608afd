namespace Kelvo.Sim;

/// <summary>Attacks slow enemies that are low on mana, the more the emptier they are.</summary>
[Ability("antimage_persectur")]
public sealed class AntimagePersecutor : ManaHunterPassive
{
    private const string DrainedFx = "particles/units/heroes/hero_antimage/antimage_manabreak_slow.qpcf";

    protected override void OnAttack(Unit attacker, Unit target)
    {
        float manaPct = target.Mana / target.MaxMana * 100;
        float threshold = V("mana_threshold");
        if (manaPct >= threshold)
            return;
        bool fresh = target.Find<PersecutorSlow>(Owner) is null;
        if (Apply<PersecutorSlow>(target, V("slow_duration")) is not { } slow)
            return;
        slow.Pct = Maths.Lerp(V("move_slow_max"), V("move_slow_min"), manaPct / MathF.Max(1, threshold));
        if (fresh && (int)slow.Pct == (int)V("move_slow_max"))
            Fx.From(DrainedFx, target, null).Bind(1, target, Attachments.HitLocation);
    }
}

/// <summary>The slow.</summary>
public sealed class PersecutorSlow : SlowModifier
{
    public override string Icon => "antimage_persectur";
}
