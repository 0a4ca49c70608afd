using System.ComponentModel;
using System.Diagnostics;

namespace Kelvo.Server;

/// <summary>Kills the process when its main thread hangs, so that whoever started it can start a fresh one.</summary>
public sealed class ServerWatchdog : IDisposable
{
    public const double StallSeconds = 60;

    private const int CheckMs = 5000;

    private readonly ManualResetEventSlim stop = new();
    private readonly Thread thread;
    private double beatAt = Clock.Seconds;

    public ServerWatchdog()
    {
        thread = new Thread(Watch) { Name = nameof(ServerWatchdog), IsBackground = true };
        thread.Start();
    }

    /// <summary>The main thread is alive.</summary>
    public void Beat() => Volatile.Write(ref beatAt, Clock.Seconds);

    public void Dispose()
    {
        stop.Set();
        thread.Join();
        stop.Dispose();
    }

    // Not through the log: its lock may be what the main thread hangs in.
    private static void Kill(double stalled)
    {
        Console.WriteLine($"[Server] Главный поток не отвечает {stalled:0} с — перезапуск процесса");
        try
        {
            Process.GetCurrentProcess().Kill();
        }
        catch (Exception failure) when (failure is Win32Exception or InvalidOperationException or NotSupportedException)
        {
            Environment.Exit((int)ServerExit.Stalled);
        }
    }

    private void Watch()
    {
        while (!stop.Wait(CheckMs))
        {
            if (Clock.Seconds - Volatile.Read(ref beatAt) is >= StallSeconds and var stalled)
                Kill(stalled);
        }
    }
}
