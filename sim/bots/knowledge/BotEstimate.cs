namespace Kelvo.Sim;

/// <summary>Rough figures of what a hero can do in a fight. "Available" counts only the abilities that are ready now.</summary>
public static class BotEstimate
{
    private const float TypicalMagicFactor = 0.75f;
    private const float PowerSeconds = 10;

    private static readonly string[] NotPlainDamage = ["pct", "per_", "bonus", "reduction"];

    /// <summary>Keys with these words are about the caster, an upgrade or a share, whatever else they say.</summary>
    private static readonly string[] NotAboutVictims = ["self_", "scepter_", "percent", "incoming", "outgoing"];

    private static readonly Dictionary<AbilitySlot, AbilityInfo> cache = [];

    /// <summary>
    /// <paramref name="c"/> at <paramref name="a"/>, <paramref name="d"/> at <paramref name="b"/>, linear between, flat beyond.
    /// </summary>
    public static float Remap(float value, float a, float b, float c, float d)
    {
        if (a == b)
            return value >= b ? d : c;

        return c + ((d - c) * Maths.Clamp01((value - a) / (b - a)));
    }

    public static float AttackDps(Unit unit, Unit? target = null) => unit.MeanDamage / unit.SecondsPerAttack * (target?.ArmorFactor ?? 1);

    /// <summary>Attacks over the whole duration, and every ability once.</summary>
    public static float Damage(
        HeroUnit hero, Unit? target, float duration, bool available = true, bool physical = true, bool magical = true)
    {
        float sum = physical && target?.Untargetable != true ? AttackDps(hero, target) * duration : 0;
        foreach (var slot in hero.Abilities)
        {
            if (IsLearnedSpell(slot) && Info(slot) is { Damage: > 0 } info && (!available || slot.IsReady))
            {
                sum += info.Damage * info.Type switch
                {
                    DamageType.Physical => physical ? target?.ArmorFactor ?? 1 : 0,
                    DamageType.Pure => 1,
                    _ when !magical || target is { IsMagicImmune: true } => 0,
                    _ => 1 - target?.MagicResist ?? TypicalMagicFactor,
                };
            }
        }

        return sum;
    }

    public static float Power(HeroUnit? hero) => hero is { IsAlive: true } ? Damage(hero, null, PowerSeconds, available: false) : 0;

    public static float StunDuration(HeroUnit hero, bool available = true) => Sum(hero, available, static info => info.Stun);

    public static float SlowDuration(HeroUnit hero, bool available = true) => Sum(hero, available, static info => info.Slow);

    public static bool HasBlink(HeroUnit hero, bool available = true)
    {
        foreach (var item in hero.Items.Bag)
        {
            if (item is not null && item.Def.Name.Contains("blink") && (!available || hero.Items.CanUse(item)))
                return true;
        }

        foreach (var slot in hero.Abilities)
        {
            if (slot.Level > 0 && slot.Def.Name.EndsWith("_blink", StringComparison.Ordinal) && (!available || slot.IsReady))
                return true;
        }

        return false;
    }

    /// <summary>What an ability does, guessed from the names of its values once for each level.</summary>
    public static AbilityInfo Info(AbilitySlot slot) =>
        cache.TryGetValue(slot, out var info) && info.Level == slot.Level ? info : cache[slot] = Guess(slot);

    internal static void Forget() => cache.Clear();

    private static bool IsLearnedSpell(AbilitySlot slot) => slot.Level > 0 && !slot.Passive;

    private static float Sum(HeroUnit hero, bool available, Func<AbilityInfo, float> read)
    {
        float sum = 0;
        foreach (var slot in hero.Abilities)
            sum += IsLearnedSpell(slot) && read(Info(slot)) is > 0 and var seconds && (!available || slot.IsReady) ? seconds : 0;

        return sum;
    }

    private static AbilityInfo Guess(AbilitySlot slot)
    {
        return new AbilityInfo(
            slot.Level,
            Damage: slot.Value("AbilityDamage") is > 0 and var stated ? stated : Largest(IsDamageKey),
            Type: TypeOf(slot.Def.DamageType ?? ""),
            Stun: MathF.Max(BotDisables.Duration(slot, slot.Owner), Largest(key => key.Contains("duration") && key.Contains("stun"))),
            Slow: Largest(key => key.Contains("duration") && key.Contains("slow")));

        float Largest(Func<string, bool> wanted) =>
            slot.Def.Values.Keys.Where(key => wanted(key) && !NotAboutVictims.Any(key.Contains)).Select(slot.Value).Append(0).Max();
    }

    private static DamageType TypeOf(string text) => text switch
    {
        _ when text.Contains("PHYSICAL") => DamageType.Physical,
        _ when text.Contains("PURE") => DamageType.Pure,
        _ => DamageType.Magical,
    };

    private static bool IsDamageKey(string key) =>
        (key == "damage" || key.EndsWith("_damage", StringComparison.Ordinal)) && !NotPlainDamage.Any(key.Contains);

    /// <summary>The damage of an ability at a level, and the seconds for which it stuns and slows.</summary>
    public readonly record struct AbilityInfo(int Level, float Damage, DamageType Type, float Stun, float Slow);
}
