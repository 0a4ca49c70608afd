namespace Kelvo.Sim.Tests;

/// <summary>Puts every ability of every playable hero through awkward targets and interruptions, and looks for what is left over.</summary>
public class EveryAbilityTests : KitTest
{
    private const float SettleSeconds = 25;

    private static readonly int[] Moments = [0, 4, 11, 14, 20, 32, 45, 75];

    private readonly Dictionary<int, string> running = [];

    /// <summary>The effects and sounds that an undisturbed use ends by itself, and that must therefore always be ended.</summary>
    private readonly HashSet<string> lasting = [];

    private HeroUnit hero = null!;
    private AbilitySlot slot = null!;
    private bool undisturbed;

    private enum Victim
    {
        Enemy,
        Friend,
        Immune,
        Invulnerable,
        Dying,
        Creep,
        Illusion,
        Reflecting,
        Blocking,
        Echoing,
    }

    private enum Mishap
    {
        AbilityRemoved,
        CasterDies,
        CasterVanishes,
        CasterStunned,
        ManaBurned,
        TargetDies,
        TargetVanishes,
    }

    public static TheoryData<string, string> Abilities
    {
        get
        {
            GameData.Load("russian");
            var all = new TheoryData<string, string>();
            foreach (string name in HeroPool.Ported())
            {
                foreach (string ability in GameData.Hero(name)!.Abilities.Where(a => a != AttributeBonus.Name && AbilityRegistry.Has(a)))
                    all.Add(name[HeroDef.NamePrefix.Length..], ability);
            }
            return all;
        }
    }

    private static IEnumerable<ModifierThinker> Thinkers => Scenes.FindAll<ModifierThinker>();

    /// <summary>A player's game knows no slots: an animation that depends on one would end the prediction with an exception.</summary>
    [Fact]
    public void The_prediction_can_ask_every_ability_for_its_animation() =>
        Assert.All(AbilityRegistry.Names, name => Assert.InRange(AbilityRegistry.StaticPlaybackRate(name), 0.1f, 10));

    [Theory]
    [MemberData(nameof(Abilities))]
    public void Nothing_is_left_over_whatever_the_target_and_whatever_befalls_the_cast(string heroName, string ability)
    {
        SimEvents.Emitted += Track;
        try
        {
            foreach (bool upgraded in (bool[])[false, true])
            {
                foreach (var kind in Enum.GetValues<Victim>())
                    TryOn(kind, heroName, ability, upgraded);
                foreach (var mishap in Enum.GetValues<Mishap>())
                    Array.ForEach(Moments, moment => Disturb(mishap, moment, heroName, ability, upgraded));
            }
        }
        finally
        {
            SimEvents.Emitted -= Track;
        }
    }

    [Theory]
    [MemberData(nameof(Abilities))]
    public void An_ability_puts_one_icon_among_the_effects_on_its_hero(string heroName, string ability)
    {
        Start(heroName, ability, upgraded: true, Victim.Enemy);
        Run(1);
        var shown = hero.Modifiers.Where(m => m.Ability == slot && !m.IsHidden).Select(m => m.GetType().Name).Distinct();
        Assert.True(shown.Count() < 2, string.Join(", ", shown));
    }

    [Theory]
    [InlineData("earthshaker", "earthshaker_fissure")]
    [InlineData("invoker", "invoker_chaos_meteor")]
    [InlineData("invoker", "invoker_ice_wall")]
    [InlineData("sniper", "sniper_shrapnel")]
    public void What_began_in_the_fog_is_shown_to_the_enemy_who_comes_upon_it(string heroName, string ability)
    {
        hero = Hero(heroName);
        var foe = Dummy(5000);
        UseFog();
        slot = Learn(hero, ability);
        Invoke(hero, ability);
        List<Team> shownTo = [];
        SimEvents.Emitted += Note;
        Cast(slot, point: At(300));
        Run(2);
        var inTheFog = shownTo.ToList();
        foe.Position = At(1500);
        Run(1);
        SimEvents.Emitted -= Note;
        Assert.Equal([Team.Radiant], inTheFog);
        Assert.Equal([Team.Radiant, Team.Dire], shownTo);

        void Note(SimEvent e)
        {
            if (e.Kind == SimEventKind.FxCreate && e.Name!.EndsWith(ability + ".qpcf"))
                shownTo.Add(e.Audience);
        }
    }

    [Theory]
    [InlineData("lina", "lina_laguna_blade")]
    [InlineData("lion", "lion_finger_of_death")]
    public void A_bolt_out_of_the_fog_is_seen_by_whom_it_strikes(string heroName, string ability)
    {
        hero = Hero(heroName);
        var victim = Dummy(500);
        new TestModifier { Sight = -90 }.On(victim);
        var link = RecordingLink.For(victim);
        UseFog();
        Cast(Learn(hero, ability), victim);
        Step();

        var bolt = Assert.Single(link.Events, e => e.Kind == SimEventKind.FxCreate && e.Target == victim.Id);
        Assert.Equal((0, true), (bolt.Entity, KelvoVision.VisibleAt(bolt.Pos, victim.Team)));
    }

    [Theory]
    [MemberData(nameof(Abilities))]
    public void What_a_hero_lets_burst_in_the_fog_is_seen_and_heard_by_his_side(string heroName, string ability)
    {
        hero = Hero(heroName, level: 30);
        new TestModifier { Sight = -90 }.On(hero);
        var link = RecordingLink.For(hero);
        UseFog();
        slot = Learn(hero, ability);
        Invoke(hero, ability);
        List<SimEvent> started = [];
        SimEvents.Emitted += started.Add;
        Begin(slot, null, slot.Def.Is(AbilityBehavior.Point) ? At(600) : null);
        Run(6);
        SimEvents.Emitted -= started.Add;

        // What travels is shown where it comes into sight.
        var bursts = started.Where(e => e is { Kind: SimEventKind.FxCreate or SimEventKind.Sound, OnlyFor: 0 } && e.Vec == default);
        Assert.Empty(bursts.Select(e => e.Name).Except(link.Events.Select(e => e.Name)));
    }

    [Theory]
    [InlineData("axe", "axe_battle_hunger")]
    [InlineData("broodmother", "broodmother_spawn_spiderlings")]
    [InlineData("crystal_maiden", "crystal_maiden_frostbite")]
    [InlineData("invoker", "invoker_cold_snap")]
    [InlineData("lion", "lion_voodoo")]
    [InlineData("lion", "lion_mana_drain")]
    [InlineData("morphling", "morphling_adaptive_strike_agi")]
    [InlineData("tinker", "tinker_laser")]
    [InlineData("tinker", "tinker_warp_grenade")]
    public void Nothing_is_spent_on_an_immune_enemy_while_another_can_be_had(string heroName, string ability)
    {
        hero = Hero(heroName);
        hero.HasShard = true;
        slot = Learn(hero, ability);
        Invoke(hero, ability);
        var immune = Dummy(150);
        immune.AddModifier(new AvatarModifier(), immune, null, 10);
        var tap = GameCommand.Cast(hero.Abilities.IndexOf(slot), target: immune.Id);
        Assert.Equal(CommandResult.NoTarget, hero.Controller!.Execute(tap));

        var other = Dummy(300);
        Assert.Equal(CommandResult.Ok, hero.Controller.Execute(tap));
        RunUntil(() => other.Modifiers.Exists(modifier => modifier.Ability == slot));
    }

    [Theory]
    [InlineData("antimage", "antimage_mana_break")]
    [InlineData("axe", "axe_counter_helix")]
    [InlineData("broodmother", "broodmother_incapacitating_bite")]
    [InlineData("juggernaut", "juggernaut_blade_dance")]
    [InlineData("skeleton_king", "skeleton_king_mortal_strike")]
    [InlineData("sniper", "sniper_headshot")]
    public void A_break_leaves_a_hero_with_plain_attacks(string heroName, string ability)
    {
        hero = Hero(heroName);
        slot = Learn(hero, ability, Last);
        var foe = Dummy(100);
        hero.AddModifier(new BreakDebuff(), foe, null, 10);
        for (int i = 0; i < 20; i++)
        {
            hero.Orders.PerformAttack(foe);
            foe.Orders.PerformAttack(hero);
        }
        Run(0.5f);
        Assert.Empty(Blows(foe, slot));
        Assert.DoesNotContain(Blows(foe, null), blow => blow.Crit);
        Assert.DoesNotContain(foe.Modifiers, m => m.IsDebuff);
    }

    [Fact]
    public void A_break_takes_what_a_passive_gives_for_a_while_and_no_talent()
    {
        hero = Hero("morphling");
        LearnTalents(hero, "agility_7");
        var (agility, reach) = (hero.Agi, hero.CastRangeBonus);
        hero.AddModifier(new BreakDebuff(), hero, null, 1);
        Assert.Equal((agility, 0), (hero.Agi, hero.CastRangeBonus));
        Run(1.1f);
        Assert.Equal((agility, reach), (hero.Agi, hero.CastRangeBonus));
    }

    [Theory]
    [InlineData("skeleton_king")]
    [InlineData("crystal_maiden")]
    [InlineData("broodmother")]
    public void In_a_break_no_passive_answers_a_death_or_a_spell(string heroName)
    {
        hero = Hero(heroName);
        hero.AddModifier(new BreakDebuff(), hero, null, 10);
        var foe = Dummy(100);
        if (heroName == "crystal_maiden")
            Cast(Learn(hero, "crystal_maiden_crystal_nova"), point: foe.Position);
        hero.Health = 100;
        Kill(foe, hero);
        Run(0.5f);
        Assert.Equal((100, 0), (hero.Health, hero.BarrierAmount));

        hero.TakeDamage(new DamageInfo(Dummy(100), null, 1000, DamageType.Pure));
        Assert.False(hero.IsAlive);
    }

    /// <summary>What is meant to last longer than the test waits.</summary>
    private static bool Stays(Unit unit) => unit is ForgedSpiritUnit or BroodmotherSpiderlingUnit or TechiesTrapUnit or WispSpiritUnit;

    private static bool Stays(ModifierThinker thinker) => thinker.Object.Name is nameof(BroodmotherWebs) or nameof(BroodmotherSnareLine);

    private static Unit Spawn(Victim kind)
    {
        Unit unit = kind switch
        {
            Victim.Friend => Dummy(150, team: Team.Radiant),
            Victim.Creep => Creep(x: 150),
            Victim.Illusion => IllusionUnit.Spawn(Dummy(3000), At(150), Quaternion.Identity, 10, 100, 100),
            Victim.Reflecting => Hero("antimage", Team.Dire, 150, level: 30),
            _ => Dummy(150),
        };
        new TestModifier
        {
            Immune = kind == Victim.Immune,
            Untouchable = kind == Victim.Invulnerable,
            SpellBlock = kind == Victim.Blocking,
        }.On(unit);
        if (kind == Victim.Dying)
            unit.Health = 1;
        if (kind == Victim.Reflecting)
            unit.AddModifier(new CounterspellShield(), unit, Learn((HeroUnit)unit, "antimage_counterspell"), 5);
        if (kind == Victim.Echoing)
            unit.AddModifier(new LotusOrbActive(), unit, null, 3);
        return unit;
    }

    private void TryOn(Victim kind, string heroName, string ability, bool upgraded)
    {
        undisturbed = kind == Victim.Enemy;
        var target = Start(heroName, ability, upgraded, kind);
        float health = target.Health;
        Run(3);
        if (kind is Victim.Friend or Victim.Invulnerable)
            Assert.True(target.Health >= health, $"{kind} target was hurt.");
        AssertNothingLeft($"{kind}, upgraded {upgraded}");
    }

    private void Disturb(Mishap mishap, int moment, string heroName, string ability, bool upgraded)
    {
        undisturbed = false;
        var target = Start(heroName, ability, upgraded, Victim.Enemy);
        Step(moment);
        Action befall = mishap switch
        {
            Mishap.AbilityRemoved => () => hero.RemoveAbility(slot),
            Mishap.CasterDies => () => Kill(hero, target),
            Mishap.CasterVanishes => hero.Object.Destroy,
            Mishap.CasterStunned => () => hero.AddModifier(new StunModifier(), null, null, 0.2f),
            Mishap.ManaBurned => () => hero.BurnMana(hero.Mana),
            Mishap.TargetDies => () => Kill(target, hero),
            _ => target.Object.Destroy,
        };
        befall();
        // What the hero still has must go on working without the ability, or after the death.
        Run(1);
        if (Exists(hero))
            hero.RespawnNow();
        AssertNothingLeft($"{mishap} at step {moment}, upgraded {upgraded}");
    }

    /// <summary>Sets both sides fighting, so that passives act too, and casts the ability if it can be cast.</summary>
    private Unit Start(string heroName, string ability, bool upgraded, Victim kind)
    {
        NewWorld();
        running.Clear();
        hero = Hero(heroName, level: 30);
        hero.HasScepter = upgraded;
        hero.HasShard = upgraded;
        hero.ChooseUpgrade(scepter: true, Math.Max(1, hero.Ability(ability)!.Def.ScepterUpgradeId));
        hero.ChooseUpgrade(scepter: false, Math.Max(1, hero.Ability(ability)!.Def.ShardUpgradeId));
        for (int talent = 0; upgraded && talent < 2 * hero.Talents.Count; talent++)
            hero.LearnTalent(talent % hero.Talents.Count);
        foreach (var each in hero.Abilities.Where(each => each is { GrantedByShard: false, GrantedByScepter: false }))
            each.SetLevel(upgraded ? Last : 1);
        for (int i = 0; i < 8; i++)
            Kill(Creep(x: 5000), hero);
        hero.RestoreFull();

        slot = hero.Ability(ability)!;
        Invoke(hero, ability);
        var target = Spawn(kind);
        if (kind != Victim.Friend)
        {
            target.Orders.Attack(hero);
            hero.Orders.Attack(target);
        }
        bool targeted = slot.Def.Is(AbilityBehavior.UnitTarget) && (kind != Victim.Friend || slot.Logic!.CanTargetAllies);
        bool began = Begin(slot, targeted ? target : null, slot.Def.Is(AbilityBehavior.Point) ? target.Position : null);
        Assert.True(began || kind != Victim.Enemy || slot.Passive || !slot.Visible, "The cast was refused.");
        return target;
    }

    private void AssertNothingLeft(string story)
    {
        if (!slot.Removed)
            slot.SwitchOff();
        foreach (var unit in Unit.All.OfType<HeroUnit>().Where(unit => !unit.Orders.IsChanneling))
            unit.Orders.Stop();
        Run(SettleSeconds);

        foreach (var unit in Unit.All.Where(unit => unit.IsAlive && !Stays(unit)))
        {
            Assert.True(unit is HeroUnit or CreepUnit, $"{story}: {unit.Def.Name} is still there.");
            bool held = unit.IsStunned || unit.IsRooted || unit.IsFeared || unit.IsHexed || unit.TauntedBy is not null;
            Assert.False(held || unit.Orders.IsCasting, $"{story}: {unit.Def.Name} is still held.");
        }
        Assert.True(Thinkers.All(Stays), $"{story}: something is still in flight.");

        foreach (var each in hero.Abilities.ToList())
            hero.RemoveAbility(each);
        Assert.DoesNotContain(
            Unit.All.SelectMany(unit => unit.Modifiers), m => m.Ability?.Owner == hero && m is not BroodmotherSpinWebBuff);
        if (Thinkers.Any() || Unit.All.Exists(Stays))
            AssertAllGoesWithTheHero(story);
        var leftOver = running.Values.Where(lasting.Contains).ToList();
        Assert.True(leftOver.Count == 0, $"{story}: never ended {string.Join(", ", leftOver)}");
    }

    private void AssertAllGoesWithTheHero(string story)
    {
        if (Exists(hero))
            hero.Object.Destroy();
        Run(2);
        Assert.False(Thinkers.Any() || Unit.All.Exists(Stays), $"{story}: something has outlived the hero.");
    }

    private void Track(SimEvent e)
    {
        if (e.Kind is SimEventKind.FxCreate or SimEventKind.Sound)
            running[e.Id] = e.Name!;
        else if (e.Kind is SimEventKind.FxRelease or SimEventKind.SoundStop && running.Remove(e.Id, out string? name) && undisturbed)
            lasting.Add(name);
    }
}
