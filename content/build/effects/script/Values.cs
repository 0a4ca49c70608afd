namespace Kelvo.Content;

/// <summary>The kinds of value in a script besides plain numbers.</summary>
internal static class Values
{
    /// <summary>The control point on which an effect's root layer publishes its particle.</summary>
    public const int RootCp = 60;

    /// <summary>"a..b", or one value for both ends.</summary>
    public static (T Min, T Max) Range<T>(string text, Func<string, T> parse)
    {
        string[] ends = text.Split("..", 2);
        return (parse(ends[0]), parse(ends[^1]));
    }

    /// <summary>A float input: one amount, or a range that each particle draws from.</summary>
    public static Json Drawn(string text, Func<string, Amount> parse)
    {
        if (!text.Contains(".."))
            return parse(text);

        var (min, max) = Range(text, end => parse(end).Fixed());
        return Nodes.Of(("m_nType", "PF_TYPE_RANDOM_UNIFORM"), ("m_flRandomMin", min), ("m_flRandomMax", max));
    }

    /// <summary>"(x,y,z)" as three numbers.</summary>
    public static Json Numbers(string text) => Json.NewArray(Components(text).Select(part => (Json)Amount.Number(part)));

    /// <summary>"(x,y,z)" as three fixed lengths.</summary>
    public static Json Vector(string text) => Json.NewArray(Components(text).Select(part => (Json)Amount.FixedLength(part)));

    /// <summary>"(x,y,z)" as three lengths, which may come from control points.</summary>
    public static Amount[] Lengths(string text) => [.. Components(text).Select(Amount.Length)];

    /// <summary>"(x,y,z)" as a vector input, whose components may come from control points.</summary>
    public static Json VectorInput(string text)
    {
        var parts = Lengths(text);
        return parts.All(part => part.IsConstant) ? Vector(text) : Nodes.Components(parts[0], parts[1], parts[2]);
    }

    /// <summary>"#RRGGBB" as numbers up to 255.</summary>
    public static Json Color(string text) => text is ['#', .. { Length: 6 } digits]
        ? Json.NewArray(Convert.FromHexString(digits).Select(channel => (Json)(int)channel))
        : throw new FormatException($"\"{text}\" is no colour.");

    public static int Cp(string text) => text switch
    {
        "root" => RootCp,
        ['c', 'p', .. var digits] when int.TryParse(digits, out int cp) && cp is >= 0 and < 64 => cp,
        _ => throw new FormatException($"\"{text}\" is no control point."),
    };

    /// <summary>"a>b".</summary>
    public static (T From, T To) Pair<T>(string text, Func<string, T> parse) =>
        text.Split('>') is [var from, var to] ? (parse(from), parse(to)) : throw new FormatException($"Expected FROM>TO, not \"{text}\".");

    private static string[] Components(string text) => text is ['(', .. var inner, ')'] && inner.Split(',') is { Length: 3 } parts
        ? parts
        : throw new FormatException($"\"{text}\" is no vector.");
}
