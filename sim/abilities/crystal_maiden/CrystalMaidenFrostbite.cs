namespace Kelvo.Sim;

/// <summary>Encases an enemy in ice: it can neither move nor attack, and takes damage.</summary>
[Ability("crystal_maiden_frostbite")]
public sealed class CrystalMaidenFrostbite : UnitTargetAbility
{
    private const string CastFx = "particles/units/heroes/hero_crystalmaiden/maiden_frostbite.qpcf";

    public override bool TargetFilter(Unit target) => !target.IsDebuffImmune;

    public void Freeze(Unit victim, Unit source)
    {
        if (Level > 0 && !victim.IsDebuffImmune && Kit.IsCreature(victim))
            Apply<FrostbiteDebuff>(victim, V("duration"), source);
    }

    protected override void CastOn(Unit target)
    {
        var (victim, source) = Reflect(target);
        Fx.On(CastFx, source).Bind(1, victim);
        Freeze(victim, source);
    }
}

/// <summary>The ice; ordinary creeps suffer more.</summary>
public sealed class FrostbiteDebuff : FrostDebuff
{
    private const string IceSound = "hero_Crystal.frostbite";

    public override string EffectName => "particles/units/heroes/hero_crystalmaiden/maiden_frostbite_buff.qpcf";
    public override float ThinkInterval => IntervalOf("tick_interval");
    public override bool Disarmed => true;
    public override bool Rooted => true;

    private bool OnOrdinaryCreep =>
        !Parent.LooksLikeHero && Parent is not (RoshanUnit or TormentorUnit) && !UnitFilter.IsAncient(Parent);

    public override void OnCreated()
    {
        LoopSound(IceSound);
        Parent.Orders.BreakChannel();
    }

    public override void OnRefresh() => LoopSound(IceSound);

    public override void OnThink() =>
        Damage(Parent, V("damage_per_second") * V("tick_interval") * (OnOrdinaryCreep ? V("creep_multiplier") : 1), DamageType.Magical);
}
