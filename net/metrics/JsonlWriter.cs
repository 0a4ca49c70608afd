namespace Kelvo.Net;

/// <summary>Appends lines to a file from a thread of its own, about once a second, so that the caller never waits for the disk.</summary>
public sealed class JsonlWriter : IDisposable
{
    public const int FlushMs = 1000;

    private const int StopMs = 3000;

    private readonly Lock gate = new();
    private readonly List<string> pending = [];
    private readonly AutoResetEvent wake = new(false);
    private readonly Thread writer;
    private volatile bool stop;
    private volatile string? error;

    /// <summary>A folder that cannot be created is a write error like any other: see <see cref="Error"/>.</summary>
    public JsonlWriter(string path)
    {
        Path = path;
        TryWrite(() => Directory.CreateDirectory(System.IO.Path.GetDirectoryName(System.IO.Path.GetFullPath(path))!));
        writer = new Thread(Run) { Name = nameof(JsonlWriter), IsBackground = true };
        writer.Start();
    }

    public string Path { get; }

    /// <summary>The lines accepted, written or not.</summary>
    public long Lines { get; private set; }

    /// <summary>Why nothing is written any more; null while all is well.</summary>
    public string? Error => error;

    public void Append(string line)
    {
        if (stop)
            return;

        lock (gate)
            pending.Add(line);
        Lines++;
    }

    /// <summary>Writes what is left.</summary>
    public void Dispose()
    {
        if (stop)
            return;

        stop = true;
        wake.Set();
        if (writer.Join(StopMs))
            wake.Dispose();
    }

    private void Run()
    {
        var batch = new List<string>();
        for (bool last = false; !last;)
        {
            wake.WaitOne(FlushMs);
            last = stop;
            lock (gate)
            {
                batch.AddRange(pending);
                pending.Clear();
            }

            if (batch.Count > 0 && error is null)
                TryWrite(() => File.AppendAllText(Path, string.Join('\n', batch) + '\n'));
            batch.Clear();
        }
    }

    private void TryWrite(Action write)
    {
        try
        {
            write();
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException or ArgumentException)
        {
            error = failure.Message;
        }
    }
}
