namespace Kelvo.Client;

/// <summary>
/// This run's log file, beside that of the run before. Every line is flushed, so that the last ones survive a crash; repeats are
/// folded and floods of warnings thinned. Usable from any thread. A line that cannot be written is lost, and nothing else.
/// </summary>
internal sealed class SessionLog(string folder) : IDisposable
{
    private const int RotateBytes = 262144;
    private const int BytesOfStamp = 8;
    private const double BurstOfWarnings = 60;
    private const double WarningsPerSecond = 5;
    private const int LinesOfStack = 6;

    /// <summary>Leaves room for the rest of a report, which is cut off at its end.</summary>
    private const int CharsOfTail = 15000;
    private const string StackStart = "\n   at ";

    private readonly Lock gate = new();
    private readonly string current = Path.Combine(folder, "session.log");
    private readonly string currentOld = Path.Combine(folder, "session.old.log");
    private readonly string previous = Path.Combine(folder, "prev.log");
    private readonly string previousOld = Path.Combine(folder, "prev.old.log");

    private StreamWriter? writer;
    private long written;
    private string? lastLine;
    private int repeats;
    private int dropped;
    private double budget = BurstOfWarnings;
    private double budgetAt = Clock.Seconds;

    /// <summary>Makes the files of the last run those of the previous one, and begins a new log.</summary>
    public void Begin()
    {
        Move(current, previous);

        // A run that never rotated must not be shown with the older half of the run before it.
        DiagnosticFile.Try(() => File.Delete(previousOld));
        Move(currentOld, previousOld);
        Open();
    }

    public string TailOfThisRun(int lines) => Tail(currentOld, current, lines);

    public string TailOfPreviousRun(int lines) => Tail(previousOld, previous, lines);

    public void Write(string text)
    {
        lock (gate)
            DiagnosticFile.Try(() => Append(text));
    }

    public void OnLog(LogLevel level, string message)
    {
        if (level == LogLevel.Info && !message.StartsWith("[Net]"))
            return;

        lock (gate)
        {
            if (message == lastLine)
                repeats++;
            else if (Affords(level))
                WriteMessage(level, message);
            else
                dropped++;
        }
    }

    public void Dispose()
    {
        lock (gate)
        {
            DiagnosticFile.Try(() => writer?.Dispose());
            writer = null;
        }
    }

    private static void Move(string from, string to)
    {
        if (File.Exists(from))
            DiagnosticFile.Try(() => File.Move(from, to, overwrite: true));
    }

    private static string Tail(string older, string newer, int count)
    {
        string text = (DiagnosticFile.Read(older) + DiagnosticFile.Read(newer)).TrimEnd('\n');
        text = text[(text.Length > CharsOfTail ? text.IndexOf('\n', text.Length - CharsOfTail) + 1 : 0)..];
        return text.Length == 0 ? "(журнал пуст)\n" : string.Join('\n', text.Split('\n').TakeLast(count)) + '\n';
    }

    /// <summary>Errors are always written, but use up the budget too.</summary>
    private bool Affords(LogLevel level)
    {
        double now = Clock.Seconds;
        budget = Math.Min(BurstOfWarnings, budget + (now - budgetAt) * WarningsPerSecond);
        budgetAt = now;
        if (level != LogLevel.Error && budget < 1)
            return false;

        budget--;
        return true;
    }

    private void WriteMessage(LogLevel level, string message)
    {
        if (repeats > 0)
            Write($"  (повтор ×{repeats})");
        if (dropped > 0)
            Write($"  (пропущено предупреждений: {dropped})");
        repeats = 0;
        dropped = 0;
        lastLine = message;

        int stack = level == LogLevel.Error ? message.IndexOf(StackStart) : -1;
        if (stack < 0)
        {
            Write($"{level.ToString()[0]} {message}");
            return;
        }

        Write("X " + message[..stack].TrimEnd());
        Write(string.Join('\n', message[(stack + 1)..].Split('\n').Take(LinesOfStack).Select(line => "    " + line.Trim())));
    }

    private void Open()
    {
        written = 0;
        writer = new StreamWriter(new FileStream(current, FileMode.Create, FileAccess.Write, FileShare.ReadWrite)) { AutoFlush = true };
    }

    private void Append(string text)
    {
        if (writer is null)
            return;

        writer.Write($"{(long)Clock.Seconds}s {text}\n");
        written += text.Length + BytesOfStamp;
        if (written <= RotateBytes)
            return;

        Dispose();
        Move(current, currentOld);
        Open();
    }
}
