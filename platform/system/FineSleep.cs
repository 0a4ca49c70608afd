using System.Runtime.InteropServices;

namespace Kelvo.Platform;

/// <summary>While it exists, a sleep is true to the millisecond. Left alone, Windows wakes threads only 64 times a second.</summary>
public sealed class FineSleep : IDisposable
{
    private const uint Milliseconds = 1;

    public FineSleep()
    {
        if (OperatingSystem.IsWindows())
            _ = timeBeginPeriod(Milliseconds);
    }

    public void Dispose()
    {
        if (OperatingSystem.IsWindows())
            _ = timeEndPeriod(Milliseconds);
    }

    [DllImport("winmm")]
    private static extern uint timeBeginPeriod(uint period);

    [DllImport("winmm")]
    private static extern uint timeEndPeriod(uint period);
}
