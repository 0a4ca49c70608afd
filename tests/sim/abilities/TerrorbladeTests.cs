namespace Kelvo.Sim.Tests;

public class TerrorbladeTests : KitTest
{
    private readonly HeroUnit hero;

    public TerrorbladeTests() => hero = Hero("terrorblade");

    private static List<IllusionUnit> Images => [.. Unit.All.OfType<IllusionUnit>().Where(image => image.IsAlive)];

    [Fact]
    public void A_reflection_hounds_its_original_until_the_slow_is_dispelled()
    {
        var reflection = Learn(hero, "terrorblade_reflection");
        var foe = Dummy(600);
        var immune = Dummy(600, 150);
        new TestModifier { Immune = true }.On(immune);
        Cast(reflection, point: At(600));
        var image = Assert.Single(Images);
        RunUntil(() => Blows(foe, null).Exists(blow => blow.Attacker == image), 2);
        AssertSpeed(-reflection.Value("move_slow"), foe);
        foe.Dispel(strong: false);
        Run(0.2f);
        Assert.Empty(Images);
    }

    [Fact]
    public void Images_near_him_turn_with_him_and_turn_back_when_they_stray()
    {
        var conjure = Learn(hero, "terrorblade_conjure_image");
        var form = Learn(hero, "terrorblade_metamorphosis");
        Cast(conjure);
        Assert.Equal(hero.MaxHealth - MathF.Floor(hero.MaxHealth * conjure.Value("hp_cost_perc") / 100), hero.Health);
        var image = Assert.Single(Images);
        Cast(form);
        AssertLasts(form.Value("transformation_time"), () => hero.IsStunned);
        Step();
        Assert.False(hero.IsMeleeNow || image.IsMeleeNow);
        Assert.True(image.OutgoingMult > 1);

        image.SquadManual = true;
        image.Position = At(2000);
        Run(1.3f);
        Assert.Equal((true, 1), (image.IsMeleeNow, image.OutgoingMult));
        Assert.Equal(form.Value("duration") - 1.6f, RunUntil(() => hero.IsMeleeNow, 60), 0.3f);
    }

    [Fact]
    public void A_hex_shows_on_the_demon_too()
    {
        Cast(Learn(hero, "terrorblade_metamorphosis"));
        Run(1);
        string demon = hero.ModelOverride!;
        var frog = hero.AddModifier(new LionHex(), null, null, 5)!;
        Assert.Null(hero.ModelOverride);
        frog.Destroy();
        Assert.Equal(demon, hero.ModelOverride);
        var pig = hero.AddModifier(new SheepstickHex(), null, null, 5)!;
        Assert.Equal(pig.ModelChange, hero.ModelOverride);
    }

    [Fact]
    public void The_wave_frightens_once_ends_the_zeal_and_lends_the_form()
    {
        hero.HasScepter = true;
        hero.HasShard = true;
        Learn(hero, "terrorblade_metamorphosis");
        var wave = hero.Ability("terrorblade_terror_wave")!;
        var zeal = hero.Ability("terrorblade_demon_zeal")!;
        var foe = Dummy(500);
        float speed = hero.AttackSpeed;
        Cast(zeal);
        Assert.Equal(speed + zeal.Value("berserk_bonus_attack_speed"), hero.AttackSpeed);
        Cast(wave);
        RunUntil(() => foe.IsFeared, 2);
        Run(2);
        AssertDealt(wave.Value("damage"), foe, wave);
        Assert.Equal((speed, false, false), (hero.AttackSpeed, hero.IsMeleeNow, zeal.Logic!.CanCast));
        RunUntil(() => hero.IsMeleeNow, wave.Value("scepter_meta_duration"));
    }

    [Fact]
    public void A_wave_in_the_form_prolongs_it_without_a_break()
    {
        hero.HasScepter = true;
        var form = Learn(hero, "terrorblade_metamorphosis");
        var wave = hero.Ability("terrorblade_terror_wave")!;
        Cast(form);
        Run(1);
        Cast(wave);
        float expected = form.Value("duration") + wave.Value("scepter_meta_duration") - 1;
        Assert.Equal(expected, RunUntil(() => hero.IsMeleeNow || hero.IsStunned, 60), 0.3f);
    }

    [Fact]
    public void His_illusions_are_as_fast_as_he_is_in_the_form()
    {
        var illusion = IllusionUnit.Spawn(hero, At(100), Quaternion.Identity, duration: 20, outgoingPct: 100, incomingPct: 100);
        Cast(Learn(hero, "terrorblade_metamorphosis"));
        Run(2);
        Assert.Equal((false, hero.MoveSpeed), (illusion.IsMeleeNow, illusion.MoveSpeed));
    }

    [Fact]
    public void Illusions_made_as_the_form_ends_do_not_keep_it()
    {
        var form = Learn(hero, "terrorblade_metamorphosis");
        Cast(form);
        Run(form.Value("duration"));
        var illusion = IllusionUnit.Spawn(hero, At(100), Quaternion.Identity, duration: 20, outgoingPct: 100, incomingPct: 100);
        Assert.False(illusion.IsMeleeNow);
        Run(1);
        Assert.True(illusion.IsMeleeNow);
    }

    [Theory]
    [InlineData(Team.Radiant, false, 80.9f, 5, 30, 80)]
    [InlineData(Team.Dire, false, 3.5f, 100, 100, 30)]
    [InlineData(Team.Dire, true, 3.5f, 100, 100, 3)]
    public void The_swap_keeps_a_minimum_except_for_enemies_with_the_talent(
        Team side, bool talent, float ownPct, float otherPct, int ownAfter, int otherAfter)
    {
        if (talent)
            LearnTalents(hero, "terrorblade_4");
        var other = Dummy(300, team: side);
        hero.Health = hero.MaxHealth * ownPct / 100;
        other.Health = other.MaxHealth * otherPct / 100;
        Cast(Learn(hero, "terrorblade_sunder"), other);
        Assert.Equal(ownAfter, hero.Health * 100 / hero.MaxHealth, 0.2f);
        Assert.Equal(otherAfter, other.Health * 100 / other.MaxHealth, 0.2f);
    }

    [Fact]
    public void A_tapped_swap_goes_to_the_enemy_behind_an_ally()
    {
        var friend = Dummy(150, team: Team.Radiant);
        var foe = Dummy(300);
        hero.Health = hero.MaxHealth / 2;
        Cast(Learn(hero, "terrorblade_sunder"));
        Assert.Equal((true, false), (friend.Health == friend.MaxHealth, foe.Health == foe.MaxHealth));
    }

    [Theory]
    [InlineData(Team.Dire)]
    [InlineData(Team.Radiant)]
    public void A_swap_aimed_at_who_is_immune_spares_whoever_of_the_other_side_is_beside_him(Team side)
    {
        var swap = Learn(hero, "terrorblade_sunder");
        var immune = Dummy(150, team: side);
        immune.AddModifier(new ManaDrainShard(), immune, null, 3);
        Dummy(300, team: side.Other());
        hero.Mana = hero.MaxMana;
        var aimed = GameCommand.Cast(hero.Abilities.IndexOf(swap), Vector3.UnitX / 2, immune.Id);
        Assert.Equal(CommandResult.NoTarget, hero.Controller!.Execute(aimed));
    }

    [Fact]
    public void The_swap_leaves_a_creep_alone()
    {
        var creep = Creep(x: 200);
        hero.Health = 1;
        Cast(Learn(hero, "terrorblade_sunder"), creep);
        Assert.Equal(creep.MaxHealth, creep.Health);
    }
}
