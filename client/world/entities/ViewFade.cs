using System.Runtime.CompilerServices;

namespace Kelvo.Client;

/// <summary>Makes a view translucent. Its renderers use fading copies of their materials only while they have to.</summary>
internal sealed class ViewFade
{
    public const string Keyword = "_KELVO_FADE";

    private static readonly PropertyId FadeId = "_Fade";
    private static readonly ConditionalWeakTable<Material, Material> variants = [];
    private static readonly MaterialBlock block = new();

    private readonly List<(Renderer Renderer, Material[] Solid, Material[] Fading)> parts = [];
    private float shown = 1;

    public ViewFade(SceneObject view)
    {
        using var renderers = RentedList<Renderer>.Rent();
        view.GetAllInChildren(renderers, includeInactive: true);
        foreach (var renderer in renderers)
        {
            if (renderer.Material?.HasProperty(FadeId) == true)
                parts.Add((renderer, renderer.Materials, Array.ConvertAll(renderer.Materials, VariantOf)));
        }
    }

    public void Set(float opacity)
    {
        if (opacity == shown)
            return;

        shown = opacity;
        foreach (var (renderer, solid, fading) in parts)
        {
            renderer.Materials = opacity < 1 ? fading : solid;
            renderer.GetBlock(block);
            block.SetFloat(FadeId, opacity);
            renderer.SetBlock(block);
        }
    }

    private static Material VariantOf(Material solid) => !solid.HasProperty(FadeId) ? solid : variants.GetValue(solid, static source =>
    {
        var variant = source.Clone();
        variant.Name = source.Name + " (исчезает)";
        variant.EnableKeyword(Keyword);
        return variant;
    });
}
