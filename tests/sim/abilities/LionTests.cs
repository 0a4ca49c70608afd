namespace Kelvo.Sim.Tests;

public class LionTests : KitTest
{
    private readonly HeroUnit hero;

    public LionTests() => hero = Hero("lion");

    [Theory]
    [MemberData(nameof(Levels))]
    public void Spikes_stun_and_hurt_on_landing_but_the_immune_at_once(int level)
    {
        var impale = Learn(hero, "lion_impale", level);
        var foe = Dummy(700);
        var immune = Dummy(300, 100);
        new TestModifier { Immune = true }.On(immune);
        Cast(impale, point: At(500));
        RunUntil(() => foe.IsStunned);
        AssertDealt(0, foe, impale);
        AssertDealt(impale.Value("damage"), immune, impale);
        Assert.False(immune.IsStunned);
        AssertLasts(impale.Value("duration"), () => foe.IsStunned);
        AssertDealt(impale.Value("damage"), foe, impale);
    }

    [Theory]
    [MemberData(nameof(Levels))]
    public void The_hex_disables_and_with_the_talent_spreads_and_destroys_illusions(int level)
    {
        LearnTalents(hero, "voodoo_radius");
        var hex = Learn(hero, "lion_voodoo", level);
        var foe = Dummy(400);
        var neighbour = Dummy(400, 150);
        var illusion = IllusionUnit.Spawn(foe, At(400, -150), Quaternion.Identity, 30, 0, 100);
        Cast(hex, foe);
        Assert.Equal((hex.Value("movespeed"), true, false), (foe.MoveSpeed, neighbour.IsHexed, illusion.IsAlive));
        AssertLasts(hex.Value("duration"), () => foe.IsSilenced && foe.IsDisarmed);
    }

    [Theory]
    [MemberData(nameof(Levels))]
    public void The_drain_takes_from_an_enemy_gives_to_a_friend_and_breaks_with_distance(int level)
    {
        var drain = Learn(hero, "lion_mana_drain", level);
        var foe = Dummy(500);
        var friend = Dummy(0, 500, Team.Radiant);
        float perTick = drain.Value("mana_per_second") * drain.Value("tick_interval");
        Cast(drain, foe);
        hero.Mana = 0;
        Run(3.5f * drain.Value("tick_interval"));
        Assert.Equal(3 * perTick, hero.Mana, 0.01f);
        Assert.Equal(3 * perTick, foe.MaxMana - foe.Mana, 0.01f);
        AssertSpeed(-drain.Value("movespeed"), foe);
        foe.Position = At(2000);
        Step();
        Assert.False(hero.Orders.IsChanneling);
        AssertSpeed(0, foe);

        friend.Mana = 0;
        Cast(drain, friend);
        hero.Mana = 10;
        Run(2);
        Assert.Equal(10, friend.Mana, 0.01f);
    }

    [Fact]
    public void A_tap_beside_a_wave_drains_a_creep_that_has_mana()
    {
        var drain = Learn(hero, "lion_mana_drain");
        Creep(Team.Radiant, 100, name: RangedCreep);
        Creep(x: 200);
        Assert.False(Begin(drain, null, null));
        var ranged = Creep(x: 500, name: RangedCreep);
        Cast(drain);
        Assert.Equal(ranged, drain.Logic!.Target);
    }

    [Fact]
    public void With_the_shard_the_drain_takes_further_heroes_and_protects()
    {
        hero.HasShard = true;
        var drain = Learn(hero, "lion_mana_drain");
        HeroUnit[] foes = [Dummy(700), Dummy(200), Dummy(300), Dummy(400), Dummy(100)];
        new TestModifier { Immune = true }.On(foes[4]);
        Cast(drain, foes[0]);
        Assert.Equal([true, true, true, false, false], foes.Select(foe => foe.Find<ManaDrainEffect>() is not null));
        AssertLasts(drain.Value("AbilityChannelTime"), () => hero.IsDebuffImmune);
    }

    [Theory]
    [MemberData(nameof(Levels))]
    public void The_finger_grows_with_a_death_soon_after_it_and_with_the_scepter_splashes(int level)
    {
        hero.HasScepter = true;
        var finger = Learn(hero, "lion_finger_of_death", level);
        var first = Dummy(500);
        var second = Dummy(500, 200);
        Cast(finger, first);
        Run(1);
        AssertDealt(finger.Value("damage"), second, finger);
        Kill(first);
        Cast(finger, second);
        Run(1);
        AssertDealt(2 * finger.Value("damage") + finger.Value("damage_per_kill"), second, finger);
        Run(finger.Value("grace_period"));
        Kill(second);
        Assert.Equal(1, finger.Logic!.Counter);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_finger_grows_with_a_king_whose_last_stand_outlasts_its_mark(bool diesOfTheBolt)
    {
        var finger = Learn(hero, "lion_finger_of_death");
        var king = Hero("skeleton_king", Team.Dire, 500, level: 12);
        king.Health = diesOfTheBolt ? 1 : king.MaxHealth;
        Cast(finger, king);
        Run(1);
        king.TakeDamage(DamageInfo.Fatal(hero));
        RunUntil(() => !king.IsAlive);
        Assert.Equal(1, finger.Logic!.Counter);
    }

    [Fact]
    public void A_talent_follows_the_finger_with_a_cleaving_fist()
    {
        LearnTalents(hero, "fist");
        var finger = Learn(hero, "lion_finger_of_death");
        var foe = Dummy(150);
        var behind = Dummy(350);
        Cast(finger, foe);
        hero.Orders.PerformAttack(foe);
        Assert.True(hero.IsMeleeNow);
        Assert.Single(Blows(behind, finger));
    }

    [Fact]
    public void A_death_he_witnessed_lengthens_debuffs_until_the_dead_returns_and_his_own_return_amplifies_spells()
    {
        var foe = Dummy(500);
        Kill(foe);
        AssertLasts(foe.RespawnLeft, () => hero.Find<HellDebuffAmp>() is not null);
        Kill(hero);
        hero.RespawnNow();
        Assert.Equal(hero.Ability("lion_to_hell_and_back")!.Value("spell_amp"), hero.SpellAmp);
    }
}
