namespace Kelvo.Client;

/// <summary>Closes the ground under the ridges that are shown, as the server has it closed.</summary>
internal sealed class ClientRidges
{
    /// <summary>By effect, where the ridge begins and what it closes.</summary>
    private readonly Dictionary<int, (Vector3 Start, List<int> Blockers)> ridges = [];

    public void OnEvent(SimEvent e)
    {
        if (e is { Kind: SimEventKind.FxCreate, Name: EarthshakerFissureWall.WallFx })
            ridges[e.Id] = (e.Pos, []);
        else if (e is { Kind: SimEventKind.FxControlPoint, Index: 1 } && ridges.TryGetValue(e.Id, out var raised))
            Close(raised.Start, e.Pos, raised.Blockers);
        else if (e.Kind == SimEventKind.FxRelease && ridges.Remove(e.Id, out var fallen))
            fallen.Blockers.ForEach(KelvoNav.RemoveTempBlocker);
    }

    private static void Close(Vector3 start, Vector3 end, List<int> blockers)
    {
        var shown = Course.Between(start, end);
        var course = shown with { Origin = shown.At(-EarthshakerFissureWall.ModelWidth) };
        float radius = GameData.Ability("earthshaker_fissure")?.Value("fissure_radius", 1) ?? 0;
        foreach (var (_, blocker) in EarthshakerFissureWall.Raise(course, KelvoUnits.Flat(course.Origin, end), radius))
            blockers.Add(blocker);
    }
}
