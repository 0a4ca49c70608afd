using System.ComponentModel;
using System.Diagnostics;

namespace Kelvo.Server;

/// <summary>Kills the process when its main thread hangs, so that whoever started it can start a fresh one.</summary>
public sealed class ServerWatchdog : IDisposable
{
    public const int StallSeconds = 60;

    private const int CheckSeconds = 5;

    private readonly ManualResetEventSlim stop = new();
    private readonly Thread thread;
    private long beats;

    public ServerWatchdog()
    {
        thread = new Thread(Watch) { Name = nameof(ServerWatchdog), IsBackground = true };
        thread.Start();
    }

    /// <summary>The main thread is alive.</summary>
    public void Beat() => Interlocked.Increment(ref beats);

    public void Dispose()
    {
        stop.Set();
        thread.Join();
        stop.Dispose();
    }

    // Not through the log: its lock may be what the main thread hangs in.
    private static void Kill()
    {
        Console.WriteLine($"[Server] Главный поток не отвечает {StallSeconds} с — перезапуск процесса");
        try
        {
            Process.GetCurrentProcess().Kill();
        }
        catch (Exception failure) when (failure is Win32Exception or InvalidOperationException or NotSupportedException)
        {
            Environment.Exit((int)ServerExit.Stalled);
        }
    }

    // By checks, not by the clock: that also runs on while the whole process is paused.
    private void Watch()
    {
        long heard = 0;
        int silentChecks = 0;
        while (!stop.Wait(TimeSpan.FromSeconds(CheckSeconds)))
        {
            long now = Interlocked.Read(ref beats);
            silentChecks = now == heard ? silentChecks + 1 : 0;
            heard = now;
            if (silentChecks * CheckSeconds >= StallSeconds)
                Kill();
        }
    }
}
