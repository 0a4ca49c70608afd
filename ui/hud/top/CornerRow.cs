namespace Kelvo.Ui;

/// <summary>
/// The places in the row of round buttons under quick buy, from right to left. The last one holds the pause button of an online match
/// or the button of the sandbox.
/// </summary>
internal enum CornerPlace { Menu, Courier, Match }

/// <summary>Puts buttons into the row under quick buy.</summary>
internal static class CornerRow
{
    public const float CentreY = 388f;

    private const float FirstX = 2242f;
    private const float Pitch = 128f;

    public static float CentreX(CornerPlace place) => FirstX - Pitch * (int)place;

    public static UiRect PlaceAt(this UiRect button, CornerPlace place) => button.PlaceAt(Anchor.TR, CentreX(place), CentreY);

    public static void BuildMenu(MobileHud hud)
    {
        string tip = GameData.Localize("KELVO_HUD_Settings", "Настройки");
        var menu = HudWidgets.RoundButton(hud.Controls, "Menu", MobileUi.SizeCorner, "ico_gear", () => hud.OpenScreen("settings"), tip);
        hud.Layout.Register("menu", "Настройки", menu.PlaceAt(CornerPlace.Menu));
        hud.Layout.Reserve(menu, HudRoom.Corner);
    }
}
