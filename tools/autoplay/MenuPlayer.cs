/*
 * Drives the menu in coroutines that find elements by path, tap them through Hand and pause for
 * the page to settle before a picture is taken. StartMatch keeps the bought items and the heroes
 * of the showcase in two fields, and CheckMatch compares them with the running match, so it
 * belongs after StartMatch and the loading. ReadResult picks up at the post-game page and ends on
 * the home page, where the next StartMatch begins. A path that is not found throws and ends the
 * script, while a failed Expect is logged and the script goes on.
 */
using System.Collections;
using static Kelvo.Tools.Script;

namespace Kelvo.Tools;

/// <summary>The scripted player's way through the menu, with the mouse alone: into a match, and from its result back home.</summary>
internal sealed class MenuPlayer(Album album, string? wantedHero)
{
    private const float IntroSeconds = 3.2f;
    private const float PageSeconds = 0.8f;
    private const int Purchases = 2;

    private List<string> items = [];
    private List<string> heroes = [];

    /// <summary>
    /// Looked up anew at each use, since a whole match lies between one menu and the next.
    /// </summary>
    private static MenuUi? Menu => Scenes.Find<MenuUi>();

    /// <summary>Opens every page that the home page leads to, and returns.</summary>
    public IEnumerator LookAround()
    {
        yield return WaitForMenu();
        yield return new WaitRealSeconds(IntroSeconds);
        yield return Look("home");
        yield return Visit("Home/PlayColumn/ModeChip", "modes", wayBack: "Modes/Area/Close");
        yield return Visit("Home/Settings", "settings", wayBack: "Back");
        yield return OpenHero();
        yield return Visit("Pages/Hero/HeroTabs/Tabs/Tab1", "about", wayBack: "TopBar/Home");
        yield return Visit("Home/Rail1", "profile", wayBack: "Back");
    }

    /// <summary>From the home page: picks a hero, buys some starting items, and waits until the match begins to load.</summary>
    public IEnumerator StartMatch()
    {
        yield return Hand.Tap(At("Home/PlayColumn/Play"));
        yield return new WaitRealSeconds(PageSeconds);
        // The grid's other children and the cards that are covered drop out here, as a tap could
        // not pick a hero with them.
        var cards = Descendants(At("Pick/Left/Grid")).FindAll(card => Menu!.Heroes.Contains(card.Name) && Hand.CanReach(card));
        // If the wanted hero is not among these cards, the match number picks one: with 20 cards,
        // match 1 takes index 1 and match 19 index 19, and match 20 starts over at 0.
        yield return Hand.Tap(cards.Find(card => card.Name == wantedHero) ?? cards[album.Match % cards.Count]);
        yield return Look("pick");
        yield return Hand.Tap(At("Pick/Hero/Pick"));

        var shop = At("Pick/Left/Strategy");
        yield return Until(() => shop.ActiveSelf, "Стадия планирования не началась.");
        var tiles = Descendants(shop).FindAll(tile => tile.Name.StartsWith(ItemDef.Prefix) && ItemDef.Get(tile.Name)!.Cost < 200);
        var chosen = tiles.TakeLast(Purchases).ToList();
        items = chosen.ConvertAll(tile => tile.Name);
        foreach (var tile in chosen)
            yield return Hand.Tap(tile);
        yield return Look("strategy");

        var showcase = At("Pick/Showcase");
        yield return Until(() => showcase.ActiveSelf, "Команды не показаны.");
        // Read while the showcase is up, because CheckMatch needs the names once the menu has
        // gone.
        heroes = [.. Descendants(showcase).Select(card => card.Name).Where(Menu!.Heroes.Contains)];
        yield return Look("showcase");
        yield return Until(() => LoadingScreen.Visible, "Матч не начался.");
    }

    /// <summary>From the home page: opens a hero's page and asks to try that hero out.</summary>
    public IEnumerator OpenSandbox()
    {
        yield return WaitForMenu();
        yield return new WaitRealSeconds(IntroSeconds);
        yield return OpenHero();
        yield return Hand.Tap(Descendants(At("Pages/Hero")).First(button => button.Name == "Demo"));
    }

    public static IEnumerator WaitForMenu() => Until(() => Exists(Menu) && !LoadingScreen.Visible, "Меню не открылось.");

    /// <summary>The match that has just begun must be the one that was put together in the menu.</summary>
    public void CheckMatch()
    {
        // An empty slot gives null here, which does not matter: Except looks for bought names that
        // the bag lacks. It compares names and not how many there are of each.
        var carried = GameClient.Hero.Items.Bag.Select(item => item?.Def?.Name);
        Expect(!items.Except(carried).Any(), "Купленных предметов нет у героя");
        Expect(heroes.Count == 10 && !heroes.Except(GameClient.Players.Select(player => player.Npc)).Any(), "В матче другие герои");
    }

    /// <summary>Reads the post-game page, and goes home from it.</summary>
    public IEnumerator ReadResult(Team winner, int[] scores)
    {
        yield return WaitForMenu();
        yield return Look("postgame");
        var header = At("Pages/PostGame/Content/Header");
        string title = header.Find("VictoryText")!.Get<Label>()!.Text;
        // The labels are read when SequenceEqual runs, so that has to come before the tap that
        // leaves the page. They must stand in the order of the scores from ScriptedPlayer, Radiant
        // first.
        var shown = header.Children.Where(child => child.Name == "Score").Select(score => int.Parse(score.Get<Label>()!.Text));
        Expect(title.EndsWith(winner == Team.Dire ? "Тьмы" : "Света"), $"Итоги называют не того победителя: «{title}»");
        Expect(shown.SequenceEqual(scores), "В итогах другой счёт");

        yield return Hand.Tap(At("TopBar/Home"));
        yield return Look("home-after");
        Expect(Menu!.Current == MenuUi.Page.Home, "Главная не открылась");
    }

    private static UiRect At(string path) => Menu?.Root.Find(path) ?? throw new InvalidOperationException($"В меню нет «{path}».");

    /// <summary>
    /// Ends on the hero's own page, from which LookAround and OpenSandbox carry on.
    /// </summary>
    private IEnumerator OpenHero()
    {
        yield return Hand.Tap(At("Home/Rail0"));
        yield return Look("heroes");
        yield return Hand.Tap(Descendants(At("Pages/Heroes")).First(card => Menu!.Heroes.Contains(card.Name)));
        yield return Look("hero");
    }

    /// <summary>
    /// The way back is looked up after the page has opened, so it may lie on that page. The last
    /// pause lets the home page return before the next tap.
    /// </summary>
    private IEnumerator Visit(string button, string moment, string wayBack)
    {
        yield return Hand.Tap(At(button));
        yield return Look(moment);
        yield return Hand.Tap(At(wayBack));
        yield return new WaitRealSeconds(PageSeconds);
    }

    private IEnumerator Look(string moment)
    {
        yield return new WaitRealSeconds(PageSeconds);
        album.Take($"menu-{moment}");
        yield return null;
    }
}
