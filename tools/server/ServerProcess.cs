using Kelvo.Server;

namespace Kelvo.Tools;

/// <summary>The real dedicated server as a child process. Its status file and its logs lie in a folder of its own.</summary>
public sealed class ServerProcess : IDisposable
{
    private readonly string statusPath;

    /// <param name="folder">Created if need be.</param>
    /// <param name="staged">Puts a <see cref="Stagehand"/> into the process.</param>
    /// <param name="options">More of the server's options. Without a port it takes any free one.</param>
    public ServerProcess(string folder, bool staged, params string[] options)
    {
        Directory.CreateDirectory(folder);
        statusPath = Path.Combine(folder, "status.json");
        File.Delete(statusPath);
        string[] arguments = [ServerOptions.ServerSwitch, .. options, "-kelvoport", "0", "-kelvostatus", statusPath];
        var start = ChildProcess.StartInfo(AppInfo.Name, folder, arguments);
        if (staged)
            start.Environment["DOTNET_STARTUP_HOOKS"] = typeof(Stagehand).Assembly.Location;
        Child = new ChildProcess(start, Path.Combine(folder, "server.log"));
    }

    public ChildProcess Child { get; }

    /// <summary>What the server said last; null until it is ready.</summary>
    public RoomStatus? Status => RoomStatus.Read(statusPath);

    /// <exception cref="TimeoutException">The server ended, or did not get there in time.</exception>
    public RoomStatus WaitFor(double seconds = 60)
    {
        RoomStatus? status = null;
        Child.WaitUntil(() => (status = Status) is not null, seconds);
        return status!;
    }

    /// <summary>Gives the <see cref="Stagehand"/> of a staged server a cue.</summary>
    public void Tell(string cue) => Child.Tell(cue);

    public void Dispose() => Child.Dispose();
}
