namespace Kelvo.Ui;

/// <summary>The buttons that found no place on the rings, and the "more" button that shows them in a row to its left.</summary>
internal sealed class HudFan
{
    private const float MoreSize = 92f;
    private const float Gap = 16f;

    private readonly List<UiRect> buttons = [];
    private readonly Label count;
    private Vector2 centre;
    private bool open;

    public HudFan(UiRect parent)
    {
        More = HudWidgets.RoundButton(parent, "More", MoreSize, icon: null, () => SetOpen(!open), "Остальные кнопки");
        count = HudWidgets.Overprint(More, "N", 30, MobileUi.Gold2);
    }

    public UiRect More { get; }

    public void Hold(IEnumerable<UiRect> leftovers, Vector2 moreCentre)
    {
        buttons.Clear();
        buttons.AddRange(leftovers);
        centre = moreCentre;
        More.PlaceAt(Anchor.BR, centre.X, centre.Y).SetActive(buttons.Count > 0);
        count.Text = $"+{buttons.Count}\n<size=18>ещё</size>";
        SetOpen(false);
    }

    public void SetOpen(bool wanted)
    {
        open = wanted && buttons.Count > 0;
        float x = centre.X - MoreSize / 2;
        foreach (var button in buttons)
        {
            button.SetActive(open);
            button.PlaceAt(Anchor.BR, x - Gap - button.Width / 2, centre.Y).SetScale(1f);
            button.MoveToFront();
            x -= Gap + button.Width;
        }
    }
}
