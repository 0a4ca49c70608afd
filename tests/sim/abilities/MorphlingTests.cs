namespace Kelvo.Sim.Tests;

public class MorphlingTests : KitTest
{
    private readonly HeroUnit hero;

    public MorphlingTests() => hero = Hero("morphling");

    [Theory]
    [MemberData(nameof(Levels))]
    public void The_wave_carries_him_out_of_harm_and_no_further_than_its_range(int level)
    {
        var wave = Learn(hero, "morphling_waveform", level);
        var onWay = Dummy(300, 100);
        var aside = Dummy(300, 200);
        float range = hero.CastRangeOf(wave.Value("AbilityCastRange"));
        Cast(wave, point: At(3000));
        AssertLasts(range / wave.Value("speed"), () => hero.Invulnerable);
        Assert.Equal(range, hero.Position.X * KelvoUnits.FromOstra, 1f);
        AssertDealt(wave.Value("AbilityDamage"), onWay, wave);
        AssertDealt(0, aside, wave);
    }

    [Theory]
    [InlineData(-10, "damage_max", "stun_min", "knockback_min")]
    [InlineData(15, "damage_min", "stun_max", "knockback_max")]
    public void The_strike_hurts_by_agility_and_stuns_by_strength(float toStrength, string damage, string stun, string push)
    {
        hero.ModifyBaseAttributes(toStrength, -toStrength);
        var strike = Learn(hero, "morphling_adaptive_strike_agi", Last);
        var foe = Dummy(400);
        Cast(strike, foe);
        RunUntil(() => foe.IsStunned);
        AssertLasts(strike.Value(stun), () => foe.IsStunned);
        AssertDealt(MathF.Floor(hero.Agi * strike.Value(damage) + strike.Value("damage_base")), foe, strike);
        Assert.Equal(400 + strike.Value(push), hero.DistanceTo(foe), 1f);
    }

    [Fact]
    public void A_sphere_stops_the_strike_where_it_lands()
    {
        var foe = Dummy(400);
        foe.Items.Give(ItemDef.Get("item_sphere"));
        var sphere = foe.Items.Bag[0]!;
        var strike = Learn(hero, "morphling_adaptive_strike_agi");
        Cast(strike, foe);
        Assert.Equal(0, sphere.CooldownLeft);
        RunUntil(() => sphere.CooldownLeft > 0);
        Run(0.5f);
        AssertDealt(0, foe, strike);
    }

    [Fact]
    public void The_strike_sets_off_what_waits_for_a_targeted_spell()
    {
        var foe = Dummy(400);
        foe.AddModifier(new LotusOrbActive(), foe, null, 3);
        hero.Items.Give(ItemDef.Get("item_phylactery"));
        Cast(Learn(hero, "morphling_adaptive_strike_agi"), foe);
        RunUntil(() => foe.Find<PhylacterySlow>() is not null);
        RunUntil(() => hero.IsStunned);
    }

    [Fact]
    public void Pouring_moves_health_with_the_strength_never_kills_and_stops_at_one_point()
    {
        var agility = Learn(hero, "morphling_morph_agi", Last);
        var strength = Learn(hero, "morphling_morph_str", Last);
        float sum = hero.Str + hero.Agi;
        hero.Health = 50;
        Cast(agility);
        Run(8);
        Assert.Equal((1, sum - 1, 1), (hero.Str, hero.Agi, hero.Health));

        Cast(strength);
        Run(1);
        Assert.False(agility.Toggled);
        Assert.Equal(1 + KelvoRules.HpPerStr * (hero.Str - 1), hero.Health);
        Assert.InRange(hero.Str, 4, 6);
    }
}
