using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

// The full card, and the pill it collapses into.
public sealed partial class MobileDeathCard
{
    private const float CardTop = 104;
    private const float CardW = 980;
    private const float RowH = 96;
    private const float DetailsH = 150;
    private const float Inset = 14;
    private const float TitleX = 104;
    private const float TitleW = 440;
    private const float PillW = 380;
    private const float PillH = 80;
    private const float PillInset = 8;
    private const float Btn = 60;
    private const int RecapRows = 3;

    private readonly List<(Image Ring, Label Timer)> rings = [];
    private readonly List<Button> buybacks = [];
    private readonly List<(Label Name, Image Bar, Label Value)> rows = [];
    private UiRect card = null!;
    private UiRect pill = null!;
    private UiRect recap = null!;
    private Label title = null!;
    private Label killer = null!;
    private Image killerIcon = null!;
    private Image detailsIcon = null!;

    public static MobileDeathCard Build(MobileHud hud, UiRect parent)
    {
        var death = Fill(MobileUi.Rect(parent, "Death")).Object.Add(new MobileDeathCard { hud = hud });
        death.BuildCard();
        death.BuildRecap();
        death.BuildPill();
        death.Apply();
        return death;
    }

    /// <summary>Hangs the card that far below the top edge.</summary>
    public void SetTop(float top) => card.Position = pill.Position = new Vector2(0, -top);

    private void Apply()
    {
        card.SetLength(1, CardHeight);
        recap.SetActive(details);
        detailsIcon.Sprite = S(details ? "ico_close" : "ico_expand");
        card.SetActive(visible && !collapsed);
        pill.SetActive(visible && collapsed);
    }

    private void Toggle(ref bool choice)
    {
        choice = !choice;
        FillRecap();
        Apply();
    }

    private UiRect Plate(string name, float width, float height)
    {
        var plate = Pin(Panel(Rect, name, "panel_solid", raycast: true).Rect, Anchor.TC, width, height, 0, -CardTop);
        OwnCanvas(plate, clickable: true);
        return plate;
    }

    private void BuildCard()
    {
        card = Plate("Card", CardW, RowH);
        BuildRing(card, Inset, 12, 72, 34);
        Pos(Txt(card, "Cap", "ВОЗРОЖДЕНИЕ", 20, Danger, TextAlign.MiddleLeft).Rect, TitleX, 12, TitleW, 26);
        title = Fitted(Txt(card, "Title", "", 28, Ink, TextAlign.MiddleLeft, Semi), 18);
        Pos(title.Rect, TitleX, 40, TitleW, 44);
        Pos(BuildBuyback(card), 560, Inset, 250, RowH - 2 * Inset);

        var more = Pos(Ring(card, "Details", Btn, "ico_expand"), 830, 18, Btn, Btn);
        detailsIcon = more.Find("Icon")!.Get<Image>()!;
        OnClick(more, () => Toggle(ref details)).Once = true;
        HudLongPressTip.Add(more, "От чего вы погибли");
        var collapse = Pos(Ring(card, "Collapse", Btn, "ico_back"), 904, 18, Btn, Btn);
        collapse.Find("Icon")!.Angle = -90;
        OnClick(collapse, () => Toggle(ref collapsed));
        HudLongPressTip.Add(collapse, "Свернуть");
    }

    private void BuildRecap()
    {
        recap = Pos(Panel(card, "Recap", "card").Rect, Inset, 92, CardW - 2 * Inset, 140);
        killerIcon = Img(recap, "Killer");
        killerIcon.KeepAspect = true;
        Pos(killerIcon.Rect, 12, 32, 128, 72);
        killer = Fitted(Txt(recap, "KillerName", "", 20, Muted, font: Semi), 14);
        Pos(killer.Rect, 6, 18, 140, 100);
        for (int i = 0; i < RecapRows; i++)
        {
            int y = 40 * i + 10;
            var name = Fitted(Txt(recap, "N" + i, "", 22, Ink, TextAlign.MiddleLeft, Semi), 14);
            Pos(name.Rect, 160, y, 340, 36);
            var bar =
                Filled(Img(Pos(Img(recap, "Bg" + i, "bar_bg", Well).Rect, 512, y + 13, 280, 10), "Bar", "white"), FillMethod.Horizontal);
            Fill(bar.Rect);
            var value = Txt(recap, "V" + i, "", 22, Ink, TextAlign.MiddleRight);
            Pos(value.Rect, 800, y, 116, 36);
            rows.Add((name, bar, value));
        }
    }

    private void BuildPill()
    {
        pill = Plate("Pill", PillW, PillH);
        var ring = BuildRing(pill, PillInset, PillInset, PillH - 2 * PillInset, 30);
        ring.RaycastTarget = true;
        OnClick(ring.Rect, () => Toggle(ref collapsed));
        Pos(BuildBuyback(pill), 84, PillInset, 288, PillH - 2 * PillInset);
    }

    private Image BuildRing(UiRect parent, float x, float y, float size, float fontSize)
    {
        var track = Img(parent, "RingBg", "ring", Track);
        Pos(track.Rect, x, y, size, size);
        var ring = Filled(Img(track.Rect, "Ring", "ring", Danger), FillMethod.Radial360, clockwise: false);
        var timer = Txt(track.Rect, "Timer", "", fontSize, Ink, font: Heading, shadow: true);
        timer.MinSize = fontSize * 0.7f;
        Fill(ring.Rect);
        Fill(timer.Rect, 8, 0, 8, 0);
        rings.Add((ring, timer));
        return track;
    }

    private UiRect BuildBuyback(UiRect parent)
    {
        var button = MobilePanel.Capsule(parent, "Buyback", "", gold: true, 26);
        button.Clicked += () => GameClient.Send(GameCommand.Buyback());
        button.Once = true;
        HudLongPressTip.Add(button.Rect, "Выкуп\nВернуться в бой сразу, заплатив золотом.");
        buybacks.Add(button);
        return button.Rect;
    }
}
