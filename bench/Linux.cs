using System.Runtime.InteropServices;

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

    /// <summary>Makes Mesa accept every call and draw nothing, or a software rasteriser's work would count as the game's.</summary>
    public static void SkipRasterising()
    {
        if (OperatingSystem.IsLinux() && SetEnvironment("GALLIUM_NOOP\0"u8.ToArray(), "1\0"u8.ToArray(), overwrite: 1) != 0)
            Console.Error.WriteLine("The time for issuing the draws may include rasterising them.");
    }

    [DllImport("libc", EntryPoint = "setenv")]
    private static extern int SetEnvironment(byte[] name, byte[] value, int overwrite);

    [DllImport("libc", EntryPoint = "clock_gettime")]
    private static extern int GetTime(int clock, out TimeSpec time);

    private readonly record struct TimeSpec(long Seconds, long Nanoseconds);
}
