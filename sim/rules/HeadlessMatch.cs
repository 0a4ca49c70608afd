namespace Kelvo.Sim;

/// <summary>A match of bots that nobody watches, stepped as fast as its owner likes. The seed decides everything.</summary>
public sealed class HeadlessMatch : IDisposable
{
    /// <summary>Keeps neighbouring seeds from drawing related lineups.</summary>
    private const int SeedSpread = -1640531535;

    private readonly GameWorld world;
    private readonly int faultsBefore;

    /// <summary>Clears the scene and starts the match; an idle human takes a seat of Radiant and never leaves the fountain.</summary>
    /// <exception cref="MatchStartException">The map is missing or damaged.</exception>
    public HeadlessMatch(
        int seed, BotDifficulty radiant = BotDifficulty.Hard, BotDifficulty dire = BotDifficulty.Hard, bool idleHuman = false,
        bool clearScene = true)
    {
        if (clearScene)
            Scenes.Clear();
        GameWorld.FixedSeed = unchecked(seed * SeedSpread) | 1;
        world = MatchHost.EnsureWorld();
        GameWorld.FixedSeed = 0;
        MatchHost.Start(DrawSeats(idleHuman));
        world.Manual = true;
        faultsBefore = SimLoop.Errors;
        Bots = [.. Unit.All.Select(unit => unit.Brain).OfType<BotBrain>()];
        foreach (var bot in Bots)
            bot.Difficulty = (int)(bot.Hero.Team == Team.Radiant ? radiant : dire);

        BuildingUnit.GameOver += OnGameOver;
    }

    public IReadOnlyList<BotBrain> Bots { get; }

    /// <summary><see cref="Team.None"/> while both main buildings stand.</summary>
    public Team Winner { get; private set; }

    /// <summary>Minutes since the horn.</summary>
    public float Minutes => world.MatchTime / 60;

    /// <summary>The failures that steps of this match have contained.</summary>
    public int Faults => SimLoop.Errors - faultsBefore;

    /// <summary>A fingerprint of every unit's place, health, mana and gold: equal for matches that ran alike.</summary>
    public uint Checksum
    {
        get
        {
            const uint FnvOffset = 2166136261;
            const uint FnvPrime = 16777619;
            return Unit.All
                .SelectMany(unit => new[] { unit.Position.X, unit.Position.Z, unit.Health, unit.Mana, (unit as HeroUnit)?.Gold ?? 0 })
                .Aggregate(FnvOffset, (hash, value) => (hash ^ BitConverter.SingleToUInt32Bits(value)) * FnvPrime);
        }
    }

    public bool RunsAt(float minuteLimit) => Winner == Team.None && Minutes < minuteLimit;

    public void Step() => world.Step();

    /// <summary>Steps until a main building falls or the clock reaches the limit.</summary>
    public void Play(float minuteLimit)
    {
        while (RunsAt(minuteLimit))
            Step();
    }

    public void Dispose()
    {
        BuildingUnit.GameOver -= OnGameOver;
        Scenes.Clear();
    }

    private static MatchConfig DrawSeats(bool idleHuman)
    {
        static int Draw(int count) => SimRandom.Range(0, count);

        var pool = HeroPool.Ported();
        List<HumanSeat> humans = idleHuman ? [new HumanSeat { Hero = pool[Draw(pool.Count)], Team = Team.Radiant }] : [];
        return new MatchConfig { Humans = humans, Lineup = BotLineup.Pick([.. humans.Select(seat => (seat.Hero, seat.Team))], pool, Draw) };
    }

    private void OnGameOver(Team winner) => Winner = Winner == Team.None ? winner : Winner;
}
