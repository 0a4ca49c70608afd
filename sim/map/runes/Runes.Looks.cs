namespace Kelvo.Sim;

// The names, colours and durations of the kinds of runes.
public static partial class Runes
{
    private const string FxFolder = "particles/generic_gameplay/";

    /// <summary>By <see cref="RuneType"/>.</summary>
    private static readonly Look[] Looks =
    [
        new("doubledamage", FxFolder + "rune_doubledamage.qpcf", "rune_doubledamage01", "minimap_rune_dd",
            new(0.35f, 0.6f, 1), 45, "Rune.DD"),
        new("haste", FxFolder + "rune_haste.qpcf", "rune_haste01", "minimap_rune_haste",
            new(1, 0.3f, 0.2f), 22, "Rune.Haste"),
        new("illusion", FxFolder + "rune_illusion.qpcf", "rune_illusion01", "minimap_rune_illusion",
            new(1, 0.85f, 0.3f), 75, "Rune.Illusion"),
        new("invisibility", FxFolder + "rune_invisibility.qpcf", "rune_invisibility01", "minimap_rune_invis",
            new(0.75f, 0.55f, 1), 45, "Rune.Invis"),
        new("regeneration", FxFolder + "rune_regeneration.qpcf", "rune_regeneration01", "minimap_rune_regen",
            new(0.4f, 1, 0.4f), 30, "Rune.Regen"),
        new("arcane", FxFolder + "rune_arcane.qpcf", "rune_arcane", "minimap_rune_arcane",
            new(1, 0.45f, 0.9f), 50, "Rune.Arcane"),
        new("shield", FxFolder + "rune_shield.qpcf", "rune_shield01", "minimap_rune_shield",
            new(0.6f, 0.9f, 1), 75, "Rune.Shield"),
        new("bounty", FxFolder + "rune_bounty_first.qpcf", "rune_goldxp", "minimap_rune_bounty",
            new(1, 0.8f, 0.2f), 0, "Rune.Bounty"),
        new("water", FxFolder + "rune_water.qpcf", "rune_water", "minimap_rune_water",
            new(0.3f, 0.7f, 1), 0, "Rune.Water"),
        new("xp", FxFolder + "rune_wisdom.qpcf", "rune_goldxp", "minimap_rune_xp",
            new(0.6f, 0.5f, 1), 0, "Rune.XP"),
    ];

    public static string Key(RuneType type) => LookOf(type).Key;

    public static string Particle(RuneType type) => LookOf(type).Particle;

    public static string Model(RuneType type) => LookOf(type).Model;

    public static string MinimapIcon(RuneType type) => LookOf(type).MinimapIcon;

    public static Color Tint(RuneType type) => LookOf(IsKnown(type) ? type : RuneType.Bounty).Tint;

    public static float Duration(RuneType type) => LookOf(type).Duration;

    public static string Name(RuneType type) => GameData.Localize("KELVO_Tooltip_rune_" + Key(type), type.ToString());

    private static bool IsKnown(RuneType type) => (uint)type < Looks.Length;

    private static Look LookOf(RuneType type) => Looks[(int)(IsKnown(type) ? type : RuneType.Wisdom)];

    private sealed record Look(string Key, string Particle, string Model, string MinimapIcon, Color Tint, float Duration, string Sound);
}
