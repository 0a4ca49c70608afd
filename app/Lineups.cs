namespace Marvessa;

/// <summary>Decides who plays a match, where its setup leaves that open.</summary>
internal static class Lineups
{
    private static Random chance = Random.Shared;

    /// <summary>Unless 0, makes the draws the same in every run.</summary>
    public static void Seed(int seed) => chance = seed != 0 ? new Random(seed) : Random.Shared;

    /// <summary>
    /// The setup with a hero, a side, and a line-up that has one human. What was bought or paid for a seat only counts with the line-up
    /// that it was done for.
    /// </summary>
    public static MatchSetup Complete(MatchSetup setup)
    {
        if (setup.Mode != MatchMode.Demo && setup.Lineup?.FindAll(slot => slot.Human) is [var human])
            return setup with { Hero = human.Hero, Team = human.Team };

        var pool = GameBootstrap.Playable;
        string hero = setup.Hero is { Length: > 0 } named ? named : new PlayChoices(pool).Hero;
        var side = setup.Team == Team.None ? AnySide() : setup.Team;
        return new MatchSetup
        {
            Mode = setup.Mode,
            BotDifficulty = setup.BotDifficulty,
            Hero = hero,
            Team = side,
            Lineup = setup.Mode == MatchMode.Demo
                ? [new BotLineup.Slot(hero, side, BotRole.MidLane, Human: true)]
                : BotLineup.Pick([(hero, side)], pool, chance.Next),
        };
    }

    /// <summary>The heroes of an online match, for the loading screen; only the player's own slot counts as human.</summary>
    public static List<BotLineup.Slot>? OfServer(MatchStartInfo? start) => start?.Players.ConvertAll(
        player => new BotLineup.Slot(player.Hero ?? "", player.Team, BotRole.None, Human: start.IsReceiver(player)));

    private static Team AnySide() => chance.Next(2) == 0 ? Team.Radiant : Team.Dire;
}
