using System.Collections.Concurrent;
using System.Security.Cryptography;

namespace Kelvo.Server.Tests;

/// <summary>Gives each test a folder, a master key, an empty security log, a clock that it can put forward, and the log's lines.</summary>
public abstract class ScratchTest : IDisposable
{
    private readonly string usualDataFolder = AppInfo.DataFolder;
    private double skipped;

    protected ScratchTest()
    {
        AppInfo.DataFolder = Folder;
        Log.ConsoleLevel = LogLevel.Error;
        Log.Written += Remember;
        NetTime.Source = () => Volatile.Read(ref skipped) + (ClockRuns ? Clock.Seconds : 0);
        SecurityLog.Reset();
    }

    protected string Folder { get; } = Directory.CreateTempSubdirectory("kelvo-server-").FullName;

    protected byte[] Key { get; } = RandomNumberGenerator.GetBytes(ConnectTicket.KeySize);

    protected ConcurrentQueue<(LogLevel Level, string Text)> Lines { get; } = new();

    /// <summary>Otherwise the network's clock moves only by <see cref="Skip"/>.</summary>
    protected virtual bool ClockRuns => false;

    public void Dispose()
    {
        GC.SuppressFinalize(this);
        try
        {
            CleanUp();
        }
        finally
        {
            SecurityLog.Close(null);
            NetTime.Source = null;
            Log.Written -= Remember;
            AppInfo.DataFolder = usualDataFolder;
            Directory.Delete(Folder, recursive: true);
        }
    }

    protected virtual void CleanUp()
    {
    }

    protected void Skip(double seconds) => Volatile.Write(ref skipped, skipped + seconds);

    protected string In(string name) => Path.Combine(Folder, name);

    protected string KeyFile()
    {
        File.WriteAllBytes(In("key"), Key);
        return In("key");
    }

    protected byte[] Ticket(long user, int port, string? lobby = null) =>
        ConnectTicket.Create(Key, user, $"User{user}", port, DateTimeOffset.UtcNow.ToUnixTimeSeconds() + 200, out _, out _, lobby);

    private void Remember(LogLevel level, string text) => Lines.Enqueue((level, text));
}
