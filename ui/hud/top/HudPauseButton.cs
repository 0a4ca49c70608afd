using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>The button that pauses an online match and lets it go on.</summary>
internal static class HudPauseButton
{
    private const float BarOffset = 9f;

    private static readonly Vector2 BarSize = new(10f, 34f);

    /// <summary>How often the player may still pause; null offline.</summary>
    public static int? PausesLeft => NetSession.Instance?.Pipeline?.Pause.PausesLeft;

    public static void Build(MobileHud hud)
    {
        if (!Exists(NetSession.Instance))
            return;

        string tip = GameData.Localize("KELVO_Hotkeys_Tooltip_Pause", "Приостановить или возобновить игру.");
        var ring = HudWidgets.RoundButton(hud.Controls, "Pause", SizeCorner, icon: null, TogglePause, tip).PlaceAt(CornerPlace.Match);
        Center(Img(ring, "Bar0", "white", Ink).Rect, BarSize.X, BarSize.Y, -BarOffset);
        Center(Img(ring, "Bar1", "white", Ink).Rect, BarSize.X, BarSize.Y, BarOffset);
        hud.Layout.Reserve(ring, HudRoom.Corner);
    }

    private static void TogglePause()
    {
        bool standing = NetSession.Instance?.Pipeline?.Pause is { Paused: true, ResumeIn: <= 0f };
        GameClient.Send(standing ? GameCommand.Resume() : GameCommand.Pause());
    }
}
