using System.Collections;

namespace Kelvo.Tools;

/// <summary>
/// Plays whole matches with the mouse alone, knowing only what the client shows. What would stop a person is logged as an error:
/// a covered button, a hero that does not walk, a match that does not end.
/// </summary>
internal sealed partial class ScriptedPlayer : Component
{
    private const float Reaction = 0.3f;
    private const float LongestLoading = 120f;

    private Routine? routine;
    private MobileHud hud = null!;
    private Tally tally = new();

    public required int Matches { get; init; }

    /// <summary>Minutes after the horn at which a match is left.</summary>
    public required float Minutes { get; init; }

    /// <summary>Whether it is an error to have no winner by then.</summary>
    public required bool MustFinish { get; init; }

    public required Album Album { get; init; }

    public bool Done => routine is { IsRunning: false };

    private HeroMirror Hero => hud.Hero;

    private UiRect? GameOver => hud.Root.Find("GameOver");

    protected override void OnStart() => routine = Routines.Start(this, PlayAll());

    private static void Expect(bool condition, string complaint)
    {
        if (!condition)
            Log.Error($"[Autoplay] {complaint}");
    }

    private IEnumerator PlayAll()
    {
        for (Album.Match = 1; Album.Match <= Matches && Log.ErrorCount == 0; Album.Match++)
        {
            yield return WaitForMatch();
            tally = new Tally();
            yield return LookAround();
            while (GameOver is null && GameClient.MatchTime < Minutes * 60f)
            {
                yield return Turn();
                yield return new WaitRealSeconds(Reaction);
            }
            yield return Finish(another: Album.Match < Matches);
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
        lane = LaneOf(Hero.Team);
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
            yield return ClosePanel();
        }
        yield return Hand.Hold(hud.AbilityButtons[0].Rect, () => Album.Take("tooltip"));
    }

    private IEnumerator ClosePanel()
    {
        yield return null;
        if (hud.PanelOpen)
            yield return Hand.Tap(Reachable(hud.Overlays, "Close").First());
        Expect(!hud.PanelOpen, "Панель не закрывается");
    }

    private static IEnumerable<UiRect> Reachable(UiRect under, string namePrefix)
    {
        List<UiRect> all = [];
        under.Object.GetAllInChildren(all);
        return all.Where(element => element.Name.StartsWith(namePrefix) && Hand.CanReach(element));
    }

    private IEnumerator Finish(bool another)
    {
        Console.WriteLine($"match {Album.Match}: {MobileHud.HeroName(Hero.Npc)}, {MobileHud.ClockText(GameClient.MatchTime)}, "
            + $"{(GameOver is null ? "left unfinished" : Settings.GetInt("kelvo.last.win") == 1 ? "won" : "lost")}, level {Hero.Level}, "
            + $"{Hero.Kills}/{Hero.Deaths}/{Hero.Assists}, {Hero.LastHits} last hits, {tally}");
        Expect(tally is { Purchases: > 0, Casts: > 0 }, "Герой ничего не купил или не применил");
        Expect(GameOver is not null || !MustFinish, "Матч не закончился");
        if (GameOver is null)
        {
            Album.Take("last");
            yield return null;
            if (another)
                AppFlow.StartNextMatch();
            yield break;
        }

        yield return new WaitRealSeconds(1.5f);
        Album.Take("fall");
        yield return new WaitRealSeconds(5f);
        Album.Take("result");
        yield return Hand.Tap(GameOver.Find(another ? "Result/ContinueButton" : "Result/QuitButton")!);
        yield return new WaitRealSeconds(1f);
        Expect(another, "Программа не завершилась");
    }

    /// <summary>What the player has seen work.</summary>
    private sealed record Tally
    {
        public int Purchases { get; set; }

        public int Casts { get; set; }

        public int Talents { get; set; }

        public int Teleports { get; set; }

        public override string ToString() => $"{Purchases} purchases, {Casts} casts, {Talents} talents, {Teleports} teleports";
    }
}
