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

    [Theory]
    [InlineData("attack", "lasthit", 1.25f, 1280, 720)]
    [InlineData("ability.0", "attack", 1f, 1280, 720)]
    [InlineData("deny", "quickbuy", 1f, 1280, 720)]
    [InlineData("bars", "items", 1f, 2340, 1080)]
    public void An_element_stays_where_it_was_dropped(string key, string next, float buttonScale, int width, int height)
    {
        Screen.SetSize(width, height);
        Hud.SetScale(buttonScale);
        Sync();
        Drag(Centre(key), new Vector2(width, height) / 2);
        var dropped = Centre(key);

        Drag(Centre(next), Centre(next) + new Vector2(-60, 40));
        Editor.Done();
        foreach (string item in (string[])["blink", "black_king_bar", "force_staff", "cyclone", "manta"])
            GiveItem("item_" + item);
        Sync();

        Assert.InRange(Vector2.Distance(dropped, Centre(key)), 0f, 1f);

        Vector2 Centre(string of) => Hud.Root.LocalToScreen(Hud.Layout.Bounds(Hud.Layout.Get(of)!)!.Value.Center);
    }

    [Theory]
    [InlineData("Actions/ItemButtons/Tp", 60f, 40f)]
    [InlineData("Buffs", 900f, 420f)]
    public void The_dock_keeps_its_size_when_a_piece_is_moved_away_from_it(string part, float x, float y)
    {
        float before = Hud.Part("Bars")!.ScreenArea.Width;

        Drag(CentreOf(part), new Vector2(x, y));

        Assert.Equal(before, Hud.Part("Bars")!.ScreenArea.Width, 1f);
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
    public void A_button_that_was_moved_a_little_comes_no_nearer_to_the_next_one_in_the_match()
    {
        float Distance() => Vector2.Distance(CentreOf("Actions/ItemButtons/Item2"), CentreOf("Actions/ItemButtons/Item3"));
        var centre = CentreOf("Actions/ItemButtons/Item2");
        Drag(centre, centre + new Vector2(-12, 12));
        float inEditor = Distance();
        Editor.Done();
        foreach (string item in (string[])["blink", "black_king_bar", "force_staff", "cyclone", "manta"])
            GiveItem("item_" + item);
        Sync();

        Assert.Equal(inEditor, Distance(), 1f);
    }

    [Fact]
    public void A_button_that_was_moved_far_away_stays_on_the_screen_when_the_buttons_grow()
    {
        Drag(CentreOf("Actions/ItemButtons/Tp"), new Vector2(60, 300));
        Editor.Done();
        Hud.SetScale(1.25f);
        Sync();

        Assert.True(Hud.Part("Actions/ItemButtons/Tp")!.ScreenArea.X > -1f);
    }

    [Theory]
    [InlineData("Actions/ItemButtons/Tp", 0.8f)]
    [InlineData("Madstone", 1f)]
    public void A_piece_that_was_moved_far_away_is_there_in_the_match(string part, float buttonScale)
    {
        Screen.SetSize(2340, 1080);
        Hud.SetScale(buttonScale);
        Sync();
        var place = new Vector2(200, 600);
        Drag(CentreOf(part), place);
        Editor.Done();
        Sync();

        Assert.InRange(Vector2.Distance(place, CentreOf(part)), 0f, 15f);
    }

    [Theory]
    [InlineData("Actions/ItemButtons/Tp")]
    [InlineData("Actions/ItemButtons/Item0")]
    public void An_item_button_stays_where_it_was_dropped_when_the_hero_has_fewer_abilities(string part)
    {
        Drag(CentreOf(part), new Vector2(500, 400));
        var dropped = CentreOf(part);
        Editor.Done();
        foreach (var slot in Hud.AbilityButtons.Skip(2).Select(button => Hero.Abilities[button.Slot.Index]).ToList())
            Hero.RemoveAbility(slot);
        Sync();

        Assert.InRange(Vector2.Distance(dropped, CentreOf(part)), 0f, 1f);
    }

    [Fact]
    public void A_button_steps_aside_for_one_that_is_dropped_on_it_and_the_others_stay()
    {
        var under = CentreOf("Actions/LastHit");
        var other = CentreOf("Actions/ItemButtons/Item0");

        Drag(CentreOf("Actions/ItemButtons/Tp"), under);

        float touching = (Hud.Part("Actions/LastHit")!.ScreenArea.Width + Hud.Part("Actions/ItemButtons/Tp")!.ScreenArea.Width) / 2;
        Assert.True(Vector2.Distance(CentreOf("Actions/LastHit"), CentreOf("Actions/ItemButtons/Tp")) > touching);
        Assert.Equal(other, CentreOf("Actions/ItemButtons/Item0"));
    }

    [Fact]
    public void The_dock_stands_in_the_match_where_it_stood_beside_a_moved_button()
    {
        Screen.SetSize(2340, 1080);
        Sync();
        Drag(CentreOf("Actions/LastHit"), CentreOf("Actions/LastHit") + new Vector2(-40, 40));
        var dock = CentreOf("Bars");
        Editor.Done();
        Sync();

        Assert.Equal(dock, CentreOf("Bars"));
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
