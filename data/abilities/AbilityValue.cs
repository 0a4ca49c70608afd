using System.Text.RegularExpressions;

namespace Kelvo.Data;

/// <summary>What makes a bonus on an ability value active.</summary>
public enum BonusKind
{
    Talent,
    Scepter,
    Shard,
}

/// <summary>One number of an ability: a list by level, and the rules by which a hero's talents, upgrades and level change it.</summary>
public sealed partial class AbilityValue
{
    private const string BonusPrefix = "special_bonus_";
    private const string FacetPrefix = "special_bonus_facet_";

    public float[] Base = [];
    public List<Bonus> Bonuses = [];
    public Dictionary<string, AbilityValue> FacetOverrides = [];
    public float HeroLevelup;
    public int LevelupInterval = 1;
    public bool RequiresScepter;
    public bool RequiresShard;
    public bool AffectedByAoeIncrease;
    public bool ApplyCurioBonus;
    public string? LevelKey;

    /// <exception cref="FormatException">The node is neither a string nor an object.</exception>
    public static AbilityValue Parse(Json node)
    {
        if (node.IsString)
            return new AbilityValue { Base = KV.Levels(node.Text) };

        if (!node.IsObject)
            throw new FormatException("значение должно быть строкой или объектом");

        var value = new AbilityValue
        {
            Base = KV.Levels(KV.Str(node, "value")),
            RequiresScepter = KV.Flag(node, "RequiresScepter"),
            RequiresShard = KV.Flag(node, "RequiresShard"),
            LevelupInterval = (int)KV.Number(KV.Str(node, "levelup_interval", "1")),
            HeroLevelup = KV.Number(KV.Str(node, "hero_levelup", "").TrimStart('+')),
            LevelKey = KV.Str(node, "levelkey"),
            AffectedByAoeIncrease = KV.Flag(node, "affected_by_aoe_increase"),
            ApplyCurioBonus = KV.Str(node, "apply_curio_bonus") is "1" or "true",
        };
        foreach (var (key, entry) in node.Members)
        {
            if (key.StartsWith(FacetPrefix, StringComparison.Ordinal))
            {
                value.FacetOverrides[key[FacetPrefix.Length..]] =
                    entry.Text is { } numbers ? new AbilityValue { Base = KV.Levels(numbers.TrimStart('=')) } : Parse(entry);
            }
            else if (key.StartsWith(BonusPrefix, StringComparison.Ordinal) && entry.Text is { } text)
            {
                value.Bonuses.Add(ParseBonus(key, text));
            }
        }

        return value;
    }

    /// <summary>Parses per-level amounts such as "+10 +20", "+15%", "x2" or "=5".</summary>
    public static Bonus ParseBonus(string key, string text)
    {
        string[] pieces = KV.Words(text);
        var bonus = new Bonus { Source = key, Values = new float[pieces.Length] };
        if (UpgradeKey().Match(key) is { Success: true } upgrade)
        {
            bonus.Kind = upgrade.Groups[1].Value == "scepter" ? BonusKind.Scepter : BonusKind.Shard;
            bonus.UpgradeId = KV.Integer(upgrade.Groups[2].ValueSpan);
        }

        for (int i = 0; i < pieces.Length; i++)
        {
            char mark = pieces[i][0];
            if (mark is '=' or 'x')
                bonus.Op = mark;
            bonus.Percent |= pieces[i].EndsWith('%');
            bonus.Values[i] = KV.Number(pieces[i].AsSpan(mark is '=' or 'x' or '+' ? 1 : 0).TrimEnd('%'));
        }

        return bonus;
    }

    /// <summary>The number at a level for a hero, before the area and curio multipliers.</summary>
    public float Get(int level, IValueContext? context = null)
    {
        if (context is null)
            return RequiresScepter || RequiresShard ? 0 : KV.AtLevel(Base, level);

        if (FacetOverrides.Count > 0 && context.Facet is { } facet && FacetOverrides.TryGetValue(facet, out var replacement))
            return replacement.Get(level, context);

        if ((RequiresScepter && !context.HasScepter) || (RequiresShard && !context.HasShard))
            return 0;

        float plain = KV.AtLevel(Base, level);
        float result = HeroLevelup == 0 ? plain : plain + (HeroLevelup * (context.HeroLevel / Math.Max(1, LevelupInterval)));
        foreach (var bonus in Bonuses)
        {
            if (bonus.Active(context))
                result = bonus.Apply(result, plain, level);
        }

        return result;
    }

    [GeneratedRegex("^special_bonus_(scepter|shard)(?:_([0-9]+))?$")]
    private static partial Regex UpgradeKey();

    /// <summary>A change to a value that a talent, the scepter or the shard switches on.</summary>
    public sealed class Bonus
    {
        public string Source = "";
        public BonusKind Kind;

        /// <summary>The scepter or shard upgrade it belongs to; 0 for any.</summary>
        public int UpgradeId;

        /// <summary>'+' adds, '=' sets, 'x' multiplies.</summary>
        public char Op = '+';

        /// <summary>An added amount is a percentage of the level's plain number.</summary>
        public bool Percent;

        public float[] Values = [];

        public bool Active(IValueContext? context) => context is not null && Kind switch
        {
            BonusKind.Scepter => context.HasScepter && (UpgradeId == 0 || UpgradeId == context.ScepterUpgrade),
            BonusKind.Shard => context.HasShard && (UpgradeId == 0 || UpgradeId == context.ShardUpgrade),
            _ => context.HasTalent(Source),
        };

        internal float Apply(float current, float plain, int level)
        {
            float amount = KV.AtLevel(Values, level);
            return Op switch
            {
                '=' => amount,
                'x' => current * amount,
                _ => current + (Percent ? plain * amount / 100 : amount),
            };
        }
    }
}
