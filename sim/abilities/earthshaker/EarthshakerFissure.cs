namespace Kelvo.Sim;

/// <summary>Raises a ridge of stone that stuns the enemies along it, shoves everybody aside and bars the way for a while.</summary>
[Ability("earthshaker_fissure")]
public sealed class EarthshakerFissure : KitAbility
{
    private readonly List<EarthshakerFissureWall> walls = [];

    public override AimShape Aim => new(AimKind.Direction, CastRange, V("fissure_radius"));

    public override void OnSpellStart()
    {
        var course = new Course(Owner.Position, Kit.Direction(AimPoint(CastRange) - Owner.Position, Facing));
        var wall = new EarthshakerFissureWall(this, course, CastRange);
        walls.RemoveAll(static old => !old.Stands);
        walls.Add(wall);
        Leave(wall, course.Origin, V("fissure_duration"));
    }

    /// <summary>Sends aftershocks along the standing ridges that were raised with the shard, the newest first.</summary>
    public void ShakeWalls()
    {
        if (Owner.Logic<EarthshakerAftershock>() is not { IsActive: true } aftershock)
            return;
        for (int i = walls.Count - 1; i >= 0; i--)
            walls[i].ShardProc(aftershock);
    }

    protected override void KeepPassives() => Keep<EarthshakerShardListener>();
}

/// <summary>One ridge. Its cells are closed for exactly as long as it exists, however it ends.</summary>
public sealed class EarthshakerFissureWall(EarthshakerFissure fissure, Course course, float length) : ThinkerLogic
{
    public const string WallFx = "particles/units/heroes/hero_earthshaker/earthshaker_fissure.qpcf";

    /// <summary>How far in front of the hero the ridge visibly begins.</summary>
    public const float ModelWidth = 143.6f;

    private const float BlockerHull = 24;

    /// <summary>Units are shoved until they stand this many of their own radii from the line.</summary>
    private const float ShoveRadii = 3;

    private readonly List<(Vector3 Point, int Blocker)> stones = [];
    private readonly float radius = (int)fissure.V("fissure_radius");
    private readonly bool shakes = fissure.Owner.HasShard;
    private AreaEffect ridge = null!;

    public bool Stands { get; private set; } = true;
    public override float ThinkInterval => KelvoVision.Interval;
    public override bool OutlivesAbility => true;

    /// <summary>Raises the stones of a ridge, one after the other, in front of the hero at its origin.</summary>
    public static IEnumerable<(Vector3 Point, int Blocker)> Raise(Course course, float length, float radius)
    {
        float spacing = radius / 4;
        for (int i = 1; spacing > 0 && i * spacing <= length; i++)
        {
            var point = KelvoHeight.Snap(course.At(i * spacing));
            yield return (point, Close(point, course.Origin));
        }
    }

    public override void OnCreated()
    {
        AtRemoval(Open);
        using var caught = RentedList<Unit>.Rent();
        foreach (var stone in Raise(course, length, radius))
        {
            stones.Add(stone);
            Catch(stone.Point, caught);
        }
        foreach (var unit in caught)
            Strike(unit);
        foreach (var unit in caught)
            Shove(unit);

        var start = KelvoHeight.Snap(course.At(ModelWidth));
        var end = KelvoHeight.Snap(course.At(length));
        ridge = new AreaEffect(
            Team, start, end, side => Fx.At(WallFx, start, onlyTeam: side).Point(0, start).Point(1, end).Value(2, Remaining));
        ridge.Show();
        SimFx.Sound("Hero_EarthShaker.Fissure.Cast", start);
        Fx.Witnessed.Sound("Hero_EarthShaker.Fissure", end);
    }

    public override void OnThink() => ridge.Show();

    public override void OnDestroy()
    {
        ridge.Release();
        foreach (var (point, _) in stones)
            Fx.Witnessed.Sound("Hero_EarthShaker.FissureDestroy", point);
    }

    public void ShardProc(EarthshakerAftershock aftershock)
    {
        if (!Stands || !shakes || radius <= 0)
            return;
        float spacing = radius / 2;
        HashSet<Unit> shaken = [];
        for (float along = ModelWidth; along + spacing <= length; along += spacing)
            aftershock.ShakeGround(KelvoHeight.Snap(course.At(along)), V("shard_aftershock_stun_duration_pct") / 100, shaken);
    }

    /// <summary>Closes the cells around a stone, unless the hero stands in one: his next step would be a leap out of it.</summary>
    private static int Close(Vector3 stone, Vector3 hero)
    {
        bool stoodOpen = KelvoNav.Walkable(hero);
        int blocker = KelvoNav.AddTempBlocker(stone, BlockerHull);
        if (!stoodOpen || KelvoNav.Walkable(hero))
            return blocker;
        KelvoNav.RemoveTempBlocker(blocker);
        return 0;
    }

    private void Open()
    {
        Stands = false;
        foreach (var (_, blocker) in stones)
            KelvoNav.RemoveTempBlocker(blocker);
    }

    private void Catch(Vector3 point, List<Unit> caught)
    {
        foreach (var unit in Unit.All)
        {
            bool counts = unit.IsAlive && unit != Caster && (unit.Team == Team || fissure.Owner.IsEnemy(unit));
            if (counts && unit.WithinRadius(point, radius) && Kit.IsCreature(unit) && !unit.Untargetable && !caught.Contains(unit))
                caught.Add(unit);
        }
    }

    private void Strike(Unit unit)
    {
        if (!fissure.Owner.IsEnemy(unit) || unit.IsMagicImmune || unit.Invulnerable)
            return;
        if (V("stun_duration") is > 0 and var stun)
            Stun(unit, stun);
        Damage(unit, (int)V("fissure_damage"), DamageType.Magical);
    }

    private void Shove(Unit unit)
    {
        if (!unit.IsAlive)
            return;
        float shove = MathF.Max(0, ShoveRadii * (unit.HullRadius + unit.CollisionPadding) - course.Across(unit.Position));
        var side = Vector3.Dot(unit.Position - course.Origin, course.Left) >= 0 ? course.Left : -course.Left;
        unit.Position = KelvoHeight.Snap(unit.Position + side * KelvoUnits.U(shove));
        unit.FindClearSpace();
    }
}

/// <summary>Lets the ridges shake whenever the hero casts one of his own spells, the leap aside.</summary>
public sealed class EarthshakerShardListener : KitPassive
{
    public override bool PermanentAttribute => true;

    public override void OnAbilityExecuted(Unit caster, AbilitySlot? ability, Unit? target)
    {
        if (caster == Parent && ability?.Logic is EarthshakerFissure or EarthshakerEchoSlam or EarthshakerEnchantTotem { PointCast: false })
            Logic<EarthshakerFissure>().ShakeWalls();
    }
}
