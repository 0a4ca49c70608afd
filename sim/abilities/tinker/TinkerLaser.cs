namespace Kelvo.Sim;

/// <summary>A ray that burns and blinds at once. With the scepter it reaches further and shrinks its victim.</summary>
[Ability("tinker_laser")]
public sealed class TinkerLaser : UnitTargetAbility, IExtraReach
{
    private const string RayFx = "particles/units/heroes/hero_tinker/tinker_laser.qpcf";
    private const string ScepterRayFx = "particles/units/heroes/hero_tinker/tinker_laser_aghs.qpcf";
    private const string SecondaryFx = "particles/units/heroes/hero_tinker/tinker_laser_secondary.qpcf";
    private const float VisualSpeed = 900;

    public float ExtraReach => V("scepter_bonus_cast_range");

    public override bool TargetFilter(Unit target) => !target.IsDebuffImmune;

    protected override void CastOn(Unit target)
    {
        Apply<TinkerLaserBlind>(target, V("duration"));
        Damage(target, V("laser_damage"), DamageType.Pure);
        if (V("radius_explosion") is > 0 and var radius)
            Splash(target, radius);
        target.PlaySound("Hero_Tinker.LaserImpact");
        Kit.Throw(Owner, target, VisualSpeed, Owner.HasScepter ? ScepterRayFx : RayFx, null, ProjectileAttach.Attack2);
        Owner.PlaySound("Hero_Tinker.Laser");
    }

    protected override void KeepPassives() => Keep<ExtraReachPassive>();

    private void Splash(Unit target, float radius)
    {
        using var foes = Kit.FindableFoes(Owner, target.Position, radius);
        foreach (var foe in foes)
        {
            if (foe == target || !Kit.Seen(foe, Owner))
                continue;
            Damage(foe, V("laser_damage") * V("splash_pct") / 100, DamageType.Pure);
            Apply<TinkerLaserBlind>(foe, V("duration"));
            Fx.Between(SecondaryFx, target, foe).Bind(9, foe, Attachments.HitLocation);
        }
    }
}

/// <summary>The blindness, and the scepter's cut into the maximum health.</summary>
public sealed class TinkerLaserBlind : KitDebuff
{
    private const float ShrinkPct = 15;

    private float healthCut;
    private bool scepter;

    public override float MissPct => V("miss_rate");
    public override float BonusHealth => -healthCut;
    public override bool ExtraPool => true;
    public override float ModelScalePct => scepter ? -ShrinkPct : 0;

    public override void OnCreated()
    {
        scepter = Caster is HeroUnit { HasScepter: true };
        if (!scepter || (Parent.IsDebuffImmune && V("scepter_reduction_pierces_debuff_immunity") <= 0))
            return;
        healthCut = Parent.MaxHealth * V("scepter_reduction_pct") / 100;
        Parent.SetHealthNonLethal(Parent.Health);
    }
}
