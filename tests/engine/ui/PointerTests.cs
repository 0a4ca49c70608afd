namespace Kelvo.Engine.Tests;

public sealed class PointerTests : CanvasTest
{
    private readonly List<string> heard = [];

    [Fact]
    public void A_cameras_canvas_is_hit_after_the_overlays_and_only_while_its_camera_fills_the_screen()
    {
        var inScene = Canvas.Create("In the scene", 100, new Vector2(500, 250));
        inScene.Camera = new SceneObject("Camera", new Vector3(5, 6, 7), Maths.YawRotation(30)).Add<Camera>();
        var behind = Target(inScene.Rect, 0, 0, 100, 100);
        behind.Add<Canvas>().OverrideSorting = true;
        behind.Get<Canvas>()!.SortOrder = 200;
        var front = Target(Root, 0, 0, 100, 100);

        Assert.Same(front, Canvases.HitTest(new Vector2(50))?.Rect);
        Assert.Same(behind, Canvases.HitTest(new Vector2(150))?.Rect);
        Assert.Equal(new Vector2(25), behind.ScreenToLocal(new Vector2(150)));

        inScene.Camera.Enabled = false;
        Assert.Null(Canvases.HitTest(new Vector2(150)));
    }

    [Fact]
    public void The_topmost_target_is_hit_and_its_nearest_handling_ancestor_hears()
    {
        Clickable(Target(Root, 0, 0, 500, 500), "below");
        var parent = Clickable(Box(Root, 0, 0, 200, 200), "parent");
        Target(parent, 0, 0, 100, 100);

        Pointer.Tap(new Vector2(50));
        Pointer.Tap(new Vector2(150));
        parent.Add<OpacityGroup>().Interactable = false;
        Pointer.Tap(new Vector2(50));
        parent.Get<OpacityGroup>()!.BlocksPointers = false;
        Pointer.Tap(new Vector2(90));

        Assert.Equal(["parent", "below", "below"], heard);
    }

    [Fact]
    public void Sort_order_beats_tree_order_and_clipping()
    {
        var window = Box(Root, 0, 0, 100, 100).Add<ClipRect>().Rect;
        var outside = Clickable(Target(window, 200, 0, 100, 100), "outside");
        Pointer.Tap(new Vector2(250, 50));
        Assert.Empty(heard);

        Clickable(Target(Root, 0, 0, 500, 500), "cover");
        var lifted = outside.Add<Canvas>();
        lifted.OverrideSorting = true;
        lifted.SortOrder = 1;
        Pointer.Tap(new Vector2(250, 50));
        Assert.Equal(["outside"], heard);
    }

    [Fact]
    public void A_drag_stays_with_its_element_and_each_finger_with_its_own()
    {
        Target(Root, 0, 0, 100, 100).Object.Add(new Listener(heard));
        Clickable(Target(Root, 200, 0, 100, 100), "button");

        Pointer.Press(0, new Vector2(50));
        Pointer.Move(0, new Vector2(55, 50));
        Pointer.Press(1, new Vector2(250, 50));
        Pointer.Move(0, new Vector2(250, 50));
        Pointer.Release(1, new Vector2(250, 50));
        Pointer.Release(0, new Vector2(250, 50));

        Assert.Equal(["down", "exit", "drag", "button", "up"], heard);
    }

    [Theory]
    [InlineData(0.02f, 0.39f, 0, false)]
    [InlineData(0.02f, 0.2f, 100, true)]
    [InlineData(0.02f, 0.5f, 0, true)]
    [InlineData(2f, 0.2f, 0, false)]
    public void What_a_click_has_uncovered_takes_none_there_for_a_moment(float firstFrame, float later, float away, bool taken)
    {
        Clickable(Target(Root, 0, 0, 300, 100), "below");
        var cover = Clickable(Target(Root, 0, 0, 300, 100), "cover");
        cover.Get<Button>()!.Clicked += () => cover.SetActive(false);

        Pointer.Tap(new Vector2(50));
        foreach (float frame in (ReadOnlySpan<float>)[firstFrame, later])
        {
            FrameLoop.Run(frame);
            Pointer.BeginFrame();
        }
        Pointer.Tap(new Vector2(50 + away, 50));

        Assert.Equal(taken ? ["cover", "below"] : ["cover"], heard);
    }

    [Theory]
    [InlineData(0.16f)]
    [InlineData(0.5f)]
    public void Whoever_hammers_on_has_to_pause_before_he_hits_what_he_has_uncovered(float frame)
    {
        Clickable(Target(Root, 0, 0, 100, 100), "below");
        var cover = Clickable(Target(Root, 0, 0, 100, 100), "cover");
        cover.Get<Button>()!.Clicked += () => cover.SetActive(false);
        Root.Add<EventSystem>();

        for (int click = 0; click < 6; click++)
        {
            Input.PostClick(new Vector2(50));
            Frame(frame);
        }
        Assert.Equal(["cover"], heard);

        Frame(0.02f);
        Input.PostClick(new Vector2(50));
        Frame(0.5f);
        Assert.Equal(["cover", "below"], heard);
    }

    [Fact]
    public void Who_misses_and_clicks_on_or_goes_on_to_the_neighbour_is_heard()
    {
        Clickable(Target(Root, 0, 0, 300, 100), "ground");
        Clickable(Target(Root, 50, 0, 50, 100), "button");

        foreach (float x in (ReadOnlySpan<float>)[45, 55, 60])
            Pointer.Tap(new Vector2(x, 50));

        Assert.Equal(["ground", "button", "button"], heard);
    }

    [Fact]
    public void Fingers_that_touch_neighbours_at_once_are_both_heard()
    {
        Clickable(Target(Root, 0, 0, 50, 100), "left");
        Clickable(Target(Root, 50, 0, 50, 100), "right");

        Pointer.Press(0, new Vector2(45, 50));
        Pointer.Press(1, new Vector2(55, 50));
        Pointer.Release(1, new Vector2(55, 50));
        Pointer.Release(0, new Vector2(45, 50));

        Assert.Equal(["right", "left"], heard);
    }

    [Fact]
    public void A_click_can_be_called_off_by_a_handler_or_by_the_system()
    {
        var listener = Clickable(Target(Root, 0, 0, 100, 100), "click").Object.Add(new Listener(heard));
        Pointer.Press(0, new Vector2(50));
        Pointer.Cancel(0);
        listener.CancelsClicks = true;
        Pointer.Tap(new Vector2(50));

        Assert.Equal(["down", "up", "exit", "down", "up", "exit"], heard);
    }

    [Fact]
    public void Dragging_a_button_in_a_list_scrolls_it_within_its_ends_and_clicks_nothing()
    {
        var scroll = Target(Root, 0, 0, 200, 200).Add<ScrollView>();
        var content = scroll.Content = Box(scroll.Rect, 0, 0, 200, 500).SetAnchor(new Vector2(0.5f, 1));
        content.Pivot = new Vector2(0.5f, 1);
        content.Position = Vector2.Zero;
        Clickable(Target(content, 0, 0, 200, 500), "row");

        Pointer.Press(0, new Vector2(50, 20));
        Pointer.Release(0, new Vector2(50, 120));
        Assert.Equal(100, scroll.Offset);
        Assert.Empty(heard);

        Assert.True(Pointer.Wheel(new Vector2(50), -10));
        Assert.Equal(300, scroll.Offset);
        content.SetLength(1, 250);
        FrameLoop.Run(0.02f);
        Assert.Equal(50, scroll.Offset);
    }

    [Fact]
    public void A_text_field_edits_at_the_caret_within_its_filter_and_limit()
    {
        var field = Target(Root, 0, 0, 400, 50).Object.Add(new TextField { Limit = 5, Filter = typed => typed == ' ' ? null : typed });
        field.Show(Text(UiRect.Create(field.Rect, "Text"), ""));
        field.Changed += heard.Add;
        field.EditEnded += text => heard.Add("ended " + text);
        Root.Add<EventSystem>();

        Input.PostClick(new Vector2(20));
        Input.PostText("м еч");
        Input.PostKey(Key.Left);
        Input.PostKey(Key.Backspace);
        Input.PostText("я<b>ч");
        Input.PostClick(new Vector2(900, 400));
        Input.PostText("мимо");
        Frame(0.02f);

        Assert.Equal(["меч", "мч", "мя<bч", "ended мя<bч"], heard);
        Assert.False(Input.WantsText);
    }

    private static void Frame(float seconds)
    {
        Input.BeginFrame();
        FrameLoop.Run(seconds);
    }

    private UiRect Clickable(UiRect rect, string name)
    {
        rect.Add<Button>().Clicked += () => heard.Add(name);
        return rect;
    }

    private sealed class Listener(List<string> heard) : Component, IPointerDown, IPointerUp, IPointerDrag, IPointerExit
    {
        public bool CancelsClicks { get; set; }

        public void OnPointerDown(PointerEvent pointer) => heard.Add("down");

        public void OnDrag(PointerEvent pointer) => heard.Add("drag");

        public void OnPointerExit(PointerEvent pointer) => heard.Add("exit");

        public void OnPointerUp(PointerEvent pointer)
        {
            heard.Add("up");
            pointer.EligibleForClick &= !CancelsClicks;
        }
    }
}
