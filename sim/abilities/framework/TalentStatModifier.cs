namespace Kelvo.Sim;

/// <summary>A learned talent whose name describes a plain statistic, such as "special_bonus_attack_damage_25".</summary>
public sealed class TalentStatModifier(string stat, float value) : Modifier
{
    private const string Prefix = "special_bonus_";
    private const string UniquePrefix = "special_bonus_unique";

    public override bool IsHidden => true;
    public override bool AllowMultiple => true;
    public override bool PersistsThroughDeath => true;

    public override float Armor { get; } = stat is "armor" ? value : 0;
    public override float AttackSpeed { get; } = stat is "attack_speed" ? value : 0;
    public override float MoveSpeedPct { get; } = stat is "movement_speed_percentage" ? value : 0;
    public override float MoveSpeedFlat { get; } = stat is "movement_speed" ? value : 0;
    public override float MagicResistPct { get; } = stat is "magic_resistance" ? value : 0;
    public override float BonusDamage { get; } = stat is "attack_damage" or "attack_base_damage" ? value : 0;
    public override float CastSpeedPct { get; } = stat is "cast_speed" ? value : 0;
    public override float Str { get; } = stat is "strength" or "all_stats" ? value : 0;
    public override float Agi { get; } = stat is "agility" or "all_stats" or "agility_and_intelligence" ? value : 0;
    public override float Int { get; } = stat is "intelligence" or "all_stats" or "agility_and_intelligence" ? value : 0;
    public override float BonusHealth { get; } = stat is "hp" ? value : 0;
    public override float BonusMana { get; } = stat is "mp" ? value : 0;
    public override float HealthRegen { get; } = stat is "hp_regen" ? value : 0;
    public override float ManaRegen { get; } = stat is "mp_regen" ? value : 0;
    public override float LifestealPct { get; } = stat is "lifesteal" ? value : 0;
    public override float AttackRangeBonus { get; } = stat is "attack_range" ? value : 0;
    public override float ManaRegenAmpPct { get; } = stat is "mp_regen_amp" ? value : 0;
    public override float SpellAmpPct { get; } = stat is "spell_amplify" ? value : 0;
    public override float CooldownReductionPct { get; } = stat is "cooldown_reduction" ? value : 0;
    public override float SpellLifestealPct { get; } = stat is "spell_lifesteal" ? value : 0;

    /// <summary>Gives the hero the statistic of a talent; talents that work through ability values add nothing here.</summary>
    public static void Apply(HeroUnit hero, string? talent)
    {
        if (talent is null || !talent.StartsWith(Prefix) || talent.StartsWith(UniquePrefix))
            return;

        float amount = GameData.Ability(talent)?.Value("value", 1, null) ?? 0;
        if (amount != 0)
            hero.AddModifier(new TalentStatModifier(StatOf(talent), amount), hero, null, -1);
    }

    private static string StatOf(string talent)
    {
        string key = talent[Prefix.Length..];
        int cut = key.LastIndexOf('_');
        return cut > 0 && int.TryParse(key.AsSpan(cut + 1), out _) ? key[..cut] : key;
    }
}
