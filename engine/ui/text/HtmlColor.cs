namespace Kelvo.Engine;

/// <summary>Colours as markup writes them.</summary>
public static class HtmlColor
{
    /// <summary>Reads "#" with 3, 4, 6 or 8 hexadecimal digits, or a colour's name.</summary>
    public static bool TryParse(ReadOnlySpan<char> text, out Color color)
    {
        if (!text.StartsWith('#'))
        {
            var named = System.Drawing.Color.FromName(text.ToString());
            color = new Color32(named.R, named.G, named.B, named.A);
            return named.IsKnownColor;
        }
        if (text.Length is not (4 or 5))
            return Color.TryParse(text, out color);
        Span<char> doubled = stackalloc char[(text.Length - 1) * 2];
        for (int i = 0; i < doubled.Length; i++)
            doubled[i] = text[1 + i / 2];
        return Color.TryParse(doubled, out color);
    }
}
