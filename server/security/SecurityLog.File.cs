using System.Text;

namespace Kelvo.Server;

// The queue, and the thread that empties it into the file. Whoever needs both locks takes the file's first.
public static partial class SecurityLog
{
    private const int MinBuffer = 16;
    private const int FlushMs = 1000;
    private const int StopMs = 2000;
    private const int Megabyte = 1 << 20;

    private static readonly Lock sync = new();
    private static readonly Lock writeLock = new();
    private static readonly AutoResetEvent wake = new(false);
    private static List<Entry> pending = [];
    private static List<Entry> spare = [];
    private static long dropped;
    private static long written;
    private static bool fileFull;
    private static Thread? writer;
    private static volatile bool stopping;

    /// <summary>Null while events are only counted.</summary>
    public static string? FilePath { get; private set; }

    /// <summary>The entries lost to a full queue, a full file or one that could not be written.</summary>
    public static long Dropped => Interlocked.Read(ref dropped);

    /// <summary>False when there is no path or the file cannot be written. Without the thread, <see cref="Flush"/> writes.</summary>
    public static bool Open(string? path, bool background)
    {
        Close(null);
        if (string.IsNullOrEmpty(path) || !TryOpen(path))
            return false;

        if (background)
        {
            stopping = false;
            writer = new Thread(RunWriter) { Name = nameof(SecurityLog), IsBackground = true };
            writer.Start();
        }
        return true;
    }

    /// <summary>Writes what waits and, when there are members to sum up, the summary line, even into a full file.</summary>
    public static void Close(IEnumerable<NetMember>? members)
    {
        if (writer is not null)
        {
            stopping = true;
            wake.Set();
            writer.Join(StopMs);
            writer = null;
        }

        lock (writeLock)
        {
            WarnOnFailure(() =>
            {
                Drain();
                if (members is not null && FilePath is not null)
                    Append(FilePath, SummaryLine(members));
            });
            FilePath = null;
        }
    }

    public static void Flush()
    {
        lock (writeLock)
            Drain();
    }

    private static bool TryOpen(string path)
    {
        try
        {
            lock (writeLock)
            {
                Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
                Append(path, "");
                FilePath = path;
                written = 0;
                fileFull = false;
            }
            return true;
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException or ArgumentException)
        {
            Log.Warning($"[Server] Журнал безопасности {path}: {failure.Message} — только счётчики");
            return false;
        }
    }

    private static void Enqueue(in Entry entry)
    {
        lock (sync)
        {
            if (pending.Count < Math.Max(MinBuffer, Config.Buffer))
                pending.Add(entry);
            else
                Interlocked.Increment(ref dropped);
        }
    }

    private static void ForgetQueue()
    {
        lock (sync)
            pending.Clear();
        Interlocked.Exchange(ref dropped, 0);
    }

    private static void RunWriter()
    {
        while (!stopping)
        {
            wake.WaitOne(FlushMs);
            WarnOnFailure(Flush);
        }
    }

    private static void WarnOnFailure(Action write)
    {
        try
        {
            write();
        }
        catch (Exception failure)
        {
            Log.Warning($"[Server] Журнал безопасности: {failure.Message}");
        }
    }

    private static void Drain()
    {
        lock (sync)
            (pending, spare) = (spare, pending);

        bool lost = FilePath is not null;
        try
        {
            if (spare.Count > 0 && FilePath is not null)
                lost = !TryWrite(FilePath, spare);
        }
        finally
        {
            if (lost)
                Interlocked.Add(ref dropped, spare.Count);
            spare.Clear();
        }
    }

    /// <summary>False when the file has no room for the batch.</summary>
    private static bool TryWrite(string path, List<Entry> batch)
    {
        if (fileFull)
            return false;

        var json = new JsonBuilder();
        foreach (var entry in batch)
            WriteEvent(json, entry);
        string lines = json.ToString();
        fileFull = written + Encoding.UTF8.GetByteCount(lines) > Config.MaxFileMB * Megabyte;
        Append(path, fileFull ? LimitLine() : lines);
        return !fileFull;
    }

    // Opened for each batch, so that the operator may move or delete the file meanwhile.
    private static void Append(string path, string text)
    {
        byte[] bytes = Encoding.UTF8.GetBytes(text);
        using var file = new FileStream(path, FileMode.Append, FileAccess.Write, FileShare.ReadWrite | FileShare.Delete);
        file.Write(bytes);
        written += bytes.Length;
    }
}
