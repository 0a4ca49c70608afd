using Marvessa;

namespace Kelvo.Ui.Tests;

/// <summary>The menu without a window, in a fresh data folder. Matches that it starts are collected instead of loaded.</summary>
public abstract class MenuTest : IDisposable
{
    protected const string Axe = "npc_kelvo_hero_axe";
    protected const string Lina = "npc_kelvo_hero_lina";

    private const float FrameTime = 0.1f;

    private readonly string dataFolder = AppInfo.DataFolder = Directory.CreateTempSubdirectory("kelvo-menu").FullName;
    private readonly int errorsBefore = Log.ErrorCount;

    protected MenuTest()
    {
        Settings.Open(null);
        MatchLog.Unload();
        Screen.SetSize(1280, 720);
        Input.ReleaseAll();
    }

    protected MenuUi Menu { get; private set; } = null!;

    protected List<MatchSetup> Started { get; } = [];

    public void Dispose()
    {
        GC.SuppressFinalize(this);
        KelvoCrashReport.OnQuit();
        Scenes.Clear(includeKept: true);
        Settings.Open(null);
        MatchLog.Unload();
        Directory.Delete(dataFolder, recursive: true);
        Assert.True(Log.ErrorCount == errorsBefore, Log.LastError);
    }

    protected static void Run(float seconds)
    {
        for (float time = 0; time < seconds; time += FrameTime)
        {
            Input.BeginFrame();
            FrameLoop.Run(FrameTime);
        }
    }

    protected static void PressEscape()
    {
        Input.PostKey(Key.Escape);
        Run(0.6f);
    }

    /// <summary>Adds a match to the history as its oldest.</summary>
    protected static void Played(string hero, bool won, int kills = 0) => MatchLog.All.Add(new MatchLog.Match
    {
        Winner = won ? Team.Radiant : Team.Dire,
        Difficulty = 1,
        Players =
        [
            new() { Hero = hero, Team = Team.Radiant, You = true, Kills = kills, Items = [ItemNames.Mango, null, "item_withdrawn"] },
            new() { Hero = "npc_kelvo_hero_withdrawn", Team = Team.Dire, Bot = true, Kills = 7 },
        ],
    });

    /// <summary>Builds the menu as its scene does, and lets the intro pass.</summary>
    protected void OpenMenu()
    {
        Scenes.Clear(includeKept: true);
        MobileUi.EnsureEventSystem();
        Menu = MenuUi.Create(GameBootstrap.Playable, Started.Add);
        Menu.Object.Add<MenuAudio>();
        Run(3.2f);
    }

    /// <summary>The first shown element of each name in turn, at any depth: "Grid/npc_kelvo_hero_axe".</summary>
    protected UiRect Find(string names) => names.Split('/').Aggregate(Menu.Root, (parent, name) =>
        Shown<UiRect>(parent).Find(element => element.Name == name) ?? throw new ArgumentException($"\"{name}\" is not shown."));

    protected static List<T> Shown<T>(UiRect under) where T : class
    {
        List<T> all = [];
        under.Object.GetAllInChildren(all);
        return all;
    }

    /// <summary>Nothing that is shown is a white block or a raw key.</summary>
    protected void AssertSound()
    {
        Assert.DoesNotContain(Shown<Image>(Menu.Root), image => image.Sprite is null && image.Color == Color.White);
        Assert.DoesNotContain(Shown<Label>(Menu.Root), label => label.Text.Contains("KELVO_") || label.Text.Contains("{s:"));
    }

    protected string TextOf(string names) => Find(names).Object.GetInChildren<Label>()!.Text;

    /// <summary>Clicks as the mouse does, after scrolling the element into view.</summary>
    protected void Tap(string names)
    {
        Input.PostClick(Reach.PointOn(Find(names)));
        Run(0.6f);
    }
}
