using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>Short messages stacked under the top bar, the newest at the bottom.</summary>
internal sealed class HudToasts : UiComponent
{
    private const int MostAtOnce = 4;
    private const float FadeIn = 0.18f;
    private const float FadeOut = 0.6f;

    private readonly List<Entry> toasts = [];

    public static HudToasts Build(UiRect parent)
    {
        var box = Pin(MobileUi.Rect(parent, "Toasts"), Anchor.TC, 1200, 10).Batched(clickable: false);
        box.Object.Add(new VerticalLayout { Align = TextAlign.UpperCenter, Spacing = 8 });
        box.Add<SizeFitter>().FitHeight = true;
        return box.Add<HudToasts>();
    }

    public void SetTop(float top) => Rect.Position = new Vector2(0f, -top);

    /// <summary>A text that is still showing stays longer instead of appearing twice; false then.</summary>
    public bool Show(string text, Sprite? icon, float seconds)
    {
        foreach (var shown in toasts)
        {
            if (shown.Text == text)
            {
                shown.Until = Time.Unscaled + seconds;
                return false;
            }
        }

        var panel = Panel(Rect, "Toast").Rect;
        Line(panel, spacing: 14, new Insets(icon is null ? 22 : 10, 22, 10, 10), TextAlign.MiddleCenter);
        if (icon is not null)
        {
            var picture = Img(panel, "I", icon);
            picture.KeepAspect = true;
            Prefer(picture.Rect, 80, 45);
        }
        Txt(panel, "T", text, 25, Ink, font: Semi).Wrap = false;

        toasts.Add(new Entry(text, panel.Object.Add(new OpacityGroup { Alpha = 0f }), Time.Unscaled) { Until = Time.Unscaled + seconds });
        if (toasts.Count > MostAtOnce)
            Remove(0);
        return true;
    }

    protected override void OnFrame()
    {
        for (int i = toasts.Count - 1; i >= 0; i--)
        {
            var toast = toasts[i];
            float left = toast.Until - Time.Unscaled;
            toast.Opacity.Alpha = Maths.Clamp01(MathF.Min((Time.Unscaled - toast.Since) / FadeIn, left / FadeOut));
            if (left <= 0f)
                Remove(i);
        }
    }

    private void Remove(int index)
    {
        toasts[index].Opacity.Object.Destroy();
        toasts.RemoveAt(index);
    }

    private sealed record Entry(string Text, OpacityGroup Opacity, float Since)
    {
        public float Until { get; set; }
    }
}
