using System.Diagnostics;
using System.Net;
using System.Net.Sockets;

namespace Kelvo.Server.Tests;

/// <summary>The real program, started as an operator starts it.</summary>
public class ProcessTests : ScratchTest
{
    private const double PatienceSeconds = 120;

    protected override bool ClockRuns => true;

    [Theory]
    [InlineData(27015, "-kelvoport", "many")]
    [InlineData(27015, "-kelvoport")]
    [InlineData(1, "-KELVOPORT", "1", "-kelvoport", "2")]
    public void The_port_is_the_first_one_given_if_it_is_a_number(int port, params string[] arguments) =>
        Assert.Equal(port, ServerOptions.Parse(arguments).Port);

    [Theory]
    [InlineData("abcd1234", true)]
    [InlineData("friends2026", false)]
    [InlineData("привет", false)]
    [InlineData("", false)]
    public void A_room_code_must_be_one_that_players_can_type(string code, bool possible) =>
        Assert.Equal(possible, ServerOptions.Parse("-kelvocode", code).CodeCanBeTyped);

    [Fact]
    public void A_server_loads_nothing_of_the_game_holds_its_port_and_ends_in_good_order()
    {
        using var server = new ServerProcess(In("first"), staged: false, "-kelvocode", "wxyz");
        var status = server.WaitFor(seconds: PatienceSeconds);
        using var second = new ServerProcess(In("second"), staged: false, "-kelvoport", $"{status.Port}");
        var loaded = server.Child.Process.Modules.Cast<ProcessModule>().Select(module => module.ModuleName).ToList();
        if (OperatingSystem.IsLinux())
            loaded = [.. File.ReadLines($"/proc/{server.Child.Process.Id}/maps").Select(line => Path.GetFileName(line))];

        Assert.Equal(("WXYZ", "Lobby", NetConfig.Build), (status.Room, status.Phase, status.Version));
        Assert.Equal(
            ["Kelvo.Data.dll", "Kelvo.Net.dll", "Kelvo.Platform.dll", "Kelvo.Server.dll", "Kelvo.Sim.dll"],
            loaded.Where(name => name.StartsWith("Kelvo.")).Distinct().Order());
        AssertFails(second, ServerExit.BadSetup, $"Не удалось занять порт {status.Port} (UDP)");
        server.Child.Stop();
        Assert.True(OperatingSystem.IsWindows() || server.Child.Output.Contains("Сервер остановлен в фазе Lobby"));
        Assert.True(OperatingSystem.IsWindows() || server.Child.Process.ExitCode == 0);
    }

    [Fact]
    public void A_short_key_an_unknown_option_an_impossible_code_and_a_missing_map_end_the_server_before_it_says_that_it_is_ready()
    {
        File.WriteAllBytes(In("short"), Key[..31]);
        using var keyless = new ServerProcess(In("keyless"), staged: false, "-kelvoticketkey", In("short"));
        using var mistyped = new ServerProcess(In("mistyped"), staged: false, "-kelvocod", "ABCD");
        using var closed = new ServerProcess(In("closed"), staged: false, "-kelvocode", "friends2026");
        using var mapless = new ServerProcess(In("mapless"), staged: false, "-kelvomap", "atlantis");

        AssertFails(keyless, ServerExit.BadSetup, "не прочитан или короче 32 байт");
        AssertFails(mistyped, ServerExit.BadSetup, "Неизвестный параметр -kelvocod");
        AssertFails(closed, ServerExit.BadSetup, "-kelvocode FRIENDS2026: нужны латинские буквы и цифры");
        AssertFails(mapless, ServerExit.NoContent, "Не удалось загрузить карту");
    }

    [Fact]
    public void A_report_survives_a_server_that_is_killed_while_sending_it()
    {
        using var silentService = new TcpListener(IPAddress.Loopback, 0);
        silentService.Start();
        string[] options =
            ["-kelvoticketkey", KeyFile(), "-kelvoreporturl", $"http://{silentService.LocalEndpoint}/", "-kelvoreportdir", In("reports")];
        using var killed = new ServerProcess(In("killed"), staged: true, options);
        using var player = new BareClient(1);
        int port = killed.WaitFor(seconds: PatienceSeconds).Port;

        // Reading the status all the while also shows that it is never half written.
        void Until(Func<bool> condition) => killed.Child.WaitUntil(
            () =>
            {
                player.Poll(0.05f);
                return killed.Status is not null && condition();
            },
            PatienceSeconds);

        player.Connect(port, null, "A", ticket: Ticket(user: 1, port));
        Until(() => player.Rules is not null);
        player.Send(new RulesCommand(RulesCommandType.RandomHero));
        Until(() => player.Start is not null);
        player.Send(NetMsg.MapLoaded);
        killed.Tell(Stagehand.Finish);
        Until(silentService.Pending);
        killed.Child.Process.Kill();
        killed.Child.WaitForExit(PatienceSeconds);

        string claim = Directory.GetFiles(In("reports")).Single();
        Assert.EndsWith(MatchReportQueue.ClaimExt, claim);
        byte[] report = File.ReadAllBytes(claim);
        File.SetLastWriteTimeUtc(claim, DateTime.UtcNow - MatchReportQueue.StaleClaim);
        silentService.AcceptSocket().Dispose();
        using var next = new ServerProcess(In("next"), staged: false, options);
        next.Child.WaitUntil(silentService.Pending, PatienceSeconds);
        using var upload = new StreamReader(silentService.AcceptTcpClient().GetStream());
        var headers = new List<string>();
        while (upload.ReadLine() is { Length: > 0 } header)
            headers.Add(header);
        Assert.Contains($"Content-Length: {report.Length}", headers);
    }

    private static void AssertFails(ServerProcess server, ServerExit exit, string line)
    {
        Assert.Equal((int)exit, server.Child.WaitForExit(PatienceSeconds));
        Assert.Contains(line, server.Child.Output);
        Assert.DoesNotContain("   at ", server.Child.Output);
        Assert.Null(server.Status);
    }
}
