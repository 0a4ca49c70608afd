namespace Kelvo.Content;

/// <summary>Colours at equal distances from 0 to 1.</summary>
internal sealed record ColourRamp(Color[] Colours, bool Glows = false)
{
    public Color Low => Colours[0];

    public Color Middle => this[0.5f];

    public Color High => Colours[^1];

    public Color this[float t]
    {
        get
        {
            float place = Maths.Clamp01(t) * (Colours.Length - 1);
            return Color.Lerp(Colours[(int)place], Colours[Math.Min((int)place + 1, Colours.Length - 1)], place % 1);
        }
    }

    /// <summary>Reads colours separated by spaces, and the word "glows" after them.</summary>
    public static ColourRamp Parse(string text)
    {
        string[] words = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        bool glows = words is [.., "glows"];
        return new ColourRamp([.. words.SkipLast(glows ? 1 : 0).Select(Color.Parse)], glows);
    }
}
