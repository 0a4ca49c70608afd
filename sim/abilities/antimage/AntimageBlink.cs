namespace Kelvo.Sim;

/// <summary>A short teleport that sheds projectiles.</summary>
[Ability("antimage_blink")]
public sealed class AntimageBlink : KitAbility
{
    private const string PreFx = "particles/units/heroes/hero_antimage/antimage_blink_pre.qpcf";
    private const string StartFx = "particles/units/heroes/hero_antimage/antimage_blink_start.qpcf";
    private const string EndFx = "particles/units/heroes/hero_antimage/antimage_blink_end.qpcf";
    private const float AimRadius = 100;

    private int preFx;

    public override bool CanCast => !Owner.IsRooted;
    public override AimShape Aim => new(AimKind.Point, Range, AimRadius);

    /// <summary>Nothing that lengthens casts lengthens the jump.</summary>
    private float Range => CastRangeFor(null);

    public override void OnPhaseStart()
    {
        Fx.Release(ref preFx);
        preFx = ShowDeparture(PreFx);
    }

    public override void OnPhaseInterrupted() => Fx.Release(ref preFx);

    public override void OnSpellStart()
    {
        var course = new Course(Owner.Position, AimDirection);
        float distance = MathF.Max(V("min_blink_range"), MathF.Min(AimedDistance(), Range));

        Fx.Release(ref preFx);
        ShowDeparture(StartFx);
        Fx.Witnessed.Sound("Hero_Antimage.Blink_out", course.Origin);
        Projectiles.Dodge(Owner);
        Owner.Teleport(course.At(distance), duringCast: true);
        Owner.Object.Rotation = course.Rotation;
        Fx.On(EndFx, Owner, rotation: course.Rotation).Bind(1, Owner);
        Owner.PlaySound("Hero_Antimage.Blink_in");

        float empowered = V("empowered_mana_break_duration");
        if (empowered > 0 && Owner.Logic<AntimageManaBreak>() is { Level: > 0 } manaBreak)
            manaBreak.Apply<EmpoweredManaBreak>(Owner, empowered);
    }

    private float AimedDistance()
    {
        if (AimWorld is { } point)
            return KelvoUnits.Flat(point, Owner.Position);
        return AimShape.IsAimed(AimVector) ? Range * AimVector.Flat().Length() : Range;
    }

    private int ShowDeparture(string particle) =>
        Fx.Witnessed.At(particle, Owner.Position, Owner.Object.Rotation).Point(0, Owner.Position).Facing(0, Facing).Bind(1, Owner);
}
