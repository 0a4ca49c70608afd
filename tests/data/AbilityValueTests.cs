namespace Kelvo.Data.Tests;

public sealed class AbilityValueTests
{
    [Theory]
    [InlineData(""" "special_bonus_known": "+5" """, 25)]
    [InlineData(""" "special_bonus_known": "-1 -2 -3" """, 18)]
    [InlineData(""" "special_bonus_unknown": "+5" """, 20)]
    [InlineData(""" "special_bonus_known": "+5", "special_bonus_scepter": "x2" """, 50)]
    [InlineData(""" "special_bonus_scepter": "x2", "special_bonus_known": "+5" """, 45)]
    [InlineData(""" "special_bonus_scepter": "x2", "special_bonus_known": "+50%" """, 50)]
    [InlineData(""" "special_bonus_known": "+5", "special_bonus_scepter": "=7" """, 7)]
    [InlineData(""" "special_bonus_scepter_1": "+1", "special_bonus_scepter_2": "+2" """, 22)]
    [InlineData(""" "special_bonus_shard": "+5" """, 20)]
    [InlineData(""" "RequiresShard": "1", "special_bonus_known": "+5" """, 0)]
    [InlineData(""" "hero_levelup": "+2", "levelup_interval": "3" """, 26)]
    [InlineData(""" "special_bonus_facet_chosen": "=1 2 3", "special_bonus_facet_other": "9" """, 2)]
    [InlineData(""" "levelkey": "quaslevel" """, 30)]
    public void A_value_follows_the_hero_in_the_order_written(string rules, float expected)
    {
        var ability = new AbilityDef("test", Json.Parse($$"""{ "AbilityValues": { "damage": { "value": "10 20 30", {{rules}} } } }"""));

        Assert.Equal(expected, ability.Value("damage", 2, new Hero()));
    }

    [Theory]
    [InlineData(0, 10)]
    [InlineData(9, 30)]
    public void A_level_outside_the_list_takes_the_nearest_entry(int level, float expected) =>
        Assert.Equal(expected, AbilityValue.Parse(Json.Parse("\"10 20 30\"")).Get(level));

    private sealed class Hero : IValueContext
    {
        public int HeroLevel => 11;
        public bool HasScepter => true;
        public bool HasShard => false;
        public string? Facet => "chosen";
        public int ScepterUpgrade => 2;
        public int ShardUpgrade => 0;

        public bool HasTalent(string talent) => talent == "special_bonus_known";

        public int LevelKeyLevel(string levelKey) => 3;
    }
}
