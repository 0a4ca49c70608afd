using static Kelvo.Ui.HudWidgets;
using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>The button that fortifies the team's buildings, with its cooldown.</summary>
internal sealed class HudGlyphButton
{
    private const float CoolingAlpha = 0.25f;

    private readonly Image icon;
    private readonly Label seconds;
    private readonly HudLongPressTip tip;
    private int? shownCooldown;

    public HudGlyphButton(MobileHud hud)
    {
        var ring = Ring(hud.Controls, "Glyph", SizeComms, icon: null).PlaceAt(CommsPlace.Glyph);
        MenuPress.On(OnClick(ring, static () => GameClient.Send(GameCommand.Glyph())));
        icon = Disc(ring, "Icon", "ico_glyph", SizeComms * RingIconScale);
        seconds = Overprint(ring, "Cd", 30, Ink);
        tip = HudLongPressTip.Add(ring, "");
        hud.Layout.Register("glyph", "Укрепление построек", ring);
    }

    public void Show(float cooldown)
    {
        int left = Maths.Ceil(cooldown);
        if (shownCooldown == left)
            return;

        shownCooldown = left;
        seconds.Text = Countdown(left);
        icon.Color = Color.White.WithAlpha(left > 0 ? CoolingAlpha : 1f);
        tip.Text = GameData.Localize("KELVO_ActivateGlyph", "Укрепить постройки");
        string cooling = GameData.Localize("KELVO_HUD_GlyphCooldown", "Перезарядка: {s:cooldown_time}");
        if (left > 0)
            tip.Text += "\n" + cooling.Replace("{s:cooldown_time}", $"{MobileHud.ClockText(left)}");
    }
}
