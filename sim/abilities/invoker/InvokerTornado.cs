namespace Kelvo.Sim;

/// <summary>A whirlwind that lifts the enemies on its way; they take the damage as they land.</summary>
[Ability("invoker_tornado")]
public sealed class InvokerTornado : InvokerSpell
{
    public override AimShape Aim => new(AimKind.Direction, V("travel_distance"), V("area_of_effect"));
    public override float TapRange => CastRange;
    public override string CastActivity => "ACT_KELVO_CAST_TORNADO";

    public static bool IsLifted(Unit? unit) => Exists(unit) && unit.Lifted;

    public override void OnSpellStart()
    {
        Owner.PlaySound("Hero_Invoker.Tornado.Cast");
        Leave(new InvokerTornadoProjectile(this, new Course(Owner.Position, AimDirection)), Owner.Position);
    }
}

/// <summary>The travelling whirlwind. With the scepter it leaves twisters behind at even distances.</summary>
public sealed class InvokerTornadoProjectile(InvokerTornado tornado, Course course)
    : Wave(course, tornado.V("travel_distance"), tornado.V("travel_speed"), [])
{
    private const float TwisterTolerance = 0.01f;

    private readonly float lift = MathF.Max(0, tornado.V("lift_duration"));
    private readonly float landDamage = tornado.V("base_damage") + tornado.V("wex_damage") + tornado.V("quas_damage");
    private readonly float twisterSpacing = tornado.V("twister_damage") > 0 ? tornado.V("twister_distance_interval") : 0;
    private float twistersEnd;
    private int twisters;
    private int sound;

    protected override string Particle => "particles/units/heroes/hero_invoker/invoker_tornado.qpcf";
    protected override float MaxHalfWidth { get; } = tornado.V("area_of_effect");

    public override void OnCreated()
    {
        base.OnCreated();
        new Fx(Effect).Value(2, MaxHalfWidth);
        Sight = new WaveSight(V("vision_distance"), 0.15f, V("end_vision_duration"));
        twistersEnd = SimTime.Now + Length / Speed + V("twister_duration");
        sound = SimFx.Sound("Hero_Invoker.Tornado", Position);
    }

    public override void OnDestroy() => SimFx.StopSound(sound);

    protected override bool Affects(Unit unit) => !unit.IsDebuffImmune && !unit.Invulnerable;

    protected override void Hit(Unit unit) => Apply(unit, new InvokerTornadoLift(landDamage), lift);

    protected override void OnAdvanced()
    {
        while (twisterSpacing > 0 && (twisters + 1) * twisterSpacing <= Travelled + TwisterTolerance && SimTime.Now < twistersEnd)
        {
            twisters++;
            Leave(new InvokerTwister(tornado), KelvoHeight.Snap(Course.At(twisters * twisterSpacing)), twistersEnd - SimTime.Now);
        }
    }
}

/// <summary>A small standing whirlwind that chafes enemies; creeps take half.</summary>
public sealed class InvokerTwister(InvokerTornado tornado) : ThinkerLogic
{
    private const string TwisterFx = "particles/units/heroes/hero_invoker/invoker_twister.qpcf";
    private const string Npc = "npc_kelvo_invoker_tornado_twister";

    private readonly float radius = tornado.V("twister_radius");
    private readonly float damagePerSecond = tornado.V("twister_damage");

    public override float ThinkInterval { get; } = MathF.Max(SimTime.Dt, tornado.V("twister_tick_rate"));

    public override void OnCreated()
    {
        Effect = Fx.At(TwisterFx, Position);
        if (GameData.Unit(Npc) is { } def)
            KelvoVision.Reveal(Position, KelvoVision.IsDay ? def.DayVision : def.NightVision, Remaining, Team);
    }

    public override void OnThink()
    {
        using var foes = Foes(Position, radius);
        foreach (var foe in foes)
            Damage(foe, damagePerSecond * ThinkInterval * (foe.LooksLikeHero ? 1 : 0.5f), DamageType.Magical);
    }
}

/// <summary>Holds a unit in the air, out of all harm, and hurts it when it comes down, however that happens.</summary>
public sealed class InvokerTornadoLift(float landDamage) : KitDebuff
{
    public override string EffectName => "particles/units/heroes/hero_invoker/invoker_tornado_child.qpcf";
    public override bool StrongDispelOnly => false;
    public override bool Stunned => true;
    public override bool Invulnerable => true;
    public override bool Lifted => true;
    public override string ActivityModifier => Parent.IsEnemy(Caster) ? "cyclone_enemy" : "cyclone_friendly";

    public override void OnCreated()
    {
        Parent.Orders.InterruptCast();
        Parent.PlayActivity(Activities.Flail);
        LoopSound("Hero_Invoker.Tornado.Target");
    }

    public override void OnDestroy()
    {
        if (!Parent.IsAlive || !Exists(Caster))
            return;
        SimFx.Sound("Hero_Invoker.Tornado.LandDamage", Parent.Position);
        Damage(Parent, landDamage, DamageType.Magical);
    }
}
