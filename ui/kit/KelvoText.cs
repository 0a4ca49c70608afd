using System.Text.RegularExpressions;

namespace Kelvo.Ui;

/// <summary>Turns definitions and localised strings into the rich text of tooltips.</summary>
public static partial class KelvoText
{
    public const string Bright = "#e1e1e1";
    public const string Dim = "#7f8a96";

    private const string TokenPrefix = "KELVO_Tooltip_ability_";
    private const string BonusPrefix = "bonus_";
    private const string ScepterSource = "special_bonus_scepter";
    private const string ShardSource = "special_bonus_shard";
    private const float Negligible = 0.001f;

    public static string HeroName(string? npc) => string.IsNullOrEmpty(npc) ? "" : GameData.Localize(npc, npc);

    /// <summary>The time of a match; before its start it counts down to zero.</summary>
    public static ReadOnlySpan<char> ClockText(float time) =>
        time < 0f ? Draft.Of($"-{MobileUi.MinutesAndSeconds(Maths.Ceil(-time))}") : MobileUi.MinutesAndSeconds(Maths.Floor(time));

    public static string Num(float value) =>
        Math.Abs(value - MathF.Round(value)) < 0.01f ? Maths.RoundEven(value).ToString() : value.ToString("0.##");

    /// <summary>Whether a text holds what the player has typed, whatever its case. Hardly anybody types «ё».</summary>
    public static bool Mentions(string text, string typed) => Plain(text).Contains(Plain(typed), StringComparison.Ordinal);

    /// <summary>Bright and bold when it is the current value, else dim.</summary>
    public static string Paint(string value, bool current) =>
        current ? $"<color={Bright}><b>{value}</b></color>" : $"<color={Dim}>{value}</color>";

    /// <summary>The HTML of localised strings as rich text.</summary>
    public static string Html(string? text)
    {
        if (string.IsNullOrEmpty(text))
            return "";
        text = Br().Replace(text, "\n");
        text = Heading().Replace(text, "<color=#e7d291><b>$1</b></color>\n");
        text = FontTag().Replace(text, "<color=$1>").Replace("</font>", "</color>", StringComparison.OrdinalIgnoreCase);
        return OtherTags().Replace(text, "");
    }

    public static string AbilityName(AbilityDef def) => def.Name == HeroDef.AttributeBonus
        ? GameData.Localize(TokenPrefix + "attribute_bonus", "Бонус к атрибутам")
        : GameData.Localize(TokenPrefix + def.Name, def.Name);

    /// <summary>One of the texts of an ability or item, such as "Lore"; empty when there is none.</summary>
    public static string TextOf(AbilityDef def, string part) =>
        GameData.Localize($"{TokenPrefix}{def.Name}_{part}", "") is var text && !text.StartsWith("KELVO_") ? text : "";

    /// <summary>The name of the value that a key means, ignoring case.</summary>
    public static string? KeyOf(AbilityDef def, string key) =>
        def.Has(key) ? key : def.Values.Keys.FirstOrDefault(name => name.Equals(key, StringComparison.OrdinalIgnoreCase));

    /// <summary>How many levels a value shows. A value that follows another ability replaces the level by that one's.</summary>
    public static int LevelCount(AbilityDef def, string key, IValueContext? context, ref int level)
    {
        if (def.LevelKeyOf(key) is not { } levelKey)
            return Math.Max(1, def.MaxLevelFor(context));
        level = context?.LevelKeyLevel(levelKey) ?? 0;
        var value = def.Values[key];
        return value.Bonuses.Where(bonus => bonus.Active(context)).Select(bonus => bonus.Values.Length).Concat([value.Base.Length, 1])
            .Max();
    }

    public static bool ShowAbsolute(AbilityDef def, string key) => def.Raw["AbilityValues"]?[key]?.Str("show_absolute_values") != "0";

    public static bool AnyValue(AbilityDef def, string key, IValueContext? context)
    {
        int level = 0;
        return ValuesByLevel(def, key, context, ref level).Any(value => Math.Abs(value) > Negligible);
    }

    /// <summary>A value at all its levels with the current one highlighted, or once when it never changes.</summary>
    public static string LevelsRich(AbilityDef def, string key, IValueContext? context, int level)
    {
        float[] values = ValuesByLevel(def, key, context, ref level);
        bool absolute = ShowAbsolute(def, key);
        return values.Any(value => Math.Abs(value - values[0]) > Negligible)
            ? string.Join(Paint(" / ", current: false), values.Select((value, i) => Paint(Shown(value), i + 1 == level)))
            : Paint(Shown(values[0]), level > 0);

        string Shown(float value) => Num(absolute ? Math.Abs(value) : value);
    }

    /// <summary>What the scepter or the shard adds to the value that a "bonus_" key names.</summary>
    public static string? UpgradeBonus(AbilityDef def, string key, IValueContext? context)
    {
        if (!key.StartsWith(BonusPrefix, StringComparison.OrdinalIgnoreCase) || KeyOf(def, key[BonusPrefix.Length..]) is not { } name)
            return null;
        var (first, second) = context is { HasShard: true, HasScepter: false }
            ? (ShardSource, ScepterSource)
            : (ScepterSource, ShardSource);
        return (def.BonusFrom(name, first, 1) ?? def.BonusFrom(name, second, 1)) is { } bonus ? Num(Math.Abs(bonus)) : null;
    }

    /// <summary>Fills the placeholders of a text with the ability's values and converts its HTML.</summary>
    /// <param name="inTable">Says which values have their levels in a table nearby; the text then names only the present one.</param>
    public static string FillRich(string? text, AbilityDef def, IValueContext? context, int level, Predicate<string>? inTable = null)
    {
        string filled = PercentOrLiteral().Replace(text ?? "", match => match.Groups[1].Value switch
        {
            "" => "%",
            var name when KeyOf(def, name) is { } key => Value(key),
            var name when UpgradeBonus(def, name, context) is { } bonus => Paint(bonus, current: true),
            _ => match.Value,
        });
        return Html(Curly().Replace(filled, match => KeyOf(def, match.Groups[1].Value) is { } key ? Value(key) : ""));

        // In a sentence, a row of levels does not break at the end of a line.
        string Value(string key) => inTable?.Invoke(key) == true
            ? PresentRich(def, key, context, level)
            : LevelsRich(def, key, context, level).Replace(" / ", "\u00a0/\u00a0");
    }

    /// <summary>A talent's text with its bonus filled in.</summary>
    public static string TalentName(IEnumerable<AbilityDef?> abilities, string talent) =>
        Curly().Replace(GameData.Localize(TokenPrefix + talent, talent), match =>
        {
            string name = match.Groups[1].Value;
            string key = name.StartsWith(BonusPrefix) ? name[BonusPrefix.Length..] : name;
            float? bonus =
                abilities.Select(ability => ability?.BonusFrom(key, talent, 1)).FirstOrDefault(found => found is not null)
                ?? (GameData.Ability(talent) is { } own && own.Has("value") ? own.Value("value", 1) : null);
            return bonus is null ? "" : Num(Math.Abs(bonus.Value));
        });

    /// <summary>A value at the present level, or at the first while the ability is not learned.</summary>
    private static string PresentRich(AbilityDef def, string key, IValueContext? context, int level)
    {
        float[] values = ValuesByLevel(def, key, context, ref level);
        float value = values[Math.Clamp(level, 1, values.Length) - 1];
        return Paint(Num(ShowAbsolute(def, key) ? Math.Abs(value) : value), level > 0);
    }

    private static string Plain(string text) => text.ToLowerInvariant().Replace('ё', 'е');

    private static float[] ValuesByLevel(AbilityDef def, string key, IValueContext? context, ref int level) =>
        [.. Enumerable.Range(1, LevelCount(def, key, context, ref level)).Select(at => def.ValueAt(key, at, context))];

    [GeneratedRegex(@"\{s:(\w+)\}")]
    private static partial Regex Curly();

    [GeneratedRegex(@"%(\w*)%")]
    private static partial Regex PercentOrLiteral();

    [GeneratedRegex(@"<br\s*/?>", RegexOptions.IgnoreCase)]
    private static partial Regex Br();

    [GeneratedRegex(@"<h1>(.*?)</h1>\s*", RegexOptions.IgnoreCase | RegexOptions.Singleline)]
    private static partial Regex Heading();

    [GeneratedRegex(@"<font\s+color\s*=\s*['""]?(#[0-9a-fA-F]{6,8})['""]?\s*>", RegexOptions.IgnoreCase)]
    private static partial Regex FontTag();

    [GeneratedRegex(@"<(?!/?(b|i|color)\b)[^>]*>", RegexOptions.IgnoreCase)]
    private static partial Regex OtherTags();
}
