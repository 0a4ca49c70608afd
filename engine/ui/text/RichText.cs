namespace Kelvo.Engine;

/// <summary>How a stretch of text looks. Without a colour of its own it takes the label's.</summary>
internal readonly record struct TextStyle(float Size, Color32? Color, bool Bold, bool Italic);

/// <summary>Reads the characters of a text with their styles: the tags b, i, color=#rrggbb[aa] and size=n, nested at will.</summary>
internal ref struct RichText(ReadOnlySpan<char> text, TextStyle style, bool readsTags)
{
    private const int MaxDepth = 8;

    private ReadOnlySpan<char> rest = text;
    private OpenTags open;
    private int depth;

    private enum Tag { None, Bold, Italic, Color, Size }

    public TextStyle Style { get; private set; } = style;

    public bool Next(out char character)
    {
        while (readsTags && rest is ['<', ..] && rest.IndexOf('>') is > 1 and var end && Apply(rest[1..end]))
            rest = rest[(end + 1)..];
        character = rest.IsEmpty ? default : rest[0];
        if (rest.IsEmpty)
            return false;
        rest = rest[1..];
        return true;
    }

    private static Tag TagNamed(ReadOnlySpan<char> name) => name switch
    {
        "b" => Tag.Bold,
        "i" => Tag.Italic,
        "color" => Tag.Color,
        "size" => Tag.Size,
        _ => Tag.None,
    };

    /// <summary>False for anything that is no tag; that stays visible as it was written.</summary>
    private bool Apply(ReadOnlySpan<char> content)
    {
        if (content[0] == '/')
            return Close(TagNamed(content[1..]));
        int equals = content.IndexOf('=');
        var tag = TagNamed(equals < 0 ? content : content[..equals]);
        var value = content[(equals + 1)..].Trim("\"'");
        TextStyle? inner = tag switch
        {
            Tag.Bold => Style with { Bold = true },
            Tag.Italic => Style with { Italic = true },
            Tag.Color when HtmlColor.TryParse(value, out var color) => Style with { Color = color },
            Tag.Size when float.TryParse(value, out float size) && float.IsFinite(size) && size > 0 => Style with { Size = size },
            _ => null,
        };
        if (inner is null || depth == MaxDepth)
            return false;
        open[depth++] = (tag, Style);
        Style = inner.Value;
        return true;
    }

    private bool Close(Tag tag)
    {
        for (int level = depth - 1; level >= 0; level--)
        {
            if (open[level].Tag != tag)
                continue;
            Style = open[level].Outer;
            depth = level;
            break;
        }
        return tag != Tag.None;
    }

    [System.Runtime.CompilerServices.InlineArray(MaxDepth)]
    private struct OpenTags
    {
        private (Tag Tag, TextStyle Outer) first;
    }
}
