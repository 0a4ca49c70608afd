namespace Kelvo.Sim;

/// <summary>Where a teleport lands.</summary>
/// <param name="Point">The landing point.</param>
/// <param name="Follows">The creep or hero that the landing point moves with.</param>
/// <param name="Outpost">The anchor is an outpost.</param>
/// <param name="Reach">How far from the anchor a hero may land, in game units.</param>
internal readonly record struct TeleportDestination(Vector3 Point, Unit? Follows, bool Outpost, float Reach)
{
    private const float CursorPickRadius = 100;
    private const float BuildingSearch = 900;
    private const float SmallReach = 250;

    /// <summary>Chooses the anchor nearest to the cursor, buildings first, and a point beside it on the cursor's side.</summary>
    public static TeleportDestination Pick(TeleportLogic scroll, Vector3 cursor)
    {
        var hero = scroll.Owner;
        var anchor = FindAnchor(scroll, cursor) ?? new Anchor(hero.SpawnPoint, null, false);
        float reach = anchor.Outpost || (anchor.Unit is BuildingUnit building && IsHealer(building.TargetName))
            ? SmallReach
            : scroll.V("maximum_distance");
        float fromAnchor = KelvoUnits.Flat(cursor, anchor.Position);
        float distance = Math.Min(reach, fromAnchor);
        if (scroll.V("minimum_distance") is var minimum && distance < minimum)
            distance = minimum + (anchor.Unit is null ? 0 : anchor.Unit.HullRadius + anchor.Unit.CollisionPadding);

        var direction = ItemFx.Heading(anchor.Position, fromAnchor < 1 ? hero.Position : cursor, Vector3.UnitZ);
        var point = hero.Orders.SnapToGround(anchor.Position + direction * KelvoUnits.U(distance));
        return new TeleportDestination(point, anchor.Unit is BuildingUnit ? null : anchor.Unit, anchor.Outpost, reach);
    }

    private static bool IsHealer(string? name) =>
        name is [.., '6' or '7' or '8'] && (name.StartsWith("good_healer_") || name.StartsWith("bad_healer_"));

    private static Anchor? FindAnchor(TeleportLogic scroll, Vector3 cursor)
    {
        if (scroll.Target is { } aimed && scroll.TargetFilter(aimed)
            && (aimed is BuildingUnit || KelvoUnits.Flat(aimed.Position, cursor) <= CursorPickRadius))
        {
            return new Anchor(aimed.Position, aimed, false);
        }

        var units = Unit.All.Where(unit => unit.IsAlive && scroll.TargetFilter(unit))
            .Select(unit => new Anchor(unit.Position, unit, false));
        var outposts = MapObject.All.OfType<Outpost>().Where(outpost => outpost.Owner == scroll.Owner.Team);
        var nearestFirst = units.Concat(outposts.Select(outpost => new Anchor(outpost.Position, null, true))).OrderBy(Distance).ToList();
        return nearestFirst.Find(anchor => anchor.Unit is null or BuildingUnit && Distance(anchor) <= BuildingSearch)
            ?? nearestFirst.FirstOrDefault();

        float Distance(Anchor anchor) => KelvoUnits.Flat(anchor.Position, cursor);
    }

    private sealed record Anchor(Vector3 Position, Unit? Unit, bool Outpost);
}
