namespace Kelvo.Data;

/// <summary>The definition of a hero: a unit with attributes, an ordered ability list, talents and upgrade choices.</summary>
public sealed class HeroDef : UnitDef
{
    /// <summary>What the names of all heroes begin with.</summary>
    public const string NamePrefix = "npc_kelvo_hero_";

    public const string TalentPrefix = "special_bonus";
    public const string AttributeBonus = "special_bonus_attributes";

    public HeroDef(string name, Json raw, Json? baseDef)
        : base(name, raw, baseDef)
    {
        BaseStr = F("AttributeBaseStrength");
        BaseAgi = F("AttributeBaseAgility");
        BaseInt = F("AttributeBaseIntelligence");
        StrGain = F("AttributeStrengthGain");
        AgiGain = F("AttributeAgilityGain");
        IntGain = F("AttributeIntelligenceGain");
        PrimaryAttribute = S("AttributePrimary") switch
        {
            "KELVO_ATTRIBUTE_STRENGTH" => HeroAttribute.Strength,
            "KELVO_ATTRIBUTE_AGILITY" => HeroAttribute.Agility,
            "KELVO_ATTRIBUTE_INTELLECT" => HeroAttribute.Intellect,
            _ => HeroAttribute.All,
        };
        Talents = Abilities.FindAll(ability => IsBonus(ability) && ability != AttributeBonus);
    }

    public float BaseStr { get; }
    public float BaseAgi { get; }
    public float BaseInt { get; }
    public float StrGain { get; }
    public float AgiGain { get; }
    public float IntGain { get; }
    public HeroAttribute PrimaryAttribute { get; }

    public List<string> Talents { get; }
    public List<(int Id, string Ability)> ScepterChoices => field ??= Choices(scepter: true);
    public List<(int Id, string Ability)> ShardChoices => field ??= Choices(scepter: false);
    public List<int> ScepterChoiceIds => field ??= IdsOf(ScepterChoices);
    public List<int> ShardChoiceIds => field ??= IdsOf(ShardChoices);

    /// <summary>The abilities that offer a scepter or a shard upgrade to choose, by upgrade id.</summary>
    public List<(int Id, string Ability)> Choices(bool scepter) =>
    [
        .. Abilities
            .Where(name => !IsBonus(name))
            .Select(GameData.Ability)
            .OfType<AbilityDef>()
            .Select(ability => (Id: scepter ? ability.ScepterUpgradeId : ability.ShardUpgradeId, Ability: ability.Name))
            .Where(choice => choice.Id >= 1)
            .OrderBy(choice => choice.Id),
    ];

    private static bool IsBonus(string ability) => ability.StartsWith(TalentPrefix, StringComparison.Ordinal);

    private static List<int> IdsOf(List<(int Id, string Ability)> choices) => [.. choices.Select(choice => choice.Id).Distinct()];
}
