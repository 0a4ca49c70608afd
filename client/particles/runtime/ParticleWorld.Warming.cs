using System.Collections;
using Kelvo.Client.Particles;

namespace Kelvo.Client;

public static partial class ParticleWorld
{
    private const float FastForwardBudgetMs = 30;

    private const int HeroCopies = 8;
    private const int QuadsOfLargeFight = 4096;

    /// <summary>The effects that any match can bring, and how many of each may well play at once.</summary>
    private static readonly (string Prefix, int Copies)[] WarmCommon =
    [
        ("particles/generic_gameplay/", PoolPerEffect), ("particles/base_attacks/", PoolPerEffect), ("particles/status_fx/", 16),
        ("particles/generic_hero_status/", 10), ("particles/msg_fx/", PoolPerEffect), ("particles/items", 4), ("particles/neutral_fx/", 4),
        ("particles/world_destruction_fx/", 8), ("particles/radiant_fx", 4), ("particles/dire_fx", 4), ("particles/siege_fx/", 4),
    ];

    /// <summary>A routine that pools the effects of these heroes and the common ones, for about the budget in each frame.</summary>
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
        var groups = heroNpcs.Select(FolderOf).OfType<string>().Select(folder => (Prefix: folder, Copies: HeroCopies)).Concat(WarmCommon);
        var paths = groups.SelectMany(group => known.Where(path => path.StartsWith(group.Prefix)).Select(path => (path, group.Copies)))
            .ToArray();
        PSystem.StockMemory();
        Context.Buffer.Reserve(QuadsOfLargeFight);
        foreach (var (index, (path, copies)) in paths.Index())
        {
            Guard.Run(() => Stock(path, copies), $"[частицы] {path}");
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

    private static void Stock(string path, int copies)
    {
        PDef.Warm(path);
        if (!Enabled || PDef.Load(path) is not { } def || CpuLevel < def.MinCpuLevel)
            return;

        // What an earlier match left went with its scene.
        var pool = PoolOf(def);
        while (pool.TryPeek(out var stale) && (!Exists(stale) || stale.BuiltDetail != DetailLevel))
            Destroy(pool.Pop());
        while (pool.Count < copies && Create(def) is { } effect)
            Retire(effect);
    }
}
