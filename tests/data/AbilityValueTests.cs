namespace Kelvo.Data.Tests;

public sealed class AbilityValueTests
{
    private static AbilityDef Ability(string keys) => new("x_quas", Json.Parse($"{{{keys}}}".Replace('\'', '"')));

    [Theory]
    [InlineData("'10 20 30'", 7, 30)]
    [InlineData("'10 20 30'", 0, 10)]
    [InlineData("{'value': '50', 'special_bonus_a': '+10', 'special_bonus_b': 'x2'}", 1, 120)]
    [InlineData("{'value': '50', 'special_bonus_b': 'x2', 'special_bonus_a': '+20%'}", 1, 110)]
    [InlineData("{'value': '50', 'special_bonus_a': '=7', 'special_bonus_unlearned': '+1'}", 1, 7)]
    [InlineData("{'value': '1', 'hero_levelup': '+2', 'levelup_interval': '3'}", 1, 5)]
    [InlineData(
        "{'value': '1', 'special_bonus_scepter_2': '+10', 'special_bonus_scepter_3': '+100', 'special_bonus_shard': '+1000'}", 1, 11)]
    [InlineData("{'value': '5', 'RequiresShard': '1'}", 1, 0)]
    [InlineData("{'value': '5', 'RequiresShard': '1', 'special_bonus_facet_bold': '=9'}", 1, 9)]
    [InlineData("{'value': '1 2 3', 'levelkey': 'quaslevel'}", 1, 3)]
    public void A_value_follows_the_level_and_the_hero(string value, int level, float expected) =>
        Assert.Equal(expected, Ability($"'AbilityValues': {{'v': {value}}}").Value("v", level, new Hero()));

    [Fact]
    public void Flag_lists_parse_and_unknown_names_add_nothing()
    {
        var ability = Ability("""
            'AbilityBehavior':
                'KELVO_ABILITY_BEHAVIOR_AOE | KELVO_ABILITY_BEHAVIOR_INNATE_UI|KELVO_ABILITY_BEHAVIOR_DONT_CANCEL_CHANNEL | TYPO',
            'AbilityUnitTargetType': 'KELVO_UNIT_TARGET_HERO | KELVO_UNIT_TARGET_BASIC',
            'AbilityUnitTargetFlags': 'KELVO_UNIT_TARGET_FLAG_MAGIC_IMMUNE_ENEMIES'
            """);

        Assert.Equal(AbilityBehavior.Aoe | AbilityBehavior.Innate | AbilityBehavior.DontCancelChannel, ability.Behavior);
        Assert.Equal(19, (int)ability.TypeMask);
        Assert.Equal(16, (int)ability.FlagMask);
    }

    [Fact]
    public void Reading_allocates_nothing()
    {
        var ability = Ability("'AbilityValues': {'v': {'value': '1 2', 'special_bonus_a': '+1', 'levelkey': 'quaslevel'}}");
        var hero = new Hero();
        float sum = Read();

        long before = GC.GetAllocatedBytesForCurrentThread();
        sum += Read();

        Assert.Equal(before, GC.GetAllocatedBytesForCurrentThread());
        Assert.Equal(14, sum);

        float Read() => ability.Value("v", 1, hero) + ability.MaxLevelFor(hero) + (ability.PiercesDebuffImmunity ? 1 : 0);
    }

    private sealed class Hero : IValueContext
    {
        public int HeroLevel => 8;
        public bool HasScepter => true;
        public bool HasShard => false;
        public string Facet => "bold";
        public int ScepterUpgrade => 2;
        public int ShardUpgrade => 0;

        public bool HasTalent(string talent) => talent is "special_bonus_a" or "special_bonus_b";

        public int LevelKeyLevel(string levelKey) => AbilityDef.IsLevelKeyOf("x_quas", levelKey) ? 3 : 0;
    }
}
