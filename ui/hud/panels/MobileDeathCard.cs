using static Kelvo.Data.GameData;
using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>
/// Hangs from the top while the hero is dead: the respawn countdown, buyback, the killer, and a recap of the damage taken.
/// </summary>
public sealed partial class MobileDeathCard : UiComponent
{
    /// <summary>Seconds after a death in which a click on the card was still meant for the ground under it.</summary>
    private const float Startled = 1;

    // The player's choices outlive the card and the match.
    private static bool collapsed;
    private static bool details;

    private readonly DamageLog log = new();
    private MobileHud hud = null!;
    private bool dead;
    private float diedAt;
    private bool visible;
    private (string? Npc, EntityKind Kind, Team Team) lastKiller;
    private int? shownLeft;
    private (int Cooldown, int Cost, bool Possible)? shownBuyback;

    /// <summary>The room that the card takes in the stack under the top bar.</summary>
    public float BlockHeight => visible ? ShownHeight : 0;

    private static float ShownHeight => collapsed ? PillH : CardHeight;

    private static float CardHeight => details ? RowH + DetailsH : RowH;

    private string KillerTitle => lastKiller switch
    {
        (null, _, _) => "",
        (_, EntityKind.Hero, _) => Localize("KELVO_MiniKillCam_KillerInfo", "ВАС УБИЛ:\n%s1"),
        ("npc_kelvo_roshan", _, _) => Localize("KELVO_MiniKillcam_KilledByRoshan", "ВАС УБИЛ\n" + Localize("npc_kelvo_roshan", "босс")),
        (_, _, Team.Dire) => Localize("KELVO_MiniKillcam_KilledByBad", "ВАС УБИЛИ\nсилы Тьмы!"),
        (_, _, Team.Radiant) => Localize("KELVO_MiniKillcam_KilledByGood", "ВАС УБИЛИ\nсилы Света!"),
        _ => Localize("KELVO_MiniKillcam_KilledByNeutral", "ВАС УБИЛИ\nнейтральные силы!"),
    };

    /// <summary>Takes the damage dealt to the player's hero, and the hero's own death.</summary>
    public void OnEvent(GameEvent e)
    {
        if (e.Kind == GameEventKind.DamageTaken)
            log.Record(e);
        if (e.Kind != GameEventKind.HeroKilled)
            return;
        lastKiller = (string.IsNullOrEmpty(e.OtherName) ? null : e.OtherName, e.OtherKind, e.OtherTeam);
        if (dead)
            FillRecap();
    }

    public void Tick()
    {
        if (Change(ref dead, !hud.Hero.IsAlive) && dead)
        {
            diedAt = Time.Now;
            FillRecap();
        }

        if (Change(ref visible, dead && !hud.PanelOpen && !hud.ChatWheel.IsOpen))
            Apply();
        if (!dead)
            return;
        ShowCountdown(hud.Hero);
        ShowBuyback(hud.Hero);
    }

    private void ShowCountdown(HeroMirror hero)
    {
        float left = hero.RespawnLeft;
        bool anotherSecond = Change(ref shownLeft, Maths.Ceil(left));
        foreach (var (ring, timer) in rings)
        {
            ring.FillAmount = left / Math.Max(1, KelvoRules.RespawnTime(hero.Level));
            if (anotherSecond)
                timer.Text = HudWidgets.Digits(Maths.Ceil(left));
        }
    }

    private void ShowBuyback(HeroMirror hero)
    {
        int cooldown = Maths.Ceil(hero.BuybackCooldown);
        bool possible = hero.CanBuyback && Time.Now - diedAt >= Startled;
        if (!Change(ref shownBuyback, (cooldown, hero.BuybackCost, possible)))
            return;
        var text = cooldown < 1
            ? Draft.Of($"{Localize("KELVO_Buyback", "ВЫКУП")}  {Draft.Number(hero.BuybackCost)}")
            : ChatText.Chat(Localize("KELVO_Inventory_BuybackCooldown_NotReady", "Выкуп доступен через %s1"), MinutesAndSeconds(cooldown));
        foreach (var button in buybacks)
            MobilePanel.SetCapsule(button, text, possible, gold: cooldown < 1);
    }

    private void FillRecap()
    {
        title.Print(Draft.Filled(Draft.Filled(KillerTitle, "%s1", MobileHud.HeroName(lastKiller.Npc)), "\n", " "));
        if (!details)
            return;

        var sources = log.Recap(diedAt);
        foreach (var (i, (name, bar, value)) in rows.Index())
        {
            var (source, total, color) = sources.ElementAtOrDefault(i);
            name.Text = source;
            value.Text = source is null ? "" : Maths.RoundEven(total).ToString();
            bar.Rect.Parent!.SetActive(source is not null);
            bar.FillAmount = source is null ? 0 : total / sources[0].Total;
            bar.Color = color;
        }
        killerIcon.Sprite = lastKiller is ({ } hero, EntityKind.Hero, _) ? MobileHud.HeroPortrait(hero) : null;
        killerIcon.Enabled = killerIcon.Sprite is not null;
        killer.Text = lastKiller.Npc is null || killerIcon.Enabled ? "" : DamageLog.UnitName(lastKiller.Npc, lastKiller.Kind);
    }
}
