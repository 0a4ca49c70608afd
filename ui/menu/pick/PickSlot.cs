using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>One seat in the bar of the pick page.</summary>
internal sealed class PickSlot
{
    public const float Width = 150;

    private const float UnconfirmedAlpha = 0.45f;

    private readonly UiRect root;
    private readonly Image art;
    private readonly Image ownFrame;
    private readonly Label label;

    public PickSlot(UiRect row, float x, Color teamColor)
    {
        root = Pos(Panel(row, "Slot", "slot").Rect, x, 24, Width, 84);
        art = Img(root, "Art");
        Fill(art.Rect, 2, 2, 2, 2);
        BottomStrip(Img(root, "Edge", "white", teamColor).Rect, 0, 5);
        ownFrame = Img(root, "Me", "m_frame_hi");
        Fill(ownFrame.Rect);
        label = Txt(root, "Name", "", 17, Muted, TextAlign.UpperCenter, Semi);
        label.Wrap = false;
        label.Rich = false;
        BottomStrip(label.Rect, -29, 24);
    }

    public void Show(string? hero, string caption)
    {
        root.SetActive(true);
        art.Sprite = HeroPortrait(hero);
        art.Color = Color.White;
        art.SetActive(art.Sprite is not null);
        ownFrame.SetActive(false);
        label.Text = caption;
    }

    public void ShowOwn(string? hero, bool locked)
    {
        Show(hero, MenuTexts.You);
        art.Color = A(Color.White, locked ? 1 : UnconfirmedAlpha);
        ownFrame.SetActive(true);
    }

    public void Hide() => root.SetActive(false);
}
