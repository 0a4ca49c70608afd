using System.Runtime.InteropServices;

namespace Kelvo.Platform;

/// <summary>While it exists, Ctrl+C, a closed terminal and a request of the system become an orderly <see cref="AppInfo.Quit"/>.</summary>
public sealed class QuitSignals : IDisposable
{
    private const int PatienceMs = 10_000;

    private readonly ManualResetEventSlim ended = new();
    private readonly List<PosixSignalRegistration> registrations;

    public QuitSignals() => registrations =
    [
        PosixSignalRegistration.Create(PosixSignal.SIGINT, QuitInOrder),
        PosixSignalRegistration.Create(PosixSignal.SIGTERM, QuitInOrder),
        PosixSignalRegistration.Create(PosixSignal.SIGHUP, QuitInOrder),
    ];

    public void Dispose()
    {
        ended.Set();
        registrations.ForEach(registration => registration.Dispose());
    }

    // A second signal is not held back, so that a program that hangs can still be ended.
    private void QuitInOrder(PosixSignalContext signal)
    {
        signal.Cancel = !AppInfo.QuitRequested;
        AppInfo.Quit();

        // Windows ends the process when this returns, whatever it says, unless it was Ctrl+C.
        if (OperatingSystem.IsWindows() && signal.Signal != PosixSignal.SIGINT)
            ended.Wait(PatienceMs);
    }
}
