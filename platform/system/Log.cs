namespace Kelvo.Platform;

public enum LogLevel
{
    Info,
    Warning,
    Error,
}

/// <summary>The program's log. Lines start with a bracketed tag, such as "[Sim]". Usable from any thread.</summary>
public static class Log
{
    private static int errorCount;

    /// <summary>Every line, on the thread that wrote it.</summary>
    public static event Action<LogLevel, string>? Written;

    /// <summary>Lines below this level stay off the console; <see cref="Written"/> still gets them.</summary>
    public static LogLevel ConsoleLevel { get; set; } = LogLevel.Info;

    public static int ErrorCount => errorCount;

    public static string? LastError { get; private set; }

    public static void Info(string message) => Write(LogLevel.Info, message);

    public static void Warning(string message) => Write(LogLevel.Warning, message);

    public static void Error(string message)
    {
        LastError = message;
        Interlocked.Increment(ref errorCount);
        Write(LogLevel.Error, message);
    }

    public static void Exception(Exception failure, string? context = null) =>
        Error(context is null ? $"{failure}" : $"{context}: {failure}");

    private static void Write(LogLevel level, string message)
    {
        if (level >= ConsoleLevel)
            Print(level == LogLevel.Info ? message : $"{level.ToString().ToUpperInvariant()} {message}");
        Written?.Invoke(level, message);
    }

    private static void Print(string line)
    {
        try
        {
            Console.Error.WriteLine(line);
        }
        catch (IOException)
        {
            // The console leads to a full disk, and there is nowhere else to say so. The game is worth more than the line.
        }
    }
}
