namespace Kelvo.Sim.Tests;

public sealed class HeroTests : SimTest
{
    [Fact]
    public void Levels_keep_the_health_fraction_and_open_abilities_and_talents_in_turn()
    {
        var hero = Hero("lina");
        var basic = hero.Ability("lina_dragon_slave")!;
        var ultimate = hero.Ability("lina_laguna_blade")!;
        hero.Learn(basic);
        hero.Health = hero.MaxHealth / 2;

        hero.AddXp(KelvoRules.XpTable[1]);
        Assert.Equal((2, 1, false), (hero.Level, hero.SkillPoints, hero.CanLearn(basic)));
        Assert.Equal(0.5f, hero.Health / hero.MaxHealth, 0.001f);

        RaiseTo(hero, 5);
        Assert.Equal((true, false), (hero.CanLearn(basic), hero.CanLearn(ultimate)));
        RaiseTo(hero, 10);
        Assert.Equal((true, true, false), (hero.CanLearn(ultimate), hero.CanLearnTalent(1), hero.CanLearnTalent(2)));

        hero.LearnTalent(0);
        RaiseTo(hero, 26);
        Assert.False(hero.CanLearnTalent(1));
        RaiseTo(hero, 30);
        Assert.Equal((true, 7, 7), (hero.CanLearnTalent(1), hero.TalentPoints, hero.Ability(AttributeBonus.Name)!.Level));
    }

    [Theory]
    [InlineData("lina", 0, 1)]
    [InlineData("invoker", 1, 0)]
    public void A_new_point_goes_into_the_attributes_by_itself_only_if_no_ability_can_take_it(string name, int left, int attributes)
    {
        var hero = Hero(name, level: 14);
        while (hero.Abilities.Find(slot => slot.Def.Name != AttributeBonus.Name && hero.CanLearn(slot)) is { } slot)
            hero.Learn(slot);

        RaiseTo(hero, 15);

        Assert.Equal((left, attributes), (hero.SkillPoints, hero.Ability(AttributeBonus.Name)!.Level));
    }

    [Fact]
    public void A_plain_talent_adds_its_statistic_and_survives_death()
    {
        var hero = Hero("lina", level: 10);
        float before = hero.Sum(ModifierTrait.BonusDamage, m => m.BonusDamage);
        string talent = hero.Talents.First(name => name.StartsWith("special_bonus_attack_damage"));

        TalentStatModifier.Apply(hero, talent);
        Kill(hero);
        hero.RespawnNow();

        Assert.Equal(before + GameData.Ability(talent)!.Value("value", 1), hero.Sum(ModifierTrait.BonusDamage, m => m.BonusDamage));
    }

    [Fact]
    public void Gold_is_spent_unreliable_first_and_gains_get_the_bonus_up_to_the_cap()
    {
        var hero = Hero("axe");
        hero.AddGold(500, reliable: true);
        hero.Gold = 400;
        Assert.Equal((400, 0), (hero.ReliableGold, hero.UnreliableGold));

        hero.GoldBonusPct = 25;
        hero.Gold += 10;
        hero.RefundGold(10);
        Assert.Equal(422, hero.Gold);

        hero.AddGold(int.MaxValue);
        Assert.Equal(HeroUnit.MaxGold, hero.Gold);
    }

    [Fact]
    public void Passive_gold_starts_with_the_horn()
    {
        World.BeginMatch(10);
        var hero = Hero("axe");

        Run(10);
        Assert.Equal(0, hero.ReliableGold);
        Run(60);
        Assert.Equal(90, hero.ReliableGold);
    }

    [Fact]
    public void Death_costs_unreliable_gold_and_time_and_buyback_has_a_price_and_a_cooldown()
    {
        World.BeginMatch(1000);
        var hero = Hero("axe", level: 6);
        hero.Gold = 2400;
        hero.Position = At(900);

        Kill(hero);
        Assert.Equal((2340, 1, 26), (hero.Gold, hero.Deaths, hero.RespawnLeft));
        Assert.Equal(CommandResult.Ok, hero.Controller!.Execute(GameCommand.Buyback()));
        Assert.Equal((2340 - 395, true, hero.SpawnPoint), (hero.Gold, hero.IsAlive, hero.Position));

        Kill(hero);
        Assert.Equal(CommandResult.CantBuyback, hero.Controller.Execute(GameCommand.Buyback()));
        Assert.Equal(26, RunUntil(() => hero.IsAlive, limit: 30), 0.1f);
        Assert.True(hero.Invulnerable);
    }

    [Fact]
    public void The_aegis_pays_for_one_death_even_when_a_damage_hook_strikes_the_dying_hero_again()
    {
        var killer = Hero("lina", Team.Dire);
        var hero = Hero("axe", x: 500);
        hero.Items.Give(ItemDef.Get(ItemNames.Aegis));
        hero.Position = At(700);
        killer.AddModifier(new Echo(), killer, null, -1);

        hero.TakeDamage(new DamageInfo(killer, null, 100000, DamageType.Pure));

        Assert.Equal((true, 0, 0), (hero.Reincarnating, hero.Deaths, killer.Kills));
        Assert.Equal((GameRules.StartingGold, GameRules.StartingGold), (hero.Gold, killer.Gold));
        RunUntil(() => hero.IsAlive);
        Assert.Equal(At(700), hero.Position);
        Assert.False(hero.Items.Has(ItemNames.Aegis));
    }

    private static void RaiseTo(HeroUnit hero, int level) => hero.AddXp(KelvoRules.XpTable[level - 1] - hero.Xp);

    /// <summary>Repeats every damage from inside its notification.</summary>
    private sealed class Echo : Modifier
    {
        public override void OnCreated() => ListenDamaged((victim, damage, _) =>
        {
            if (!damage.Reflection)
                victim.TakeDamage(damage with { Reflection = true });
        });
    }
}
