using static Kelvo.Data.GameData;
using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>The scoreboard: kills of both sides, the clock, and a row for every player.</summary>
public sealed class MobileScorePanel : MobilePanel
{
    private const string Legend = "ДК / НО — добитые крипы противника и не отданные свои   ·   У / С / П — убийства, смерти, помощь"
        + "   ·   Ценность — золото вместе с предметами";

    private const int RowsPerSide = 5;

    private Side left = null!;
    private Side right = null!;
    private Label clock = null!;
    private Label dayText = null!;
    private int? shownSecond;

    protected override int RefreshEveryFrames => 30;

    public static MobileScorePanel Build(MobileHud hud, UiRect parent)
    {
        var panel = Create<MobileScorePanel>(hud, parent, "Score");
        panel.Sheet("", 2226, 924);
        panel.sheet.Find("HeadLine")!.SetActive(false);
        panel.clock = panel.HeadText("Clock", 38, Ink, TextAlign.MiddleCenter, Bold, new Vector2(0, 6));
        panel.dayText = panel.HeadText("Day", 23, Muted, TextAlign.MiddleCenter, Regular, new Vector2(0, -32));
        panel.left = panel.BuildSide("Radiant", Caps("KELVO_GoodGuys", "Силы Света"), Radiant, isLeft: true);
        panel.right = panel.BuildSide("Dire", Caps("KELVO_BadGuys", "Силы Тьмы"), Dire, isLeft: false);
        BottomStrip(Txt(panel.body, "Legend", Legend, 23, Muted, font: Regular).Rect, 22, 36);
        return panel;
    }

    /// <summary>The player's name with the hero's after it, or the hero's alone.</summary>
    public static string NameLine(PlayerMirror player) => Nick(player) is { Length: > 0 } nick
        ? $"{nick}  <size=21>{Colored(MobileHud.HeroName(player.Npc), Muted)}</size>"
        : MobileHud.HeroName(player.Npc);

    public static string? Nick(PlayerMirror player)
    {
        if (player.Bot)
            return Localize("kelvo_post_game_bot", "Бот");
        if (NetSession.Instance?.Start?.NameOf(player.Npc, player.Team) is { Length: > 0 } seated)
            return seated;
        return player.IsLocal ? OnlineMenu.AccountName : null;
    }

    public override void Refresh()
    {
        if (Change(ref shownSecond, Maths.Floor(GameClient.MatchTime)))
        {
            clock.Print(MobileHud.ClockText(GameClient.MatchTime));
            dayText.Text = VisionMap.IsDay(GameClient.MatchTime)
                ? Localize("KELVO_Workshop_GameDay", "День")
                : Localize("KELVO_Workshop_GameNight", "Ночь");
        }
        left.Refresh();
        right.Refresh();
    }

    private Label HeadText(string name, float size, Color color, TextAlign align, Font font, Vector2 centre)
    {
        var label = Txt(head, name, "0", size, color, align, font);
        Center(label.Rect, 200, 90, centre.X, centre.Y);
        return label;
    }

    private Side BuildSide(string name, string title, Color color, bool isLeft)
    {
        var score =
            HeadText(name, 72, color, isLeft ? TextAlign.MiddleRight : TextAlign.MiddleLeft, Heading, new Vector2(isLeft ? -200 : 200, -6));
        var column = Fill(MobileUi.Rect(body, name), isLeft ? 22 : 12, 0, isLeft ? 12 : 22, 18)
            .SetAnchors(new Vector2(isLeft ? 0 : 0.5f, 0), new Vector2(isLeft ? 0.5f : 1, 1));
        TopStrip(Txt(column, "Title", title, 30, color, TextAlign.MiddleLeft, Heading, shadow: true).Rect, 0, 44, 16);
        ScoreRow.BuildHeaders(TopStrip(MobileUi.Rect(column, "Headers"), 52, 30));
        return new Side(isLeft, score, [.. Enumerable.Range(0, RowsPerSide).Select(i => new ScoreRow(column, 90 + i * 130))]);
    }

    /// <summary>The left side is team Radiant; everybody else stands on the right.</summary>
    private sealed class Side(bool isLeft, Label score, ScoreRow[] rows)
    {
        private int shownKills;

        public void Refresh()
        {
            int kills = 0, count = 0;
            foreach (var player in GameClient.Players)
            {
                if (player.Team == Team.Radiant != isLeft)
                    continue;
                kills += player.Kills;
                if (count < rows.Length)
                    rows[count++].Show(player);
            }
            while (count < rows.Length)
                rows[count++].Show(null);
            if (Change(ref shownKills, kills))
                score.Text = kills.ToString();
        }
    }
}
