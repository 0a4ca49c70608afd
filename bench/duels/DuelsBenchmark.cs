/*
 * Prints one row for each hero, with its duels, their length, its damage in a round and its
 * farming income at four stages of a match. Duel, Round and Farm each build a new world from a
 * fixed seed, put Duelists into it and loop, with the script acting before each world step. Their
 * time limits rely on SimTime.Now starting from zero with the new world. Since world and clock are
 * static, the runs go strictly one after the other.
 */
using Kelvo.Data;
using Kelvo.Sim;

namespace Kelvo.Bench;

/// <summary>
/// Compares the numbers of heroes that bots cannot play with those of the others. All follow one plain script on open ground, with
/// equal gold; nobody dodges or flees. That finds what is far off, and no more.
/// </summary>
internal sealed class DuelsBenchmark : Benchmark
{
    private const string OpenGround = "flat";
    private const float StartGap = 900;
    private const float LongestDuel = 60;
    private const float RoundSeconds = 15;
    private const float FarmSeconds = 120;
    private const float WalkToNextCamp = 8;

    /// <summary>A hero level, the gold in items at that time, and the tier of the camps that are farmed.</summary>
    private static readonly (int Level, int Gold, int Camp)[] Stages = [(1, 0, 0), (6, 2000, 1), (12, 6500, 2), (20, 16_000, 3)];

    public override string Name => "duels";

    public override string Summary => "scripted duels, damage in a round and farming of each hero at levels 1, 6, 12 and 20 (--seeds N)";

    public override void Run(CommandLine options)
    {
        GameData.Load("russian");
        MapData.Select(OpenGround);

        // The script cannot weave the orb hero's spells.
        var heroes = HeroPool.Ported().FindAll(hero => hero != HeroDef.NamePrefix + "invoker");
        // Everybody is measured, but only against heroes that bots can play, so that all rows
        // share one yardstick.
        var rivals = heroes.FindAll(BotData.Implemented);
        int seeds = options.Number("seeds", 3);
        Console.WriteLine($"{"hero",-16}{"duels won, %",-28}{"seconds a duel",-28}{"damage in 15 s",-28}camp gold a minute");
        foreach (string hero in heroes)
        {
            // With 10 rivals and 3 seeds a stage has 30 duels, or 27 for a hero who is a rival too
            // and skips itself. ToList plays them here once; a lazy sequence would play them again
            // for the second column that reads them.
            var duels = Array.ConvertAll(Stages, stage => rivals.Where(rival => rival != hero)
                .SelectMany(rival => Enumerable.Range(1, seeds).Select(seed => Duel(hero, rival, stage.Level, stage.Gold, seed))).ToList());
            Console.WriteLine($"{hero[HeroDef.NamePrefix.Length..],-16}"
                + Column(duels.Select(results => 100 * results.Average(result => result.Score)))
                + Column(duels.Select(results => results.Average(result => result.Seconds)))
                + Column(Stages.Select(stage => Round(hero, stage.Level, stage.Gold)))
                + Column(Stages.Select(stage => Farm(hero, stage.Level, stage.Gold, stage.Camp))));
        }
    }

    private static string Column(IEnumerable<float> figures) => $"{string.Join(" / ", figures.Select(figure => $"{figure:0}")),-28}";

    /// <summary>
    /// Takes game units and gives a place on the ground in the units of the engine.
    /// </summary>
    private static Vector3 At(float x, float z = 0) => new Vector3(x, 0, z) * KelvoUnits.ToOstra;

    private static GameWorld NewWorld(int seed)
    {
        Scenes.Clear(includeKept: true);
        GameWorld.FixedSeed = seed;
        // Manual, because the loops below call Step themselves.
        return new SceneObject("GameWorld").Add(new GameWorld { Manual = true });
    }

    private static (float Score, float Seconds) Duel(string hero, string rival, int level, int gold, int seed)
    {
        var world = NewWorld(seed);
        var one = new Duelist(hero, Team.Radiant, At(0), level, gold);
        var other = new Duelist(rival, Team.Dire, At(StartGap), level, gold);
        // Ends with the first death on either side or after 60 s.
        while (one.Hero.Deaths + other.Hero.Deaths == 0 && SimTime.Now < LongestDuel)
        {
            one.Fight(other.Hero);
            other.Fight(one.Hero);
            world.Step();
        }
        // A win gives (1 + 1 - 0) / 2 = 1 and a loss 0. If time runs out or both die in the same
        // step, it is 0.5.
        return ((1 + other.Hero.Deaths - one.Hero.Deaths) / 2f, SimTime.Now);
    }

    /// <summary>What spells, attacks and summons together take from a hero of the same level who does not answer.</summary>
    private static float Round(string hero, int level, int gold)
    {
        var world = NewWorld(1);
        var duelist = new Duelist(hero, Team.Radiant, At(0), level, gold);
        // Only the hero is kept. Nobody calls Fight for it, which is why it does not answer.
        var victim = new Duelist(HeroDef.NamePrefix + "lion", Team.Dire, At(StartGap / 2), level, gold).Hero;
        // The padding makes room for large blows within a single step, and RestoreFull then fills
        // the higher maximum.
        victim.AddModifier(new Padding(), null, null, -1);
        victim.RestoreFull();
        float taken = 0;
        while (SimTime.Now < RoundSeconds)
        {
            // Filled before each step, so the victim lasts the whole round and each loss is
            // measured from full health. Going from 7000 to 6700 in a step adds 300.
            float health = victim.Health = victim.MaxHealth;
            duelist.Fight(victim);
            world.Step();
            // A step that leaves the victim with more health than it began with counts as nothing,
            // not as negative damage.
            taken += MathF.Max(0, health - victim.Health);
        }
        return taken;
    }

    /// <summary>One camp after the other. Health is given back, mana is not.</summary>
    private static float Farm(string hero, int level, int gold, int tier)
    {
        var world = NewWorld(1);
        var duelist = new Duelist(hero, Team.Radiant, At(0), level, gold);
        List<Unit> creeps = [];
        float nextCampAt = 0;
        // The first camp appears at once, as nextCampAt starts at zero. The world steps after each
        // pass, including those spent waiting for the next camp.
        for (int camp = 0; SimTime.Now < FarmSeconds; world.Step())
        {
            duelist.Hero.Health = duelist.Hero.MaxHealth;
            if (creeps.Find(creep => creep.IsAlive) is { } prey)
            {
                duelist.Fight(prey);
                // Moved on as long as any creep lives, so the 8 s of walking count from the last
                // pass that found one.
                nextCampAt = SimTime.Now + WalkToNextCamp;
            }
            else if (SimTime.Now >= nextCampAt)
            {
                // Variants go round as 0, 1, 2, 0. The dead stay in the list, because the income
                // is added up from it at the end.
                creeps.AddRange(Camp(tier, camp++ % 3, duelist.Hero.Position));
            }
        }
        // A wounded creep pays in part, so the cut at 120 s makes no jumps. With 100 of 400 health
        // left and a bounty of 20 to 24 it adds 0.75 * 22 = 16.5.
        float earned = creeps.Sum(creep => (1 - creep.Health / creep.MaxHealth) * (creep.BountyGoldMin + creep.BountyGoldMax) / 2);
        return earned * 60 / FarmSeconds;
    }

    /// <summary>
    /// Creeps stand side by side 450 units from the hero: slots 0, 1 and 2 are at -70, 0 and 70.
    /// They spawn only when the sequence is read, which AddRange does once.
    /// </summary>
    private static IEnumerable<Unit> Camp(int tier, int variant, Vector3 near) => Enumerable.Range(0, NeutralSpawnTable.Size(tier, variant))
        .Select(slot => CreepUnit.Spawn(
            NeutralSpawnTable.Prefix + NeutralSpawnTable.Unit(tier, variant, slot), Team.Dire, near + At(StartGap / 2, 70 * slot - 70)));

    private sealed class Padding : Modifier
    {
        public override float BonusHealth => 5000;
    }
}
