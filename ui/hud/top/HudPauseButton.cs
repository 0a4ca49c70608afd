using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>The button that pauses an online match and lets it go on, and the sounds of both.</summary>
internal sealed class HudPauseButton
{
    private const float BarOffset = 9f;

    private static readonly Vector2 BarSize = new(10f, 34f);

    private bool wasPaused;

    public HudPauseButton(MobileHud hud)
    {
        string tip = GameData.Localize("KELVO_Hotkeys_Tooltip_Pause", "Приостановить или возобновить игру.");
        var ring = HudWidgets.RoundButton(hud.Controls, "Pause", SizeCorner, icon: null, TogglePause, tip).PlaceAt(CornerPlace.Match);
        Center(Img(ring, "Bar0", "white", Ink).Rect, BarSize.X, BarSize.Y, -BarOffset);
        Center(Img(ring, "Bar1", "white", Ink).Rect, BarSize.X, BarSize.Y, BarOffset);
        hud.Layout.Reserve(ring, HudRoom.Corner);
    }

    /// <summary>The pause as the server last told of it; null offline.</summary>
    public static PauseInfo? Pause => NetSession.Instance?.Pipeline?.Pause;

    public void Show()
    {
        if (Pause is not { Paused: var paused } || paused == wasPaused)
            return;

        wasPaused = paused;
        KelvoSound.PlayUi(paused ? "ui_pause" : "ui_resume");
    }

    private static void TogglePause() =>
        GameClient.Send(Pause is { Paused: true, ResumeIn: <= 0f } ? GameCommand.Resume() : GameCommand.Pause());
}
