using static Kelvo.Ui.MenuWidgets;
using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>The big button of the home page under the chip of its mode. It also shows a running search, and what went wrong.</summary>
public sealed class PlayButton
{
    internal const float Width = 636;

    private const float Height = 200;
    private const float ChipHeight = 124;
    private const float ChipGap = 16;
    private const float ChipArtMargin = 14;
    private const float ChipTextX = 134;
    private const float CancelSize = 96;
    private const float TextInset = 110;
    private const float ErrorSeconds = 5;
    private const float FadeSeconds = 0.2f;

    private static readonly Color ErrorInk = Color.Hex(0xffd0c8);

    private readonly OpacityGroup group;
    private readonly Label title;
    private readonly Image art;
    private readonly UiRect cancel;
    private readonly Image chipArt;
    private readonly Label chipTitle;
    private readonly Label chipSub;
    private float? errorUntil;
    private float? searchingSince;

    internal PlayButton(UiRect parent, Action play, Action chooseMode, Action cancelSearch)
    {
        Column = MobileUi.Rect(parent, "PlayColumn");
        Pin(Column, Anchor.BR, Width, Height + ChipGap + ChipHeight, -HomePage.Margin, HomePage.Margin);
        group = Column.Add<OpacityGroup>();

        var button = Pin(GreenButton(Column, "Play", PlayText, 64, play).Rect, Anchor.BC, Width, Height);
        title = button.Find("T")!.Get<Label>()!;
        art = button.Find("Art")!.Get<Image>()!;
        Status = Fitted(Txt(button, "Sub", "", 26, PlayInk, font: Semi, shadow: true), 18);
        Status.Rich = false;
        cancel = Pressable(Panel(button, "Cancel", "m_pill", raycast: true).Rect, cancelSearch).Rect;
        Pin(cancel, Anchor.MR, CancelSize, CancelSize, -18);
        Center(Img(cancel, "X", "ico_close").Rect, 52, 52);
        cancel.SetActive(false);

        var chip = Pressable(Panel(Column, "ModeChip", raycast: true).Rect, chooseMode).Rect;
        Pin(chip, Anchor.BC, Width, ChipHeight, 0, Height + ChipGap);
        chipArt = Img(chip, "Art");
        const float ArtSize = ChipHeight - 2 * ChipArtMargin;
        Pos(chipArt.Rect, ChipArtMargin, ChipArtMargin, ArtSize, ArtSize);
        chipTitle = Txt(chip, "Title", "", 36, Ink, TextAlign.MiddleLeft, Heading, shadow: true);
        Pos(chipTitle.Rect, ChipTextX, 18, 420, 52);
        chipSub = Txt(chip, "Sub", "", 22, Muted, TextAlign.MiddleLeft, Regular, shadow: true);
        Pos(chipSub.Rect, ChipTextX, 70, 440, 36);
        Center(Img(chip, "Arrow", "ico_back").Rect, 44, 44, dx: Width / 2 - 42).Scale = new Vector2(-1, 1);
        ShowHomeMode();
    }

    /// <summary>The line under the title, which a search writes its progress into.</summary>
    public Label Status { get; }

    internal UiRect Column { get; }

    private static string PlayText => Caps("kelvo_play", "Играть");

    /// <summary>Takes the look of a running search, or the usual one; an error is shown for a few seconds.</summary>
    public void ShowSearch(bool on, string? error)
    {
        bool hasStatus = on || error is not null;
        cancel.SetActive(on);
        title.Text = on ? "ПОИСК ИГРЫ" : PlayText;
        title.Size = on ? 40 : 50;
        Fill(title.Rect, TextInset, 0, TextInset, hasStatus ? 44 : 0);

        float statusInset = on ? TextInset : 30;
        Fill(Status.Rect, statusInset, 108, statusInset, 22);
        Status.Color = error is null ? PlayInk : ErrorInk;
        Status.Text = error ?? "";

        errorUntil = error is null ? null : Time.Unscaled + ErrorSeconds;
        searchingSince = on ? Time.Unscaled : null;
        art.Color = Color.White;
    }

    internal void ShowHomeMode()
    {
        var mode = PlayMode.Of(PlayChoices.Mode);
        chipTitle.Text = mode.Title;
        chipSub.Text = mode.Subtitle;
        chipArt.Sprite = HeroIcon(mode.ArtHero);
    }

    internal void SetVisible(bool on)
    {
        group.BlocksPointers = on;
        MenuTween.Fade(group, on ? 1 : 0, FadeSeconds, Curve.EaseInOut);
    }

    internal void Tick()
    {
        if (searchingSince is { } since)
            art.Color = A(Color.White, 0.75f + 0.25f * MathF.Sin(3 * (Time.Unscaled - since)));
        else if (Time.Unscaled >= errorUntil)
            ShowSearch(on: false, error: null);
    }
}
