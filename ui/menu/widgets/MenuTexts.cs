/*
 * Turns match data into short display texts and team colours. Most wordings are looked up by key
 * with a Russian fallback, while some mode names are fixed. Nothing is kept between calls.
 */
using static Kelvo.Ui.MenuWidgets;

namespace Kelvo.Ui;

/// <summary>Wordings that several pages share.</summary>
public static class MenuTexts
{
    /// <summary>
    /// Ten characters still fit whole; a name of eleven is cut to nine and an ellipsis, so the
    /// result is ten again.
    /// </summary>
    private const int LongestPlayerName = 10;

    /// <summary>
    /// Runs parallel to DifficultyRu: both are read with the same index, so a new level needs an
    /// entry at the same place in each.
    /// </summary>
    private static readonly string[] DifficultyKeys = ["passive", "easy", "medium", "hard", "unfair"];
    private static readonly string[] DifficultyRu = ["Пассивные", "Лёгкие", "Средние", "Сложные", "Нечестные"];

    public static string You => L("KELVO_PostGame_You", "Вы");

    public static string DifficultyName(int difficulty)
    {
        // Numbers out of range take the nearest level: -1 reads as passive, 9 as unfair.
        int index = Math.Clamp(difficulty, 0, DifficultyKeys.Length - 1);
        return L("KELVO_Lobby_BotDifficulty_" + DifficultyKeys[index], DifficultyRu[index]);
    }

    public static string TeamName(Team team) => team == Team.Dire ? L("KELVO_BadGuys", "Силы Тьмы") : L("KELVO_GoodGuys", "Силы Света");

    public static Color TeamColor(Team team) => team == Team.Dire ? MobileUi.Dire : MobileUi.Radiant;

    /// <summary>Who sits in a seat, short enough for a slot.</summary>
    public static string SeatName(RulesRow row) => row switch
    {
        { Bot: true } => L("kelvo_post_game_bot", "Бот"),
        { Name.Length: > LongestPlayerName } => row.Name[..(LongestPlayerName - 1)] + "…",
        _ => row.Name ?? "",
    };

    /// <summary>
    /// Russian plural forms. The teens are tested first, because 12 would otherwise match the few
    /// of 2: 21 takes one, 3 takes few, and 0, 5, 12 and 111 take many.
    /// </summary>
    public static string Plural(int count, string one, string few, string many) => (count % 100, count % 10) switch
    {
        ( >= 11 and <= 14, _) => many,
        (_, 1) => one,
        (_, >= 2 and <= 4) => few,
        _ => many,
    };

    /// <summary>Whole per cent; 0 of nothing.</summary>
    public static int Percent(int part, int whole) => Maths.RoundEven(part * 100f / Math.Max(1, whole));

    public static string Duration(int seconds) => MobileUi.MinutesAndSeconds(seconds).ToString();

    /// <summary>What kind of match it was; online ones are called as the service calls them.</summary>
    public static string ModeName(MatchLog.Match match, string botMatch) => match.Mode switch
    {
        MatchMode.Demo => L("KELVO_HeroDemo_Button", "Опробовать"),
        MatchMode.BotsSolo => $"{botMatch} · {DifficultyName(match.Difficulty)}",
        MatchMode.BotsCoop => "Против ботов",
        MatchMode.Mid1v1 => "1 на 1 · мид",
        _ => "Обычная игра",
    };
}
