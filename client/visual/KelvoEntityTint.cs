namespace Kelvo.Client;

/// <summary>Gives all renderers of a view one tint. Views with the same material and tint share the tinted copy.</summary>
public sealed class KelvoEntityTint : Component
{
    private static readonly PropertyId TintId = "_ObjectTint";
    private static readonly Dictionary<(Material Source, Color Tint), Material> variants = [];
    private static readonly Dictionary<Material, Material> sources = [];

    public Color Tint = Color.White;

    public void Apply()
    {
        using var renderers = RentedList<Renderer>.Rent();
        Object.GetAllInChildren(renderers, includeInactive: true);
        foreach (var renderer in renderers)
            renderer.Materials = Array.ConvertAll(renderer.Materials, Tinted);
    }

    protected override void OnEnable() => Apply();

    private Material Tinted(Material shown)
    {
        var source = sources.GetValueOrDefault(shown, shown);
        if (!source.HasProperty(TintId))
            return source;
        if (variants.TryGetValue((source, Tint), out var known))
            return known;

        var variant = source.Clone();
        variant.Name = source.Name + " (rendercolor)";
        variant.SetColor(TintId, Tint);
        sources[variant] = source;
        return variants[(source, Tint)] = variant;
    }
}
