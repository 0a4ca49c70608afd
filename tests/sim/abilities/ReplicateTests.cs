namespace Kelvo.Sim.Tests;

/// <summary>The shape changer wears every other hero, and must come out of it as he went in.</summary>
public class ReplicateTests : KitTest
{
    private readonly HeroUnit hero;
    private readonly AbilitySlot replicate;
    private readonly AbilitySlot toggle;

    public ReplicateTests()
    {
        hero = Trained("morphling", Team.Radiant, 0);
        new TestModifier { Health = 20_000, Persistent = true }.On(hero);
        replicate = hero.Ability("morphling_replicate")!;
        toggle = hero.Ability("morphling_morph_replicate")!;
    }

    public static TheoryData<string, bool> Targets
    {
        get
        {
            GameData.Load("russian");
            var targets = new TheoryData<string, bool>();
            foreach (string name in HeroPool.Ported().Select(name => name[HeroDef.NamePrefix.Length..]).Where(name => name != "morphling"))
            {
                targets.Add(name, false);
                targets.Add(name, true);
            }
            return targets;
        }
    }

    [Theory]
    [MemberData(nameof(Targets))]
    public void After_casting_every_copy_he_is_as_before_whether_the_form_runs_out_or_he_dies_in_it(string name, bool upgraded)
    {
        var target = Trained(name, Team.Dire, 400);
        new TestModifier { Health = 50_000 }.On(target);
        foreach (var each in (HeroUnit[])[hero, target])
        {
            each.HasScepter = upgraded;
            each.HasShard = upgraded;
        }
        Invoke(target, upgraded ? "invoker_sun_strike" : "invoker_ghost_walk");
        Invoke(target, "invoker_forge_spirit");
        var friend = Dummy(0, 300, Team.Radiant);
        RunUntil(() => !hero.Invulnerable);
        string before = Describe();

        foreach (bool dies in (bool[])[false, true])
        {
            target.Position = hero.Position + At(400);
            Cast(replicate, target);
            Assert.Equal(target.Def.Name, hero.ModelOverride);
            CastEveryCopy(target, friend);
            Switch();
            Assert.Null(hero.ModelOverride);
            Switch();
            Assert.Equal(target.Def.Name, hero.ModelOverride);
            if (dies)
                Kill(hero, target);
            RunUntil(() => hero.Find<MorphlingReplicateManager>() is null, 40);
            hero.RespawnNow();
            hero.Find<FountainInvulnerability>()?.Destroy();
            Run(3);
            Assert.Equal(before, Describe());
        }
    }

    [Fact]
    public void His_illusions_look_like_him_at_any_size_and_in_any_form()
    {
        hero.ModifyBaseAttributes(-20, 20);
        var illusion = IllusionUnit.Spawn(hero, At(200), Quaternion.Identity, duration: 20, outgoingPct: 100, incomingPct: 100);
        Assert.Equal(LookOf(hero), LookOf(illusion));

        Cast(replicate, Trained("axe", Team.Dire, 400));
        illusion.AddModifier(new BreakDebuff(), null, null, 5);
        Assert.Equal(LookOf(hero), LookOf(illusion));

        static (string?, float, string?) LookOf(Unit unit) => (unit.ModelOverride, unit.ModelScaleMult, unit.StatusFx);
    }

    [Fact]
    public void Cooldowns_of_both_kits_run_on_through_switches_and_nothing_is_learned_in_the_form()
    {
        var target = Trained("lina", Team.Dire, 400);
        Cast(hero.Ability("morphling_adaptive_strike_agi")!, target);
        Cast(replicate, IllusionUnit.Spawn(target, At(300), Quaternion.Identity, 10, 100, 100));
        Assert.Null(hero.Ability("lina_laguna_blade"));
        Assert.DoesNotContain(hero.Abilities, hero.CanLearn);
        Cast(hero.Ability("lina_dragon_slave")!, point: At(400));
        Switch();
        Assert.True(hero.Ability("morphling_adaptive_strike_agi")!.CooldownLeft > 0);
        Switch();
        Assert.True(hero.Ability("lina_dragon_slave")!.CooldownLeft > 0);
    }

    [Fact]
    public void Switches_refill_no_charges_of_either_kit_and_bring_those_that_the_target_has_learned_since()
    {
        const string Wave = "morphling_waveform", Shrapnel = "sniper_shrapnel";
        var target = Trained("sniper", Team.Dire, 400);
        LearnTalents(hero, "unique_morphling_4");
        Cast(hero.Ability(Wave)!, point: At(100));
        Cast(replicate, target);
        Cast(hero.Ability(Shrapnel)!, point: At(400));
        Assert.Equal((2, 3), (hero.Ability(Shrapnel)!.AbilityCharges, hero.Ability(Shrapnel)!.MaxCharges));
        Switch();
        Assert.Equal((1, 2), (hero.Ability(Wave)!.AbilityCharges, hero.Ability(Wave)!.MaxCharges));
        Learn(target, Shrapnel, 4);
        Switch();
        Assert.Equal((3, 4), (hero.Ability(Shrapnel)!.AbilityCharges, hero.Ability(Shrapnel)!.MaxCharges));
    }

    [Fact]
    public void Points_poured_in_a_borrowed_form_flow_back_when_it_ends()
    {
        var target = Trained("axe", Team.Dire, 400);
        var (strength, agility) = (target.BaseStr, target.BaseAgi);
        target.AddModifier(new LotusOrbActive(), target, null, 3);
        Cast(replicate, target);
        Cast(target.Ability(MorphlingAttributeShift.ToAgility)!);
        Run(3);
        Assert.True(target.BaseStr < strength);
        RunUntil(() => target.Find<MorphlingReplicateForm>() is null, 40);
        Assert.Equal((strength, agility), (target.BaseStr, target.BaseAgi));
    }

    [Fact]
    public void A_melee_hero_to_whom_the_lotus_gives_a_shooting_form_hits_with_it()
    {
        var target = Trained("axe", Team.Dire, 400);
        target.AddModifier(new LotusOrbActive(), target, null, 3);
        Cast(replicate, target);
        var creep = Creep(Team.Radiant, x: 800);
        target.Orders.Attack(creep);
        RunUntil(() => creep.Health < creep.MaxHealth, 3);
    }

    [Fact]
    public void The_invokers_form_grants_no_skill_points()
    {
        var novice = Hero("morphling", x: -400, level: 7);
        Cast(Learn(novice, "morphling_replicate"), Trained("invoker", Team.Dire, 0));
        int points = novice.SkillPoints;
        novice.AddXp(KelvoRules.XpTable[7] - KelvoRules.XpTable[6], forced: true);
        Assert.Equal((8, points + 1), (novice.Level, novice.SkillPoints));
    }

    private static HeroUnit Trained(string name, Team team, float x)
    {
        var trained = Hero(name, team, x, level: 18);
        foreach (var slot in trained.Abilities.Where(slot => slot.Learnable && slot.Def.Name != AttributeBonus.Name).ToList())
        {
            trained.Learn(slot);
            trained.Learn(slot);
        }
        return trained;
    }

    private void Switch()
    {
        RunUntil(() => !hero.IsStunned);
        hero.Orders.Stop();
        Cast(toggle);
    }

    private void CastEveryCopy(HeroUnit target, HeroUnit friend)
    {
        var copies = hero.Abilities.Where(slot => !hero.Def.Abilities.Contains(slot.Def.Name)).ToList();
        var panel = hero.Abilities.Where(slot => slot.Visible).Select(slot => slot.Order).ToList();
        Assert.Equal(panel.Distinct(), panel);

        // The king's guard needs charges, and the demon's zeal does not go with his form, which comes before it.
        foreach (var copy in copies.Where(copy => copy is { Visible: true, Passive: false, Level: > 0 }).Reverse())
        {
            RunUntil(() => !hero.IsStunned && !hero.IsRooted);
            hero.Orders.Stop();
            target.Position = hero.Position + At(150);
            var victim = copy.Def.TeamMask == TargetTeam.Friendly ? friend : target;
            bool aimed = copy.Def.Is(AbilityBehavior.UnitTarget);
            if (copy.Logic is not (WraithKingBoneGuard or TerrorbladeDemonZeal { CanCast: false }))
                Cast(copy, aimed ? victim : null, copy.Def.Is(AbilityBehavior.Point) ? target.Position : null);
            Run(0.5f);
        }
    }

    private string Describe() => string.Join('\n', [
        .. hero.Abilities.Select(slot => $"{slot.Def.Name} level {slot.Level} place {slot.Order} shown {slot.Visible}"),
        .. hero.Modifiers.Where(m => !m.IsDebuff && m is not BroodmotherSpinWebBuff).Select(m => m.GetType().Name).Order(),
        $"{hero.Str} {hero.Agi} {hero.Int} {hero.MaxHealth} {hero.AttackRange} {hero.OrbState} {hero.SkillPoints}",
    ]);
}
