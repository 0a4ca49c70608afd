/*
 * Rates each clip of a list against the wanted modifiers, keeps the clips that share the highest
 * score, and returns one of them. Pick tries the exact rating first when asked to, and falls back
 * to the loose one if no clip passes. CollectBest leaves its result in the static candidates list,
 * which Draw then reads, so calls must not overlap. The clip list must not be empty, since the
 * result falls back on the first candidate.
 */
namespace Kelvo.Client;

/// <summary>Chooses among the clips of one activity by the modifiers that are asked for.</summary>
internal static class ClipPicker
{
    public const int NoSeed = -1;

    private const int WantedScore = 10;
    private const int UnwantedScore = -5;

    /// <summary>A variant with one of these is only for those who ask for it.</summary>
    private static readonly HashSet<string> Optional =
    [
        "desolation", "alt", "rare", "injured", "haste", "fast", "faster", "fastest", "slasher", "basher", "manta", "divine_sorrow",
        "ultimate_scepter",
    ];

    private static readonly List<ManifestClip> candidates = [];

    /// <summary>Only an exact pick follows the seed, which is how the server knows the length of what the clients show.</summary>
    public static ManifestClip Pick(List<ManifestClip> clips, ReadOnlySpan<string> wanted, bool exact, bool random, int seed)
    {
        bool foundExact = exact && CollectBest(clips, wanted, ExactScore);
        if (!foundExact)
            CollectBest(clips, wanted, LooseScore);

        return random && candidates.Count > 1 ? Draw(foundExact ? seed : NoSeed) : candidates[0];
    }

    private static bool CollectBest(
        List<ManifestClip> clips, ReadOnlySpan<string> wanted, Func<ManifestClip, ReadOnlySpan<string>, int?> rate)
    {
        int best = int.MinValue;
        candidates.Clear();
        foreach (var clip in clips)
        {
            // A null score rules the clip out. Equal scores join the list and a higher one empties
            // it first: scores 0, 10, 10 leave the last two clips.
            if (rate(clip, wanted) is not { } score || score < best)
                continue;

            if (score > best)
                candidates.Clear();

            best = score;
            candidates.Add(clip);
        }

        return candidates.Count > 0;
    }

    /// <summary>
    /// One modifier that is not wanted rejects the clip, while a clip without modifiers scores 1.
    /// </summary>
    private static int? ExactScore(ManifestClip clip, ReadOnlySpan<string> wanted)
    {
        int score = 1;
        foreach (string modifier in clip.Modifiers)
        {
            if (!wanted.Contains(modifier))
                return null;

            score += GameData.ActivityModifierWeight(modifier);
        }

        return score >= 0 ? score : null;
    }

    /// <summary>
    /// Never null, so a list with clips yields a candidate. With only "haste" wanted, a clip with
    /// "haste" scores 10, a plain one 0, and one with "injured" -5.
    /// </summary>
    private static int? LooseScore(ManifestClip clip, ReadOnlySpan<string> wanted)
    {
        int score = 0;
        foreach (string modifier in clip.Modifiers)
        {
            if (wanted.Contains(modifier))
                score += WantedScore;
            else if (Optional.Contains(modifier))
                score += UnwantedScore;
        }

        return score;
    }

    private static ManifestClip Draw(int seed)
    {
        int total = 0;
        foreach (var clip in candidates)
            total += clip.Weight;

        int left = seed >= 0 ? GameData.PickWeighted(total, seed) : Dice.Range(0, total);
        foreach (var clip in candidates)
        {
            // With weights 1 and 3, a draw of 0 takes the first clip; a draw of 2 leaves 1, then
            // -2, and takes the second.
            if ((left -= clip.Weight) < 0)
                return clip;
        }

        return candidates[0];
    }
}
