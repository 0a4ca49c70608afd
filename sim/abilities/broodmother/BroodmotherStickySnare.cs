namespace Kelvo.Sim;

/// <summary>Stretches a hidden thread that roots each enemy hero who touches it. Threads may not cross.</summary>
[Ability("broodmother_sticky_snare")]
public sealed class BroodmotherStickySnare : KitAbility
{
    private const float WebReach = 2000;

    /// <summary>A point this near the hero gives the thread no direction.</summary>
    private const float MinVector = 16;

    /// <summary>Oldest first.</summary>
    private readonly List<BroodmotherSnareLine> lines = [];

    public override AimShape Aim => new(AimKind.Vector, CastRange, V("width") / 2);

    public override bool CastFiltered
    {
        get
        {
            var (a, b) = Segment();
            return lines.Exists(line => Intersects(a, b, line.A, line.B));
        }
    }

    /// <summary>Whether two stretches cross or touch in the ground plane; parallel ones never do.</summary>
    public static bool Intersects(Vector3 p1, Vector3 p2, Vector3 q1, Vector3 q2)
    {
        float turn = Cross(p2 - p1, q2 - q1);
        return MathF.Abs(turn) >= 1e-8f
            && Cross(q1 - p1, q2 - q1) / turn is >= 0 and <= 1
            && Cross(q1 - p1, p2 - p1) / turn is >= 0 and <= 1;

        static float Cross(Vector3 a, Vector3 b) => a.X * b.Z - a.Z * b.X;
    }

    public override float CastRangeAt(Vector3 point, float standard)
    {
        bool nearWeb = Owner.Logic<BroodmotherSpinWeb>() is { Level: > 0, Webs: { } webs } && webs.Near(point, WebReach);
        return nearWeb && KelvoUnits.Flat(Owner.Position, point) > standard ? BroodmotherSpinWeb.Unlimited : standard;
    }

    public override void OnSpellStart()
    {
        while (lines.Count >= Math.Max(1, (int)V("count")))
            lines[0].Destroy();
        var (a, b) = Segment();
        var line = new BroodmotherSnareLine(this, a, b);
        lines.Add(line);
        Leave(line, a);
        Owner.PlaySound("Hero_Broodmother.StickySnare.Cast");
    }

    public void Forget(BroodmotherSnareLine line) => lines.Remove(line);

    /// <summary>The ends of the thread that the current cast would stretch.</summary>
    private (Vector3 A, Vector3 B) Segment()
    {
        var middle = AimPoint(CastRangeAt(AimWorld ?? Owner.Position, CastRange));
        var outward = KelvoUnits.Flat(middle, Owner.Position) < MinVector ? Facing : Kit.Direction(middle - Owner.Position, Facing);
        var course = new Course(middle, Kit.Direction(AimVectorDir, outward));
        float half = V("width") / 2;
        return (KelvoHeight.Snap(course.At(-half)), KelvoHeight.Snap(course.At(half)));
    }
}

/// <summary>One thread. Enemies see it only while one of them touches it, and it tears a while after the first touch.</summary>
public sealed class BroodmotherSnareLine(BroodmotherStickySnare snare, Vector3 a, Vector3 b) : ThinkerLogic, IBotDangerArea
{
    private const string TelegraphFx = "particles/units/heroes/hero_broodmother/broodmother_scepter_sticky_snare_telegraph.qpcf";
    private const string SnareFx = "particles/units/heroes/hero_broodmother/broodmother_scepter_sticky_snare.qpcf";
    private const float TouchPad = 50;
    private const float LifeAfterTouch = 4;
    private const int Zones = 6;

    /// <summary>Goes along to the effect, which makes nothing of it so far.</summary>
    private const float SpareValue = 900;

    private readonly float formAt = SimTime.Now + snare.V("formation_delay");
    private readonly HashSet<Unit> rooted = [];
    private float tearAt = float.PositiveInfinity;
    private float shownAt = float.NegativeInfinity;
    private int effectForFoes;

    public Vector3 A => a;
    public Vector3 B => b;
    public override float ThinkInterval => EveryStep;
    public bool DangerBlockedByMagicImmune => true;

    /// <summary>Bots shun it only while they see it.</summary>
    public int DangerZones => effectForFoes == 0 ? 0 : Zones;

    public Vector3 DangerCenter(int zone) => Vector3.Lerp(a, b, zone / (Zones - 1f));
    public float DangerRadius(int zone) => 200;
    public float DangerScore(HeroUnit hero) => 0.9f;
    public bool DangerAppliesTo(HeroUnit hero) => true;

    public override void OnCreated()
    {
        Effect = Show(TelegraphFx, Team);
        SimFx.Sound("Hero_Broodmother.StickySnare", a, team: Team);
    }

    public override void OnThink()
    {
        if (SimTime.Now < formAt)
            return;

        // Who returns to the match has been shown none.
        if (MatchServer.LastBoundAt >= shownAt)
        {
            shownAt = SimTime.Now;
            SimFx.Release(Effect);
            Effect = Show(SnareFx, Team).Size(2, SpareValue);
        }

        if (SimTime.Now > tearAt)
            Destroy();
        else if (!CatchHeroes())
            Fx.Release(ref effectForFoes);
        else if (effectForFoes == 0)
            effectForFoes = Show(SnareFx, Team.Other()).Size(2, SpareValue);
    }

    public override void OnDestroy()
    {
        SimFx.Release(effectForFoes);
        snare.Forget(this);
    }

    private Fx Show(string particle, Team audience) => Fx.At(particle, a, onlyTeam: audience).Point(0, a).Point(1, b);

    /// <summary>Whether any hero touches the thread.</summary>
    private bool CatchHeroes()
    {
        bool touched = false;
        foreach (var unit in Unit.All)
        {
            if (unit is not HeroUnit { IsAlive: true, Untargetable: false, IsDebuffImmune: false } || !snare.Owner.IsEnemy(unit)
                || Course.SegmentDistance(unit.Position, a, b) > unit.HullRadius + TouchPad)
            {
                continue;
            }
            touched = true;
            tearAt = MathF.Min(tearAt, SimTime.Now + LifeAfterTouch);
            if (unit.Find<BroodmotherSnareRoot>() is null && rooted.Add(unit))
                Apply<BroodmotherSnareRoot>(unit, V("root_duration"));
        }
        return touched;
    }
}

/// <summary>Brakes its victim for a moment, then holds it, in plain sight, and hurts it every second.</summary>
public sealed class BroodmotherSnareRoot : KitDebuff
{
    private const float Phase = 0.25f;
    private const float Period = 1;

    private int bites;

    public override string EffectName => "particles/units/heroes/hero_broodmother/broodmother_scepter_sticky_snare_root.qpcf";
    public override float ThinkInterval => SimTime.Dt;
    public override float MoveSpeedPct => Rooted ? 0 : -100;
    public override bool Rooted => bites > 0;
    public override bool Revealed => true;

    public override bool ProvidesFowPositionTo(Team viewer) => Exists(Caster) && viewer == Caster.Team;

    public override void OnCreated() => Parent.PlaySound("Hero_Broodmother.StickySnare.Root");

    public override void OnThink()
    {
        if (SimTime.Now < StartTime + Phase + bites * Period)
            return;
        bites++;
        Damage(Parent, V("damage_per_second"), DamageType.Magical);
        Parent.PlaySound("Hero_Broodmother.StickySnare.Damage");
    }
}
