using System.Collections;
using static Kelvo.Tools.Script;

namespace Kelvo.Tools;

/// <summary>
/// Plays whole matches with the mouse alone, knowing only what the client shows. What would stop a person is logged as an error:
/// a covered button, a hero that does not walk, a match that does not end.
/// </summary>
internal sealed class ScriptedPlayer : Component
{
    private const float LongestLoading = 120f;

    private Routine? routine;
    private MobileHud hud = null!;
    private Tactics tactics = null!;

    public required int Matches { get; init; }

    /// <summary>Minutes after the horn at which a match is cut short.</summary>
    public required float Minutes { get; init; }

    /// <summary>Whether it is an error to have no winner by then.</summary>
    public required bool MustFinish { get; init; }

    public required Album Album { get; init; }

    /// <summary>The match that the command line has started without the menu, if any.</summary>
    public required MatchSetup? AutoPick { get; init; }

    /// <summary>Visits the sandbox in place of playing matches.</summary>
    public required bool Sandbox { get; init; }

    public bool Done => routine is { IsRunning: false };

    private HeroMirror Hero => hud.Hero;

    private UiRect? GameOver => tactics.GameOver;

    protected override void OnStart() => routine = Routines.Start(this, Sandbox ? VisitSandbox() : PlayAll());

    private IEnumerator VisitSandbox()
    {
        yield return new MenuPlayer(Album, wantedHero: null).OpenSandbox();
        yield return WaitForMatch();
        yield return new SandboxPlayer(hud, Album).Play();
        yield return MenuPlayer.WaitForMenu();
        Expect(Time.Scale == 1f, "Проба героя оставила свою скорость");
    }

    private IEnumerator PlayAll()
    {
        var menu = new MenuPlayer(Album, AutoPick?.Hero);
        if (AutoPick is null)
            yield return menu.LookAround();
        for (Album.Match = 1; Album.Match <= Matches && Log.ErrorCount == 0; Album.Match++)
        {
            bool throughMenu = AutoPick is null || Album.Match > 1;
            if (throughMenu)
                yield return menu.StartMatch();
            yield return WaitForMatch();
            if (throughMenu)
                menu.CheckMatch();

            yield return LookAround();
            yield return tactics.PlayUntil(Minutes);
            yield return Finish(menu);
            long live = GC.GetTotalMemory(forceFullCollection: true);
            Console.WriteLine($"back home: {live >> 20} MB live, {Device.ResidentBytes >> 20} MB resident");
        }
    }

    private IEnumerator WaitForMatch()
    {
        for (float end = Time.Real + LongestLoading; LoadingScreen.Visible || Exists(hud) || GameBootstrap.Instance?.Hud is null;)
        {
            if (Time.Real > end)
                throw new TimeoutException("Матч не загрузился.");
            if (LoadingScreen.Visible)
                Album.Take("loading");
            yield return null;
        }

        hud = GameBootstrap.Instance.Hud;
        tactics = new Tactics(hud, Album);
        yield return new WaitRealSeconds(1f);
        Album.Take("start");
        yield return null;
    }

    /// <summary>Opens every panel and closes it again, and holds a button for its tooltip.</summary>
    private IEnumerator LookAround()
    {
        foreach (string button in (string[])["Shop", "Level", "TopBar", "Ping", "Menu"])
        {
            yield return Hand.Tap(hud.Part(button)!);
            Expect(hud.PanelOpen, $"«{button}» ничего не открывает");
            Album.Take($"panel-{button.ToLowerInvariant()}");
            yield return ClosePanel(hud);
        }
        yield return Hand.Hold(hud.AbilityButtons[0].Rect, () => Album.Take("tooltip"));
    }

    private static int KillsOf(Team team) => GameClient.Players.Where(player => player.Team == team).Sum(player => player.Kills);

    private static BuildingUnit? StandingBase(Team team) => Unit.All.OfType<BuildingUnit>()
        .FirstOrDefault(building => building is { Kind: BuildingKind.Ancient, IsAlive: true } && building.Team == team);

    private static void Report(OwnMove prediction)
    {
        var actions = prediction.Actions;
        Console.WriteLine($"prediction: {prediction.Replays} replays in {prediction.ReplayMs:0} ms pulled the hero "
            + $"{prediction.Pulled:0} m; the server confirmed {actions.MatchedSwings} of {actions.PredictedSwings} swings and "
            + $"{actions.MatchedCasts} of {actions.PredictedCasts} casts, and added {prediction.ForeignSwings} swings");
    }

    private IEnumerator Finish(MenuPlayer menu)
    {
        string outcome = Settings.GetInt("kelvo.last.win") == 1 ? "won" : "lost";
        Console.WriteLine($"match {Album.Match}: {KelvoText.HeroName(Hero.Npc)}, {KelvoText.ClockText(GameClient.MatchTime)}, "
            + $"{(GameOver is null ? "cut short" : outcome)}, level {Hero.Level}, "
            + $"{Hero.Kills}/{Hero.Deaths}/{Hero.Assists}, {Hero.LastHits} last hits, {tactics.Seen}");
        if (GameClient.OwnMove is { } prediction)
            Report(prediction);
        Expect(tactics.Seen.Purchases > 0, "Герой ничего не купил");

        // In a minute or two a hero may meet nobody to cast at.
        Expect(tactics.Seen.Casts > 0 || !MustFinish, "Герой ничего не применил");
        Expect(GameOver is not null || !MustFinish, "Матч не закончился");
        if (GameOver is null)
            yield return CutShort();

        var winner = Exists(StandingBase(Team.Dire)) ? Team.Dire : Team.Radiant;
        int[] scores = [KillsOf(Team.Radiant), KillsOf(Team.Dire)];
        yield return new WaitRealSeconds(1.5f);
        Album.Take("fall");
        yield return new WaitRealSeconds(5f);
        Album.Take("result");
        yield return Hand.Tap(GameOver!.Find("ContinueButton")!);
        yield return menu.ReadResult(winner, scores);
    }

    // The one thing that is not done with the mouse: the sides take turns in losing their main building.
    private IEnumerator CutShort()
    {
        Album.Take("last");
        yield return null;
        var doomed = StandingBase(Album.Match % 2 == 0 ? Team.Radiant : Team.Dire)!;
        doomed.Kill(new DamageInfo(null, null, doomed.Health, DamageType.Pure));
        yield return Until(() => GameOver is not null, "Итог матча не показан.");
    }
}
