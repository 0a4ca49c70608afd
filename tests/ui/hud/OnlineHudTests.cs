namespace Kelvo.Ui.Tests;

/// <summary>The HUD against a real server in a process of its own.</summary>
public sealed class OnlineHudTests : IDisposable
{
    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("online-hud");
    private readonly OnlineSeat seat;

    public OnlineHudTests()
    {
        Scenes.Clear(includeKept: true);
        AppInfo.DataFolder = folder.FullName;
        Screen.SetSize(1280, 720);
        seat = new OnlineSeat(folder.FullName, Frame);
    }

    public void Dispose()
    {
        Scenes.Clear(includeKept: true);
        NetDiagOverlay.Show(false);
        Settings.Open(null);
        seat.Dispose();
        folder.Delete(recursive: true);
    }

    [Fact]
    public void Chat_and_pause_work_over_the_network_and_nothing_overlaps_with_everything_showing()
    {
        var hud = seat.Enter("npc_kelvo_hero_lina");
        CrowdedHud.Fill(hud, seat);
        Assert.Contains(CrowdedHud.ShownTexts(hud.Root.Find("Toasts")!), toast => toast.Contains("Осталось пауз: 2"));

        foreach (var (width, height) in (ReadOnlySpan<(int, int)>)[(2340, 1080), (1920, 1080), (1280, 720)])
        {
            Screen.SetSize(width, height);
            for (int frame = 0; frame < 20; frame++)
                Frame();
            Assert.Empty(Overlaps(Pieces(hud)));
        }

        Input.PostClick(hud.Part("Courier")!.ScreenArea.Center);
        seat.Until(() => hud.Part("CourierPanel")!.ActiveSelf, "the courier's panel");
        Frame();
        Assert.Empty(Overlaps([hud.Part("CourierPanel")!, .. Pieces(hud)]));

        var banner = hud.Root.Find("NetBanner")!;
        double mayResume = Clock.Seconds + PauseRules.MinPaused;
        seat.Until(() => Clock.Seconds > mayResume, "the shortest pause");
        Input.PostClick(hud.Part("Pause")!.ScreenArea.Center);
        seat.Until(() => !banner.ActiveSelf, "the end of the pause");
        Input.PostClick(hud.Part("Pause")!.ScreenArea.Center);
        seat.Until(() => CrowdedHud.ShownTexts(hud.Root).Any(text => text.Contains("пока что не можете")), "the second pause's refusal");
    }

    private static void Frame()
    {
        Input.BeginFrame();
        FrameLoop.Run(SimTime.Dt);
    }

    /// <summary>Hidden pieces count too. The action buttons lie on rings, whose solver keeps them apart.</summary>
    private static List<UiRect> Pieces(MobileHud hud) =>
    [
        .. hud.Layout.Elements
            .Where(element => element.Key is not (HudJoystick.LayoutKey or "courier.panel"))
            .Where(element => !element.Rect!.Object.IsChildOf(hud.Part("Actions")!.Object))
            .SelectMany(element => element.Group ? element.Rect!.Children : [element.Rect!]),
        .. ((string[])["Pause", "ChatFeed", "Squad/Rally", "Minimap/Expand", "UpgradeChoice"]).Select(name => hud.Part(name)!),
        .. hud.Root.Find("Toasts")!.Children.Where(toast => toast.ActiveSelf),
        hud.Joystick.BaseRect,
        hud.Root.Find("NetBanner")!,
        Scenes.Find<KelvoPerfOverlay>()!.Rect.Children[0],
        Scenes.Find<NetDiagOverlay>()!.Rect.Children[0],
    ];

    private static IEnumerable<string> Overlaps(List<UiRect> pieces) =>
        from first in pieces
        from second in pieces.SkipWhile(piece => piece != first).Skip(1)
        where first.ScreenArea.Inflated(-1f).Overlaps(second.ScreenArea)
        select $"{first.Name} and {second.Name} at {Screen.Width}x{Screen.Height}";
}
