using System.Collections;
using System.Collections.Concurrent;
using Kelvo.Server;

namespace Kelvo.Tools;

/// <summary>
/// Saves checks and benchmarks the waiting. Inside a real server process it hurries the timers that nobody can shorten by playing,
/// and obeys cues on the standard input: "finish" lets the dark side lose, "decide" too, but leaves the room its last half minute,
/// "skip N" has bots play everybody's hero up to minute N, "home" takes the heroes away from those bots and to their fountains, and
/// "forest" cuts one tree and plants another.
/// </summary>
public sealed class Stagehand : Component
{
    public const string Finish = "finish";
    public const string Decide = "decide";
    public const string Skip = "skip";
    public const string Home = "home";
    public const string Forest = "forest";
    public const int CutTree = 7;
    public const string Skipped = "[Stagehand] skipped";

    private const float Hurry = 10;
    private const int StepsPerFrame = 300;

    private readonly ConcurrentQueue<string> cues = new();
    private bool hurriesEnd = true;

    public static Vector3 PlantedAt => KelvoHeight.Snap(ServerMap.Spawn(Team.Radiant) * 0.9f);

    protected override void OnStart() => new Thread(ReadCues) { IsBackground = true }.Start();

    protected override void OnFrame()
    {
        if (ServerBootstrap.Instance?.Lobby is not { } lobby)
            return;

        bool picking = lobby.Current == ServerLobby.Phase.Rules;
        bool onlyWaits = picking ? GameRules.State != GameState.HeroSelection : lobby.Decided && hurriesEnd;
        if (onlyWaits)
            lobby.Tick(Time.UnscaledDelta * (Hurry - 1));
        if (lobby.Current == ServerLobby.Phase.Match && cues.TryDequeue(out string? cue))
            Obey(cue);
    }

    private static IEnumerator SkipTo(GameWorld world, float minute)
    {
        var links = MatchServer.Players.Where(player => !player.Bot).ToDictionary(player => player, player => player.Link);
        foreach (var (player, seat) in ServerBootstrap.Instance!.Lobby!.Config!.Humans.Select(seat => (seat.Player!, seat)))
        {
            var brain = player.Hero!.Object.Add<BotBrain>();
            brain.Difficulty = (int)BotDifficulty.Hard;
            brain.Role = seat.Role;
            MatchServer.Unbind(player);
        }

        while (world.MatchTime < minute * 60)
        {
            for (int step = 0; step < StepsPerFrame; step++)
                world.Step();
            yield return null;
        }

        foreach (var (player, link) in links)
            MatchServer.Rebind(player, link);
        Log.Info(Skipped);
    }

    private static void SendHome()
    {
        foreach (var hero in MatchServer.Players.Where(player => !player.Bot).Select(player => player.Hero!))
        {
            hero.Object.Get<BotBrain>()?.Destroy();
            hero.Respawn(buyback: false);
            hero.Orders.Stop();
        }
    }

    private void ReadCues()
    {
        while (Console.ReadLine() is { } cue)
            cues.Enqueue(cue);

        // Whoever started the server is gone.
        AppInfo.Quit();
    }

    private void Obey(string cue)
    {
        switch (cue.Split(' '))
        {
            case [Finish or Decide]:
                hurriesEnd = cue == Finish;
                BuildingUnit.AllBuildings.Find(building => building is { Kind: BuildingKind.Ancient, Team: Team.Dire })?.Collapse(null);
                break;
            case [Skip, var minute]:
                Routines.Start(this, SkipTo(GameWorld.Instance!, float.Parse(minute)));
                break;
            case [Home]:
                SendHome();
                break;
            case [Forest]:
                Trees.Cut(Trees.All[CutTree]);
                Trees.CreateTemp(PlantedAt, Trees.RegrowTime);
                break;
            default:
                Log.Error($"[Stagehand] \"{cue}\" is no cue.");
                break;
        }
    }
}
