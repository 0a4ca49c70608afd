namespace Kelvo.Bench;

/// <summary>Watches a bot match from above: how the heroes do, what kills them, when buildings fall.</summary>
internal sealed class MatchObserver : IDisposable
{
    private readonly Dictionary<Unit, Record> records;
    private readonly List<string> fallenBuildings = [];
    private readonly Dictionary<string, int> casts = [];
    private readonly MapDeeds deeds = new();
    private readonly OddityWatch oddities;
    private readonly FollyWatch follies;
    private readonly HeadlessMatch match;
    private readonly StreamWriter? trace;
    private MatchResult.Fight largestFight = new(0, 0, 0);

    public MatchObserver(HeadlessMatch match, string? traceFile)
    {
        this.match = match;
        oddities = new OddityWatch(match);
        follies = new FollyWatch(match);
        records = match.Bots.ToDictionary(Unit (bot) => bot.Hero, bot => new Record(bot));
        trace = traceFile is null ? null : new StreamWriter(traceFile);
        trace?.WriteLine("second,team,hero,role,mode,x,y,health,level,worth,order,target");
        Unit.AnyDied += OnDied;
        HeroController.AnySpellUsed += OnSpell;
    }

    /// <summary>Seconds since the horn.</summary>
    private int Second => (int)MathF.Round(match.Minutes * 60);

    public MatchResult Result(MatchPlan plan) => new(
        plan, match.Winner, match.Minutes, match.Faults, match.Checksum, [.. records.Values.Select(record => record.Result)],
        deeds.Counts, casts, [.. oddities.Found, .. follies.Found], oddities.SecondsHeldUp, largestFight,
        follies.Company, follies.DefendedTowers, follies.DefendedFromHeroes);

    public void AfterStep()
    {
        deeds.AfterStep();
        oddities.AfterStep();
        if (SimTime.Tick % SimTime.Rate != 0)
            return;

        deeds.EachSecond();
        follies.EachSecond();
        NoteFights();
        foreach (var record in records.Values)
        {
            record.Sample(match.Minutes);
            trace?.WriteLine($"{Second},{record.TraceLine}");
        }
    }

    public void Print()
    {
        Console.WriteLine($"fallen, by second: {string.Join(", ", fallenBuildings)}");
        foreach (var (side, counts) in deeds.Counts)
            Console.WriteLine($"{side}: {string.Join(", ", counts.Select(count => $"{count.Key} {count.Value}"))}");
        oddities.Found.ForEach(Console.WriteLine);
        follies.Found.ForEach(Console.WriteLine);
        Console.WriteLine($"heroes ran without getting anywhere: {oddities.SecondsHeldUp:0} hero-seconds");
        Console.WriteLine(
            "side    hero           role        level kills deaths assists by-tower by-creep hits denies worth spells items");
        foreach (var record in records.Values)
        {
            var hero = record.Bot.Hero;
            Console.WriteLine(
                $"{hero.Team,-7} {record.Name,-14} {record.Bot.Role,-11} {hero.Level,5} {hero.Kills,5} {hero.Deaths,6} {hero.Assists,7} "
                + $"{record.DeathsByTower,8} {record.DeathsByCreep,8} {hero.LastHits,4} {hero.Denies,6} {hero.NetWorth,5} "
                + $"{record.Spells,6} "
                + $"{string.Join(' ', hero.Items.Bag.Select(item => item?.Def.Icon))}");
        }
    }

    public void Dispose()
    {
        Unit.AnyDied -= OnDied;
        HeroController.AnySpellUsed -= OnSpell;
        deeds.Dispose();
        oddities.Dispose();
        follies.Dispose();
        trace?.Dispose();
    }

    private void NoteFights()
    {
        foreach (var (seat, player) in MatchServer.Players.Index())
        {
            int heroes = TeamFight.SizeAround(player.Hero!);
            if (heroes > largestFight.Heroes)
                largestFight = new MatchResult.Fight(heroes, Second, seat);
        }
    }

    private void OnSpell(Unit caster, AbilitySlot slot, Unit? target)
    {
        records.GetValueOrDefault(caster)?.Spells += slot.IsItem ? 0 : 1;
        casts[slot.Def.Name] = casts.GetValueOrDefault(slot.Def.Name) + 1;
    }

    private void OnDied(Unit victim, DamageInfo blow)
    {
        if (records.TryGetValue(victim, out var record))
        {
            record.DeathsByTower += blow.Attacker is BuildingUnit ? 1 : 0;
            record.DeathsByCreep += blow.Attacker is CreepUnit ? 1 : 0;
        }
        else if (victim is BuildingUnit building && BotLane.StageOf(building) > 0)
        {
            string tier = building.Kind == BuildingKind.Tower ? $"{building.Tier}" : "";
            fallenBuildings.Add($"{Second} {building.Team} {building.Kind}{tier} {building.Lane}".TrimEnd());
        }
    }

    private sealed class Record(BotBrain bot)
    {
        public readonly BotBrain Bot = bot;
        public int DeathsByTower;
        public int DeathsByCreep;
        public int Spells;

        private readonly List<MatchResult.Standing> growth = [];
        private readonly Dictionary<BotMode, int> modeSeconds = [];

        public string Name => Bot.Hero.Def.Name[HeroDef.NamePrefix.Length..];

        public string TraceLine
        {
            get
            {
                var hero = Bot.Hero;
                var place = hero.Position * KelvoUnits.FromOstra;
                return $"{hero.Team},{Name},{Bot.Role},{(hero.IsAlive ? Bot.Mode : "Dead")},{place.X:0},{place.Z:0},"
                    + $"{hero.Health / hero.MaxHealth:0.00},{hero.Level},{hero.NetWorth},"
                    + $"{hero.Orders.Current},{hero.Orders.Target?.Def.Name}";
            }
        }

        public MatchResult.Hero Result =>
            new(Name, Bot.Hero.Team, Bot.Role, Bot.Hero.Kills, Bot.Hero.Deaths, Bot.Hero.NetWorth, [.. growth], modeSeconds);

        public void Sample(float minutes)
        {
            var hero = Bot.Hero;
            if (minutes >= growth.Count * MatchResult.MinutesPerSample)
                growth.Add(new(hero.Level, hero.NetWorth, hero.LastHits, NeutralItems.Of(hero).Chosen(0)));

            if (hero.IsAlive && minutes >= 0)
                modeSeconds[Bot.Mode] = modeSeconds.GetValueOrDefault(Bot.Mode) + 1;
        }
    }
}
