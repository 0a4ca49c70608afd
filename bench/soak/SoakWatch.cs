namespace Kelvo.Bench;

/// <summary>Collects what must not happen in a watched match. Each finding is named once.</summary>
internal sealed class SoakWatch : IDisposable
{
    private const float LookEvery = 10;
    private const int MostEffects = 1000;
    private const int MostTicksBehind = 3 * SimTime.Rate;

    private readonly HashSet<(SimEventKind, string?)> checkedNames = [];
    private readonly Leftovers leftovers = new();
    private float nextLook;

    public SoakWatch()
    {
        Log.Written += OnLogLine;
        SimEvents.Emitted += CheckName;
        ClientWorld.EventReceived += OnArrival;
    }

    public SortedSet<string> Findings { get; } = new(StringComparer.Ordinal);

    /// <summary>How many events have reached the client.</summary>
    public int Events { get; private set; }

    public void AfterFrame()
    {
        if (MatchServer.Tick - ClientWorld.Tick > MostTicksBehind)
            Findings.Add("the client fell behind the server");
        if (Time.Now < nextLook)
            return;

        nextLook = Time.Now + LookEvery;
        foreach (string name in leftovers.Look())
            Findings.Add($"never ends: {name}");
        if (ParticleWorld.LiveCount > MostEffects)
            Findings.Add($"more than {MostEffects} effects at once");
    }

    public void Dispose()
    {
        Log.Written -= OnLogLine;
        SimEvents.Emitted -= CheckName;
        ClientWorld.EventReceived -= OnArrival;
    }

    private void OnLogLine(LogLevel level, string line)
    {
        if (level == LogLevel.Info)
            return;

        lock (Findings)
            Findings.Add($"logged: {line.Split('\n')[0]}");
    }

    private void OnArrival(SimEvent arrived)
    {
        Events++;
        CheckName(arrived);
    }

    private void CheckName(SimEvent e)
    {
        if (!checkedNames.Add((e.Kind, e.Name)))
            return;

        bool found = e.Kind switch
        {
            SimEventKind.ProjectileLaunch when string.IsNullOrEmpty(e.Name) => true,
            SimEventKind.FxCreate or SimEventKind.ProjectileLaunch =>
                e.Name is not null && (ParticleWorld.Has(e.Name) || KelvoFxPool.Has(e.Name)),
            SimEventKind.Sound or SimEventKind.Speech => KelvoSound.Library.Knows(e.Name),
            _ => true,
        };
        if (!found)
            Findings.Add($"missing: {e.Kind} \"{e.Name}\"");
    }
}
