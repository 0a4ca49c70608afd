namespace Kelvo.Data;

public partial class AbilityDef
{
    /// <summary>By how much a hero's areas of effect grow; installed by the code that knows the items which do that.</summary>
    public static Func<IValueContext, AbilityDef, float>? AoeMultiplier;

    private static float? curio;

    // What is asked for in every step is looked up once.
    private AbilityValue? cooldown;
    private AbilityValue? manaCost;
    private AbilityValue? charges;
    private bool capIsValue;
    private bool gainsScepterLevels;

    /// <summary>By how much the curio strengthens the values of a trinket.</summary>
    public static float CurioMultiplier => curio ??= 1 + ((ItemDef.Get("item_dormant_curio")?.Value("item_potency", 1) ?? 0) / 100);

    /// <summary>Whether a level key names an ability: "quaslevel" names every ability whose name ends in "_quas".</summary>
    public static bool IsLevelKeyOf(string? ability, string? levelKey)
    {
        const string Suffix = "level";
        if (ability is null || levelKey is null || !levelKey.EndsWith(Suffix, StringComparison.Ordinal))
            return false;

        var stem = levelKey.AsSpan(0, levelKey.Length - Suffix.Length);
        return stem.Length > 0 && ability.Length > stem.Length && ability[^(stem.Length + 1)] == '_' && ability.AsSpan().EndsWith(stem);
    }

    /// <summary>A value at a level, with everything the hero adds to it; 0 for a key that the definition lacks.</summary>
    public float Value(string key, int level, IValueContext? context = null) =>
        values.TryGetValue(key, out var value) ? Value(value, level, context) : 0;

    private float Value(AbilityValue? value, int level, IValueContext? context)
    {
        if (value is null)
            return 0;

        if (value.LevelKey is not null && context?.LevelKeyLevel(value.LevelKey) is >= 1 and int linkedLevel)
            level = linkedLevel;

        return Post(value, value.Get(level, context), level, context);
    }

    /// <summary>Like <see cref="Value"/>, but at the given level even when the value follows another ability's.</summary>
    public float ValueAt(string key, int level, IValueContext? context = null) =>
        values.TryGetValue(key, out var value) ? Post(value, value.Get(level, context), level, context) : 0;

    public float Cooldown(int level, IValueContext? context = null) => Value(cooldown, level, context);

    public float ManaCost(int level, IValueContext? context = null) => Value(manaCost, level, context);

    public float Charges(int level, IValueContext? context = null) => Value(charges, level, context);

    public float CastRange(int level, IValueContext? context = null) => Value("AbilityCastRange", level, context);

    public float CastPoint(int level, IValueContext? context = null) => Value("AbilityCastPoint", level, context);

    public string? LevelKeyOf(string key) => values.GetValueOrDefault(key)?.LevelKey;

    /// <summary>What a talent or upgrade would add to a value, whether or not the hero has it.</summary>
    public float? BonusFrom(string key, string source, int level)
    {
        if (!values.TryGetValue(key, out var value))
            return null;

        foreach (var bonus in value.Bonuses)
        {
            if (bonus.Source == source)
                return KV.AtLevel(bonus.Values, level);
        }

        return null;
    }

    public int MaxLevelFor(IValueContext? context) =>
        capIsValue ? (int)MathF.Round(Value("max_level", 1, context)) : MaxLevel + ScepterBonusLevels(context);

    public int ScepterBonusLevels(IValueContext? context) =>
        gainsScepterLevels && context is { HasScepter: true } ? (int)MathF.Round(Value("scepter_bonus_levels", 1, context)) : 0;

    /// <summary>Applies the area and curio multipliers to an evaluated number.</summary>
    public float Post(AbilityValue value, float number, int level, IValueContext? context)
    {
        if (number > 0 && value.AffectedByAoeIncrease && context is not null && AoeMultiplier is not null)
            number *= AoeMultiplier(context, this);

        return number > 0 && level > 1 && value.ApplyCurioBonus ? number * CurioMultiplier : number;
    }

    internal static void ForgetCurio() => curio = null;

    private void FindCommonValues()
    {
        cooldown = values.GetValueOrDefault("AbilityCooldown");
        manaCost = values.GetValueOrDefault("AbilityManaCost");
        charges = values.GetValueOrDefault("AbilityCharges");
        capIsValue = Has("max_level");
        gainsScepterLevels = Has("scepter_bonus_levels");
    }
}
