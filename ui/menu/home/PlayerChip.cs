using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>The player's avatar, name and record in the corner of the home page.</summary>
internal sealed class PlayerChip
{
    private readonly Image icon;
    private readonly Label name;
    private readonly Label stats;

    public PlayerChip(UiRect parent, Action clicked)
    {
        var chip = MenuWidgets.Pressable(Panel(parent, "MeChip", raycast: true).Rect, clicked).Rect;
        Pos(chip, HomePage.Margin, HomePage.Margin, 520, 96);
        icon = Img(chip, "Avatar");
        Pos(icon.Rect, 8, 8, 80, 80);
        name = Fitted(Txt(chip, "Name", "", 30, Ink, TextAlign.MiddleLeft), 20);
        name.Rich = false;
        Pos(name.Rect, 108, 12, 400, 40);
        stats = Txt(chip, "Stats", "", 22, Muted, TextAlign.MiddleLeft, Regular);
        Pos(stats.Rect, 108, 52, 400, 32);
    }

    public void Show(string playerName, string avatar)
    {
        int games = MatchLog.All.Count;
        int winRate = MenuTexts.Percent(MatchLog.All.Count(match => match.Won), games);
        name.Text = playerName;
        icon.Sprite = HeroIcon(avatar);
        stats.Text = games == 0 ? "Новый игрок" : $"{games} {MenuTexts.Plural(games, "игра", "игры", "игр")} · {winRate}% побед";
    }
}
