namespace Kelvo.Tools;

/// <summary>
/// Two or three games and their servers, each in a process of its own, go through a way of playing together by the interface alone. In the
/// short form a <see cref="Stagehand"/> hurries the server and ends the match; otherwise the match is played out in real time.
/// </summary>
internal sealed class OnlineCheck(string folder, bool shortForm)
{
    private const string PlayButton = "Home/PlayColumn/Play";
    private const string LightWins = "Победа сил Света";
    private const double ServerEndSeconds = 120;
    private const double SkipSeconds = 600;

    /// <summary>So that the heroes have results to compare.</summary>
    private const int MinutesWorthRemembering = 8;

    /// <summary>Whatever the games have kept secret so far. A seat's token is forgotten when its match is over.</summary>
    private readonly HashSet<string> secrets = [];

    public static int Run(CommandLine arguments)
    {
        string folder = arguments.Text("folder") ?? Directory.CreateTempSubdirectory("marvessa-online").FullName;
        if (Directory.Exists(folder) && Directory.EnumerateFileSystemEntries(folder).Any())
            throw new FormatException("--folder must be empty or new.");

        var check = new OnlineCheck(Path.GetFullPath(folder), arguments.Has("short"));
        Action play = arguments.Words switch
        {
            ["own-server"] => check.OnOwnServer,
            ["service"] => check.ThroughService,
            ["friends"] => check.AmongFriends,
            _ => throw new FormatException("online is followed by own-server, service or friends."),
        };

        try
        {
            play();
        }
        catch (TimeoutException failure)
        {
            Log.Error($"[Online] {failure.Message}");
        }

        Console.WriteLine($"errors: {Log.ErrorCount}; logs and pictures are in {folder}");
        return Log.ErrorCount == 0 ? 0 : 1;
    }

    private static void Expect<T>(T expected, T actual, string what)
    {
        Console.WriteLine($"{Clock.Seconds,4:0} s  {what}: {actual}");
        if (!EqualityComparer<T>.Default.Equals(expected, actual))
            Log.Error($"[Online] {what} should be {expected}.");
    }

    private static void ExpectCleanEnd(ServerProcess server)
    {
        Expect(0, server.Child.WaitForExit(ServerEndSeconds), "the server's exit code");
        Expect(false, server.Child.Output.Contains("ERROR"), "errors in the server's log");
    }

    /// <returns>The second player's view of the match.</returns>
    private string PickAndWalk(GameProcess first, GameProcess second, MatchMode mode, int players)
    {
        first.Begin("pick 0");
        string secondsView = $"{mode} {second.Do("pick 1")} {players}";
        string firstsView = $"{mode} {first.Finish()} {players}";
        first.Begin("walk");
        Expect(secondsView, second.Do("walk"), "the second player's match");
        Expect(firstsView, first.Finish(), "the first player's match");
        secrets.UnionWith([.. first.ReadSecrets(), .. second.ReadSecrets()]);
        return secondsView;
    }

    private void OnOwnServer()
    {
        using var server = new ServerProcess(In("server"), staged: shortForm, "-kelvocode", "wxyz");
        using var anna = new GameProcess(In("anna"));
        using var boris = new GameProcess(In("boris"));
        string address = $"127.0.0.1:{server.WaitFor().Port}";
        anna.Do($"own-server {address} wxyz Аня");
        boris.Do($"own-server {address} WXYZ Борис");
        boris.Do("press Pages/Online/Area/Lobby/Ready");
        anna.Do("look lobby");
        anna.Do("press Pages/Online/Area/Lobby/Start");
        PickAndWalk(anna, boris, MatchMode.BotsCoop, players: 10);

        PlayOut(server, anna, boris, "carefully");
        Expect(anna.Finish(), boris.Finish(), "the result that both see");
        ExpectCleanEnd(server);
        ExpectNoSecretsInTheOpen(secretsEach: 1, anna, boris);
    }

    private void ThroughService()
    {
        using var service = new StandInService(In("service"), staged: shortForm);
        using var anna = new GameProcess(In("anna"), service.Url);
        using var boris = new GameProcess(In("boris"), service.Url);
        boris.Begin("nick Борис");
        Expect("Аня", anna.Do("nick Аня"), "the nickname");
        boris.Do($"join {anna.Do("create")}");
        boris.Do("press Pages/Friend/Start");
        anna.Do("look lobby");
        anna.Do("press Pages/Friend/Start");
        string before = PickAndWalk(anna, boris, MatchMode.Mid1v1, players: 2);

        boris.KillAndRestart();
        boris.Do("dismiss-crash");
        boris.Do($"press {PlayButton}");
        Expect(before, boris.Do("walk"), "the match after the restart");

        PlayOut(service.Servers.Single(), anna, boris, "recklessly");
        Expect(true, anna.Finish().Equals(LightWins, StringComparison.OrdinalIgnoreCase), "the light side has won");
        ExpectCleanEnd(service.Servers.Single());
        Expect(1, service.MatchesReported, "matches reported");
        boris.Begin("profile");
        Expect("Аня: 1 played, 1 won, 0 abandoned", anna.Do("profile"), "the first profile");
        Expect("Борис: 1 played, 0 won, 0 abandoned", boris.Finish(), "the second profile");

        anna.Do($"press {PlayButton}");
        string hero = anna.Do("pick 2");
        Expect($"{MatchMode.BotsCoop} {hero} 10", anna.Do("walk"), "the match of one who searches alone");
        ExpectNoSecretsInTheOpen(secretsEach: 3, anna, boris);
    }

    /// <summary>A match by invitation, and as soon as it is decided another.</summary>
    private void AmongFriends()
    {
        using var service = new StandInService(In("service"), staged: true);
        using var anna = new GameProcess(In("anna"), service.Url);
        using var boris = new GameProcess(In("boris"), service.Url);
        using var vera = new GameProcess(In("vera"), service.Url);
        GameProcess[] all = [anna, boris, vera];
        foreach (var (game, name) in all.Zip(["Аня", "Борис", "Вера"]))
            game.Begin($"nick {name}");
        foreach (var game in all)
            game.Finish();

        for (int match = 1; match <= 2; match++)
        {
            string invitation = anna.Do("invite");
            boris.Do($"accept {invitation}");
            vera.Do($"accept {invitation}");
            boris.Do("press Pages/Friend/Start");
            boris.Do("press TopBar/Settings");
            vera.Do("press Pages/Friend/Start");
            vera.Do("press TopBar/TopBarHeroes");
            anna.Do("look lobby");
            anna.Do("press Pages/Friend/Start");
            foreach (var (index, game) in all.Index())
                game.Begin($"pick {index}");
            foreach (var game in all)
                Expect($"{MatchMode.AllPick} {game.Finish()} {all.Length}", game.Do("walk"), "the match");

            var server = service.Servers[^1];
            server.Tell($"{Stagehand.Skip} {MinutesWorthRemembering}");
            server.Child.WaitUntil(() => server.Child.Output.Contains(Stagehand.Skipped), SkipSeconds);
            foreach (var game in all)
                game.Begin("play carefully");
            server.Tell(Stagehand.Decide);
            foreach (var game in all)
                game.Finish();
        }

        service.Servers.ForEach(ExpectCleanEnd);
        Expect(2, service.MatchesReported, "matches reported");
        foreach (var game in all)
            Expect("2 matches, at the service the same", game.Do("compare"), "the history");
    }

    private void PlayOut(ServerProcess server, GameProcess first, GameProcess second, string secondsManner)
    {
        first.Begin("play carefully");
        second.Begin($"play {secondsManner}");
        if (shortForm)
            server.Tell(Stagehand.Finish);
    }

    private void ExpectNoSecretsInTheOpen(int secretsEach, params GameProcess[] games)
    {
        foreach (var game in games)
            Expect(0, game.Quit(), "a game's exit code");

        secrets.UnionWith(games.SelectMany(game => game.ReadSecrets()));
        var texts = Directory.GetFiles(folder, "*", SearchOption.AllDirectories).Where(file => !file.EndsWith(".png"));
        Expect(true, secrets.Count >= secretsEach * games.Length, "the secrets are stored");
        Expect(0, texts.Count(file => secrets.Any(ChildProcess.ReadShared(file).Contains)), "files that show a secret");
    }

    private string In(string name) => Path.Combine(folder, name);
}
