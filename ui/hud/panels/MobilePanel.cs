using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>A sheet that the HUD opens over the game. While it is shown it follows the player's hero and inventory.</summary>
public abstract partial class MobilePanel : UiComponent, IPointerWheel
{
    protected const float HeadHeight = 112;

    private const float MaxSheetScale = 1.3f;

    protected MobileHud hud = null!;
    protected UiRect sheet = null!;
    protected UiRect head = null!;
    protected UiRect body = null!;
    protected Label headTitle = null!;
    protected Label headNote = null!;

    private HeroMirror? followedHero;
    private InventoryMirror? followedItems;

    /// <summary>How often an open sheet redraws what no event announces; 0 for never.</summary>
    protected virtual int RefreshEveryFrames => 0;

    /// <summary>A hidden panel on a scrim that keeps touches from the game.</summary>
    public static T Create<T>(MobileHud hud, UiRect parent, string name) where T : MobilePanel, new()
    {
        var scrim = Fill(Panel(parent, name, "scrim", raycast: true).Rect);
        scrim.SetActive(false);
        OwnCanvas(scrim, clickable: true);
        return scrim.Object.Add(new T { hud = hud });
    }

    /// <summary>Builds the frame: centred at that size, or nearly filling the screen when the width is 0.</summary>
    public void Sheet(string title, float width = 0, float height = 0)
    {
        sheet = Panel(Rect, "Sheet", "panel_solid", raycast: true).Rect;
        if (width > 0)
            GrowWithScreen(Center(sheet, width, height));
        else
            Fill(sheet, 70, 22, 44, 22);

        head = TopStrip(MobileUi.Rect(sheet, "Head"), 0, HeadHeight);
        headTitle = Txt(head, "Title", title, 40, Gold2, TextAlign.MiddleLeft, Heading, shadow: true);
        headTitle.Wrap = false;
        Fill(headTitle.Rect, 28);
        headNote = Txt(head, "Note", "", 25, Muted, TextAlign.MiddleLeft, Regular);
        PlaceNote();
        Pin(CloseButton(head), Anchor.MR, SizeCorner, SizeCorner, SizeCorner / 2 - 62);
        TopStrip(Img(sheet, "HeadLine", "white", A(Gold2, 0.25f)).Rect, HeadHeight, 2);
        body = Fill(MobileUi.Rect(sheet, "Body"), top: HeadHeight + 2);
    }

    /// <summary>Redraws the sheet from the mirrors.</summary>
    public virtual void Refresh()
    {
    }

    public void OnHeroChanged() => Refresh();

    /// <summary>The wheel must not zoom the game behind the sheet.</summary>
    public void OnWheel(float notches)
    {
    }

    /// <summary>Keeps the note clear of the title as it reads now.</summary>
    protected void PlaceNote() => Fill(headNote.Rect, headTitle.PreferredWidth + 28 + 24, 0, 140, 0);

    protected UiRect CloseButton(UiRect parent)
    {
        var close = Ring(parent, "Close", SizeCorner, "ico_close");
        OnClick(close, () => hud.Close(this));
        HudLongPressTip.Add(close, "Закрыть");
        return close;
    }

    protected override void OnFrame()
    {
        if (RefreshEveryFrames > 0 && Time.Frame % RefreshEveryFrames == 0)
            Refresh();
    }

    protected override void OnEnable()
    {
        followedHero = hud?.Hero;
        followedItems = followedHero?.Items;
        followedHero?.Changed += OnHeroChanged;
        followedItems?.Changed += OnHeroChanged;
    }

    protected override void OnDisable()
    {
        followedHero?.Changed -= OnHeroChanged;
        followedItems?.Changed -= OnHeroChanged;
    }

    /// <summary>On screens narrower than the design everything is small and there is height to spare, so the sheet takes it.</summary>
    private void GrowWithScreen(UiRect centred)
    {
        Fit();
        Rect.Resized += Fit;

        void Fit()
        {
            var room = (Rect.Size - new Vector2(114, 44)) / centred.SizeDelta;
            centred.SetScale(Math.Clamp(Math.Min(room.X, room.Y), 1, MaxSheetScale));
        }
    }
}
