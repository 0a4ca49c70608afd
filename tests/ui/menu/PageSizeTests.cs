using Page = Kelvo.Ui.MenuUi.Page;

namespace Kelvo.Ui.Tests;

public sealed class PageSizeTests : OnlineTest
{
    /// <summary>The design's own size comes last, so that every page is first built at it and then resized.</summary>
    private static readonly (int Width, int Height)[] Sizes = [(1280, 720), (1024, 768), (1920, 1080), (2340, 1080)];

    public PageSizeTests() => Screen.SetSize(Sizes[^1].Width, Sizes[^1].Height);

    [Fact]
    public void The_pages_are_sound_at_every_size()
    {
        CosmeticsDef.Enabled = true;
        Played(Axe, won: true);
        OpenMenu();
        Page[] openedBelow = [Page.Hero, Page.Pick, Page.Online, Page.Friend];
        foreach (var page in Enum.GetValues<Page>().Except(openedBelow).Append(Page.Hero))
        {
            Menu.Go(page);
            AssertSoundAtEverySize(Menu.Root);
        }

        foreach (string tab in (string[])["Tab1", "Tab2"])
        {
            Tap(tab);
            AssertSoundAtEverySize(Menu.Root);
        }

        Menu.OpenPick();
        AssertSoundAtEverySize(Menu.Root);
        Tap("Hero/Pick");
        while (!Menu.Root.Find("Pick/Left/Strategy")!.ActiveSelf)
            Run(1);
        AssertSoundAtEverySize(Menu.Root);
    }

    [Fact]
    public void The_last_matchs_scene_fills_the_widest_window()
    {
        Played(Axe, won: true);
        OpenMenu();
        Screen.SetSize(3840, 1080);
        Run(0.1f);

        var scene = Scenes.FindAll<TextureImage>().First(layer => layer.Object.Name == "LastMatchScene").Rect;
        Assert.Equal(scene.Parent!.Width, scene.Width);
    }

    [Fact]
    public void The_panels_over_the_home_page_are_sound_at_every_size()
    {
        OpenMenu();
        (string Name, Action Open)[] panels =
        [
            ("Modes", Menu.Home.OpenModes),
            ("FriendPanel", () => Menu.Online.OpenFriend(byCode: false)),
            ("FriendPanel", () => Menu.Online.OpenFriend(byCode: true)),
            ("Account", () => Menu.Online.OpenAccount()),
        ];
        foreach (var (name, open) in panels)
        {
            open();
            AssertSoundAtEverySize(Find(name));
            PressEscape();
        }
    }

    [Theory]
    [InlineData(null, Page.Online)]
    [InlineData("WXYZ", Page.Friend)]
    public void The_online_pages_are_sound_at_every_size(string? lobbyCode, Page page)
    {
        OpenMenu();
        Menu.Online.OpenOwnServer();
        AssertSoundAtEverySize(Menu.Root);

        var session = new SceneObject("Room").Add<LocalRoom>().Enter("Very_Long_Name_16", lobbyCode);
        Until(() => session.LobbyVersion > 0 && Menu.Current == page);
        AssertSoundAtEverySize(Menu.Root);
        Assert.True(session.Connected);
    }

    [Fact]
    public void The_top_bars_artwork_stays_under_its_buttons_in_the_widest_window()
    {
        OpenMenu();
        Tap("Settings");
        float ScaleAt(int width, int height)
        {
            Screen.SetSize(width, height);
            Run(0.1f);
            var art = Find("TopBar/Art").Get<TextureImage>()!;
            return art.Rect.Width / art.UvRect.Width;
        }

        Assert.Equal(ScaleAt(1280, 720), ScaleAt(3840, 1080), 0.1f);
    }

    /// <summary>Every button can also be reached, and lies wholly on the screen unless it is in a list that scrolls.</summary>
    private void AssertSoundAtEverySize(UiRect under)
    {
        Run(0.6f);
        foreach (var (width, height) in Sizes)
        {
            Screen.SetSize(width, height);
            Run(0.3f);
            Canvases.Refresh();
            AssertSound();
            foreach (var button in Shown<Button>(under))
            {
                Reach.PointOn(button.Rect);
                var area = button.Rect.ScreenArea;
                bool isOnScreen = area.X >= -1 && area.Y >= -1 && area.XMax <= width + 1 && area.YMax <= height + 1;
                Assert.True(isOnScreen || button.Object.GetInParent<ScrollView>() is not null, $"\"{button.Rect.Name}\" sticks out.");
            }
        }
    }
}
