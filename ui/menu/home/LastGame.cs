namespace Kelvo.Ui;

/// <summary>How the player's latest match went. It is kept among the settings too, for when the history cannot be read.</summary>
public sealed record LastGame(string Hero, bool Won, int Kills, int Deaths, int Assists, IReadOnlyList<string?> Items)
{
    private const string Prefix = "kelvo.last.";

    /// <summary>Null before the first match, and when its hero no longer exists.</summary>
    public static LastGame? Find()
    {
        var game = MatchLog.Get(0) is { You: { } you } match
            ? new LastGame(you.Hero ?? "", match.Won, you.Kills, you.Deaths, you.Assists, you.Items ?? StoredItems())
            : Stored();
        return game.Hero.Length > 0 && GameData.Hero(game.Hero) is not null ? game : null;
    }

    /// <param name="hero">The player's hero at the end.</param>
    /// <param name="winner">The side that won.</param>
    /// <param name="difficulty">That of the bots, or -1 without any.</param>
    public static void Store(HeroMirror hero, Team winner, int difficulty)
    {
        Settings.SetString(Prefix + "hero", hero.Npc ?? "");
        Settings.SetInt(Prefix + "win", winner == hero.Team ? 1 : 0);
        Settings.SetInt(Prefix + "k", hero.Kills);
        Settings.SetInt(Prefix + "d", hero.Deaths);
        Settings.SetInt(Prefix + "a", hero.Assists);
        Settings.SetInt(Prefix + "difficulty", difficulty);
        Settings.SetInt(Prefix + "duration", Math.Max(0, Maths.RoundEven(GameClient.MatchTime)));
        Settings.SetString(Prefix + "items", string.Join(',', hero.Items.Bag.Select(item => item?.Def?.Name)));
        Settings.SetString(Prefix + "time", $"{DateTimeOffset.UtcNow.ToUnixTimeSeconds()}");
        Settings.SetInt(Prefix + "team", (int)hero.Team);
        Settings.Save();
    }

    private static LastGame Stored() => new(
        Settings.GetString(Prefix + "hero"),
        Settings.GetInt(Prefix + "win") == 1,
        Settings.GetInt(Prefix + "k"),
        Settings.GetInt(Prefix + "d"),
        Settings.GetInt(Prefix + "a"),
        StoredItems());

    private static string[] StoredItems() => Settings.GetString(Prefix + "items").Split(',');
}
