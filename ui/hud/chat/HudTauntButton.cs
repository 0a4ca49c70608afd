using static Kelvo.Ui.HudWidgets;
using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>The button of the hero's taunt, with its cooldown. Hidden for a hero that has none.</summary>
internal sealed class HudTauntButton
{
    /// <summary>A cooldown of no more seconds than this counts as over.</summary>
    public const float ReadyBelow = 0.05f;

    /// <summary>A cooldown that rises by more seconds than this is a new one.</summary>
    private const float RestartAbove = 0.1f;
    private const float ShadeSize = 82f;

    private readonly HeroMirror hero;
    private readonly UiRect ring;
    private readonly Image shade;
    private readonly Label seconds;
    private (string? Npc, int Look)? shownOwner;
    private float fullCooldown;
    private float lastCooldown;

    public HudTauntButton(MobileHud hud)
    {
        hero = hud.Hero;
        ring = RoundButton(hud.Controls, "Taunt", SizeComms, "ico_taunt", Send, GameData.Localize("KELVO_HeroTaunt_Key", "Насмешка"));
        ring.PlaceAt(CommsPlace.Taunt).Batched();
        shade = Sweep(Disc(ring, "Cd", "circle", ShadeSize, CdItem));
        seconds = Overprint(ring, "CdT", 30, Ink);
        hud.Layout.Register("taunt", "Насмешка", ring);
    }

    public void Show()
    {
        if (shownOwner != (hero.Npc, hero.Appearance))
        {
            shownOwner = (hero.Npc, hero.Appearance);
            ring.SetActive(TauntDef.Worn(hero.Npc, hero.Appearance) is not null);
        }

        float left = hero.TauntCooldown;
        if (left > lastCooldown + RestartAbove)
            fullCooldown = left;
        lastCooldown = left;
        shade.FillAmount = left > ReadyBelow ? Share(left, fullCooldown) : 0f;
        seconds.Text = left > ReadyBelow ? Countdown(left) : "";
    }

    private void Send()
    {
        if (TauntDef.Worn(hero.Npc, hero.Appearance) is { } taunt && hero.IsAlive && hero.TauntCooldown <= ReadyBelow)
            GameClient.Send(GameCommand.Taunt(taunt.Id));
    }
}
