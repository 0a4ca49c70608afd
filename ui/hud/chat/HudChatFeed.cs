using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>The last phrases and pings, at the left. On a low screen it keeps only those that fit above the stick.</summary>
internal sealed class HudChatFeed
{
    private const int MaxLines = 5;
    private const float Life = 10f;
    private const float Fade = 1f;
    private const float Left = 60f;
    private const float Top = 572f;
    private const float LineHeight = 34f;

    /// <summary>It ends before the squad's button.</summary>
    private const float Width = 660f;

    private readonly UiRect box;
    private readonly List<Line> shown = new(MaxLines);
    private readonly Stack<Line> spare = new(MaxLines);

    public HudChatFeed(UiRect parent)
    {
        box = Pos(MobileUi.Rect(parent, "ChatFeed"), Left, Top, Width, 0).Batched(clickable: false);
        Column(box, Space4);
        box.Add<SizeFitter>().FitHeight = true;
        for (int i = 0; i < MaxLines; i++)
            spare.Push(new Line(box));
    }

    public static Color MessageColor => ChatMsg;

    public void Add(ReadOnlySpan<char> rich)
    {
        if (spare.Count == 0)
            DropOldest();
        shown.Add(spare.Pop());
        shown[^1].Show(rich);
    }

    public void Show()
    {
        float room = box.Parent!.Height - Top - HudJoystick.RestingTop;
        while (shown.Count > 0 && (shown[0].Age >= Life || (shown.Count > 1 && box.Height > room)))
            DropOldest();
        foreach (var line in shown)
            line.Opacity.Alpha = (Life - line.Age) / Fade;
    }

    private void DropOldest()
    {
        shown[0].Opacity.SetActive(false);
        spare.Push(shown[0]);
        shown.RemoveAt(0);
    }

    private sealed class Line
    {
        private readonly Label text;
        private float since;

        public Line(UiRect box)
        {
            text = Txt(box, "Line", "", 27, Color.White, TextAlign.UpperLeft, shadow: true);
            text.Rect.Add<LayoutElement>().MinHeight = LineHeight;
            Opacity = text.Rect.Add<OpacityGroup>();
            text.SetActive(false);
        }

        public OpacityGroup Opacity { get; }

        public float Age => Time.Unscaled - since;

        public void Show(ReadOnlySpan<char> rich)
        {
            since = Time.Unscaled;
            Opacity.Alpha = 1f;
            text.Print(rich);
            text.Rect.MoveToFront();
            text.SetActive(true);
        }
    }
}
