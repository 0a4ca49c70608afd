using System.Collections;
using Kelvo.Client.Particles;

namespace Kelvo.Client;

public static partial class ParticleWorld
{
    private const float FastForwardBudgetMs = 30;

    private const int UsualCopies = 3;
    private const int QuadsOfLargeFight = 4096;

    /// <summary>Of the effects in these folders many play at once.</summary>
    private static readonly (string Prefix, int Copies)[] Crowds =
    [
        ("particles/generic_gameplay/", PoolPerEffect), ("particles/base_attacks/", PoolPerEffect), ("particles/msg_fx/", PoolPerEffect),
        ("particles/status_fx/", 16), ("particles/generic_hero_status/", 10), ("particles/units/", 8),
    ];

    /// <summary>A routine that pools all effects but those of other heroes than these, for about the budget in each frame.</summary>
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
        string[] absent = [.. (GameData.Heroes?.Members.Select(hero => hero.Key) ?? []).Select(FolderOf).OfType<string>()
            .Except(heroNpcs.Select(FolderOf).OfType<string>())];
        string[] paths = Array.FindAll(known, path => !absent.Any(path.StartsWith));
        PSystem.StockMemory();
        Context.Buffer.Reserve(QuadsOfLargeFight);
        foreach (var (index, path) in paths.Index())
        {
            Guard.Run(() => Stock(path), $"[частицы] {path}");
            progress?.Invoke(index + 1, paths.Length, path);
            if (Clock.Milliseconds - frameStarted >= MathF.Max(budgetMs, Platform.Time.Scale > 1 ? FastForwardBudgetMs : 0))
            {
                yield return null;
                frameStarted = Clock.Milliseconds;
            }
        }
        done?.Invoke(paths.Length, (float)(Clock.Milliseconds - started) / 1000);
    }

    /// <summary>The path prefix of a hero's own effects, or null.</summary>
    private static string? FolderOf(string heroNpc) =>
        GameData.Heroes?[heroNpc]?.Str("particle_folder") is { Length: > 0 } folder
            ? folder.TrimEnd('/') + "/"
            : null;

    private static void Stock(string path)
    {
        PDef.Warm(path);
        if (!Enabled || PDef.Load(path) is not { } def || CpuLevel < def.MinCpuLevel)
            return;

        int copies = Math.Max(UsualCopies, Array.Find(Crowds, crowd => path.StartsWith(crowd.Prefix)).Copies);

        // What an earlier match left went with its scene.
        var pool = PoolOf(def);
        while (pool.TryPeek(out var stale) && (!Exists(stale) || stale.BuiltDetail != DetailLevel))
            Destroy(pool.Pop());
        while (pool.Count < copies && Create(def) is { } effect)
            Retire(effect);
    }
}
