using System.Globalization;

namespace Kelvo.Ui;

/// <summary>What the player changed about one element of the HUD.</summary>
public readonly record struct HudPlacement(Vector2 Offset, float Scale, float Alpha)
{
    public const float MinScale = 0.5f;
    public const float MaxScale = 2f;
    public const float MinAlpha = 0.2f;

    public static HudPlacement Default => new(Vector2.Zero, 1f, 1f);
}

/// <summary>Keeps the placements in the settings as "key=x,y,scale,alpha;…", and brings those of older revisions up to date.</summary>
public static class HudLayoutStore
{
    public const string PrefsKey = "kelvo.hud.layout.v2";
    public const string RevKey = PrefsKey + ".rev";

    private const int Rev = 2;

    /// <summary>How far an element's own place moved in a revision; the player's offset makes up for it.</summary>
    private static readonly (int Rev, string Key, Vector2 Shift)[] Moved =
    [
        (1, "items", new(2, 0)),
        (1, "items.enchant", new(-4, 0)),
        (1, "madstone", new(-88, 21)),
        (1, "lasthit", new(36, 0)),
        (1, "deny", new(36, 0)),
        (1, "glyph", new(14, -86)),
        (1, "camphints", new(-118, 0)),
        (1, "taunt", new(264, 0)),
        (2, "items", new(-42, 0)),
        (2, "items.enchant", new(-84, 0)),
        (2, "madstone", new(-84, 0)),
    ];

    /// <summary>Elements whose older placements mean nothing any more; a trailing dot makes the key a prefix.</summary>
    private static readonly (int Rev, string Key)[] Forget =
        [(2, "attack"), (2, "lasthit"), (2, "deny"), (2, "ability."), (2, "items.quick.")];

    public static Dictionary<string, HudPlacement> Load()
    {
        Dictionary<string, HudPlacement> placements = [];
        foreach (string piece in Settings.GetString(PrefsKey).Split(';'))
        {
            if (piece.Split('=', 2) is [{ Length: > 0 } key, string numbers] && Parse(numbers) is { } placement)
                placements[key] = placement;
        }

        int stored = Settings.GetInt(RevKey);
        if (stored < Rev)
        {
            Migrate(placements, stored);
            Settings.SetInt(RevKey, Rev);
            Save(placements);
        }
        return placements;
    }

    public static void Save(Dictionary<string, HudPlacement> placements)
    {
        static string Entry(string key, HudPlacement at) => $"{key}={at.Offset.X:0.#},{at.Offset.Y:0.#},{at.Scale:0.###},{at.Alpha:0.###}";
        Settings.SetString(PrefsKey, string.Join(';', placements.Select(entry => Entry(entry.Key, entry.Value))));
        Settings.Save();
    }

    private static HudPlacement? Parse(string numbers)
    {
        static float Number(string text) => float.TryParse(text, NumberStyles.Float, null, out float value) ? value : float.NaN;
        float[] values = [.. numbers.Split(',').Take(4).Select(Number)];
        if (values is not [float x, float y, float scale, float alpha] || !values.All(float.IsFinite))
            return null;
        return new HudPlacement(
            new Vector2(x, y),
            Maths.Clamp(scale, HudPlacement.MinScale, HudPlacement.MaxScale),
            Maths.Clamp(alpha, HudPlacement.MinAlpha, 1f));
    }

    private static void Migrate(Dictionary<string, HudPlacement> placements, int stored)
    {
        foreach (var (rev, key, shift) in Moved)
        {
            if (rev > stored && placements.TryGetValue(key, out var old))
                placements[key] = old with { Offset = old.Offset - shift };
        }

        foreach (string key in placements.Keys)
        {
            if (Forget.Any(row => row.Rev > stored && (row.Key.EndsWith('.') ? key.StartsWith(row.Key) : key == row.Key)))
                placements.Remove(key);
        }
    }
}
