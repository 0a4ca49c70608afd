namespace Kelvo.Content;

/// <summary>The paint of a piece: it runs from a dark tone at its foot to a light one at its top.</summary>
public readonly record struct Tone(Color Low, Color High, float Emission = 0)
{
    public Tone(uint low, uint high, float emission = 0)
        : this(Color.Hex(low).Linear, Color.Hex(high).Linear, emission)
    {
    }

    public static Tone operator *(Tone tone, float brightness) => tone with { Low = tone.Low * brightness, High = tone.High * brightness };

    /// <summary>The stretch of this paint between two heights, 0 at the foot and 1 at the top.</summary>
    public Tone Between(float from, float to) => this with { Low = Color.Lerp(Low, High, from), High = Color.Lerp(Low, High, to) };
}

/// <summary>The materials of the world. Gold, crystal and ember are kept for things that matter; violet belongs to the neutrals.</summary>
public static class Tones
{
    public static readonly Tone Sandstone = new(0x8F7A60, 0xDCC79C);
    public static readonly Tone DarkSandstone = new(0x6F6050, 0xA8926E);
    public static readonly Tone LightSandstone = new(0xC2AC84, 0xEBD9B0);
    public static readonly Tone Timber = new(0x54361F, 0x8F6238);
    public static readonly Tone Gold = new(0xB5781E, 0xFFCB52);
    public static readonly Tone Teal = new(0x1D5F6B, 0x3FA3A0);
    public static readonly Tone Crystal = new(0x0A6F8E, 0x8CF6E2, 0.82f);
    public static readonly Tone DeadCrystal = new(0x27414E, 0x6C929A);
    public static readonly Tone Moss = new(0x3F5E34, 0x7C9848);

    public static readonly Tone Basalt = new(0x29242F, 0x5E5563);
    public static readonly Tone DarkBasalt = new(0x1F1B24, 0x3C3542);
    public static readonly Tone LightBasalt = new(0x4A424F, 0x7E7380);
    public static readonly Tone Rust = new(0x3C221C, 0x74402C);
    public static readonly Tone Iron = new(0x3A3338, 0x7D706C);
    public static readonly Tone Claw = new(0x241F26, 0x5A4A4C);
    public static readonly Tone Ember = new(0xE0340A, 0xFF8428, 0.95f);
    public static readonly Tone Coal = new(0x8E1808, 0xFF9A34, 0.95f);

    public static readonly Tone Rock = new(0x6C675F, 0xB5AD9A);
    public static readonly Tone Menhir = new(0x56545C, 0x9C9A9C);
    public static readonly Tone Violet = new(0x7A3CD8, 0xC89CFF, 0.85f);
    public static readonly Tone Bone = new(0xB5A98E, 0xEFE6CE);

    /// <summary>Glows in whatever colour the game gives the object.</summary>
    public static readonly Tone Pearl = new(0x9A96A8, 0xFFFFFF, 0.8f);

    public static readonly Vector3 CrystalLight = new(0.04f, 0.62f, 0.85f);
    public static readonly Vector3 EmberLight = new(1, 0.38f, 0.07f);
    public static readonly Vector3 FireLight = new(1, 0.55f, 0.2f);
    public static readonly Vector3 VioletLight = new(0.5f, 0.22f, 0.95f);
}
