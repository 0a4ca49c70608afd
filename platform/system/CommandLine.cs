using System.Globalization;

namespace Kelvo.Platform;

/// <summary>Arguments of the form "words --name value --flag". A value that cannot be read throws <see cref="FormatException"/>.</summary>
public sealed class CommandLine
{
    private const int LongestSide = 8192;

    private readonly Dictionary<string, string?> options = new(StringComparer.OrdinalIgnoreCase);
    private readonly List<string> words = [];

    public CommandLine(params IEnumerable<string> arguments)
    {
        string? open = null;
        foreach (string argument in arguments)
        {
            if (argument.StartsWith("--"))
            {
                open = argument[2..];
                options[open] = null;
            }
            else if (open is not null)
            {
                options[open] = argument;
                open = null;
            }
            else
            {
                words.Add(argument);
            }
        }
    }

    /// <summary>The arguments that belong to no option.</summary>
    public IReadOnlyList<string> Words => words;

    /// <summary>The names of the options given, without their dashes.</summary>
    public IEnumerable<string> Names => options.Keys;

    public bool Has(string name) => options.ContainsKey(name);

    public string? Text(string name) =>
        options.TryGetValue(name, out string? value) ? value ?? throw new FormatException($"--{name} needs a value.") : null;

    public T Number<T>(string name, T fallback) where T : INumber<T> => Text(name) switch
    {
        null => fallback,
        var text =>
            T.TryParse(text, CultureInfo.InvariantCulture, out var value) ? value : throw new FormatException($"--{name} needs a number."),
    };

    /// <summary>A size in pixels, written like 1280x720.</summary>
    public (int Width, int Height)? Size(string name) => Text(name)?.Split('x') switch
    {
        null => null,
        [var across, var up] when IsSide(across, out int width) && IsSide(up, out int height) => (width, height),
        _ => throw new FormatException($"--{name} is written like 1280x720, with sides up to {LongestSide}."),
    };

    public T Choice<T>(string name, T fallback) where T : struct, Enum => Text(name) switch
    {
        null => fallback,
        var text when Enum.TryParse(text, ignoreCase: true, out T value) && Enum.IsDefined(value) => value,
        _ => throw new FormatException($"--{name} is one of: {string.Join(", ", Enum.GetNames<T>()).ToLowerInvariant()}."),
    };

    private static bool IsSide(string text, out int pixels) => int.TryParse(text, out pixels) && pixels is > 0 and <= LongestSide;
}
