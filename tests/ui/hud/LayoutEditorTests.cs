namespace Kelvo.Ui.Tests;

public sealed class LayoutEditorTests : HudInputTest
{
    public LayoutEditorTests()
    {
        Hud.OpenLayoutEditor();
        Sync();
    }

    private HudLayoutEditor Editor => At("HudLayoutEditor").Get<HudLayoutEditor>()!;

    [Theory]
    [InlineData("Glyph")]
    [InlineData("Zoom")]
    [InlineData("Actions/LastHit")]
    public void A_moved_resized_and_faded_button_stays_so_after_a_click_and_in_the_next_match(string part)
    {
        // The editor shows all six item buttons, and the ring may shrink for them.
        Editor.Done();
        Sync();
        var before = Hud.Part(part)!.ScreenArea;
        Hud.OpenLayoutEditor();
        Sync();
        var place = new Vector2(640, 360);
        Drag(CentreOf(part), place);
        At("HudLayoutEditor/Toolbar/Sliders/Размер/Slider").Get<Slider>()!.Value = 1.3f;
        At("HudLayoutEditor/Toolbar/Sliders/Видимость/Slider").Get<Slider>()!.Value = 0.5f;
        Click(At("HudLayoutEditor/Toolbar/Готово").ScreenArea.Center);
        Assert.False(Hud.EditingLayout);

        Post(InputKind.PointerDown, CentreOf(part));
        Wait(0.2f);
        Assert.True(Hud.Part(part)!.ScreenArea.Width < before.Width * 1.29f);
        Post(InputKind.PointerUp, CentreOf(part));
        Wait(0.5f);
        AssertEdited(Hud);

        Hud.Object.DestroyNow();
        var next = MobileHud.Create(Hud.Hero, Hud.Rig);
        Sync();
        AssertEdited(next);

        void AssertEdited(MobileHud hud)
        {
            var button = hud.Part(part)!;
            Assert.InRange(Vector2.Distance(place, button.ScreenArea.Center), 0f, 8f);
            Assert.Equal(before.Width * 1.3f, button.ScreenArea.Width, 0.01f);
            Assert.Equal(0.5f, button.Get<OpacityGroup>()!.Alpha);
        }
    }

    [Fact]
    public void Presses_select_without_acting_and_the_toolbar_keeps_the_selection()
    {
        Click(CentreOf("Level"));
        Assert.Equal("level", Editor.Selected?.Key);

        Click(At("HudLayoutEditor/Toolbar/Title").ScreenArea.Center);
        Assert.Equal("level", Editor.Selected?.Key);

        Click(new Vector2(640, 360));
        Assert.Null(Editor.Selected);
        Assert.Empty(Sent);
        Assert.False(Hud.PanelOpen);
    }

    [Theory]
    [InlineData(1280, 720)]
    [InlineData(2340, 1080)]
    public void The_toolbar_hides_no_element(int width, int height)
    {
        Screen.SetSize(width, height);
        Sync();

        var toolbar = At("HudLayoutEditor/Toolbar").AreaIn(Hud.Root);
        Assert.DoesNotContain(Hud.Layout.Elements, element => Hud.Layout.Bounds(element) is { } bounds && toolbar.Contains(bounds.Center));
    }

    [Fact]
    public void A_group_is_resized_about_its_own_middle()
    {
        var timers = Hud.Layout.Get("bosstimers")!;
        var before = Hud.Layout.Bounds(timers)!.Value;
        Editor.Select(timers);
        Editor.SetScale(0.5f);

        Assert.InRange(Vector2.Distance(before.Center, Hud.Layout.Bounds(timers)!.Value.Center), 0f, 1f);
    }

    [Fact]
    public void A_pinch_resizes_and_the_finger_that_is_left_does_not_drag()
    {
        var centre = CentreOf("Minimap");
        Post(InputKind.PointerDown, centre, 0);
        Post(InputKind.PointerDown, centre + new Vector2(80, 0), 1);
        Post(InputKind.PointerMove, centre + new Vector2(60, 0), 1);
        Post(InputKind.PointerUp, centre + new Vector2(60, 0), 1);
        Post(InputKind.PointerMove, centre + new Vector2(200, -200), 0);

        Assert.Equal(new HudPlacement(Vector2.Zero, 0.75f, 1f), Editor.Selected!.Placement);
    }

    [Theory]
    [InlineData(-930f, -942f)]
    [InlineData(-910f, -920f)]
    [InlineData(930f, 942f)]
    [InlineData(30f, 40f)]
    [InlineData(50f, 40f)]
    public void A_dragged_element_snaps_to_a_near_edge_or_else_to_the_lattice(float centre, float snapped)
    {
        var move = HudSnap.SnapDelta(new Rect(centre - 50f, -50f, 100f, 100f), new Rect(-1000f, -500f, 2000f, 1000f));

        Assert.Equal(new Vector2(snapped - centre, 0f), move);
    }

    public override void Dispose()
    {
        Settings.Delete(HudLayoutStore.PrefsKey);
        base.Dispose();
    }
}
