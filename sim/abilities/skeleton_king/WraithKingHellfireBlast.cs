namespace Kelvo.Sim;

/// <summary>A fireball that stuns and then burns. The hero's skeletons turn on its target.</summary>
[Ability("skeleton_king_hellfire_blast")]
public sealed class WraithKingHellfireBlast : UnitTargetAbility
{
    private const string BlastFx = "particles/units/heroes/hero_skeletonking/skeletonking_hellfireblast.qpcf";
    private const string WarmupFx = "particles/units/heroes/hero_skeletonking/skeletonking_hellfireblast_warmup.qpcf";
    private const float FocusRadius = 2000;

    private int warmup;

    public override void OnPhaseStart() => warmup = Fx.On(WarmupFx, Owner, Attachments.Attack2);

    public override void OnPhaseInterrupted() => Fx.Release(ref warmup);

    public void Blast(Unit target)
    {
        var (victim, source) = Reflect(target);
        float damage = V("damage");
        float stun = V("blast_stun_duration");
        float burn = V("blast_dot_duration");
        Kit.Throw(source, victim, V("blast_speed"), BlastFx, Impact);

        void Impact()
        {
            victim.PlaySound("Hero_SkeletonKing.Hellfire_BlastImpact");
            Damage(victim, damage, DamageType.Magical, source);
            Stun(victim, stun, source);
            Apply<HellfireBurn>(victim, stun + burn, source)?.NextTick = SimTime.Now + stun;
        }
    }

    protected override void CastOn(Unit target)
    {
        Fx.Release(ref warmup);
        Owner.PlaySound("Hero_SkeletonKing.Hellfire_Blast");
        if (Owner.IsEnemy(target))
            SkeletonUnit.FocusAll(Owner, target, FocusRadius);
        Blast(target);
    }
}

/// <summary>Slows throughout, and burns once a second from the end of the stun.</summary>
public sealed class HellfireBurn : KitDebuff
{
    private const float Tolerance = 0.001f;

    public float NextTick = float.PositiveInfinity;

    public override string EffectName => "particles/units/heroes/hero_skeletonking/skeletonking_hellfireblast_debuff.qpcf";
    public override float ThinkInterval => SimTime.Dt;
    public override float MoveSpeedPct => V("blast_slow");

    public override void OnThink()
    {
        if (SimTime.Now + Tolerance < NextTick || Remaining <= Tolerance)
            return;
        NextTick += 1;
        Damage(Parent, V("blast_dot_damage"), DamageType.Magical);
    }
}
