namespace Kelvo.Sim;

/// <summary>A meteor, or a fan of three, that falls and rolls on, burning what it rolls over.</summary>
[Ability("invoker_chaos_meteor")]
public sealed class InvokerChaosMeteor : InvokerSpell
{
    /// <summary>How each meteor is turned and shifted to the left of the aim.</summary>
    private static readonly (float Degrees, float Aside)[] Fan = [(0, 0), (-25, -200), (25, 200)];

    public override AimShape Aim => new(AimKind.Point, CastRange, V("area_of_effect"));
    public override string CastActivity => "ACT_KELVO_CAST_CHAOS_METEOR";

    public override void OnSpellStart()
    {
        var point = AimPoint(CastRange);
        var aim = new Course(Owner.Position, Kit.Direction(point - Owner.Position, Facing));
        float distance = MathF.Max(1, KelvoUnits.Flat(Owner.Position, point));
        Owner.PlaySound("Hero_Invoker.ChaosMeteor.Cast");
        int count = Math.Clamp(Whole("meteor_count"), 1, Fan.Length);
        for (int i = 0; i < count; i++)
        {
            var (degrees, aside) = Fan[i];
            var roll = aim.Direction.RotatedY(-degrees);
            var landing = KelvoHeight.Snap(aim.Origin + roll * KelvoUnits.U(MathF.Max(distance, aside)) + aim.Left * KelvoUnits.U(aside));
            Leave(new ChaosMeteorThinker(this, new Course(landing, roll), rumbles: i == count - 1), landing);
        }
    }
}

/// <summary>
/// One meteor, from the sky to the end of its roll. The other side is shown the fall only if it sees where that begins or ends, and the
/// roll as soon as it sees it.
/// </summary>
public sealed class ChaosMeteorThinker(InvokerChaosMeteor meteor, Course course, bool rumbles) : ThinkerLogic
{
    private const string FallFx = "particles/units/heroes/hero_invoker/invoker_chaos_meteor_fly.qpcf";
    private const string RollFx = "particles/units/heroes/hero_invoker/invoker_chaos_meteor.qpcf";
    private const string SizeTalent = "special_bonus_unique_invoker_chaos_meteor_size";
    private const float FallHeight = 1100;
    private const float LandHeight = 90;

    private readonly float landTime = meteor.V("land_time");
    private readonly float radius = meteor.V("area_of_effect");
    private readonly float hitInterval = meteor.V("damage_interval");
    private readonly float damage = meteor.V("main_damage");
    private readonly float burnPerSecond = meteor.V("burn_dps");
    private readonly float burnDuration = meteor.V("burn_duration");
    private readonly float castAt = SimTime.Now;
    private readonly LineSweep roll = new(course, meteor.V("travel_distance"), meteor.V("travel_speed"));
    private WaveSight sight = new(meteor.V("vision_distance"), 0.2f, meteor.V("end_vision_duration"));
    private float? nextHit;
    private int effectForFoes;
    private int sound;

    public override float ThinkInterval => EveryStep;
    public override bool OutlivesAbility => true;

    public override void OnCreated()
    {
        var sky = KelvoUnits.Above(meteor.Owner.Position, FallHeight);
        Effect = ShowFall(sky, Team);
        if (KelvoVision.VisibleAt(sky, Team.Other()) || KelvoVision.VisibleAt(Position, Team.Other()))
            effectForFoes = ShowFall(sky, Team.Other());
        if (rumbles)
            sound = Fx.Witnessed.Sound("Hero_Invoker.ChaosMeteor.Loop", Position);
    }

    public override void OnThink()
    {
        if (SimTime.Now < castAt + landTime)
            return;
        if (nextHit is null)
            Land();
        else
            roll.Advance();
        Position = KelvoHeight.Snap(roll.Head);
        sight.Follow(Position, Team);
        if (effectForFoes == 0 && KelvoVision.VisibleAt(Position, Team.Other()))
            effectForFoes = ShowRoll(Team.Other());
        if (SimTime.Now >= nextHit)
        {
            nextHit += hitInterval;
            Scorch();
        }
        if (roll.Done)
        {
            SimFx.Sound("Hero_Invoker.ChaosMeteor.Destroy", Position);
            sight.Linger(Position, Team);
            Destroy();
        }
    }

    public override void OnDestroy()
    {
        SimFx.Release(effectForFoes);
        SimFx.StopSound(sound);
    }

    private Fx ShowFall(Vector3 sky, Team audience) => Fx.At(FallFx, sky, Maths.LookRotation(Position - sky), audience)
        .Point(1, KelvoUnits.Above(Position, LandHeight)).Value(2, landTime).Value(3, radius)
        .Value(4, meteor.Owner.HasTalent(SizeTalent) ? 1 : 0);

    private Fx ShowRoll(Team audience) =>
        Fx.At(RollFx, Position, course.Rotation, audience).Value(1, SimFx.SourceDir(course.Direction) * roll.Speed).Value(2, radius);

    private void Land()
    {
        nextHit = SimTime.Now;
        Fx.Release(ref Effect);
        Fx.Release(ref effectForFoes);
        Fx.Witnessed.Sound("Hero_Invoker.ChaosMeteor.Impact", Position);
        Effect = ShowRoll(Team);
    }

    private void Scorch()
    {
        using var foes = Foes(Position, radius);
        foreach (var foe in foes)
        {
            if (foe.Invulnerable || foe.Lifted)
                continue;
            Damage(foe, damage, DamageType.Magical);
            foe.PlaySound("Hero_Invoker.ChaosMeteor.Damage");
            Apply<ChaosMeteorBurn>(foe, burnDuration + ChaosMeteorBurn.LastTickMargin)?.Dps = burnPerSecond;
        }
    }
}

/// <summary>The burn that a meteor leaves.</summary>
public sealed class ChaosMeteorBurn : KitDebuff
{
    public const float LastTickMargin = 0.01f;

    public float Dps;

    public override string EffectName => "particles/units/heroes/hero_invoker/invoker_chaos_meteor_burn_debuff.qpcf";
    public override string StatusEffect => "particles/status_fx/status_effect_burn.qpcf";
    public override int StatusEffectPriority => 30;
    public override float ThinkInterval => 1;

    public override void OnThink() => Damage(Parent, Dps, DamageType.Magical);
}
