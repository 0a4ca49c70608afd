using System.Runtime.InteropServices;

namespace Kelvo.Platform;

/// <summary>While it exists, Ctrl+C and the system's request to end become an orderly <see cref="AppInfo.Quit"/>.</summary>
public sealed class QuitSignals : IDisposable
{
    private readonly PosixSignalRegistration interrupt = PosixSignalRegistration.Create(PosixSignal.SIGINT, QuitInOrder);
    private readonly PosixSignalRegistration terminate = PosixSignalRegistration.Create(PosixSignal.SIGTERM, QuitInOrder);

    public void Dispose()
    {
        interrupt.Dispose();
        terminate.Dispose();
    }

    // A second signal is not held back, so that a program that hangs can still be ended.
    private static void QuitInOrder(PosixSignalContext signal)
    {
        signal.Cancel = !AppInfo.QuitRequested;
        AppInfo.Quit();
    }
}
