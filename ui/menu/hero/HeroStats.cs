using static Kelvo.Sim.KelvoRules;

namespace Kelvo.Ui;

/// <summary>A hero's statistics at level 1 without items or abilities, as they are shown.</summary>
public sealed class HeroStats(HeroDef hero)
{
    public string Damage => $"{Maths.Floor(PrimaryBonus + hero.AttackDamageMin)} - {Maths.Floor(PrimaryBonus + hero.AttackDamageMax)}";

    public string Armor => $"{hero.BaseArmor + ArmorPerAgi * hero.BaseAgi:0.#}";

    public string Move => Whole(hero.MoveSpeed);

    public string Health => Whole(hero.BaseHealth + HpPerStr * (int)hero.BaseStr);

    public string HealthRegen => $"{hero.BaseHealthRegen + HpRegenPerStr * hero.BaseStr:0.0}";

    public string Mana => Whole(hero.BaseMana + ManaPerInt * (int)hero.BaseInt);

    public string ManaRegen => $"{hero.BaseManaRegen + ManaRegenPerInt * hero.BaseInt:0.0}";

    public string Range => Whole(hero.AttackRange);

    public string AttackTime => $"{hero.BaseAttackTime:0.0#}";

    public string Projectile => Whole(hero.ProjectileSpeed);

    /// <summary>Per cent.</summary>
    public string MagicResist => Whole(100 * (hero.MagicResist / 100 + MagicResistPerInt * hero.BaseInt));

    public string Turn => $"{hero.TurnRate:0.0#}";

    public string Vision => $"{Whole(hero.DayVision)} / {Whole(hero.NightVision)}";

    /// <summary>Strength, agility and intelligence.</summary>
    internal Attribute[] Attributes =>
    [
        new(HeroAttribute.Strength, "Strength", "str", "Сила", MobileUi.Str, hero.BaseStr, hero.StrGain),
        new(HeroAttribute.Agility, "Agility", "agi", "Ловкость", MobileUi.Agi, hero.BaseAgi, hero.AgiGain),
        new(HeroAttribute.Intellect, "Intelligence", "int", "Интеллект", MobileUi.Int, hero.BaseInt, hero.IntGain),
    ];

    private float PrimaryBonus => hero.PrimaryAttribute switch
    {
        HeroAttribute.Strength => hero.BaseStr,
        HeroAttribute.Agility => hero.BaseAgi,
        HeroAttribute.Intellect => hero.BaseInt,
        _ => DamagePerUniversalAttr * (hero.BaseStr + hero.BaseAgi + hero.BaseInt),
    };

    /// <summary>The name of a statistic.</summary>
    internal static string Title(string key, string fallback) => GameData.Localize($"KELVO_HeroStats_{key}_Name", fallback);

    private static string Whole(float value) => $"{Maths.RoundEven(value)}";

    internal sealed record Attribute(HeroAttribute Kind, string Key, string ShortKey, string Name, Color Color, float Base, float Gain)
    {
        public string BaseAndGain => Filled("Short", $"{BasePlace} + {GainPlace}");

        public string BaseText => Filled("Base", BasePlace);

        public string GainText => Filled("PerLevel", $"+ {GainPlace}");

        private string BasePlace => $"{{s:base_{ShortKey}}}";

        private string GainPlace => $"{{s:{ShortKey}_per_level}}";

        private string Filled(string form, string fallback) => GameData.Localize($"KELVO_HeroLoadout_{Key}Attribute{form}", fallback)
            .Replace(BasePlace, Whole(Base))
            .Replace(GainPlace, $"{Gain:0.0}");
    }
}
