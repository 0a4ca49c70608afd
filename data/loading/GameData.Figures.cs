namespace Kelvo.Data;

public static partial class GameData
{
    private const int DefaultActivityWeight = 10;

    private static Json? loadoutPortraits;
    private static Json? modelSequences;
    private static Dictionary<string, int>? activityWeights;

    public static Json? LoadoutPortrait(string? unit) =>
        unit is null ? null : (loadoutPortraits ??= Resources.Json(Folder + "loadout_portraits") ?? Json.NewObject()).Block(unit);

    public static int ActivityModifierWeight(string modifier) =>
        (activityWeights ??= ReadActivityWeights()).GetValueOrDefault(modifier, DefaultActivityWeight);

    /// <summary>The seed of one animation start, the same on the server and on every client.</summary>
    public static int ClipSeed(int entityId, int activitySequence) =>
        unchecked((entityId * 73856093) ^ (activitySequence * 19349663)) & 0x7FFFFFFF;

    public static int PickWeighted(int totalWeight, int seed) => totalWeight < 1 ? 0 : seed % totalWeight;

    /// <summary>Seconds of the clip that plays for an activity: a seeded pick among the variants that fit the modifiers best.</summary>
    public static float SequenceDuration(string? model, string activity, IReadOnlyList<string>? modifiers, int seed)
    {
        if (model is null)
            return 0;

        modelSequences ??= ReadOrEmpty("model_sequences");
        var variants = modelSequences.Block(model).ArrayOrEmpty(activity);
        int best = 0;
        int total = 0;
        for (int i = 0; i < variants.Count; i++)
        {
            int score = VariantScore(variants[i]!, modifiers);
            if (score > best)
            {
                best = score;
                total = 0;
            }

            total += score == best ? variants[i]!.Int("weight", 1) : 0;
        }

        int pick = PickWeighted(total, seed);
        for (int i = 0; best > 0 && i < variants.Count; i++)
        {
            var variant = variants[i]!;
            pick -= VariantScore(variant, modifiers) == best ? variant.Int("weight", 1) : 0;
            if (pick < 0)
                return variant["duration"].NeedFloat("model_sequences: duration");
        }

        return 0;
    }

    private static void UnloadFigures()
    {
        loadoutPortraits = null;
        modelSequences = null;
        activityWeights = null;
    }

    /// <summary>0 when the variant needs a modifier that is not active.</summary>
    private static int VariantScore(Json variant, IReadOnlyList<string>? active)
    {
        var needed = variant["mods"].NeedArray("model_sequences: mods");
        int score = 1;
        for (int i = 0; i < needed.Count; i++)
        {
            if (needed[i]?.Text is not { } modifier || active is null || !active.Contains(modifier))
                return 0;

            score += ActivityModifierWeight(modifier);
        }

        return score;
    }

    private static Dictionary<string, int> ReadActivityWeights()
    {
        var weights = new Dictionary<string, int>(StringComparer.OrdinalIgnoreCase);
        foreach (var (modifier, weight) in ReadOrEmpty("activity_modifier_weights").Members)
            weights[modifier] = weight.AsInt(DefaultActivityWeight);

        return weights;
    }
}
