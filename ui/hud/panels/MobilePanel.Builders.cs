using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

// The lists and buttons that sheets are filled with.
public abstract partial class MobilePanel
{
    /// <summary>A vertical list that scrolls; returns the rectangle that the rows go into.</summary>
    public static UiRect Scroll(UiRect parent, string name, out ScrollView scroll, float padding, float spacing)
    {
        var view = Img(parent, name, (Sprite?)null, Color.Clear, raycast: true).Rect;
        view.Add<ClipRect>();
        var content = TopStrip(MobileUi.Rect(view, "Content"), 0, 0);
        Column(content, spacing, new Insets(padding));
        content.Add<SizeFitter>().FitHeight = true;

        scroll = view.Add<ScrollView>();
        scroll.Content = content;
        scroll.Thumb = Pin(Img(view, "Thumb", "white", A(Gold2, 0.45f)).Rect, Anchor.MR, 6, -12, -4);
        scroll.Thumb.SetActive(false);
        return content;
    }

    public static Button Capsule(UiRect parent, string name, string text, bool gold, float size)
    {
        var face = Panel(parent, name, "btn_ghost", raycast: true).Rect;
        var label = Txt(face, "T", text, size, Ink);
        label.BestFit(size * 0.7f, size);
        Fill(label.Rect, 12, 0, 12, 0);
        var button = face.Add<Button>();
        SetCapsule(button, text, enabled: true, gold);
        return button;
    }

    public static void SetCapsule(Button button, ReadOnlySpan<char> text, bool enabled, bool gold)
    {
        button.Interactable = enabled;
        (string face, var ink) = (enabled, gold) switch
        {
            (false, _) => ("btn_disabled", Muted),
            (_, true) => ("btn_gold", GoldInk),
            _ => ("btn_ghost", Ink),
        };
        button.Object.Get<Image>()?.Sprite = S(face);
        if (button.Object.GetInChildren<Label>(includeInactive: true) is not { } label)
            return;
        label.Print(gold ? Draft.Upper(text) : text);
        label.Color = ink;
    }
}
