namespace Kelvo.Client;

/// <summary>Dresses a hero's view in a cosmetic set and starts the effects of what it wears.</summary>
public static class HeroAppearance
{
    /// <summary>False when nothing that the hero wears has an effect, so that it keeps its own.</summary>
    public static bool Apply(SceneObject view, string? npc, int appearance, KelvoAnimator? anim = null, List<FxHandle>? effects = null)
    {
        if (CosmeticsDef.For(npc) is { } cosmetics && WornItems(cosmetics, appearance) is { Count: > 0 } items)
        {
            HideReplacedParts(view, cosmetics, items);
            var wearer = new CosmeticWearer(anim?.Object ?? view, anim);
            foreach (var item in items)
                wearer.Wear(item.Model);
        }

        return Particles(view, npc, appearance, anim, effects);
    }

    /// <summary>Starts only the effects; false when there are none.</summary>
    public static bool Particles(SceneObject view, string? npc, int appearance, KelvoAnimator? anim = null, List<FxHandle>? effects = null)
    {
        if (CosmeticsDef.For(npc) is not { } cosmetics)
            return false;

        var items = WornItems(cosmetics, appearance);
        var ownParts = (cosmetics.PersonaOf(appearance)?.Defaults ?? cosmetics.Defaults)
            .Where(part => items.All(item => item.Slot != part.Key));
        string[] worn = [.. ownParts.SelectMany(part => part.Value.Particles), .. items.SelectMany(item => item.Particles)];
        foreach (string path in worn)
            Fx(path, view, anim, effects);
        return worn.Length > 0;
    }

    internal static void Fx(string? path, SceneObject view, KelvoAnimator? anim, List<FxHandle>? effects)
    {
        if (KelvoFx.CreateOnUnit(path, view, anim) is { Live: true } effect)
            effects?.Add(effect);
    }

    private static List<CosmeticItem> WornItems(HeroCosmetics cosmetics, int appearance) =>
        appearance >= 1 && cosmetics.PersonaOf(appearance) is null ? cosmetics.Set(appearance)?.Items ?? [] : [];

    private static void HideReplacedParts(SceneObject view, HeroCosmetics cosmetics, List<CosmeticItem> items)
    {
        var replaced = cosmetics.Defaults.Where(part => items.Any(item => item.Slot == part.Key)).Select(part => part.Value.Part).ToList();
        using var parts = RentedList<SkinnedMeshRenderer>.Rent();
        view.GetAllInChildren(parts, includeInactive: true);
        foreach (var part in parts.Where(part => replaced.Contains(part.Object.Name, StringComparer.OrdinalIgnoreCase)))
            part.Object.SetActive(false);
    }
}
