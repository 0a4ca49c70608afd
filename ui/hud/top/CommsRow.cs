namespace Kelvo.Ui;

/// <summary>The places in the row of round buttons under the minimap, from left to right.</summary>
internal enum CommsPlace { Ping, Chat, CampHints, Glyph, Taunt }

/// <summary>Puts buttons into the row under the minimap.</summary>
internal static class CommsRow
{
    private const float FirstX = 122f;
    private const float Pitch = 132f;
    private const float CommsY = 516f;

    public static UiRect PlaceAt(this UiRect button, CommsPlace place) => button.PlaceAt(Anchor.TL, FirstX + Pitch * (int)place, CommsY);

    public static void BuildPing(MobileHud hud)
    {
        string tip = GameData.Localize("kelvo_pingwheel_regular", "Сигнал");
        var ping = HudWidgets.RoundButton(hud.Controls, "Ping", MobileUi.SizeComms, "ico_ping", () => hud.Open(hud.MapPanel), tip);
        hud.Layout.Register("ping", "Сигнал", ping.PlaceAt(CommsPlace.Ping));
    }
}
