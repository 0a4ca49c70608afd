using System.Runtime.InteropServices;

namespace Kelvo.Sim;

/// <summary>The stages of a step in which registered objects are ticked, in this order.</summary>
public enum SimPhase
{
    Spawn,
    Think,
    Unit,
    Orders,
    World,
}

/// <summary>
/// Ticks the objects of each phase in the order of their registration and contains their failures. Where heroes decide and act, a
/// toss turns the order round: of two who strike at once the same one would always be the first, and his side would win more often.
/// </summary>
public static class SimLoop
{
    /// <summary>How many failures of one kind are written to the log before they are only counted.</summary>
    public const int MaxLoggedFailures = 20;

    private static readonly List<SimComponent>[] phases = [[], [], [], [], []];

    [SurvivesWorld]
    private static readonly List<SimComponent> running = [];

    /// <summary>In this world, by the place.</summary>
    private static readonly Dictionary<string, int> failuresAt = [];

    /// <summary>The failures contained since the process started.</summary>
    [SurvivesWorld]
    public static int Errors { get; private set; }

    public static void Add(SimComponent ticked, SimPhase phase)
    {
        var list = phases[(int)phase];
        if (!list.Contains(ticked))
            list.Add(ticked);
    }

    public static void Remove(SimComponent ticked, SimPhase phase) => phases[(int)phase].Remove(ticked);

    /// <summary>Ticks a copy of the phase's list, so ticked objects may register and remove others.</summary>
    public static void Run(SimPhase phase)
    {
        FrameLoop.FlushStarts();
        running.Clear();
        running.AddRange(phases[(int)phase]);
        if (phase is SimPhase.Think or SimPhase.Orders && SimRandom.Value < 0.5f)
            running.Reverse();
        foreach (var ticked in running)
        {
            if (!ticked.IsActiveAndEnabled)
                continue;

            try
            {
                ticked.SimTick();
            }
            catch (Exception failure)
            {
                Fault(ticked.GetType().Name, failure);
            }
        }
    }

    /// <summary>Runs one stage of a step; its failure is reported and goes no further.</summary>
    public static void Guard(string where, Action stage)
    {
        try
        {
            stage();
        }
        catch (Exception failure)
        {
            Fault(where, failure);
        }
    }

    /// <summary>Calls each listener of an event by itself: one that fails stops neither the others nor whoever raises it.</summary>
    public static void Raise<TListener, TArguments>(TListener? listeners, TArguments arguments, Action<TListener, TArguments> call)
        where TListener : Delegate
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
        {
            try
            {
                call(listener, arguments);
            }
            catch (Exception failure)
            {
                Fault($"{listener.Method.DeclaringType?.Name}.{listener.Method.Name}", failure);
            }
        }
    }

    public static void Fault(string where, Exception failure)
    {
        Errors++;
        if (FirstOnes(where))
            Log.Error($"[Sim] Шаг {where} упал: {failure}");
    }

    /// <summary>Whether a failure there is still to be written out: one that comes in every step must not hide the others.</summary>
    internal static bool FirstOnes(string where) =>
        ++CollectionsMarshal.GetValueRefOrAddDefault(failuresAt, where, out _) <= MaxLoggedFailures;

    [ClearAtWorldStart]
    private static void ForgetFailures() => failuresAt.Clear();
}
