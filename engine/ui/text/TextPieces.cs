using System.Runtime.CompilerServices;

namespace Kelvo.Engine;

/// <summary>
/// An interpolated text of words and numbers that never makes garbage. The runtime's own handler boxes numbers until the code
/// around it has been optimised, which for a line that changes once a second takes minutes.
/// </summary>
[InterpolatedStringHandler]
public ref struct TextPieces(int literalLength, int formattedCount)
{
    private const int LongestNumber = 64;

    private DefaultInterpolatedStringHandler line = new(literalLength, formattedCount);

    public ReadOnlySpan<char> Text => line.Text;

    public void AppendLiteral(string text) => line.AppendLiteral(text);

    public void AppendFormatted(scoped ReadOnlySpan<char> text) => line.AppendFormatted(text);

    public void AppendFormatted(int number, string? format = null)
    {
        Span<char> digits = stackalloc char[LongestNumber];
        number.TryFormat(digits, out int length, format);
        line.AppendFormatted(digits[..length]);
    }

    public void AppendFormatted(float number, string? format = null)
    {
        Span<char> digits = stackalloc char[LongestNumber];
        number.TryFormat(digits, out int length, format);
        line.AppendFormatted(digits[..length]);
    }

    /// <summary>Gives the memory back; the text is gone then.</summary>
    public void Clear() => line.Clear();
}
