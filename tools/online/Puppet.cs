using System.Collections;
using System.Collections.Concurrent;
using static Kelvo.Tools.Script;

namespace Kelvo.Tools;

/// <summary>
/// A player of an online check. It takes cues from the standard input, carries each out with mouse and keyboard alone, and answers
/// with a line that says what it then sees.
/// </summary>
internal sealed class Puppet(Album album) : Component
{
    public const string Answer = "[Puppet] done:";

    private const float PageSeconds = 0.8f;
    private const int VersionTaps = 5;
    private const string FriendPanel = "FriendPanel";

    private readonly ConcurrentQueue<string> cues = new();
    private string seen = "";

    private static MenuUi? Menu => LoadingScreen.Visible ? null : Scenes.Find<MenuUi>();

    private static MobileHud? Hud => LoadingScreen.Visible ? null : GameBootstrap.Instance?.Hud;

    protected override void OnStart()
    {
        new Thread(ReadCues) { IsBackground = true }.Start();
        Routines.Start(this, Obey());
    }

    private static UiRect? Find(string path) => Menu?.Root.Find(path);

    private static string TextAt(string path) => Find(path)?.Get<Label>()?.Text ?? "";

    private static bool CanPress(UiRect? element) => Hand.CanReach(element) && element!.Get<Button>()?.IsOperable != false;

    private static IEnumerator Press(string path) => Press(() => Find(path), path);

    /// <summary>Waits until the element can be pressed and has come to rest.</summary>
    private static IEnumerator Press(Func<UiRect?> element, string name)
    {
        yield return Until(() => CanPress(element()), $"«{name}» не нажимается.");
        yield return new WaitRealSeconds(PageSeconds);
        yield return Hand.Tap(element()!);
    }

    private static IEnumerator Type(string path, string text)
    {
        yield return Press(path);
        Input.PostKey(Key.End);
        foreach (char _ in Find(path)!.Get<TextField>()!.Text)
            Input.PostKey(Key.Backspace);
        yield return null;
        Input.PostText(text);
        yield return null;
    }

    private static IEnumerator AwaitPage(MenuUi.Page page) => Until(() => Menu?.Current == page, $"Страница {page} не открылась.");

    private void ReadCues()
    {
        while (Console.ReadLine() is { } cue)
            cues.Enqueue(cue);
        AppInfo.Quit();
    }

    private IEnumerator Obey()
    {
        while (true)
        {
            if (cues.TryDequeue(out string? cue))
            {
                seen = "";
                yield return CarryOut(cue.Split(' '));
                Console.WriteLine($"{Answer}{seen}");
            }
            yield return null;
        }
    }

    private IEnumerator CarryOut(string[] cue) => cue switch
    {
        ["nick", var name] => ChooseNick(name),
        ["create"] => CreateLobby(),
        ["join", var code] => JoinLobby(code),
        ["invite"] => Invite(),
        ["accept", .. var invitation] => Accept(string.Join(' ', invitation)),
        ["own-server", var address, var code, var name] => JoinOwnServer(address, code, name),
        ["press", var path] => Press(path),
        ["look", var moment] => Look(moment),
        ["pick", var card] => Pick(int.Parse(card)),
        ["walk"] => Walk(),
        ["play", var manner] => PlayToTheEnd(reckless: manner == "recklessly"),
        ["profile"] => ReadProfile(),
        ["compare"] => CompareHistories(),
        ["dismiss-crash"] => DismissCrash(),
        _ => throw new FormatException($"\"{cue[0]}\" is no cue."),
    };

    private IEnumerator Look(string moment)
    {
        yield return new WaitRealSeconds(PageSeconds);
        album.Take(moment);
        yield return null;
    }

    private IEnumerator DismissCrash()
    {
        yield return Until(() => Find("CrashNotice") is { ActiveSelf: true }, "О вылете не сообщено.");
        Input.PostKey(Key.Escape);
    }

    private IEnumerator ChooseNick(string name)
    {
        const string Step = "Account/Card/Step1";
        yield return Type($"{Step}/Nick", name);
        yield return Until(() => TextAt($"{Step}/Nick/Status") == "Свободно", "Ник не проверен.");
        yield return Look("nick");
        yield return Press($"{Step}/Next");
        yield return Press("Account/Card/Step2/Done");
        seen = OnlineMenu.AccountName;
    }

    private IEnumerator CreateLobby()
    {
        yield return Press("Home/Friends");
        yield return Press($"{FriendPanel}/CreateTab/Create");
        yield return Until(() => TextAt("Pages/Friend/Code/Inner/Letters") != "", "Лобби не создано.");
        yield return Press("Pages/Friend/Code/Inner/Copy");
        seen = Input.Clipboard;
    }

    private IEnumerator Invite()
    {
        yield return CreateLobby();
        yield return Press("Pages/Friend/Code/Inner/Share");
        seen = Input.Clipboard;
    }

    private IEnumerator Accept(string invitation)
    {
        Input.SetClipboard(invitation);
        yield return Press("Home/Friends");
        yield return Press($"{FriendPanel}/Tabs/ВОЙТИ ПО КОДУ");
        yield return Press($"{FriendPanel}/JoinTab/Paste");
        yield return Press($"{FriendPanel}/JoinTab/Join");
        yield return AwaitPage(MenuUi.Page.Friend);
    }

    private IEnumerator JoinLobby(string code)
    {
        yield return Press("Home/Friends");
        yield return Press($"{FriendPanel}/Tabs/ВОЙТИ ПО КОДУ");
        yield return Type($"{FriendPanel}/JoinTab/Input", code.ToLowerInvariant());
        yield return Look("code");
        Input.PostKey(Key.Enter);
        yield return AwaitPage(MenuUi.Page.Friend);
    }

    private IEnumerator JoinOwnServer(string address, string code, string name)
    {
        const string Form = "Pages/Online/Area/Connect";
        yield return Press("Home/Settings");
        yield return new WaitRealSeconds(PageSeconds);
        var version = Descendants(Find("Pages/Settings")!).Single(element => element.Name == "DevTap");
        while (!Hand.CanReach(version))
        {
            Input.PostWheel(-3, Screen.Size / 2);
            yield return new WaitRealSeconds(PageSeconds / 2);
        }
        for (int tap = 0; tap < VersionTaps; tap++)
            yield return Hand.Tap(version);

        yield return Type($"{Form}/Name", name);
        yield return Type($"{Form}/Own/Address", address);
        yield return Type($"{Form}/Own/Code", code);
        yield return Press($"{Form}/Own/Join");
        yield return Until(() => CanPress(Find("Pages/Online/Area/Lobby/Leave")), "Лобби не открылось.");
    }

    /// <summary>Answers with the hero's unit name.</summary>
    private IEnumerator Pick(int card)
    {
        yield return AwaitPage(MenuUi.Page.Pick);
        yield return new WaitRealSeconds(PageSeconds);
        var cards = Descendants(Find("Pick/Left/Grid")!).FindAll(element => Menu!.Heroes.Contains(element.Name) && Hand.CanReach(element));
        seen = cards[card].Name;
        yield return Hand.Tap(cards[card]);
        yield return Press("Pick/Hero/Pick");
    }

    /// <summary>Waits for the match, and sees that an order is obeyed. Answers with the mode, the hero and the number of players.</summary>
    private IEnumerator Walk()
    {
        yield return Until(() => Hud is not null && GameClient.Hero.IsAlive, "Матч не начался.");
        yield return new WaitRealSeconds(PageSeconds);
        var from = Hud!.HeroPos;
        yield return new Tactics(Hud, album).StepOut();
        yield return Until(() => Vector3.Distance(from, Hud.HeroPos) > 2, "Герой не идёт.");
        yield return Look("match");
        seen = $"{NetSession.Instance!.Start!.Mode} {GameClient.Hero.Npc} {GameClient.Players.Count}";
    }

    /// <summary>Answers with the title of the post-game page.</summary>
    private IEnumerator PlayToTheEnd(bool reckless)
    {
        var tactics = new Tactics(Hud!, album) { Reckless = reckless };
        yield return tactics.PlayUntil(float.PositiveInfinity);
        yield return Press(() => tactics.GameOver!.Find("ContinueButton"), "ContinueButton");
        yield return AwaitPage(MenuUi.Page.PostGame);
        yield return Look("postgame");
        seen = TextAt("Pages/PostGame/Content/Header/VictoryText");
        yield return Press("TopBar/Home");
    }

    /// <summary>Answers with the name and the results that the service has for the player.</summary>
    private IEnumerator ReadProfile()
    {
        yield return Press("Home/Rail1");
        var page = (ProfilePage)Menu!.PageOf(MenuUi.Page.Profile);
        yield return Until(() => page.Shown is { Matches: [{ Local: null }, ..] }, "В профиле нет игр со службы.");
        yield return Look("profile");
        var shown = page.Shown!;
        seen = $"{shown.Name}: {shown.Games} played, {shown.Wins} won, {shown.Matches.Count(game => game.Abandon)} abandoned";
        yield return Press("Back");
    }

    /// <summary>Answers whether the game remembers the matches that the service does, with the same results.</summary>
    private IEnumerator CompareHistories()
    {
        yield return ReadProfile();
        var page = (ProfilePage)Menu!.PageOf(MenuUi.Page.Profile);
        var atService = page.Shown!.Matches.Select(ResultOf).ToList();
        var here = LocalProfile.From(MatchLog.All, "", "").Matches.Select(ResultOf).ToList();
        seen = $"{here.Count} matches, at the service "
            + (here.SequenceEqual(atService) ? "the same" : $"{string.Join(", ", atService)} instead of {string.Join(", ", here)}");

        static string ResultOf(ProfileGame game) => $"{game.Hero} {game.Won} {game.Mode} {game.Kills}/{game.Deaths}/{game.Assists}";
    }
}
