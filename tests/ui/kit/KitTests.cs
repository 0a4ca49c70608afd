namespace Kelvo.Ui.Tests;

public sealed class KitTests : IDisposable
{
    private readonly UiRect root = MobileUi.RootCanvas("Canvas", 0).Rect;

    public void Dispose() => Scenes.Clear();

    [Fact]
    public void An_anchored_element_keeps_its_distance_to_the_corner_on_a_wider_screen()
    {
        Screen.SetSize(2400, 1080);
        var button = MobileUi.At(MobileUi.Rect(root, "Button"), Anchor.TR, 2300, 40, 20, 20);

        Assert.Equal(new Vector2(2360, 1040), button.ScreenArea.Center);
        Assert.Equal(Vector2.UnitX, MobileUi.AnchorPoint((Anchor)9));
    }

    [Fact]
    public void Sprites_with_borders_are_sliced_and_missing_ones_are_none()
    {
        Assert.Equal(ImageMode.Sliced, MobileUi.Panel(root, "Card", "card").Mode);
        Assert.Equal(ImageMode.Simple, MobileUi.Panel(root, "Ring", "ring").Mode);
        Assert.Null(MobileUi.S("no_such_sprite"));
        Assert.Null(MobileUi.SpellIcon("_nothing"));
    }

    [Fact]
    public void A_tween_replaces_only_its_own_kind_and_dies_quietly_with_its_target()
    {
        var group = MobileUi.Rect(root, "Dialog").Add<OpacityGroup>();
        List<string> finished = [];
        MenuTween.Fade(group, 0, 1, Curve.Linear, done: () => finished.Add("replaced"));
        MenuTween.Scale(group.Rect, 2, 2, Curve.Linear, done: () => finished.Add("destroyed"));
        MenuTween.Fade(group, 0.5f, 0.5f, Curve.EaseInOut, delay: 0.5f, done: () => finished.Add("faded"));

        Run(0.25f);
        Assert.Equal(1, group.Alpha);
        Run(0.5f);
        Assert.Equal(0.75f, group.Alpha, 0.01f);
        Assert.Equal(1.375f, group.Rect.Scale.X, 0.01f);
        Run(0.5f);
        group.Object.Destroy();
        Run(1);

        Assert.Equal(["faded"], finished);
        Assert.False(MenuTween.Running(group.Rect));
    }

    private static void Run(float seconds)
    {
        for (float passed = 0f; passed < seconds; passed += 0.25f)
            FrameLoop.Run(0.25f);
    }
}
