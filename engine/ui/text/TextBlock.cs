using System.Runtime.InteropServices;

namespace Kelvo.Engine;

/// <summary>A text turned into glyphs and broken into lines. It is scratch space: all labels share one.</summary>
internal sealed class TextBlock
{
    /// <summary>Rounding must not break a line that was measured to fit exactly.</summary>
    public const float Tolerance = 0.01f;

    private readonly List<Letter> letters = [];
    private readonly List<Line> lines = [];
    private Font font = null!;
    private float size;

    public static TextBlock Shared { get; } = new();

    public ReadOnlySpan<Letter> Letters => CollectionsMarshal.AsSpan(letters);

    public ReadOnlySpan<Line> Lines => CollectionsMarshal.AsSpan(lines);

    public float Width
    {
        get
        {
            float widest = 0f;
            foreach (var line in lines)
                widest = Math.Max(widest, line.Width);
            return widest;
        }
    }

    public float Height => lines[^1].Bottom;

    /// <summary>Whether a word was too long for a line of its own.</summary>
    public bool SplitsWord { get; private set; }

    /// <summary>Chooses the glyphs. <paramref name="scale"/> shrinks all sizes, those of size tags too.</summary>
    public void Shape(RichText text, Font family, float scale)
    {
        font = family;
        size = text.Style.Size * scale;
        letters.Clear();
        while (text.Next(out char character))
        {
            if (character == '\r' || char.IsLowSurrogate(character))
                continue;
            var style = text.Style with { Size = text.Style.Size * scale };
            var face = family.FaceFor(style.Size, style.Bold);
            float kerning = letters is [.., var before] && before.Face == face && before.Style.Size == style.Size
                ? face.Kerning(before.Character, character)
                : 0;
            letters.Add(new Letter(character, face, style, kerning * style.Size, face[character].Advance * style.Size));
        }
    }

    public void BreakLines(float maxWidth, float lineSpacing)
    {
        lines.Clear();
        SplitsWord = false;
        for (int start = 0; start <= letters.Count;)
        {
            int end = EndOfLine(start, maxWidth + Tolerance, out int next);
            AddLine(start, end, lineSpacing);
            start = next;
        }
    }

    /// <summary>Drops the lines that reach below a height, but never the first.</summary>
    public void Truncate(float maxHeight)
    {
        while (lines.Count > 1 && Height > maxHeight + Tolerance)
            lines.RemoveAt(lines.Count - 1);
    }

    private int EndOfLine(int start, float maxWidth, out int next)
    {
        var all = Letters;
        float width = 0f;
        int wordStart = start;
        for (int i = start; i < all.Length; i++)
        {
            char character = all[i].Character;
            if (character == '\n')
            {
                next = i + 1;
                return i;
            }
            if (i > start && character != ' ' && MayBreakBefore(all, i))
                wordStart = i;
            width += all[i].Advance + (i > start ? all[i].Kerning : 0);
            if (width <= maxWidth || character == ' ' || i == start)
                continue;
            SplitsWord |= wordStart == start;
            int end = next = wordStart > start ? wordStart : i;
            while (end > start && all[end - 1].Character == ' ')
                end--;
            return end;
        }
        next = all.Length + 1;
        return all.Length;
    }

    /// <summary>After a space or a hyphen in a word. A dash stays with the word before it.</summary>
    private static bool MayBreakBefore(ReadOnlySpan<Letter> all, int index) => all[index - 1].Character switch
    {
        ' ' => all[index].Character != '—',
        '-' => index > 1 && char.IsLetter(all[index - 2].Character),
        _ => false,
    };

    private void AddLine(int start, int end, float lineSpacing)
    {
        float width = start < end ? -letters[start].Kerning : 0;
        float tallest = start == end ? size : 0;
        foreach (ref readonly var letter in Letters[start..end])
        {
            width += letter.Kerning + letter.Advance;
            tallest = Math.Max(tallest, letter.Style.Size);
        }
        float ascent = font.Ascent * tallest;
        float baseline = lines.Count == 0 ? ascent : lines[^1].Baseline + (lines[^1].Bottom - lines[^1].Baseline + ascent) * lineSpacing;
        lines.Add(new Line(start, end, width, baseline, baseline + font.Descent * tallest));
    }

    /// <summary>A character with the face that draws it. Its kerning moves the pen before it, unless it begins a line.</summary>
    public readonly record struct Letter(char Character, Font Face, TextStyle Style, float Kerning, float Advance);

    /// <summary>A range of letters. Baseline and bottom are measured down from the top of the block.</summary>
    public readonly record struct Line(int Start, int End, float Width, float Baseline, float Bottom);
}
