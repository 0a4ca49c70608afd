namespace Kelvo.Sim;

/// <summary>Keeps <see cref="PathMoveSpeed"/> on the players' units that stand in the river.</summary>
public sealed partial class RiverCurrents(IEnumerable<MapData.RiverPath> rivers) : SimComponent
{
    public const float ThinkInterval = 0.1f;

    /// <summary>The height of a unit at model scale 1.</summary>
    public const float BoxHeight = 72;

    private const float ThinkTolerance = 0.0001f;

    public IReadOnlyList<Path> Paths { get; } = [.. rivers.Select(river => new Path(river))];

    public static RiverCurrents? Create()
    {
        if (MapData.RiverPaths.Count > 0)
            return new SceneObject(nameof(RiverCurrents)).Add(new RiverCurrents(MapData.RiverPaths));

        if (MapData.Name == MapData.Default)
            Log.Warning("[Kelvo] в map_server.json нет течений реки");
        return null;
    }

    public static bool Affects(Unit unit) => unit switch
    {
        CreepUnit creep => creep.PlayerOwner is not null && unit.IsAlive,
        BuildingUnit or WispSpiritUnit => false,
        _ => unit is HeroUnit or IllusionUnit or CourierUnit or ISummonedUnit or Minion && unit.IsAlive,
    };

    /// <summary>The index of the first segment that the unit's box touches, or -1.</summary>
    public static int TouchedSegment(Path path, Unit unit)
    {
        var at = Ground(unit.Position);
        if (!path.Box.Touches(at, KelvoUnits.U(3 * unit.HullRadius)))
            return -1;

        float scale = unit.EntityModelScale * (unit is IllusionUnit ? KelvoRules.HeroModelScale : 1);
        float halfSize = KelvoUnits.U(unit.HullRadius * scale);
        float feet = unit.Position.Y;
        for (int i = 0; i < path.Segments.Count; i++)
        {
            if (path.Segments[i].Touches(at, halfSize, feet, feet + KelvoUnits.U(BoxHeight * scale)))
                return i;
        }

        return -1;
    }

    public override void SimTick()
    {
        using var carried = RentedList<Unit>.Rent();
        foreach (var unit in Unit.All)
        {
            if (Affects(unit))
                carried.Add(unit);
        }

        for (int i = 0; i < Paths.Count; i++)
        {
            DropLeavers(Paths[i]);
            Carry(Paths[i], carried);
        }
    }

    private static Vector2 Ground(Vector3 v) => new(v.X, v.Z);

    private static void DropLeavers(Path path)
    {
        for (int i = path.Touching.Count - 1; i >= 0; i--)
        {
            var unit = path.Touching[i];
            if (unit.IsAlive && TouchedSegment(path, unit) >= 0)
                continue;

            path.Touching.RemoveAt(i);
            unit.Find<PathMoveSpeed>()?.Destroy();
        }
    }

    private static void Carry(Path path, List<Unit> candidates)
    {
        foreach (var unit in candidates)
        {
            if (!path.Touching.Contains(unit) && TouchedSegment(path, unit) >= 0)
            {
                path.Touching.Add(unit);
                path.NextThink = SimTime.Now;
            }
        }

        if (SimTime.Now + ThinkTolerance < path.NextThink)
            return;

        path.NextThink = SimTime.Now + ThinkInterval;
        foreach (var unit in path.Touching)
        {
            var segment = path.Segments[TouchedSegment(path, unit)];
            float facing = Vector2.Dot(Ground(unit.Object.Forward.Flat().Normalized()), segment.Dir);
            unit.AddOrRefresh<PathMoveSpeed>(unit, null, -1)?.Set(segment.Type, facing);
        }
    }
}
