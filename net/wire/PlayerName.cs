using System.Globalization;
using System.Text;

namespace Kelvo.Net;

/// <summary>Makes a name that a stranger typed fit to be shown: no markup, no invisible characters, no towers of accents.</summary>
public static class PlayerName
{
    public const int MaxChars = 20;

    private const int MaxMarks = 2;

    /// <summary>May be empty.</summary>
    public static string Clean(string? name)
    {
        name ??= "";
        var clean = new StringBuilder(MaxChars);
        int marks = 0;
        for (int i = 0; i < name.Length && clean.Length < MaxChars; i++)
        {
            char c = name[i];
            bool startsWord = clean.Length == 0 || clean[^1] == ' ';
            if (char.IsHighSurrogate(c))
            {
                if (IsVisiblePair(name, i) && clean.Length + 2 <= MaxChars)
                {
                    clean.Append(name, i, 2);
                    marks = 0;
                }

                i++;
            }
            else if (IsMark(c))
            {
                if (!startsWord && ++marks <= MaxMarks)
                    clean.Append(c);
            }
            else if (!IsForbidden(c))
            {
                marks = 0;
                if (!char.IsWhiteSpace(c))
                    clean.Append(c);
                else if (!startsWord)
                    clean.Append(' ');
            }
        }

        return clean.ToString().TrimEnd(' ');
    }

    private static bool IsVisiblePair(string text, int at) => char.IsSurrogatePair(text, at)
        && CharUnicodeInfo.GetUnicodeCategory(text, at) is not (UnicodeCategory.Format or UnicodeCategory.PrivateUse);

    private static bool IsMark(char c) =>
        char.GetUnicodeCategory(c) is UnicodeCategory.NonSpacingMark or UnicodeCategory.SpacingCombiningMark;

    private static bool IsForbidden(char c) => c is '<' or '>' || char.GetUnicodeCategory(c)
        is UnicodeCategory.LineSeparator or UnicodeCategory.ParagraphSeparator or UnicodeCategory.Control or UnicodeCategory.Format
        or UnicodeCategory.Surrogate or UnicodeCategory.PrivateUse or UnicodeCategory.EnclosingMark or UnicodeCategory.OtherNotAssigned;
}
