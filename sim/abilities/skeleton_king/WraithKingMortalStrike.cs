namespace Kelvo.Sim;

/// <summary>A sure critical strike on a cooldown. With the shard, critical strikes curse.</summary>
[Ability("skeleton_king_mortal_strike")]
public sealed class WraithKingMortalStrike : KitAbility
{
    public void Spend() => Slot.StartCooldown(Slot.CooldownTotal);

    protected override void Subscribe() => ListenDamaged(OnAnyDamaged);

    protected override void KeepPassives() => Keep<MortalStrikeCrit>();

    private void OnAnyDamaged(Unit target, DamageInfo d, float amount)
    {
        if (!d.Crit || !d.IsAttack || d.Attacker != Owner || amount <= 0)
            return;
        target.PlaySound("Hero_SkeletonKing.CriticalStrike");
        if (Owner.HasShard && V("curse_damage_pct") is > 0 and var pct && target is not BuildingUnit)
            Apply(target, new WraithKingCurse { Pending = amount * pct / 100 }, V("curse_delay"));
    }
}

/// <summary>Offers the critical strike; the cooldown starts only when it lands, also when that happens in a break.</summary>
public sealed class MortalStrikeCrit : KitModifier
{
    private readonly List<int> pending = [];

    public override bool IsHidden => true;
    public override bool PersistsThroughDeath => true;

    private WraithKingMortalStrike Strike => Logic<WraithKingMortalStrike>();

    public override float CritPct(AttackRecord r)
    {
        if (!Applies(r.Target))
            return 0;
        pending.Add(r.Id);
        return V("crit_mult");
    }

    // Asked by blows without a record, which land at once.
    public override float CritPct(Unit target)
    {
        if (!Applies(target))
            return 0;
        Strike.Spend();
        return V("crit_mult");
    }

    public override void OnAttackLanded(AttackRecord r, float damage)
    {
        if (pending.Remove(r.Id))
            Strike.Spend();
    }

    public override void OnAttackRecordDestroy(AttackRecord r) => pending.Remove(r.Id);

    private bool Applies(Unit target) =>
        target is not BuildingUnit && Parent.IsEnemy(target) && Strike.Slot is { IsBroken: false, CooldownLeft: <= 0 };
}

/// <summary>Repeats a share of a critical strike when it runs out.</summary>
public sealed class WraithKingCurse : KitDebuff
{
    private const string HeroFx = "particles/units/heroes/hero_skeletonking/wraith_king_curse_debuff.qpcf";
    private const string CreepFx = "particles/units/heroes/hero_skeletonking/wraith_king_curse_debuff_creeps.qpcf";

    public float Pending;

    public override string EffectName => "particles/units/heroes/hero_skeletonking/wraith_king_curse_overhead.qpcf";
    public override bool EffectOverhead => true;
    public override bool AllowMultiple => true;

    public override void OnCreated() => Effect = Fx.From(Parent.LooksLikeHero ? HeroFx : CreepFx, Parent);

    public override void OnDestroy()
    {
        if (!Expired || !Parent.IsAlive || !Exists(Caster))
            return;
        SimFx.Sound("Hero_SkeletonKing.Cursed.Target", Parent.Position);
        float dealt = Damage(Parent, Pending, DamageType.Pure);
        (Caster as HeroUnit)?.Logic<WraithKingVampiricSpirit>()?.Lifesteal(Caster, Parent, dealt);
    }
}
