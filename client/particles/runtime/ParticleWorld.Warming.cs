using System.Collections;
using Kelvo.Client.Particles;

namespace Kelvo.Client;

public static partial class ParticleWorld
{
    private const float FastForwardBudgetMs = 30;

    private static readonly string[] WarmCommon =
    [
        "particles/generic_gameplay/", "particles/base_attacks/", "particles/status_fx/", "particles/generic_hero_status/",
        "particles/msg_fx/", "particles/items", "particles/neutral_fx/", "particles/world_destruction_fx/",
        "particles/radiant_fx", "particles/dire_fx",
    ];

    /// <summary>A routine that loads the effects of these heroes and the common ones, for about the budget in each frame.</summary>
    /// <param name="done">Gets the number of definitions and the seconds taken.</param>
    /// <param name="progress">Gets how many are loaded, of how many, and the last one's path.</param>
    public static IEnumerator WarmMatch(
        IEnumerable<string> heroNpcs, Action<int, float>? done = null, float budgetMs = 4, Action<int, int, string>? progress = null)
    {
        var roots = PTextures.Manifest["roots"];
        if (!roots.IsArray)
            yield break;

        double started = Clock.Milliseconds;
        double frameStarted = started;
        string[] known = [.. roots.Elements().Select(root => root.Str).OfType<string>()];
        var prefixes = heroNpcs.Select(FolderOf).OfType<string>().Concat(WarmCommon);
        string[] paths = [.. prefixes.SelectMany(prefix => known.Where(path => path.StartsWith(prefix)))];
        foreach (var (index, path) in paths.Index())
        {
            Guard.Run(() => PDef.Warm(path), $"[частицы] {path}");
            progress?.Invoke(index + 1, paths.Length, path);
            if (Clock.Milliseconds - frameStarted >= MathF.Max(budgetMs, Platform.Time.Scale > 1 ? FastForwardBudgetMs : 0))
            {
                yield return null;
                frameStarted = Clock.Milliseconds;
            }
        }
        done?.Invoke(paths.Length, (float)(Clock.Milliseconds - started) / 1000);
    }

    public static void PrefetchTextures()
    {
        foreach (string path in Resources.List(PTextures.Folder))
            Resources.Prefetch<Texture>(path);
    }

    /// <summary>The path prefix of a hero's own effects, or null.</summary>
    public static string? FolderOf(string heroNpc) =>
        GameData.Heroes?[heroNpc]?.Str("particle_folder") is { Length: > 0 } folder
            ? folder.TrimEnd('/') + "/"
            : null;
}
