using System.Collections.Frozen;

namespace Kelvo.Engine;

/// <summary>A typeface that labels measure and draw with. Lengths are fractions of the font size.</summary>
public sealed class Font : IResource<Font>
{
    private const string DefaultPath = "Fonts/Regular";

    private readonly FrozenDictionary<char, int> numbers;
    private readonly int replacement;
    private readonly Glyph[] glyphs;
    private readonly short[] kerning;
    private readonly Lazy<Font> bold;
    private readonly Lazy<Font> small;
    private readonly float smallBelow;

    private Font(string name, FontFile file)
    {
        Ascent = file.Ascent;
        Descent = file.Descent;
        DistanceRange = file.DistanceRange;
        numbers = file.Characters.Index().ToFrozenDictionary(entry => entry.Item, entry => entry.Index);
        replacement = numbers[FontFile.Replacement];
        glyphs = file.Glyphs;
        kerning = file.Kerning;
        bold = Relative(file.Bold);
        small = Relative(file.Small);
        smallBelow = file.SmallBelow;
        Atlas = new Texture(file.AtlasWidth, file.Atlas.Length / file.AtlasWidth, TextureFormat.R8, mipmaps: false) { Name = name };
        Atlas.SetFinalPixels<byte>(file.Atlas);
    }

    public static string[] Extensions { get; } = [".font"];

    /// <summary>The regular text face; without it, a font that draws a bar for every character.</summary>
    public static Font Default => field ??= Resources.Load<Font>(DefaultPath) ?? Bars();

    public float Ascent { get; }

    public float Descent { get; }

    internal float DistanceRange { get; }

    internal Texture Atlas { get; }

    public Glyph this[char character] => glyphs[NumberOf(character)];

    public static Font Read(string path, byte[] bytes) => new(path, FontFile.FromBytes(bytes));

    public bool Has(char character) => numbers.ContainsKey(character);

    /// <summary>What is added to the advance of one character when the other follows it.</summary>
    public float Kerning(char left, char right) => kerning[NumberOf(left) * glyphs.Length + NumberOf(right)] / (float)FontFile.KerningUnits;

    /// <summary>The member of this font's family that draws such text.</summary>
    internal Font FaceFor(float size, bool bold)
    {
        var face = bold ? this.bold.Value : this;
        return size < face.smallBelow ? face.small.Value : face;
    }

    private static Font Bars() => new("Bars", new FontFile
    {
        Ascent = 1,
        Descent = 0.2f,
        DistanceRange = 1,
        Characters = [FontFile.Replacement],
        Glyphs = [new Glyph(0.6f, new Vector2(0.1f, 0), new Vector2(0.5f, 0.7f), Vector2.Zero, Vector2.One)],
        Kerning = [0],
        AtlasWidth = 1,
        Atlas = [byte.MaxValue],
    });

    private int NumberOf(char character) => numbers.TryGetValue(character, out int number) ? number : replacement;

    private Lazy<Font> Relative(string path) => new(() => path.Length == 0 ? this : Resources.Load<Font>(path) ?? this);
}
