namespace Kelvo.Sim;

/// <summary>Some attacks deal extra damage, slow and push back, the more so the nearer the target.</summary>
[Ability("sniper_headshot")]
public sealed class SniperHeadshot : KitAbility
{
    private const float PushTime = 0.1f;
    private const float PushShareAtFullRange = 0.1f;

    private readonly Prd prd = new();

    protected override void Subscribe() => ListenDamaged(OnAnyDamaged);

    private void OnAnyDamaged(Unit target, DamageInfo d, float amount)
    {
        if (d.Attacker != Owner || !d.IsAttack || d.Ability is not null || !target.IsAlive)
            return;
        if (!Kit.IsCreature(target) || !Owner.IsEnemy(target))
            return;
        float chance = Owner.Find<TakeAimBuff>()?.HeadshotChance ?? V("proc_chance");
        if (chance < 100 && !prd.Roll(chance))
            return;

        Damage(target, V("damage"), DamageType.Physical);
        Apply<HeadshotSlow>(target, V("slow_duration"));
        float remoteness = Maths.Clamp01(Owner.DistanceTo(target) / MathF.Max(1, Owner.AttackRange));
        float distance = V("knockback_distance") * Maths.Lerp(1, PushShareAtFullRange, remoteness);
        if (distance > 0)
            Apply(target, new KnockbackModifier { Dir = target.Position - Owner.Position, Distance = distance, Disable = false }, PushTime);
    }
}

/// <summary>The daze after a headshot.</summary>
public sealed class HeadshotSlow : KitDebuff
{
    public override string EffectName => "particles/units/heroes/hero_sniper/sniper_headshot_slow.qpcf";
    public override float MoveSpeedPct => V("slow");
    public override float AttackSpeed => V("slow");
}
