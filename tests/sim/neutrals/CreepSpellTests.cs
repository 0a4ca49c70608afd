using System.Reflection;

namespace Kelvo.Sim.Tests;

public sealed class CreepSpellTests : SimTest
{
    public static TheoryData<string> AllCreeps => [.. NeutralSpawnTable.AllKinds()];

    [Fact]
    public void Every_creep_of_the_spawn_table_can_appear_on_the_map()
    {
        UseRealMap();
        var drawn =
            from camp in MapData.Camps
            from tier in Enumerable.Range(camp.Type, camp.MaxUpgrades + 1)
            from variant in Enumerable.Range(camp.MinType - 1, camp.MaxType - camp.MinType + 1)
            from slot in Enumerable.Range(0, NeutralSpawnTable.Size(tier, variant))
            select NeutralSpawnTable.Unit(tier, variant, slot);

        Assert.Empty(NeutralSpawnTable.AllKinds().Except(drawn));
    }

    [Theory]
    [MemberData(nameof(AllCreeps))]
    public void Every_spell_of_a_creep_does_something_and_all_of_it_ends_with_the_creep(string kind)
    {
        var creep = Neutral(kind, Team.Radiant);
        var foe = Hero("axe", Team.Dire, x: 150, level: 25);
        var friend = Hero("lina", z: 150, level: 25);
        creep.PlayerOwner = friend;
        friend.Health /= 2;
        HeroDemo.Regen = false;

        foreach (var spell in creep.Abilities.Where(spell => !spell.Passive && !spell.Def.Is(AbilityBehavior.Attack)))
        {
            creep.RestoreFull();
            Run(0.5f);
            string before = Describe();
            Assert.True(Cast(spell, spell.ValidTarget(foe) ? foe : friend), spell.Def.Name);
            RunUntil(() => Describe() != before, limit: 3);
            creep.Orders.InterruptCast();
            Run(2);
        }

        creep.Orders.Attack(foe);
        Run(4);
        Kill(creep, foe);
        foe.Invulnerable = true;
        Run(50);
        Assert.Equal([foe, friend], Unit.All);
        Assert.DoesNotContain(Unit.All.SelectMany(unit => unit.Modifiers), modifier => modifier.Ability is NeutralAbility);

        string Describe() => string.Join(' ', Unit.All.Select(unit => $"{unit.Health} {unit.Modifiers.Count}"));
    }

    [Theory]
    [InlineData("kobold_taskmaster", typeof(KoboldSpeedAura.Bonus), 1)]
    [InlineData("black_dragon", typeof(BlackDragonDragonhideAura.Bonus), 2)]
    public void Two_auras_of_a_kind_add_up_only_where_they_are_meant_to(string kind, Type buff, int count)
    {
        Neutral(kind, Team.Radiant, x: -200);
        Neutral(kind, Team.Radiant, x: 200);
        var hero = Hero("axe");

        Run(1);

        Assert.Equal(count, hero.Modifiers.Count(buff.IsInstanceOfType));
    }

    [Fact]
    public void An_aura_reaches_further_under_a_master_and_gives_nothing_while_broken()
    {
        var creep = Neutral("kobold_taskmaster", Team.Radiant);
        var hero = Hero("axe", x: 1000);
        float plain = hero.MoveSpeed;
        Run(1);
        Assert.Equal(plain, hero.MoveSpeed);

        creep.PlayerOwner = hero;
        Run(1);
        Assert.True(hero.MoveSpeed > plain);

        creep.AddModifier(new NeutralBreak(), null, null, 5);
        Step();
        Assert.Equal(plain, hero.MoveSpeed);
    }

    [Theory]
    [InlineData(false, 2)]
    [InlineData(true, 0)]
    public void A_golem_splits_into_shards_of_its_camp_unless_it_is_broken(bool broken, int shards)
    {
        var golem = Neutral("mud_golem");
        golem.Camp = new NeutralCamps.Camp();
        if (broken)
            golem.AddModifier(new NeutralBreak(), null, null, 5);

        golem.TakeDamage(DamageInfo.Fatal(Hero("axe", x: 200)));

        Assert.Equal(shards, golem.Camp.Units.Count(unit => unit.Def.Name == MudGolemRockDestroy.Shard && NeutralAI.Of(unit) is not null));
    }

    [Fact]
    public void The_shards_of_a_golem_fight_on_against_its_slayer()
    {
        var golem = Neutral("mud_golem");
        golem.Camp = new NeutralCamps.Camp();
        var hero = Hero("axe", x: 300);

        golem.TakeDamage(DamageInfo.Fatal(hero));
        Run(0.5f);

        Assert.All(golem.Camp.Units, shard => Assert.Equal(hero, shard.Orders.Target));
    }

    [Fact]
    public void A_chain_weakens_with_each_jump_and_stops_at_its_limit()
    {
        var spell = Neutral("harpy_storm").Ability("harpy_storm_chain_lightning")!;
        CreepUnit[] row = [.. Enumerable.Range(1, 5).Select(i => Creep(x: 400 * i))];
        HeroDemo.Regen = false;

        spell.CastOnUnit(row[0]);
        Run(3);

        float kept = 1 - spell.Value("damage_percent_loss") / 100;
        float first = row[0].MaxHealth - row[0].Health;
        Assert.Equal([1, kept, kept * kept, 0, 0], row.Select(creep => (creep.MaxHealth - creep.Health) / first), (a, b) => Near(a, b));
    }

    [Fact]
    public void A_bubble_stops_spells_up_to_its_size_and_heals_when_it_bursts()
    {
        var frog = Neutral("froglet_mage");
        var spell = frog.Abilities.OfType<FrogmenWaterBubble>().Single();
        spell.CastOnUnit(frog);
        RunUntil(() => frog.BarrierAmount > 0);
        float size = frog.BarrierAmount;
        float before = frog.Health = frog.MaxHealth / 2;

        frog.TakeDamage(new DamageInfo(null, null, size - 10, DamageType.Magical) { HpLoss = true });
        Assert.Equal(before, frog.Health);
        frog.TakeDamage(new DamageInfo(null, null, 40, DamageType.Magical) { HpLoss = true });

        Assert.Equal(before - 30 + size * spell.Value("heal_pct") / 100, frog.Health, 0.01f);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(180)]
    public void A_wild_wildkin_blows_its_attacker_back_to_whoever_hunts_him(float bearing)
    {
        var creep = Neutral("enraged_wildkin");
        creep.Object.Add<NeutralAI>().SetHome(creep.Position, creep.Object.Rotation);
        var ahead = Kit.Bearing(bearing);
        var attacker = Hero("axe", level: 25);
        var hunter = Hero("lina", Team.Dire);
        attacker.Position = ahead * KelvoUnits.U(-140);
        hunter.Position = ahead * KelvoUnits.U(-900);
        hunter.Object.Rotation = Maths.LookRotation(ahead);

        attacker.Orders.Attack(creep);
        RunUntil(() => attacker.Find<WildkinHurricane.Push>() is not null);

        Assert.Equal(-1, Vector3.Dot(attacker.Find<WildkinHurricane.Push>()!.Dir, ahead), 0.01f);
    }

    [Fact]
    public void A_hurricane_moves_its_target_by_its_distance()
    {
        var spell = Neutral("enraged_wildkin").Ability("enraged_wildkin_hurricane")!;
        var hero = Hero("axe", x: 300);

        spell.VectorPoint = At(300, 100);
        spell.CastOnUnit(hero);
        Run(3);

        Assert.Equal(0, KelvoUnits.Flat(hero.Position, At(300, spell.Value("distance"))), 1f);
    }

    [Fact]
    public void A_tornado_draws_no_attack_away_from_the_creeps_around_it()
    {
        var hero = Hero("axe");
        Creep(Team.Neutral, x: 100, name: WildkinTornado.Tornado);
        var prey = Neutral("wildkin", x: 200);

        hero.Controller!.Execute(GameCommand.AttackAuto(AttackPriority.Nearest));

        Assert.Equal(prey, hero.Orders.Target);
    }

    [Fact]
    public void A_camp_in_a_tornado_fights_the_hero_beside_it()
    {
        var creep = Neutral("satyr_soulstealer");
        creep.Object.Add<NeutralAI>().SetHome(creep.Position, creep.Object.Rotation);
        Creep(x: 100, name: WildkinTornado.Tornado);
        var hero = Hero("axe", Team.Dire, x: 300);

        RunUntil(() => creep.Orders.Target == hero);
    }

    [Fact]
    public void A_wild_priest_heals_only_after_its_friend_has_been_hurt_for_a_while()
    {
        var priest = Neutral("forest_troll_high_priest");
        priest.Object.Add<NeutralAI>().SetHome(priest.Position, priest.Object.Rotation);
        var friend = Neutral("forest_troll_berserker", x: 100);
        friend.Health = 50;
        var hero = Hero("axe", x: -200, level: 25);
        priest.TakeDamage(new DamageInfo(hero, null, 1, DamageType.Pure));

        Assert.InRange(RunUntil(() => friend.Health > 120), NeutralPatientSpell.HoldTime, NeutralPatientSpell.HoldTime + 3);
    }

    [Theory]
    [InlineData("froglet", typeof(FrogmenDeep))]
    [InlineData("grown_frog", typeof(FrogmenDeep))]
    [InlineData("ancient_frog", typeof(FrogmenDeep))]
    [InlineData("froglet_mage", typeof(FrogmenWaterBubble))]
    [InlineData("big_thunder_lizard", typeof(ThunderLizardFrenzy))]
    [InlineData("dark_troll_warlord", typeof(DarkTrollRaiseDead))]
    [InlineData("enraged_wildkin", typeof(WildkinTornado))]
    public void A_wild_creep_that_is_losing_to_three_heroes_casts_by_itself(string kind, Type spellClass)
    {
        var creep = Neutral(kind);
        creep.Object.Add<NeutralAI>().SetHome(creep.Position, creep.Object.Rotation);
        HeroUnit[] heroes = [.. Enumerable.Range(-1, 3).Select(i => Hero("axe", x: 250, z: 80 * i, level: 25))];
        var spell = creep.Abilities.Single(spellClass.IsInstanceOfType);
        Step();

        creep.TakeDamage(new DamageInfo(heroes[1], null, 0.6f * creep.MaxHealth, DamageType.Pure) { HpLoss = true });
        Kill(Neutral("enraged_wildkin", x: -200), heroes[1]);

        RunUntil(() => Unit.All.Any(unit => unit.Has(modifier => modifier.Ability == spell && modifier != spell.Intrinsic)), limit: 20);
    }

    [Theory]
    [InlineData("dark_troll_warlord", "dark_troll_warlord_ensnare")]
    [InlineData("enraged_wildkin", "enraged_wildkin_hurricane")]
    [InlineData("harpy_storm", "harpy_storm_chain_lightning")]
    [InlineData("satyr_trickster", "satyr_trickster_purge")]
    [InlineData("mud_golem", "mud_golem_hurl_boulder")]
    public void A_wild_creep_casts_at_a_weak_and_hunted_attacker_or_its_servant(string kind, string name)
    {
        var creep = Neutral(kind);
        creep.Object.Add<NeutralAI>().SetHome(creep.Position, creep.Object.Rotation);
        creep.AddModifier(new NeutralDisarmed(), null, null, -1);
        var attacker = Hero("axe", x: -140);
        Hero("lina", Team.Dire, x: -900).Object.Rotation = Maths.LookRotation(Vector3.UnitX);
        var servant = Creep(Team.Radiant, z: 300);
        servant.PlayerOwner = attacker;
        servant.Orders.autoAcquire = false;
        HeroDemo.Regen = false;
        attacker.Health = servant.Health = 20;
        attacker.AddModifier(new PurgableBuff(), attacker, null, 60);

        attacker.Orders.Attack(creep);

        RunUntil(() => !creep.Ability(name)!.CooldownReady, limit: 10);
    }

    [Fact]
    public void A_wild_creep_neither_strikes_nor_follows_who_is_invisible()
    {
        var ogre = Neutral("ogre_mauler");
        ogre.Object.Add<NeutralAI>().SetHome(ogre.Position, ogre.Object.Rotation);
        ogre.Health = ogre.MaxHealth / 2;
        var hero = Hero("axe", x: 130, level: 10);
        var boulder = Neutral("mud_golem", x: 1000).Ability("mud_golem_hurl_boulder")!;
        Assert.True(boulder.CastOnUnit(hero));

        hero.AddModifier(new FadeInvisibility(0), hero, null, 60);
        Run(15);

        Assert.True(boulder.CooldownReady);
        Assert.Equal(hero.MaxHealth, hero.Health);
    }

    [Fact]
    public void A_creep_that_is_removed_without_dying_stops_listening()
    {
        var listeners = typeof(Unit).GetField(nameof(Unit.AnyDamaged), BindingFlags.Static | BindingFlags.NonPublic)!;
        object? before = listeners.GetValue(null);
        CreepUnit[] creeps = [Neutral("black_dragon"), Neutral("prowler_acolyte")];
        Run(1);
        Assert.NotEqual(before, listeners.GetValue(null));

        foreach (var creep in creeps)
            creep.Object.Destroy();
        Step();

        Assert.Equal(before, listeners.GetValue(null));
    }

    private static bool Near(float a, float b) => MathF.Abs(a - b) < 0.001f;

    private static CreepUnit Neutral(string kind, Team team = Team.Neutral, float x = 0) =>
        Creep(team, x, name: NeutralSpawnTable.Prefix + kind);

    private static bool Cast(NeutralAbility spell, Unit target)
    {
        if (spell.Def.Is(AbilityBehavior.UnitTarget))
            return spell.CastOnUnit(target);

        spell.Npc.Object.Rotation = Maths.LookRotation(Vector3.UnitX);
        return spell.Def.Is(AbilityBehavior.Point) ? spell.CastAtPoint(target.Position) : spell.CastNoTarget();
    }

    private sealed class PurgableBuff : Modifier
    {
        public override bool IsPurgable => true;
    }
}
