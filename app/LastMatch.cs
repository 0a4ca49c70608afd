namespace Marvessa;

/// <summary>The outcome of the player's latest match, kept among the settings.</summary>
internal static class LastMatch
{
    private const string Prefix = "kelvo.last.";

    public static bool Exists => Settings.Has(Prefix + "hero");

    public static void Store(MatchSetup setup, Team winner)
    {
        var hero = GameClient.Hero;
        Settings.SetString(Prefix + "hero", setup.Hero ?? "");
        Settings.SetInt(Prefix + "win", winner == setup.Team ? 1 : 0);
        Settings.SetInt(Prefix + "k", hero.Kills);
        Settings.SetInt(Prefix + "d", hero.Deaths);
        Settings.SetInt(Prefix + "a", hero.Assists);
        Settings.SetInt(Prefix + "difficulty", setup.BotDifficulty);
        Settings.SetInt(Prefix + "duration", Math.Max(0, Maths.RoundEven(GameClient.MatchTime)));
        Settings.SetString(Prefix + "items", string.Join(',', hero.Items.Bag.Select(item => item?.Def?.Name)));
        Settings.SetString(Prefix + "time", $"{DateTimeOffset.UtcNow.ToUnixTimeSeconds()}");
        Settings.SetInt(Prefix + "team", (int)setup.Team);
        Settings.Save();
    }
}
