using static Kelvo.Data.GameData;
using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

// The talent tree: tiers of two talents, the highest on top.
public sealed partial class MobileHeroPanel
{
    private const int Tiers = 4;

    private readonly (Image Card, Label Text)[] talents = new (Image, Label)[2 * Tiers];
    private readonly Label[] tierBadges = new Label[Tiers];

    /// <summary>Why a talent cannot be taken now; none when it is taken already or nothing speaks against it.</summary>
    public string? TalentLocked(int index)
    {
        if (index >= Hero.Talents.Count || Learned(index))
            return null;
        int tier = Math.Min(index / 2, Tiers - 1);
        int required = Math.Max(KelvoRules.TalentLevels[tier], Learned(index ^ 1) ? KelvoRules.SecondTalentLevel(tier) : 0);
        if (Hero.Level < required)
        {
            return Localize("kelvo_hud_error_ability_cant_upgrade_hero_level", "Для улучшения способности герой должен быть %s1-го уровня")
                .Replace("%s1", required.ToString());
        }
        return Hero.TalentPoints > 0
            ? null
            : Localize("kelvo_hud_error_ability_cant_upgrade_no_points", "Нет очков для улучшения способностей");
    }

    private bool Learned(int index) => index < Hero.Talents.Count && Hero.HasTalent(Hero.Talents[index]);

    private void BuildTalents()
    {
        for (int tier = 0; tier < Tiers; tier++)
        {
            int y = 650 - 108 * tier;
            BuildTalent(2 * tier + 1, Margin, y);
            BuildTalent(2 * tier, 970, y);
            var badge = Pos(Img(content, "Lv" + tier, "btn").Rect, 830, y, 100, 100);
            tierBadges[tier] = Txt(badge, "T", KelvoRules.TalentLevels[tier].ToString(), 40, Dim, font: Heading, shadow: true);
            Fill(tierBadges[tier].Rect);
        }
    }

    private void BuildTalent(int index, float x, float y)
    {
        var card = Panel(content, "Talent" + index, "card", raycast: true);
        OnClick(Pos(card.Rect, x, y, 760, 100), () => TakeTalent(index));
        // The mirror of a hero who has copied another one lacks his own abilities.
        var abilities = Hero.Def?.Abilities.Select(Ability) ?? [];
        string name = index < Hero.Talents.Count ? KelvoText.TalentName(abilities, Hero.Talents[index]) : "";
        var text = Fitted(Txt(card.Rect, "T", name, 26, Muted, font: Semi), 20);
        Fill(text.Rect, 20, 6, 20, 6);
        talents[index] = (card, text);
    }

    private void TakeTalent(int index)
    {
        if (Hero.CanLearnTalent(index))
            GameClient.Send(GameCommand.LearnTalent(index));
        else if (TalentLocked(index) is { } reason)
            hud.Toast(reason);
    }

    private void RefreshTalents()
    {
        for (int index = 0; index < talents.Length; index++)
        {
            bool learned = Learned(index);
            bool available = Hero.CanLearnTalent(index);
            talents[index].Card.Sprite = HudWidgets.CardFace(chosen: available && !learned, owned: learned);
            var unlearned = available ? Ink : Muted;
            talents[index].Text.Color = learned ? Color.White : unlearned;
        }
        for (int tier = 0; tier < Tiers; tier++)
        {
            bool taken = Learned(2 * tier) || Learned(2 * tier + 1);
            var waiting = Hero.Level < KelvoRules.TalentLevels[tier] ? Dim : Gold;
            tierBadges[tier].Color = taken ? Hp : waiting;
        }
    }
}
