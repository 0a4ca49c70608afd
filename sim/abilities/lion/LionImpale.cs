namespace Kelvo.Sim;

/// <summary>A line of spikes, or three, that toss enemies into the air; they take the damage as they land.</summary>
[Ability("lion_impale")]
public sealed class LionImpale : KitAbility
{
    private const string StaffFx = "particles/units/heroes/hero_lion/lion_spell_impale_staff.qpcf";
    private const string GroundFx = "particles/units/heroes/hero_lion/lion_spell_impale_ground.qpcf";
    private const float ConeAngle = 15;

    /// <summary>The range for which the ground effect is drawn at its natural size.</summary>
    private const float GroundFxRange = 650;

    public override AimShape Aim => new(AimKind.Direction, Length, V("width"));
    public override float TapRange => CastRange;

    private float Length => CastRange + V("length_buffer");

    public override void OnSpellStart()
    {
        var direction = AimDirection;
        Fx.From(StaffFx, Owner, Attachments.Attack1);
        HashSet<Unit> struck = [];
        Line(direction, struck);
        if (V("cone_shaped") > 0)
        {
            Line(direction.RotatedY(-ConeAngle), struck);
            Line(direction.RotatedY(ConeAngle), struck);
        }
        Owner.PlaySound("Hero_Lion.Impale");
        Fx.Witnessed.Sound("Hero_Lion.Impale.Projectile", Owner.Position + direction * KelvoUnits.U(Length / 2));
    }

    public void Wound(Unit unit) => Damage(unit, (int)V("damage"), DamageType.Magical);

    private void Line(Vector3 direction, HashSet<Unit> struck)
    {
        var course = new Course(Owner.Position, direction);
        float scale = CastRange / GroundFxRange;
        Fx.At(GroundFx, course.Origin).Point(0, course.Origin).Point(1, course.At(Length))
            .Value(2, 1 / MathF.Max(0.01f, scale), scale, Length / Math.Max(1, (int)V("speed")));
        Leave(new EarthSpikeWave(this, course, Length, struck), course.Origin);
    }
}

/// <summary>One line of spikes with a round tip.</summary>
public sealed class EarthSpikeWave(LionImpale impale, Course course, float length, HashSet<Unit> struck)
    : Wave(course, length, impale.V("speed"), struck)
{
    private const string HitFx = "particles/units/heroes/hero_lion/lion_spell_impale_hit_spikes.qpcf";
    private const float ReachBehind = 50;

    protected override string Particle => "particles/units/heroes/hero_lion/lion_spell_impale.qpcf";
    protected override float MaxHalfWidth { get; } = impale.V("width");

    protected override bool Touches(Unit unit, float from, float to)
    {
        float along = Course.Along(unit.Position);
        float across = Course.Across(unit.Position);
        float reach = MaxHalfWidth + unit.HullRadius;
        return along >= -ReachBehind && across <= reach && along <= to + MathF.Sqrt(reach * reach - across * across);
    }

    protected override void Hit(Unit unit)
    {
        Fx.At(HitFx, unit.Position).Bind(2, unit, Attachments.HitLocation);
        unit.PlaySound("Hero_Lion.ImpaleHitTarget");
        if (unit.IsDebuffImmune)
            impale.Wound(unit);
        else
            Apply<EarthSpikeStun>(unit, V("duration"));
    }
}

/// <summary>The toss, the landing and the stun.</summary>
public sealed class EarthSpikeStun : KitDebuff
{
    private const float AirTime = 0.52f;

    private float? landAt;

    public override string EffectName => StunModifier.StunnedFx;
    public override bool EffectOverhead => true;
    public override float ThinkInterval => SimTime.Dt;
    public override bool Stunned => true;
    public override bool KeepsActivity => landAt.HasValue;

    public override void OnCreated()
    {
        Parent.Orders.InterruptCast();
        OnRefresh();
    }

    public override void OnRefresh()
    {
        landAt = SimTime.Now + AirTime;
        Parent.PlayActivity(Activities.Flail);
    }

    public override void OnThink()
    {
        if (landAt is null || SimTime.Now < landAt)
            return;
        landAt = null;
        Parent.PlayActivity(Activities.Disabled);
        Logic<LionImpale>().Wound(Parent);
        Parent.PlaySound("Hero_Lion.ImpaleTargetLand");
    }
}
