namespace Kelvo.Sim;

/// <summary>Turns a <see cref="MatchConfig"/> into a running world.</summary>
public static class MatchHost
{
    /// <summary>The world with its map built, created if need be.</summary>
    /// <exception cref="MatchStartException">The map is missing or damaged.</exception>
    public static GameWorld EnsureWorld()
    {
        var world = Exists(GameWorld.Instance) ? GameWorld.Instance : new SceneObject("GameWorld").Add<GameWorld>();
        if (ServerMap.BuiltFor != world && !ServerMap.Build())
            throw new MatchStartException("Не удалось загрузить карту: её файлы отсутствуют или повреждены.");

        return world;
    }

    /// <summary>Spawns the players and the bots and publishes the first snapshot.</summary>
    /// <exception cref="MatchStartException">The map is missing or damaged.</exception>
    public static void Start(MatchConfig config)
    {
        var world = EnsureWorld();
        Log.Info($"[Sim] Матч начинается, зерно {SimRandom.Origin}");
        world.Hold = config.Hold;
        world.BeginMatch(config.PreGame);
        if (Scenes.Find<KelvoVision>() is null)
            new SceneObject("Vision").Add<KelvoVision>();

        var placed = new Dictionary<Team, int>();
        foreach (var seat in config.Humans)
            Seat(seat, NextSlot(placed, seat.Team));

        if (GameRules.State == GameState.WaitForMap)
            GameRules.MatchStarted();

        MatchServer.Reset();
        MatchServer.Mode = config.Mode;
        DuelRules.Begin();
        HeroDemo.Begin(config.Humans.FirstOrDefault()?.Unit);
        foreach (var seat in config.Humans)
            seat.Player = MatchServer.AddPlayer(seat.Unit, bot: false, seat.Link);

        foreach (var bot in config.Lineup?.Where(slot => !slot.Human) ?? [])
        {
            var position = KelvoNav.NearestWalkable(ServerMap.Spawn(bot.Team, NextSlot(placed, bot.Team)));
            AddBot(bot.Hero, bot.Team, position, bot.Role, config.BotDifficulty);
        }

        MatchServer.Publish();
    }

    /// <summary>Lets a world that was started held begin to step.</summary>
    public static void Release() => GameWorld.Instance?.Hold = false;

    public static HeroUnit AddBot(string heroName, Team team, Vector3 position, BotRole role, int difficulty)
    {
        var hero = ServerMap.SpawnHero(heroName, team, position);
        hero.Object.Name = heroName + "_bot";
        AddBrain(hero, difficulty, role);
        MatchServer.AddPlayer(hero, bot: true, null);
        return hero;
    }

    public static void AddBrain(HeroUnit hero, int difficulty, BotRole role)
    {
        var brain = hero.Object.Add<BotBrain>();
        brain.Difficulty = difficulty;
        brain.Role = role;
    }

    private static int NextSlot(Dictionary<Team, int> placed, Team team)
    {
        int slot = placed.GetValueOrDefault(team);
        placed[team] = slot + 1;
        return slot;
    }

    private static void Seat(HumanSeat seat, int slot)
    {
        var position = MapData.Spawns.ContainsKey(seat.Team) ? ServerMap.Spawn(seat.Team, slot) : seat.At ?? Vector3.Zero;
        var hero = seat.Unit = ServerMap.SpawnHero(seat.Hero, seat.Team, position);
        hero.Appearance = seat.Appearance;
        hero.SpendGold(seat.GoldPenalty);
        foreach (string gift in seat.Randomed ? GameRules.RandomBonusItems : [])
            hero.Items.Give(ItemDef.Get(gift));

        foreach (string name in seat.PreBuy ?? [])
            hero.Items.Buy(ItemDef.Get(name));
    }
}
