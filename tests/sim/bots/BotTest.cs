namespace Kelvo.Sim.Tests;

/// <summary>The real map without creep waves and runes, for staging bots.</summary>
public abstract class BotTest : ItemTest
{
    protected BotTest()
    {
        UseRealMap();
        LaneSpawner.Instance!.Paused = true;
        RuneSpawner.Instance!.Object.Destroy();
    }

    /// <summary>For strong teams, which would otherwise set out to kill it.</summary>
    protected static void RemoveBoss() => Scenes.Find<RoshanSpawner>()!.Object.Destroy();

    protected static BotBrain Bot(HeroUnit hero, BotDifficulty difficulty = BotDifficulty.Hard, BotRole role = BotRole.MidLane)
    {
        var brain = hero.Object.Add<BotBrain>();
        brain.Difficulty = (int)difficulty;
        brain.Role = role;
        return brain;
    }

    /// <summary>How often a bot turns to something else within some seconds.</summary>
    protected int ModeChanges(BotBrain bot, float seconds)
    {
        int changes = 0;
        for (float end = SimTime.Now + seconds; SimTime.Now < end;)
        {
            var before = bot.Mode;
            Step();
            changes += bot.Mode != before ? 1 : 0;
        }

        return changes;
    }
}
