namespace Kelvo.Sim;

/// <summary>Teleports of one team to one place queue up: each recent one makes the next take longer.</summary>
internal static class TeleportCrowd
{
    private const float Memory = 25;
    private const float FirstDelay = 2;
    private const float FurtherDelay = 0.5f;

    /// <summary>Teleports that land this near to the fountain delay nobody.</summary>
    private const float HomeRadius = 2200;

    private static readonly List<(Team Team, float Until, Vector3 Point, bool Outpost)> recent = [];

    [ClearAtWorldStart]
    public static void Reset() => recent.Clear();

    /// <summary>Records a teleport and gives the seconds that it has to wait.</summary>
    public static float Join(Team team, TeleportDestination destination, Unit? fountain)
    {
        recent.RemoveAll(static earlier => earlier.Until <= SimTime.Now);
        int ahead = recent.Count(earlier => earlier.Team == team && earlier.Outpost == destination.Outpost
            && KelvoUnits.Flat(earlier.Point, destination.Point) <= 2 * destination.Reach);
        if (fountain is null || KelvoUnits.Flat(fountain.Position, destination.Point) > HomeRadius)
            recent.Add((team, SimTime.Now + Memory, destination.Point, destination.Outpost));

        return ahead == 0 ? 0 : FirstDelay + FurtherDelay * (ahead - 1);
    }
}
