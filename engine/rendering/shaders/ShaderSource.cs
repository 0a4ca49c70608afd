using System.Text;
using System.Text.RegularExpressions;

namespace Kelvo.Engine;

/// <summary>The code and state of one pass while it is read.</summary>
internal sealed class PassSource(string name, string? condition, PassSource? shared)
{
    public string Name { get; } = name;

    public string? Condition { get; } = condition;

    public PassState State { get; } = shared is null ? new PassState() : shared.State with { };

    public StringBuilder Vertex { get; } = new(shared?.Vertex.ToString());

    public StringBuilder Fragment { get; } = new(shared?.Fragment.ToString());
}

/// <summary>
/// Splits a shader file into its directives and the GLSL of each pass. The README beside the shaders describes the format.
/// </summary>
internal sealed partial class ShaderSource
{
    private const int MaxKeywords = 31;

    private readonly PassSource shared = new("Main", null, null);

    private bool inVertex = true;
    private bool inFragment = true;

    public ShaderSource(string text)
    {
        int lineCount = TextLines.Read(text, Read);
        if (Name.Length == 0 || Keywords.Count > MaxKeywords)
            throw new LineFormatException(lineCount, Name.Length == 0 ? "The shader has no #shader line." : "Too many keywords.");

        if (Passes.Count == 0)
            Passes.Add(shared);
    }

    private enum OnOff
    {
        Off,
        On,
    }

    public string Name { get; private set; } = "";

    public List<PassSource> Passes { get; } = [];

    public List<string> Keywords { get; } = [];

    public List<string> MaterialPaths { get; } = [];

    public List<PropertyId> InstanceProperties { get; } = [];

    public MaterialBlock Defaults { get; } = new();

    private PassSource Current => Passes.Count > 0 ? Passes[^1] : shared;

    [GeneratedRegex(@"\b(?!(?:VERTEX|FRAGMENT|SKINNED|INSTANCE_VALUES)\b)[A-Z_][A-Z0-9_]+\b")]
    private static partial Regex KeywordPattern();

    private static string Word(string[] words, int index) =>
        index < words.Length ? words[index].Trim('"') : throw new FormatException($"{words[0]} needs more arguments.");

    private static StateSetting Setting<T>(string word) where T : struct, Enum
    {
        if (word is ['[', .. var property, ']'])
            return new StateSetting(0, property);

        return Enum.TryParse<T>(word, ignoreCase: true, out var value)
            ? new StateSetting(Convert.ToInt32(value))
            : throw new FormatException($"\"{word}\" is none of {string.Join(", ", Enum.GetNames<T>())}.");
    }

    private static ColorChannels Channels(string letters) => Enum.GetValues<ColorChannels>()
        .Where(channel => letters.Contains(channel.ToString()))
        .Aggregate(ColorChannels.None, (all, channel) => all | channel);

    private static Texture DefaultTexture(string name) => name switch
    {
        "white" => Texture.White,
        "black" => Texture.Black,
        "transparent" => Texture.Transparent,
        _ => throw new FormatException($"\"{name}\" is none of white, black, transparent."),
    };

    private void Read(string line)
    {
        string[] words = line.Split("//")[0].Split([' ', '\t', '\r'], StringSplitOptions.RemoveEmptyEntries);
        if (words is [['#', ..], ..] && (ReadStructure(words) || ReadState(words, Current.State)))
            return;

        if (words is ["#if" or "#ifdef" or "#ifndef" or "#elif", ..])
            Keywords.AddRange(KeywordPattern().Matches(string.Join(' ', words)).Select(match => match.Value).Except(Keywords).ToList());

        Emit(line);
    }

    private void Emit(string code)
    {
        if (inVertex)
            Current.Vertex.Append(code).Append('\n');

        if (inFragment)
            Current.Fragment.Append(code).Append('\n');
    }

    private bool ReadStructure(string[] words)
    {
        switch (words[0])
        {
            case "#shader":
                Name = Word(words, 1);
                return true;
            case "#material":
                MaterialPaths.Add(Word(words, 1));
                return true;
            case "#property":
                Emit($"uniform {Word(words, 1)} {Word(words, 2)};");
                ReadDefault(words);
                return true;
            case "#instance":
                ReadInstanceProperty(words);
                return true;
            case "#pass":
                Passes.Add(new PassSource(Word(words, 1), words is [_, _, "when", var keyword] ? keyword : null, shared));
                inVertex = true;
                inFragment = true;
                return true;
            case "#vertex" or "#fragment" or "#common":
                inVertex = words[0] != "#fragment";
                inFragment = words[0] != "#vertex";
                return true;
            default:
                return false;
        }
    }

    private void ReadInstanceProperty(string[] words)
    {
        Emit($"#define {Word(words, 2)} {Word(words, 1)}(instanceValue({InstanceProperties.Count}))");
        InstanceProperties.Add(words[2]);
        ReadDefault(words);
    }

    private void ReadDefault(string[] words)
    {
        if (words[1].StartsWith("sampler"))
        {
            Defaults.SetTexture(words[2], words.Length > 3 ? DefaultTexture(words[3]) : null);
            return;
        }

        Span<float> numbers = stackalloc float[4];
        for (int i = 3; i < Math.Min(words.Length, 3 + numbers.Length); i++)
            numbers[i - 3] = float.Parse(words[i]);

        Defaults.SetVector(words[2], new Vector4(numbers));
    }

    private static bool ReadState(string[] words, PassState state)
    {
        switch (words[0])
        {
            case "#queue":
                state.Queue = int.Parse(Word(words, 1));
                return true;
            case "#blend":
                state.Source = Setting<BlendFactor>(Word(words, 1));
                state.Destination = Setting<BlendFactor>(Word(words, 2));
                state.SourceAlpha = words.Length > 3 ? Setting<BlendFactor>(Word(words, 3)) : state.Source;
                state.DestinationAlpha = words.Length > 3 ? Setting<BlendFactor>(Word(words, 4)) : state.Destination;
                return true;
            case "#blendop":
                state.Operation = Setting<BlendOperation>(Word(words, 1));
                return true;
            case "#ztest":
                state.DepthTest = Setting<DepthTest>(Word(words, 1));
                return true;
            case "#zwrite":
                state.DepthWrite = Setting<OnOff>(Word(words, 1));
                return true;
            case "#cull":
                state.Cull = Setting<CullMode>(Word(words, 1));
                return true;
            case "#colormask":
                state.Channels = Channels(Word(words, 1));
                return true;
            case "#offset":
                state.DepthOffset = new Vector2(float.Parse(Word(words, 1)), float.Parse(Word(words, 2)));
                return true;
            default:
                return false;
        }
    }
}
