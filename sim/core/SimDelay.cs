namespace Kelvo.Sim;

/// <summary>Runs actions some simulation seconds later, in the order they were scheduled.</summary>
public static class SimDelay
{
    private static readonly List<(float At, Action Action)> pending = [];

    [SurvivesWorld]
    private static readonly List<Action> due = [];

    public static void After(float seconds, Action action) => pending.Add((SimTime.Now + seconds, action));

    /// <summary>Runs what is due. What these actions schedule waits for a later step.</summary>
    public static void Tick()
    {
        int kept = 0;
        for (int i = 0; i < pending.Count; i++)
        {
            if (pending[i].At <= SimTime.Now)
                due.Add(pending[i].Action);
            else
                pending[kept++] = pending[i];
        }

        pending.RemoveRange(kept, pending.Count - kept);
        foreach (var action in due)
            SimLoop.Guard(nameof(SimDelay), action);
        due.Clear();
    }

    [ClearAtWorldStart]
    public static void Reset() => pending.Clear();
}
