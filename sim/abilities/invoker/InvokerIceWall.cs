namespace Kelvo.Sim;

/// <summary>A wall of ice across the hero's way that slows and hurts. With the shard it is a glacier, placed and turned at will.</summary>
[Ability("invoker_ice_wall")]
public sealed class InvokerIceWall : InvokerSpell
{
    public float HalfLength => V("wall_total_length") / 2;
    public float TickInterval => V("tick_interval");
    public float TickDamage => V("damage_per_second") * TickInterval;
    public override AimShape Aim => GlacierRange > 0 ? new AimShape(AimKind.Vector, GlacierRange, HalfLength) : default;
    public override string CastActivity => "ACT_KELVO_CAST_ICE_WALL";

    private float GlacierRange => V("vector_cast_range");

    public override void OnSpellStart()
    {
        if (GlacierRange > 0)
        {
            var center = AimPoint(GlacierRange);
            var across = -new Course(center, Kit.Direction(center - Owner.Position, Facing)).Left;
            Fx.Witnessed.Sound("Hero_Invoker.Glacier.Cast", center);
            Leave(new InvokerGlacier(this, new Course(center, Kit.Direction(AimVectorDir, across))), center);
        }
        else
        {
            var center = InFront(V("wall_place_distance"));
            Owner.PlaySound("Hero_Invoker.IceWall.Cast");
            Leave(new InvokerQuasIceWallArea(this, new Course(center, -new Course(center, Facing).Left)), center);
        }
    }
}

/// <summary>The wall: a rectangle around the origin of its axis, which chills the enemies whose middle stands in it.</summary>
public class InvokerQuasIceWallArea(InvokerIceWall wall, Course axis) : ThinkerLogic
{
    private const string WallFx = "particles/units/heroes/hero_invoker/invoker_ice_wall.qpcf";
    private const string SpikesFx = "particles/units/heroes/hero_invoker/invoker_ice_wall_b.qpcf";

    private readonly float slowDuration = wall.V("slow_duration");
    private readonly List<AreaEffect> effects = [];

    public override float ThinkInterval => EveryStep;
    public override bool OutlivesAbility => true;

    protected float HalfLength { get; } = wall.HalfLength;
    protected float HalfWidth { get; } = wall.V("wall_width");
    protected float Lifetime { get; } = wall.V("duration");
    protected float FormAt { get; init; } = SimTime.Now;

    public override void OnCreated()
    {
        Show(WallFx, effect => effect.Point(0, End(-1)).Point(1, End(1)));
        Show(SpikesFx, effect => effect.Point(0, End(-1)).Point(1, End(1)));
    }

    public override void OnThink()
    {
        foreach (var effect in effects)
            effect.Show();
        if (SimTime.Now >= FormAt + Lifetime)
            Destroy();
        else if (SimTime.Now >= FormAt)
            Stand();
    }

    public override void OnDestroy() => ReleaseEffects();

    protected void Show(string particle, Func<Fx, Fx> setUp)
    {
        effects.Add(new AreaEffect(Team, End(-1), End(1), side => setUp(Fx.At(particle, Position, axis.Rotation, side))));
        effects[^1].Show();
    }

    protected void ReleaseEffects()
    {
        effects.ForEach(static effect => effect.Release());
        effects.Clear();
    }

    /// <summary>One step of the formed wall.</summary>
    protected virtual void Stand() => Chill(HalfLength).Dispose();

    /// <summary>Chills those who stand in the wall, and gives them in a rented list.</summary>
    protected RentedList<Unit> Chill(float halfLength)
    {
        var inside = RentedList<Unit>.Rent();
        using var near = Foes(Position, halfLength + HalfWidth);
        foreach (var foe in near)
        {
            if (foe.Invulnerable || MathF.Abs(axis.Along(foe.Position)) > halfLength || axis.Across(foe.Position) > HalfWidth)
                continue;
            inside.Add(foe);
            if (foe.Find<InvokerIceWallSlow>(Caster) is { } slow)
                slow.Refresh(slowDuration);
            else if (!foe.IsDebuffImmune)
                Apply<InvokerIceWallSlow>(foe, slowDuration);
        }
        return inside;
    }

    private Vector3 End(int sign) => KelvoHeight.Snap(axis.At(sign * HalfLength));
}

/// <summary>A wall that is announced, grows from its middle, and roots a hero once for each long enough stay in it.</summary>
public sealed class InvokerGlacier : InvokerQuasIceWallArea
{
    private const string MarkerFx = "particles/units/heroes/hero_invoker/invoker_glacierwall_marker.qpcf";
    private const string GlacierFx = "particles/units/heroes/hero_invoker/invoker_glacierwall.qpcf";
    private const string RootFx = "particles/units/heroes/hero_invoker/invoker_ice_wall_hero_shatter.qpcf";

    private readonly float growth;
    private readonly float rootDelay;
    private readonly float rootDuration;
    private readonly float rootDamage;

    /// <summary>When each hero inside is due to be rooted; never again once it has been.</summary>
    private readonly Dictionary<Unit, float> rootAt = [];

    private bool formed;

    public InvokerGlacier(InvokerIceWall wall, Course axis)
        : base(wall, axis)
    {
        FormAt += wall.V("glacier_formation_delay");
        growth = wall.V("glacier_formation_speed");
        rootDelay = wall.V("root_delay");
        rootDuration = wall.V("root_duration");
        rootDamage = wall.V("root_damage");
    }

    public override void OnCreated() => Show(MarkerFx, effect => effect.Value(1, HalfLength, 2 * HalfWidth, FormAt - SimTime.Now));

    protected override void Stand()
    {
        if (!formed)
            Form();
        using var inside = Chill(MathF.Min(HalfLength, growth * (SimTime.Now - FormAt)));
        Area.ForgetLeavers(rootAt, inside);
        foreach (var unit in inside)
        {
            if (rootDelay > 0 && unit.LooksLikeHero && !rootAt.TryAdd(unit, SimTime.Now + rootDelay) && SimTime.Now >= rootAt[unit])
                Root(unit);
        }
    }

    private void Form()
    {
        formed = true;
        ReleaseEffects();
        Show(GlacierFx, effect => effect.Value(1, HalfLength, 2 * HalfWidth, Lifetime).Value(2, growth));
        Fx.Witnessed.Sound("Hero_Invoker.Glacier.Spawn", Position);
    }

    private void Root(Unit unit)
    {
        if (unit.IsDebuffImmune || Apply<InvokerIceFloeRoot>(unit, rootDuration) is null)
            return;
        rootAt[unit] = float.PositiveInfinity;
        Fx.On(RootFx, unit);
        unit.PlaySound("Hero_Invoker.Glacier.Root");
        Damage(unit, rootDamage, DamageType.Magical);
    }
}

/// <summary>Deals the ice wall's damage, at once and then on its interval, while the bearer is inside the cold.</summary>
public abstract class InvokerIceWallDamage : KitDebuff
{
    private const float ShortestTick = 0.05f;

    public override string EffectName => "particles/units/heroes/hero_invoker/invoker_ice_wall_debuff.qpcf";
    public override float ThinkInterval => MathF.Max(ShortestTick, IceWall?.TickInterval ?? 0);

    public abstract bool Inside { get; }

    protected InvokerIceWall? IceWall => Ability?.Owner?.Logic<InvokerIceWall>();

    public override void OnCreated() => OnThink();

    public override void OnThink()
    {
        if (Inside && IceWall is { } wall)
            Damage(Parent, wall.TickDamage, DamageType.Magical);
    }
}

/// <summary>Refreshed on every step inside a wall. The slow lingers afterwards, the damage does not.</summary>
public sealed class InvokerIceWallSlow : InvokerIceWallDamage
{
    private const float Slack = 0.05f;

    private float lastInside;

    public override string StatusEffect => FrostDebuff.Frost;
    public override int StatusEffectPriority => FrostDebuff.FrostPriority;
    public override float MoveSpeedPct => V("slow");
    public override bool Inside => SimTime.Now <= lastInside + Slack;

    public override void OnCreated()
    {
        lastInside = SimTime.Now;
        Parent.PlaySound("Hero_Invoker.IceWall.Slow");
        base.OnCreated();
    }

    public override void OnRefresh() => lastInside = SimTime.Now;
}

/// <summary>Frozen to the glacier.</summary>
public sealed class InvokerIceFloeRoot : KitDebuff
{
    public override bool Rooted => true;
}
