using System.Diagnostics;
using System.Runtime.InteropServices;
using System.Text;

namespace Kelvo.Tools;

/// <summary>One of our own programs, started by a tool. What it writes goes into a log file; disposing ends it.</summary>
public sealed class ChildProcess : IDisposable
{
    private const int PollMs = 50;
    private const int StopMs = 10_000;
    private const int SignalTerminate = 15;

    private readonly StreamWriter log;
    private readonly string logPath;

    public ChildProcess(ProcessStartInfo start, string logPath)
    {
        this.logPath = logPath;
        log = new StreamWriter(new FileStream(logPath, FileMode.Create, FileAccess.Write, FileShare.ReadWrite)) { AutoFlush = true };
        Process = Process.Start(start)!;
        Process.OutputDataReceived += Record;
        Process.ErrorDataReceived += Record;
        Process.BeginOutputReadLine();
        Process.BeginErrorReadLine();
    }

    public Process Process { get; }

    /// <summary>Whether the programs were published for machines without .NET.</summary>
    private static bool BringsRuntime => RuntimeEnvironment.GetRuntimeDirectory() == AppContext.BaseDirectory;

    /// <summary>All that the program has written so far.</summary>
    public string Output => ReadShared(logPath);

    /// <summary>Reads a file that another process may be writing or replacing.</summary>
    public static string ReadShared(string path)
    {
        using var reader = new StreamReader(new FileStream(path, FileMode.Open, FileAccess.Read, FileShare.ReadWrite | FileShare.Delete));
        return reader.ReadToEnd();
    }

    /// <summary>Starts a program that lies beside this one, with a data folder of its own.</summary>
    public static ProcessStartInfo StartInfo(string program, string dataFolder, IEnumerable<string> arguments)
    {
        string host = Environment.GetEnvironmentVariable("DOTNET_HOST_PATH") ?? "dotnet";
        string path = Path.Combine(AppContext.BaseDirectory, program);
        return new ProcessStartInfo(BringsRuntime ? path : host, BringsRuntime ? arguments : [path + ".dll", .. arguments])
        {
            RedirectStandardInput = true,
            RedirectStandardOutput = true,
            RedirectStandardError = true,
            StandardInputEncoding = new UTF8Encoding(encoderShouldEmitUTF8Identifier: false),
            StandardOutputEncoding = Encoding.UTF8,
            StandardErrorEncoding = Encoding.UTF8,
            Environment = { ["MARVESSA_DATA"] = Path.GetFullPath(dataFolder) },
        };
    }

    public void Tell(string line) => Process.StandardInput.WriteLine(line);

    /// <exception cref="TimeoutException">The program ended, or the time ran out, before the condition held.</exception>
    public void WaitUntil(Func<bool> condition, double seconds)
    {
        for (double end = Clock.Seconds + seconds; !condition(); Thread.Sleep(PollMs))
        {
            if (Process.HasExited)
                Process.WaitForExit();
            if ((Process.HasExited || Clock.Seconds > end) && !condition())
                throw Failure();
        }
    }

    /// <returns>The exit code.</returns>
    /// <exception cref="TimeoutException">The program still runs.</exception>
    public int WaitForExit(double seconds)
    {
        if (!Process.WaitForExit(TimeSpan.FromSeconds(seconds)))
            throw Failure();

        // Only the wait without a limit also waits for the last of the output.
        Process.WaitForExit();
        return Process.ExitCode;
    }

    /// <summary>Asks the program to end in good order, and kills it when it does not.</summary>
    public void Stop()
    {
        if (!Process.HasExited && (OperatingSystem.IsWindows() || Signal(Process.Id, SignalTerminate) != 0 || !Process.WaitForExit(StopMs)))
            Process.Kill();
        Process.WaitForExit();
    }

    public void Dispose()
    {
        Stop();
        Process.Dispose();
        log.Dispose();
    }

    [DllImport("libc", EntryPoint = "kill")]
    private static extern int Signal(int process, int signal);

    private TimeoutException Failure() =>
        new($"Waited in vain for {logPath}, which ends:\n{string.Join('\n', Output.Split('\n').TakeLast(20))}");

    private void Record(object sender, DataReceivedEventArgs line)
    {
        if (line.Data is null)
            return;

        lock (log)
            log.WriteLine(line.Data);
    }
}
