/*
 * Times one simulation step in two crowded fights and prints the blows and failures beside the
 * time. Run loads the game data and hands Fight a populate callback for each scene; Fight builds a
 * new match, lets the callback fill it, warms it up and only then measures. Both spawners end in
 * Enlist, which gives a unit its modifiers, fills its health and sends it to a front shared with
 * the other side. The nested modifiers keep the units alive under fire and give the step bonuses,
 * rolls and thinking to work through.
 */
using Kelvo.Data;
using Kelvo.Sim;

namespace Kelvo.Bench;

/// <summary>The cost of one simulation step in two fights that never end, on the real map with fog and a watching player.</summary>
internal sealed class StepBenchmark : Benchmark
{
    private const int Steps = 3000;
    /// <summary>
    /// Used as the length of the pre-game, so that no wave joins the units that the scene itself
    /// has spawned.
    /// </summary>
    private const float NoWavesYet = 1e6f;

    private static readonly string[] Creeps = ["npc_kelvo_creep_goodguys_melee", "npc_kelvo_creep_goodguys_ranged"];

    private static readonly string[] Items =
        ["item_power_treads", "item_assault", "item_radiance", "item_greater_crit", "item_heart", "item_vladmir"];

    public override string Name => "step";

    public override string Summary =>
        "a step with 250 units of 10 modifiers each (under 1 ms, no garbage), and with ten equipped heroes and 100 creeps (under 2 ms)";

    public override void Run(CommandLine options)
    {
        GameData.Load("russian");
        Fight("250 units with 10 modifiers", () => SpawnCreeps(250, modifiers: 10));
        Fight("10 equipped heroes and 100 creeps", () =>
        {
            SpawnHeroes();
            SpawnCreeps(100, modifiers: 1);
        });
    }

    private static void Fight(string name, Action populate)
    {
        // The old scene goes first, kept objects too. The seed is set before the match starts and
        // before populate draws random places.
        Scenes.Clear(includeKept: true);
        GameWorld.FixedSeed = 1;
        MatchHost.Start(new MatchConfig { PreGame = NoWavesYet });
        populate();
        var world = GameWorld.Instance!;
        WarmUp(world.Step, seconds: 4);
        // DamageSerial is a running count, so it is read after the warm-up and subtracted later. A
        // rise of 6000 over 3000 steps prints as 2 blows a step.
        int blowsBefore = Unit.DamageSerial;
        Measure(name, Steps, world.Step);
        Figure($"{name}, blows", (Unit.DamageSerial - blowsBefore) / (double)Steps, "per step");
        Figure($"{name}, failures", SimLoop.Errors, "");
    }

    private static void SpawnHeroes()
    {
        foreach (var (index, name) in HeroPool.Ported().Take(10).Index())
        {
            var hero = ServerMap.SpawnHero(name, Side(index), Place(index));
            // The experience comes before the skills, because each slot is raised to the level
            // that MaxLevelNow allows at that moment.
            hero.AddXp(KelvoRules.XpTable[^1], forced: true);
            hero.Abilities.ForEach(slot => slot.SetLevel(slot.MaxLevelNow));
            // All stops at the first item that is refused, and the run ends there instead of
            // timing a hero with less equipment.
            if (!Items.All(item => hero.Items.Give(ItemDef.Get(item))))
                throw new InvalidOperationException($"{name} could not be given all of {string.Join(", ", Items)}.");
            // Only the first hero gets a client link, so the cost of one watching player is in the
            // figure.
            MatchServer.AddPlayer(hero, bot: false, index == 0 ? new Watcher() : null);
            Enlist(hero, index, modifiers: 1);
        }
    }

    private static void SpawnCreeps(int count, int modifiers)
    {
        // Types change every two units while sides change with each: 0 and 1 are melee, 2 and 3
        // ranged, so both sides get the same mix.
        for (int i = 0; i < count; i++)
            Enlist(CreepUnit.Spawn(Creeps[i / 2 % 2], Side(i), Place(i)), i, modifiers);
    }

    private static Team Side(int index) => index % 2 == 0 ? Team.Radiant : Team.Dire;

    /// <summary>Five skirmishes along the river, each side coming from its own bank.</summary>
    private static Vector3 Front(int index) => KelvoNav.NearestWalkable(new Vector3(1, 0, -1) * KelvoUnits.U((index / 2 % 5 - 2) * 900));

    /// <summary>
    /// Radiant has the even indices and is moved by a negative offset on both axes, Dire by a
    /// positive one. Indices 0 and 1 share the front at -1800, 8 and 9 the one at 1800, and 10
    /// starts again at -1800.
    /// </summary>
    private static Vector3 Place(int index) => KelvoNav.NearestWalkable(
        Front(index) + new Vector3(SimRandom.Range(100f, 400f), 0, SimRandom.Range(100f, 400f)) * KelvoUnits.U(index % 2 * 2 - 1));

    private static void Enlist(Unit unit, int index, int modifiers)
    {
        // Ten modifiers are two of each kind. A single one is Immortal, so even the lightly loaded
        // units outlast the run.
        for (int i = 0; i < modifiers; i++)
        {
            Modifier modifier = (i % 5) switch
            {
                0 => new Immortal(),
                1 => new Swift(),
                2 => new Sharp(),
                3 => new Tough(),
                _ => new Mending(),
            };
            unit.AddModifier(modifier, unit, null, -1);
        }
        // Comes after the modifiers, since Immortal raises the maximum that is to be filled.
        unit.RestoreFull();
        unit.Orders.AttackMove(Front(index));
    }

    private abstract class Stacking : Modifier
    {
        /// <summary>
        /// Ten modifiers come from five classes, so a unit must be able to hold the same class
        /// twice.
        /// </summary>
        public override bool AllowMultiple => true;
    }

    private sealed class Immortal : Stacking
    {
        public override float BonusHealth => 100_000;
        public override float HealthRegen => 100_000;
    }

    private sealed class Swift : Stacking
    {
        public override float MoveSpeedPct => 5;
        public override float AttackSpeed => 10;
    }

    private sealed class Sharp : Stacking
    {
        public override float BonusDamage => 5;

        public override float CritPct(Unit target) => Parent.RollPseudoRandom(10, 1) ? 150 : 0;
    }

    private sealed class Tough : Stacking
    {
        public override float Armor => 2;
        public override float EvasionPct => 5;

        public override float Absorb(DamageInfo d, float amount) => amount * 0.9f;
    }

    private sealed class Mending : Stacking
    {
        public override float ThinkInterval => 0.5f;

        public override void OnThink() => Parent.Heal(1);
    }

    private sealed class Watcher : IClientLink
    {
        /// <summary>
        /// Hands the snapshot straight back, so that the watcher holds on to none of them.
        /// </summary>
        public void Receive(Snapshot snapshot) => Snapshot.Return(snapshot);

        public void Feedback(GameCommand command, CommandResult result) { }
    }
}
