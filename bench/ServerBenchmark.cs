/*
 * Starts a staged server, joins it with one client for each lobby slot, skips ahead in the match
 * and measures the server's load twice: in play and at rest. The waits for the match go through
 * Until, which polls the clients between its checks; a plain sleep would leave their connections
 * unattended. StartMatch has to come first, as it fills the client list that the rest works on.
 * Run owns the clients and the temporary folder and cleans them up even when a wait times out.
 */
using System.Diagnostics;
using Kelvo.Net;
using Kelvo.Server;

namespace Kelvo.Bench;

/// <summary>
/// A real server process with ten real connections, at the match's own pace, on a core that it does not share with its players. The
/// heroes are played by bots inside the server, so their thinking counts against it too.
/// </summary>
internal sealed class ServerBenchmark : Benchmark
{
    private const string Code = "ABCD";
    private const float FrameSeconds = 1f / 60;
    /// <summary>
    /// The limit for a single wait. Play also waits by this rule, so one call of it must stay
    /// shorter.
    /// </summary>
    private const double PatienceSeconds = 600;
    private const double WarmUpSeconds = 30;
    private const double RestSeconds = 15;

    private readonly List<BareClient> clients = [];

    public override string Name => "server";

    public override string Summary =>
        "a server with ten players in mid-game: under 4 % of a core, 100 MB, and 48 KB/s to one player (--minute 20, --seconds 60)";

    public override void Run(CommandLine options)
    {
        var folder = Directory.CreateTempSubdirectory("kelvo-bench-");
        try
        {
            using var server = Linux.StartOnOwnCore(() => new ServerProcess(folder.FullName, staged: true, "-kelvocode", Code));
            StartMatch(server.WaitFor().Port);
            server.Tell($"{Stagehand.Skip} {options.Number("minute", 20)}");
            // The skipping itself must not be measured, so wait until the server reports it done.
            Until(() => server.Child.Output.Contains(Stagehand.Skipped));
            Play(WarmUpSeconds);
            Measure(server, options.Number("seconds", 60));
            MeasureAtRest(server);
        }
        finally
        {
            // The server has already been disposed at the end of the try block, so its folder is
            // deleted only after that.
            clients.ForEach(client => client.Dispose());
            folder.Delete(recursive: true);
        }
    }

    /// <summary>
    /// 1.2 s of processor time within 60 s make 2 %. Several busy threads can bring it above 100.
    /// </summary>
    private static double ShareOfCore(Process process, TimeSpan busyBefore, double started) =>
        100 * (process.TotalProcessorTime - busyBefore).TotalSeconds / (Clock.Seconds - started);

    private void StartMatch(int port)
    {
        double longestJoining = 0;
        for (int number = 1; number <= ServerLobby.Slots; number++)
        {
            // A thread that sleeps on its socket is woken within the server's call that sends to it, as no other machine's would be.
            clients.Add(new BareClient(number) { Client = { Passive = true } });
            double asked = Clock.Seconds;
            clients[^1].Connect(port, Code, $"Player{number}");
            Until(() => clients[^1].Connected);
            longestJoining = Math.Max(longestJoining, Clock.Seconds - asked);
        }

        Figure("joining, the slowest of ten", 1000 * longestJoining, "ms");

        // One client starts the match for everyone. The waits in between keep the order: rules
        // before heroes, the start before the report of a loaded map.
        clients[0].Send(LobbyCmdKind.Start);
        Until(() => clients.TrueForAll(client => client.Rules is not null));
        clients.ForEach(client => client.Send(new RulesCommand(RulesCommandType.RandomHero)));
        Until(() => clients.TrueForAll(client => client.Start is not null));
        clients.ForEach(client => client.Send(NetMsg.MapLoaded));
    }

    private void Measure(ServerProcess server, int seconds)
    {
        var process = server.Child.Process;
        var rates = new List<float>();
        double started = Clock.Seconds;
        var busyBefore = process.TotalProcessorTime;
        // The counters have been running since before this measurement, so what was decoded while
        // joining and warming up is subtracted.
        long decodedBefore = clients.Sum(client => client.Client.Pipeline!.Stats.Decoded);
        for (int second = 0; second < seconds; second++)
        {
            // One second at a time, to take a reading for each client: 60 seconds with ten clients
            // give 600 rates, and their maximum is one player's busiest second.
            Play(1);
            rates.AddRange(clients.Select(client => client.Client.Stats.InKbps));
        }

        // Process remembers WorkingSet64 until it is refreshed.
        process.Refresh();
        double elapsed = Clock.Seconds - started;
        long decoded = clients.Sum(client => client.Client.Pipeline!.Stats.Decoded) - decodedBefore;
        Figure("server, share of a core", ShareOfCore(process, busyBefore, started), "%");
        Figure("server, resident", process.WorkingSet64 / (double)(1 << 20), "MB");
        Figure("to one player, mean", rates.Average(), "KB/s");
        Figure("to one player, busiest second", rates.Max(), "KB/s");
        Figure("from one player, datagrams", clients.Average(client => client.Client.Stats.OutPps), "a second");
        Figure("to one player, datagrams", clients.Average(client => client.Client.Stats.InPps), "a second");
        // 12,000 decoded by ten clients in 60 s make 20 a second for one.
        Figure("to one player, snapshots", decoded / elapsed / clients.Count, "a second");
        // Logging an error also makes the program return 1.
        if (server.Child.Output.Contains("ERROR") || !clients.TrueForAll(client => client.Connected))
            Log.Error($"[Bench] The match did not run cleanly:\n{server.Child.Output}");
    }

    /// <summary>Without the bots' thinking, but also without heroes' fights and orders: ten people cost more than this.</summary>
    private void MeasureAtRest(ServerProcess server)
    {
        server.Tell(Stagehand.Home);
        Play(1);
        var process = server.Child.Process;
        double started = Clock.Seconds;
        var busyBefore = process.TotalProcessorTime;
        Play(RestSeconds);
        Figure("server, share of a core, no bots and heroes at rest", ShareOfCore(process, busyBefore, started), "%");
    }

    private void Play(double seconds)
    {
        double end = Clock.Seconds + seconds;
        Until(() => Clock.Seconds >= end);
    }

    private void Until(Func<bool> condition)
    {
        // The condition is tested before the first poll, so one that already holds costs no wait.
        for (double end = Clock.Seconds + PatienceSeconds; !condition(); Thread.Sleep(TimeSpan.FromSeconds(FrameSeconds)))
        {
            if (Clock.Seconds > end)
                throw new TimeoutException("The server did not get on.");
            clients.ForEach(client => client.Poll(FrameSeconds));
        }
    }
}
