using System.Diagnostics;
using System.Runtime.InteropServices;
using System.Text;

namespace Kelvo.Bench;

/// <summary>What makes measurements steadier on a shared Linux machine. Other systems do without.</summary>
internal static class Linux
{
    private const int ThreadProcessorClock = 3;

    /// <summary>A clock that stands still while other processes have the core; elsewhere the ordinary one.</summary>
    public static double ThreadMilliseconds =>
        OperatingSystem.IsLinux() && GetTime(ThreadProcessorClock, out var time) == 0
            ? time.Seconds * 1e3 + time.Nanoseconds / 1e6
            : Clock.Milliseconds;

    /// <summary>
    /// Makes Mesa accept every call and draw nothing, or a software rasteriser's work would count as the game's. With its own thread
    /// that empty driver leaks 300 KB a frame, which takes longer than the frame.
    /// </summary>
    public static void SkipRasterising()
    {
        if (OperatingSystem.IsLinux() && !(TrySet("GALLIUM_NOOP", "1") && TrySet("GALLIUM_THREAD", "0")))
            Console.Error.WriteLine("The time for issuing the draws may include rasterising them.");
    }

    /// <summary>
    /// Gives the program that is started the first core for itself and this one the others, as if it ran on a machine of its own.
    /// A thread hands its cores on to the processes and threads that it starts.
    /// </summary>
    public static T StartOnOwnCore<T>(Func<T> start)
    {
        if (!OperatingSystem.IsLinux() || Environment.ProcessorCount < 2)
            return start();

        using var own = Process.GetCurrentProcess();
        nint all = own.ProcessorAffinity;
        nint first = all & -all;
        own.ProcessorAffinity = first;
        var started = start();
        own.ProcessorAffinity = all & ~first;
        return started;
    }

    // The runtime keeps a copy of the environment, which native libraries don't see.
    private static bool TrySet(string name, string value) =>
        SetEnvironment(Encoding.UTF8.GetBytes(name + '\0'), Encoding.UTF8.GetBytes(value + '\0'), overwrite: 1) == 0;

    [DllImport("libc", EntryPoint = "setenv")]
    private static extern int SetEnvironment(byte[] name, byte[] value, int overwrite);

    [DllImport("libc", EntryPoint = "clock_gettime")]
    private static extern int GetTime(int clock, out TimeSpec time);

    private readonly record struct TimeSpec(long Seconds, long Nanoseconds);
}
