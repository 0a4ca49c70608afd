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

    public void Hold(IEnumerable<UiRect> leftovers, Vector2 moreCentre, float scale)
    {
        buttons.Clear();
        buttons.AddRange(leftovers);
        centre = moreCentre;
        More.PlaceAt(Anchor.BR, centre.X, centre.Y).SetScale(scale);
        More.SetActive(buttons.Count > 0);
        count.Text = $"+{buttons.Count}\n<size=18>ещё</size>";
        SetOpen(false);
    }

    public void SetOpen(bool wanted)
    {
        open = wanted && buttons.Count > 0;
        float scale = More.Scale.X;
        float x = centre.X - MoreSize / 2 * scale;
        foreach (var button in buttons)
        {
            button.SetActive(open);
            button.PlaceAt(Anchor.BR, x - (Gap + button.Width / 2) * scale, centre.Y).SetScale(scale);
            button.MoveToFront();
            button.Parent!.MoveToFront();
            x -= (Gap + button.Width) * scale;
        }
    }
}
