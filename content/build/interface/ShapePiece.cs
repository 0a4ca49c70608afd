namespace Kelvo.Content;

/// <summary>How a piece rises from its edge.</summary>
internal enum PieceProfile { Ridge, Plate, Dome, Flat }

/// <summary>Which of an icon's colours a piece takes.</summary>
internal enum PieceColour { Main, Accent, Third, Bone, Ink }

/// <summary>One carved piece of a shape.</summary>
internal sealed record ShapePiece(PieceColour Colour, PieceProfile Profile, float Bevel, Outline Outline)
{
    private const string ColourLetters = "madhk";
    private const string ProfileLetters = "rpof";
    private const float DefaultBevel = 7;

    /// <exception cref="FormatException">The text is no piece.</exception>
    public static ShapePiece Parse(string text)
    {
        if (text.Split(' ', 2) is not [[var colour, var profile, .. var bevel], var path]
            || !ColourLetters.Contains(colour) || !ProfileLetters.Contains(profile))
            throw new FormatException($"\"{text}\" does not begin with a colour and a profile.");
        return new ShapePiece(
            (PieceColour)ColourLetters.IndexOf(colour),
            (PieceProfile)ProfileLetters.IndexOf(profile),
            bevel.Length > 0 ? float.Parse(bevel) : DefaultBevel,
            ShapePath.Parse(path));
    }
}
