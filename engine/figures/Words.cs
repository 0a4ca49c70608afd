using System.Text.RegularExpressions;

namespace Kelvo.Engine;

/// <summary>
/// The words of a stretch of a figure file: plain values in order, and options that are a name followed by numbers, like "n8".
/// </summary>
internal sealed partial class Words
{
    private readonly Dictionary<string, string> options = [];

    public Words(IEnumerable<string> words)
    {
        foreach (string word in words)
        {
            var option = OptionPattern().Match(word);
            if (option.Success)
            {
                options[option.Groups[1].Value] = option.Groups[2].Value;
            }
            else
            {
                Values.Add(Numbers(word));
            }
        }
    }

    public List<float[]> Values { get; } = [];

    public static string[] Split(string text) => text.Split([' ', '\t', '\r'], StringSplitOptions.RemoveEmptyEntries);

    public static string At(string[] words, int index) =>
        index < words.Length ? words[index] : throw new FormatException("The line is too short.");

    public static float[] Numbers(string list) => Array.ConvertAll(list.Split(',', 'x'), float.Parse);

    public static float[] Exactly(int count, float[] numbers) =>
        numbers.Length == count ? numbers : throw new FormatException($"{count} numbers are needed, not \"{string.Join(',', numbers)}\".");

    public static Vector3 Vector(string triple) => new(Exactly(3, Numbers(triple)));

    public float[] Value(int index, int count) => Exactly(count, index < Values.Count ? Values[index] : []);

    public bool Flag(string name) => options.Remove(name);

    public float[]? List(string name) => options.Remove(name, out string? list) ? Numbers(list) : null;

    public float? Optional(string name) => List(name) is { } numbers ? Exactly(1, numbers)[0] : null;

    public float Number(string name) => Optional(name) ?? throw new FormatException($"The option {name} is missing.");

    /// <summary>Called when all options have been taken: any that is left is a mistake.</summary>
    public void End()
    {
        if (options.Count > 0)
            throw new FormatException($"Unknown option {options.Keys.First()}.");
    }

    [GeneratedRegex("^([a-z]+)(.*)$")]
    private static partial Regex OptionPattern();
}
