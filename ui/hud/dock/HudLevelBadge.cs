using static Kelvo.Ui.HudWidgets;
using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>The hero's level in a ring of experience. It glows while something can be learned, and opens the hero panel.</summary>
internal sealed class HudLevelBadge
{
    private const float Size = 132f;
    private const float GlowSize = 150f;
    private const float RingSize = 124f;
    private const float HintRise = 88f;

    private static readonly Vector2 Centre = new(606f, 992f);

    private readonly Image glow;
    private readonly Image experience;
    private readonly Label level;
    private readonly Label hint;
    private int shownPoints;

    public HudLevelBadge(MobileHud hud, UiRect dock)
    {
        var badge = RoundButton(dock, "Level", Size, icon: null, () => hud.OpenScreen("hero"), "Герой: способности и таланты", "btn_fill");
        badge.PlaceAt(Anchor.BL, Centre.X, Centre.Y).Batched();
        glow = Disc(badge, "Glow", "ring_thin", GlowSize);
        Disc(badge, "XpBg", "ring", RingSize, Track);
        experience = Filled(Disc(badge, "Xp", "ring", RingSize, Xp), FillMethod.Radial360);
        level = Overprint(badge, "Lvl", 50, Gold2, font: Heading);
        hint = Overprint(badge, "Tip", 22, Gold);
        Center(hint.Rect, width: 150, height: 30, dy: HintRise);
        hud.Layout.Register("level", "Уровень героя", badge);
        hud.Layout.Reserve(badge, HudRoom.Dock);
    }

    public void Show(HeroMirror hero)
    {
        level.Text = Digits(hero.Level);
        experience.FillAmount = hero.XpToNext > 0f ? hero.XpInLevel / hero.XpToNext : 1f;

        int points = hero.PointsToSpend;
        if (shownPoints != points)
        {
            shownPoints = points;
            string levelUp = GameData.Localize("KELVO_Hud_Level_Up", "Уровень +{d:points_to_spend}");
            hint.RaycastTarget = points > 0;
            hint.Print(points > 0 ? Draft.Upper(Draft.Filled(levelUp, "{d:points_to_spend}", Digits(points))) : "");
        }

        glow.Enabled = points > 0 || AnyTalentLearnable(hero);
        if (glow.Enabled)
            Pulse(glow, speed: 2.5f, lowest: 0.55f);
    }

    private static bool AnyTalentLearnable(HeroMirror hero)
    {
        for (int i = 0; hero.TalentPoints >= 1 && i < hero.Talents.Count; i++)
        {
            if (hero.CanLearnTalent(i))
                return true;
        }
        return false;
    }
}
