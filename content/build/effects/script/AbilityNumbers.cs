using System.Text.RegularExpressions;

namespace Kelvo.Content;

/// <summary>Lets a script say "[ability.key]" for a size that is the same all match, so that effects follow the balance.</summary>
internal sealed partial class AbilityNumbers(ContentContext context)
{
    public const string Folder = "definitions";

    private static readonly string[] Kinds = ["heroes", "abilities", "items"];

    private readonly Json[] files = [.. Kinds.SelectMany(kind => context.Files($"{Folder}/{kind}", "*.json")).Select(context.ReadJson)];

    /// <summary>Puts the first-level value in place of each reference: in figure units, or with an "s" behind as seconds.</summary>
    public string Fill(string text) => Reference().Replace(text, found =>
    {
        float value = Find(found.Groups[1].Value, found.Groups[2].Value);
        return (found.Groups[3].Success ? value : value / Figure.MatchScale).ToString("0.###");
    });

    [GeneratedRegex(@"\[(\w+)\.(\w+)\](s)?")]
    private static partial Regex Reference();

    private float Find(string ability, string key)
    {
        var value = files.Select(file => (file["abilities"] ?? file)[ability]?["AbilityValues"]?[key]).OfType<Json>().FirstOrDefault();
        if (value?["affected_by_aoe_increase"] is not null)
            throw new FormatException($"{ability}.{key} can grow during a match, so it must come from a control point.");

        string levels = (value?["value"] ?? value)?.Text ?? throw new FormatException($"There is no {ability} with a value {key}.");
        return float.Parse(levels.Split(' ')[0]);
    }
}
