using System.Collections;

namespace Kelvo.Platform;

/// <summary>
/// Work spread over frames, written as iterators. Yield null to go on in the next frame, another iterator to run it to its end
/// first, or a <see cref="WaitSeconds"/> or <see cref="WaitRealSeconds"/>.
/// </summary>
public static class Routines
{
    private static readonly List<Routine> running = [];

    /// <summary>Runs <paramref name="body"/> up to its first wait at once. It ends early when its owner is destroyed.</summary>
    public static Routine Start(Component owner, IEnumerator body)
    {
        var routine = new Routine(owner, body);
        routine.Resume();
        if (routine.IsRunning)
            running.Add(routine);
        return routine;
    }

    internal static void Resume()
    {
        using (var due = RentedList<Routine>.CopyOf(running))
        {
            foreach (var routine in due)
                routine.Resume();
        }
        running.RemoveAll(static routine => !routine.IsRunning);
    }

    internal static void EndOrphans()
    {
        foreach (var orphan in running.FindAll(static routine => !Exists(routine.Owner)))
        {
            running.Remove(orphan);
            orphan.Stop();
        }
    }
}

/// <summary>Makes a routine wait on the scaled clock.</summary>
public sealed record WaitSeconds(float Seconds);

/// <summary>Makes a routine wait on the unscaled clock.</summary>
public sealed record WaitRealSeconds(float Seconds);
