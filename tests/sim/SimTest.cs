namespace Kelvo.Sim.Tests;

/// <summary>
/// Gives each test a fresh world with the real definitions: flat, open everywhere, without fog, stepped by hand. A logged error or a
/// contained failure fails the test unless it was announced with <see cref="ExpectErrors"/>. Places are given in game units.
/// Spawn in the constructor or the test: field initialisers run before the world exists.
/// </summary>
public abstract class SimTest : IDisposable
{
    protected const string MeleeCreep = "npc_kelvo_creep_goodguys_melee";
    protected const string RangedCreep = "npc_kelvo_creep_goodguys_ranged";

    /// <summary>A map of which no files exist.</summary>
    private const string FlatMap = "flat";

    private int faultsBefore = Faults;
    private bool errorsExpected;

    protected SimTest()
    {
        Log.ConsoleLevel = LogLevel.Error;
        Log.Written += Remember;
        GameData.Load("russian");
        NewWorld();
    }

    protected GameWorld World { get; private set; } = null!;

    /// <summary>The errors logged since the test began.</summary>
    protected List<string> Errors { get; } = [];

    private static int Faults => SimLoop.Errors + MatchServer.CommandErrors;

    public void Dispose()
    {
        GC.SuppressFinalize(this);
        Scenes.Clear(includeKept: true);
        Resources.ClearOverrides();
        MapData.Select(MapData.Default);
        GameWorld.FixedSeed = 0;
        Time.Scale = 1;
        Log.Written -= Remember;
        FailOnErrors();
    }

    protected static Vector3 At(float x, float z = 0) => new(KelvoUnits.U(x), 0, KelvoUnits.U(z));

    /// <summary>A hero by its short name ("axe"), facing +x. It knows only innate abilities and attacks only when told.</summary>
    protected static HeroUnit Hero(string name, Team team = Team.Radiant, float x = 0, float z = 0, int level = 1)
    {
        var hero = ServerMap.SpawnHero(HeroDef.NamePrefix + name, team, At(x, z));
        hero.Orders.autoAcquire = false;
        hero.Orders.SetYaw(0);
        hero.AddXp(KelvoRules.XpTable[level - 1], forced: true);
        hero.RestoreFull();
        return hero;
    }

    /// <summary>A creep without a mind of its own, which attacks only when told.</summary>
    protected static CreepUnit Creep(Team team = Team.Dire, float x = 0, float z = 0, string name = MeleeCreep)
    {
        var creep = CreepUnit.Spawn(name, team, At(x, z));
        creep.Orders.autoAcquire = false;
        return creep;
    }

    /// <summary>Sets an ability's level, whatever the hero's own.</summary>
    protected static AbilitySlot Learn(HeroUnit hero, string ability, int level = 1)
    {
        var slot = hero.Ability(ability) ?? throw new ArgumentException($"{hero.Def.Name} has no '{ability}'.", nameof(ability));
        slot.SetLevel(level);
        return slot;
    }

    /// <summary>Raises the hero to the top level, where every talent is open, and learns those that end with the given names.</summary>
    protected static void LearnTalents(HeroUnit hero, params string[] talents)
    {
        hero.AddXp(KelvoRules.XpTable[^1], forced: true);
        foreach (string talent in talents)
        {
            string name = hero.Talents.Single(offered => offered.EndsWith(talent));
            hero.LearnTalent(hero.Talents.ToList().IndexOf(name));
            Assert.True(hero.HasTalent(name), $"{name} could not be learned.");
        }
        hero.RestoreFull();
    }

    /// <summary>Invokes that spell free of cost, when the hero is one who must.</summary>
    protected static void Invoke(HeroUnit hero, string spell)
    {
        if (InvokerInvoke.Of(hero) is not { } hub || InvokerInvoke.Recipe(spell) is not { } orbs)
            return;
        foreach (char orb in orbs)
            hub.AddOrb(orb);
        hub.OnSpellStart();
    }

    protected static void Kill(Unit unit, Unit? by = null) => unit.Kill(new DamageInfo(by, null, unit.Health, DamageType.Pure));

    /// <summary>Throws the world away and starts another, as a second match in the same process does.</summary>
    protected void NewWorld(int seed = 1, string map = FlatMap)
    {
        Scenes.Clear(includeKept: true);
        MapData.Select(map);
        GameWorld.FixedSeed = seed;
        World = new SceneObject("GameWorld").Add<GameWorld>();
        World.Manual = true;
    }

    /// <summary>Starts over on the real map with its buildings, trees and spawners; the horn sounds after the pre-game.</summary>
    protected void UseRealMap(float preGame = 0, int seed = 1)
    {
        NewWorld(seed, MapData.Default);
        MatchHost.EnsureWorld().BeginMatch(preGame);
    }

    /// <summary>From now on a side sees only what its units see.</summary>
    protected void UseFog()
    {
        new SceneObject("Vision").Add<KelvoVision>();
        Run(KelvoVision.Interval);
    }

    /// <summary>Moves the match clock without simulating the time between.</summary>
    protected void SetClock(float matchTime) => World.StartTime = SimTime.Now - matchTime;

    /// <summary>Lets errors and contained failures pass; the test looks at <see cref="Errors"/> itself.</summary>
    protected void ExpectErrors() => errorsExpected = true;

    protected void Step(int steps = 1)
    {
        for (int i = 0; i < steps; i++)
        {
            World.Step();
            FailOnErrors();
        }
    }

    protected void Run(float seconds) => Step(Maths.RoundEven(seconds * SimTime.Rate));

    /// <summary>Steps until the condition holds and returns the seconds that took; fails when it never does.</summary>
    protected float RunUntil(Func<bool> condition, float limit = 10)
    {
        float started = SimTime.Now;
        while (!condition())
        {
            if (SimTime.Now - started > limit)
                Assert.Fail($"The condition did not come true within {limit} s.");
            Step();
        }
        return SimTime.Now - started;
    }

    private void FailOnErrors()
    {
        int faults = Faults - faultsBefore;
        if (errorsExpected || (Errors.Count == 0 && faults == 0))
            return;
        string report = $"{faults} contained failures; logged errors:\n{string.Join('\n', Errors)}";
        faultsBefore = Faults;
        Errors.Clear();
        Assert.Fail(report);
    }

    private void Remember(LogLevel level, string message)
    {
        if (level == LogLevel.Error)
            Errors.Add(message);
    }
}
