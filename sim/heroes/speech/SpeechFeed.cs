namespace Kelvo.Sim;

/// <summary>The happenings that heroes and the announcer comment on. Speech does not exist yet, so all of them pass in silence.</summary>
public static class SpeechFeed
{
    public static void Hook() { }

    [ClearAtWorldStart]
    public static void Reset() { }

    public static void PreGame() { }

    public static void GameStart() { }

    public static void Command(HeroUnit? hero, GameCommand command, CommandResult result, int playerId) { }

    public static void Spawn(HeroUnit hero) { }

    public static void LevelUp(HeroUnit hero) { }

    public static void Death(HeroUnit hero, bool reincarnating, bool byAbility) { }

    public static void Respawn(HeroUnit hero, bool reincarnated) { }

    public static void Taunt(HeroUnit hero) { }

    public static void Hexed(HeroUnit hero, string? type) { }

    public static void CastExecute(HeroUnit hero, AbilitySlot slot) { }
}
