namespace Kelvo.Ui;

/// <summary>
/// Texts that are put together without making strings, for <see cref="Label.Print(ReadOnlySpan{char})"/>. They are written round
/// a ring, so a draft is to be used at once and never kept.
/// </summary>
public static class Draft
{
    private static readonly char[] ring = new char[16_384];
    private static int used;

    public static ReadOnlySpan<char> Of(scoped ref TextPieces text)
    {
        var written = Room(text.Text.Length);
        text.Text.CopyTo(written);
        text.Clear();
        return written;
    }

    /// <summary>An integer with its thousands grouped by a space.</summary>
    public static ReadOnlySpan<char> Number(int value)
    {
        var digits = Of($"{value:#,0}");
        var spaced = Room(digits.Length);
        digits.Replace(spaced, ',', ' ');
        return spaced;
    }

    public static ReadOnlySpan<char> Colored(ReadOnlySpan<char> text, Color color)
    {
        Color32 bytes = color;
        return Of($"<color=#{bytes.R << 16 | bytes.G << 8 | bytes.B:x6}>{text}</color>");
    }

    public static ReadOnlySpan<char> Upper(ReadOnlySpan<char> text)
    {
        var capitals = Room(text.Length);
        text.ToUpperInvariant(capitals);
        return capitals;
    }

    /// <summary>The text with every <paramref name="mark"/> in it replaced.</summary>
    public static ReadOnlySpan<char> Filled(ReadOnlySpan<char> text, string mark, ReadOnlySpan<char> filling) =>
        text.IndexOf(mark) is >= 0 and var at ? Of($"{text[..at]}{filling}{Filled(text[(at + mark.Length)..], mark, filling)}") : text;

    private static Span<char> Room(int length)
    {
        if (length > ring.Length / 16)
            return new char[length];

        used = used + length > ring.Length ? length : used + length;
        return ring.AsSpan(used - length, length);
    }
}
