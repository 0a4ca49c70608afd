namespace Kelvo.Ui;

/// <summary>What the player has chosen to play, kept among the settings.</summary>
public sealed class PlayChoices(IReadOnlyList<string> heroes)
{
    public const string HeroKey = "pick_hero";
    public const int EasiestDifficulty = 1;
    public const int HardestDifficulty = 3;

    private const string ModeKey = "kelvo.menu.mode";
    private const string DifficultyKey = "kelvo.play.difficulty";
    private const string TeamKey = "kelvo.play.team";
    private const string FallbackHero = "npc_kelvo_hero_nevermore";

    /// <summary>The hero that was last looked at or played, if it is playable.</summary>
    public string Hero
    {
        get => Settings.GetString(HeroKey) is var stored && heroes.Contains(stored) ? stored : heroes.FirstOrDefault(FallbackHero);
        set => Settings.SetString(HeroKey, value);
    }

    /// <summary>Without a service a new player's first click must not lead online.</summary>
    public static MenuUi.HomeMode Mode
    {
        get
        {
            var first = OnlineMenu.HasService ? MenuUi.HomeMode.Online : MenuUi.HomeMode.Bots;
            return (MenuUi.HomeMode)Math.Clamp(Settings.GetInt(ModeKey, (int)first), 0, (int)MenuUi.HomeMode.Sandbox);
        }
        set => Settings.SetInt(ModeKey, (int)value);
    }

    public static int Difficulty
    {
        get => Math.Clamp(Settings.GetInt(DifficultyKey, EasiestDifficulty), EasiestDifficulty, HardestDifficulty);
        set => Settings.SetInt(DifficultyKey, value);
    }

    /// <summary><see cref="Team.None"/> stands for either side.</summary>
    public static Team Side
    {
        get => (Team)Settings.GetInt(TeamKey, (int)Team.Radiant) is (Team.Radiant or Team.Dire) and var side ? side : Team.None;
        set => Settings.SetInt(TeamKey, (int)value);
    }
}
