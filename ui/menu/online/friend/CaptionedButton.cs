using static Kelvo.Ui.MenuWidgets;
using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>A green button whose title moves up when there is something to say under it.</summary>
internal sealed class CaptionedButton
{
    private const float TitleSize = 44;
    private const float RaisedTitleSize = 40;
    private const float CaptionRoom = 40;

    private readonly Button button;
    private readonly Label caption;

    public CaptionedButton(UiRect parent, string name, string title, Action clicked)
    {
        button = GreenButton(parent, name, title, TitleSize, clicked);
        Title = FormWidgets.TitleOf(button);
        caption = FormWidgets.Plain(Txt(Rect, "Sub", "", 24, PlayInk, font: Semi, shadow: true));
        BottomStrip(caption.Rect, 10, CaptionRoom, margin: 20);
    }

    public UiRect Rect => button.Rect;

    public Label Title { get; }

    public void Show(bool enabled, string? text = null)
    {
        SetGreen(button, enabled);
        caption.Text = text ?? "";
        Title.Size = text is null ? TitleSize : RaisedTitleSize;
        Fill(Title.Rect, bottom: text is null ? 0 : CaptionRoom);
    }

    /// <summary>Takes the shine off a button that has been pressed and can be pressed again.</summary>
    public void Dull(bool on) => Rect.Find("Art")!.Get<Image>()!.Color = A(Color.White, on ? 0.45f : 1);
}
