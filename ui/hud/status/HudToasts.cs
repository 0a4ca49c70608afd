using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>Short messages stacked under the top bar, the newest at the bottom.</summary>
internal sealed class HudToasts : UiComponent
{
    private const int MostAtOnce = 4;
    private const float Life = 3.8f;
    private const float FadeIn = 0.18f;
    private const float FadeOut = 0.6f;

    private readonly List<Toast> shown = new(MostAtOnce);
    private readonly Stack<Toast> hidden = new(MostAtOnce);

    public static HudToasts Build(UiRect parent)
    {
        var box = Pin(MobileUi.Rect(parent, "Toasts"), Anchor.TC, 1200, 10).Batched(clickable: false);
        box.Object.Add(new VerticalLayout { Align = TextAlign.UpperCenter, Spacing = 8 });
        box.Add<SizeFitter>().FitHeight = true;
        var toasts = box.Add<HudToasts>();
        for (int i = 0; i < MostAtOnce; i++)
            toasts.hidden.Push(new Toast(box));
        return toasts;
    }

    /// <summary>Hangs the stack that far below the top edge. Where there is room for one alone, the older ones wait.</summary>
    public void Place(float top, bool onlyNewest)
    {
        Rect.Position = new Vector2(0f, -top);
        for (int i = 0; i < shown.Count; i++)
            shown[i].Panel.SetActive(!onlyNewest || i == shown.Count - 1);
    }

    public void Show(ReadOnlySpan<char> text, Sprite? icon)
    {
        if (hidden.Count == 0)
            Hide(0);
        shown.Add(hidden.Pop());
        shown[^1].Show(text, icon);
    }

    /// <summary>Says why something cannot be done, with a sound. A reason that is still showing stays longer instead.</summary>
    public void Refuse(string reason)
    {
        foreach (var toast in shown)
        {
            if (toast.Text.SequenceEqual(reason))
            {
                toast.Until = Time.Unscaled + Life;
                shown.Remove(toast);
                shown.Add(toast);
                return;
            }
        }

        Show(reason, null);
        KelvoSound.PlayUi("ui_deny");
    }

    protected override void OnFrame()
    {
        for (int i = shown.Count - 1; i >= 0; i--)
        {
            if (!shown[i].Fade())
                Hide(i);
        }
    }

    private void Hide(int index)
    {
        shown[index].Panel.SetActive(false);
        hidden.Push(shown[index]);
        shown.RemoveAt(index);
    }

    /// <summary>One of the panels, which shows one message after another.</summary>
    private sealed class Toast
    {
        private readonly HorizontalLayout line;
        private readonly Image picture;
        private readonly Label label;
        private readonly OpacityGroup opacity;
        private float since;

        public Toast(UiRect parent)
        {
            Panel = MobileUi.Panel(parent, "Toast").Rect;
            line = Line(Panel, spacing: 14, align: TextAlign.MiddleCenter);
            picture = Img(Panel, "I");
            picture.KeepAspect = true;
            Prefer(picture.Rect, 80, 45);
            label = Txt(Panel, "T", "", 25, Ink, font: Semi);
            opacity = Panel.Add<OpacityGroup>();
            Panel.SetActive(false);
        }

        public UiRect Panel { get; }

        public ReadOnlySpan<char> Text => label.Characters;

        public float Until { get; set; }

        public void Show(ReadOnlySpan<char> text, Sprite? icon)
        {
            since = Time.Unscaled;
            Until = Time.Unscaled + Life;
            opacity.Alpha = 0f;
            line.Padding = new Insets(icon is null ? 22 : 10, 22, 10, 10);
            picture.Sprite = icon;
            picture.SetActive(icon is not null);
            label.Print(text);
            Panel.Object.SiblingIndex = int.MaxValue;
            Panel.SetActive(true);
        }

        /// <summary>False when its time is up.</summary>
        public bool Fade()
        {
            float left = Until - Time.Unscaled;
            opacity.Alpha = Maths.Clamp01(MathF.Min((Time.Unscaled - since) / FadeIn, left / FadeOut));
            return left > 0f;
        }
    }
}
