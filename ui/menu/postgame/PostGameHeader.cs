using static Kelvo.Ui.MenuWidgets;
using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>The head of the post-game page: the winner on its own side, the score, and what kind of match it was.</summary>
internal static class PostGameHeader
{
    private const float BannerPeak = 0.2f;

    /// <summary>A streak of light that rises quickly and fades to the right.</summary>
    private static Texture VictoryBanner => field ??= HudTextures.Make("VictoryBanner", 128, 32, static (u, v) =>
    {
        float along = u < BannerPeak ? u / BannerPeak : (1 - u) / (1 - BannerPeak);
        return Color.White.WithAlpha(along * Maths.SmoothStep(0, 1, 2 * Math.Min(v, 1 - v)));
    });

    public static void Build(UiRect header, MatchLog.Match match)
    {
        AddVictory(header, dire: match.Winner == Team.Dire);
        AddScore(header, match.Score(Team.Radiant), x: 620, TextAlign.MiddleRight, Color.Hex(0x009900));
        AddScore(header, match.Score(Team.Dire), x: 1120, TextAlign.MiddleLeft, Color.Hex(0x990000));

        string date = $"{L("kelvo_page_match_details_header_timestamp", "Дата и время игры:")} {match.LocalTime:dd.MM.yyyy HH:mm}";
        string mode = MenuTexts.ModeName(match, L("KELVO_lobby_type_name_bot_match", "Игра против ботов"));
        TopStrip(Txt(header, "GameMode", mode.ToUpperInvariant(), 22, Color.White).Rect, 16, 30);
        TopStrip(Txt(header, "DurationLabel", Caps("KELVO_RecentGames_GameLength", "Длительность"), 20, Muted, font: Regular).Rect, 58, 28);
        TopStrip(Txt(header, "Duration", MenuTexts.Duration(match.Duration), 42, Ink, font: Regular).Rect, 88, 54);
        TopStrip(Txt(header, "Date", date, 21, Muted, font: Regular).Rect, 156, 30);
    }

    private static void AddVictory(UiRect header, bool dire)
    {
        var side = dire ? Anchor.TR : Anchor.TL;
        var banner = Picture(header, "VictoryBanner", VictoryBanner);
        banner.Color = Hex(dire ? "#ae332177" : "#5bb10b77");
        banner.UvRect = dire ? new Rect(1, 0, -1, 1) : new Rect(0, 0, 1, 1);
        Pin(banner.Rect, side, 760, 66, 0, -66);

        string text = dire
            ? L("kelvo_game_end_victory_title_dire", "Победа сил Тьмы")
            : L("kelvo_game_end_victory_title_radiant", "Победа сил Света");
        var align = dire ? TextAlign.MiddleRight : TextAlign.MiddleLeft;
        var title = Fitted(Txt(header, "VictoryText", text, 58, Color.Hex(dire ? 0xfa755fu : 0xb4fab6u), align, Regular), 36);
        title.Shadow = new TextBacking(A(Color.Black, 0.67f), new Vector2(3, -3), 0);
        Pin(title.Rect, side, 580, 80, dire ? -30 : 30, -58);
    }

    private static void AddScore(UiRect header, int score, float x, TextAlign align, Color glow)
    {
        var label = Txt(header, "Score", $"{score}", 88, Color.White, align, Regular);
        label.Wrap = false;
        label.Outline = new TextBacking(A(glow, 0.3f), Vector2.Zero, 2);
        label.Shadow = new TextBacking(A(glow, 0.15f), Vector2.Zero, 5);
        Pos(label.Rect, x, 40, 160, 120);
    }
}
