/*
 * Renders the static shadow casters once into a depth map seen from the sun, and turns off their
 * realtime shadows. BakeDepth restores the casters of the last bake, gathers renderers and
 * instanced batches, fits a projection round them, draws, and publishes the map with its matrix.
 * Without a box it measures everything anew; with one it redraws only that part and keeps the
 * extent in seen, so a full bake has to come first. It also sets groundTexel, from which the
 * ground picture takes its resolution.
 */
using static Kelvo.Client.KelvoInstancedRenderer;

namespace Kelvo.Client;

public sealed partial class KelvoMapShadows
{
    private const int SmallestDepthMap = 64;
    private const float DepthMargin = 1;
    private const float SlopeBias = 1;
    private const float ConstantBias = 2.5f;

    private static readonly PropertyId BakedMapId = "_KelvoBakedShadowMap";
    private static readonly PropertyId BakedMatrixId = "_KelvoBakedShadowMatrix";
    private static readonly PropertyId BakedParamsId = "_KelvoBakedShadowParams";
    private static readonly PropertyId DepthWriteId = "_ZWrite";
    /// <summary>
    /// Maps clip coordinates from -1..1 to 0..1, as 0.5 * x + 0.5. The scale comes first because
    /// these matrices apply from left to right.
    /// </summary>
    private static readonly Matrix4x4 ClipToTexture = Matrix4x4.CreateScale(0.5f) * Matrix4x4.CreateTranslation(new Vector3(0.5f));

    /// <summary>The renderers whose realtime shadows the bake has replaced.</summary>
    private readonly List<Renderer> bakedCasters = [];

    private RenderTarget? baked;

    /// <summary>What the depth map covers, as the sun sees it.</summary>
    private Bounds seen;

    private static int CasterPass(Material material) => material.FindPass(Shader.ShadowCasterPass);

    private static bool IsOpaqueCaster(Material? material) => material is { Queue: < RenderQueue.FirstSorted } && CasterPass(material) >= 0;

    /// <summary>
    /// Things under an AnimationPlayer are left out because they move and a baked shadow would stay
    /// behind. CastShadows is not tested here; BakeDepth looks at it when it decides whose shadows
    /// to switch off.
    /// </summary>
    private static bool IsStaticCaster(Renderer renderer) =>
        IsOpaqueCaster(renderer.Material)
        && (!renderer.Material!.HasProperty(DepthWriteId) || renderer.Material.GetFloat(DepthWriteId) >= 0.5f)
        && renderer.Object.Parent?.Name != GroundPainter.DecalHolder
        && renderer.Object.GetInParent<AnimationPlayer>() is null;

    private static bool IsStaticCaster(Batch batch) =>
        batch is { PerInstanceTint: false, Decor: false, CastShadows: true, Mesh: not null }
        && IsOpaqueCaster(batch.Material)
        && (DrawLowQuality || !batch.LowQuality);

    private string BakeDepth(Bounds? only)
    {
        if (!Exists(Sun) || !Exists(MapRoot))
            return "нет солнца/карты";
        // This must precede the listing of casters below: a renderer still switched off by the
        // last bake would not be listed again, and so would never get its shadow back.
        RestoreCasters();
        var casters = MapRenderers().FindAll(IsStaticCaster);
        var batches = Instanced?.Batches.FindAll(IsStaticCaster) ?? [];
        // The sun's position does not matter, only its rotation, so the view is placed at the
        // origin.
        var view = Projections.View(Vector3.Zero, Sun.Object.Rotation);
        var boxes = casters.Select(caster => caster.Bounds)
            .Concat(batches.SelectMany(batch => batch.Cells).Where(cell => cell.Matrices.Count > 0).Select(cell => cell.Bounds))
            .Select(box => box.Transformed(view))
            .ToList();
        if (boxes.Count == 0)
            return "нет кастеров";

        if (only is null)
            seen = boxes.Aggregate(Union);
        // Metres per texel along the longer side: 200 m at a resolution of 2000 gives 0.1. The
        // shorter side gets fewer texels of the same size.
        groundTexel = Math.Max(seen.Size.X, seen.Size.Y) / BakedResolution;
        var target = DepthTarget(Texels(seen.Size.X, groundTexel, SmallestDepthMap), Texels(seen.Size.Y, groundTexel, SmallestDepthMap));
        // The view looks along negative z, so near and far are the negated bounds. Depths from -50
        // to -10 give a near plane of 9 and a far plane of 51 with the margin.
        var projection = Projections.Orthographic(
            seen.Min.X, seen.Max.X, seen.Min.Y, seen.Max.Y, -seen.Max.Z - DepthMargin, -seen.Min.Z + DepthMargin);
        Rect? area = only is { } box ? Across(box.Transformed(view), DepthMargin) : null;
        int draws = DrawCasters(target, view, projection, casters, batches, area);

        Shader.Globals.SetTexture(BakedMapId, target);
        Shader.Globals.SetMatrix(BakedMatrixId, view * projection * ClipToTexture);
        // x switches the map on; z and w are half a texel in texture coordinates.
        Shader.Globals.SetVector(BakedParamsId, new Vector4(1, Sun.ShadowStrength, 0.5f / target.Width, 0.5f / target.Height));
        // Only renderers that were casting are remembered, so RestoreCasters can set true without
        // reviving shadows that were off before.
        bakedCasters.AddRange(casters.Where(caster => caster.CastShadows));
        bakedCasters.ForEach(caster => caster.CastShadows = false);
        return $"запечено {target.Width}x{target.Height} ({groundTexel * 100:0.#} см), "
            + $"{casters.Count} мешей + {batches.Count} инст., {draws} вызовов";
    }

    private static Rect Across(Bounds box, float margin = 0) =>
        Rect.FromMinMax(box.Min.AsVector2() - new Vector2(margin), box.Max.AsVector2() + new Vector2(margin));

    /// <summary>
    /// Rounds up so that the whole length is covered: 10.1 m at 0.25 gives 41. A texel size of 0
    /// gives the least size instead of a division by zero.
    /// </summary>
    private static int Texels(float length, float texel, int least) => texel > 0 ? Math.Max(least, Maths.Ceil(length / texel)) : least;

    private RenderTarget DepthTarget(int width, int height)
    {
        // A target of the same size is reused with its content, which a partial bake relies on
        // outside its area.
        if (baked?.Width == width && baked.Height == height)
            return baked;
        baked?.Dispose();
        return baked = new RenderTarget(width, height, TextureFormat.Depth16) { Name = "KelvoBakedShadows" };
    }

    private int DrawCasters(
        RenderTarget target, Matrix4x4 view, Matrix4x4 projection, List<MeshRenderer> casters, List<Batch> batches, Rect? area)
    {
        bool Touches(Bounds box) => area?.Overlaps(Across(box.Transformed(view))) ?? true;

        var commands = new CommandList();
        commands.SetTarget(target);
        // The scissor has to be in place before the clear: casters outside the area are not
        // redrawn, so their depth must survive.
        commands.SetScissor(TexelsOf(area, Across(seen), target));
        commands.Clear(null);
        commands.SetViewProjection(view, projection);
        commands.SetDepthBias(SlopeBias, ConstantBias);
        int draws = 0;
        foreach (var caster in casters.Where(caster => Touches(caster.Bounds)))
        {
            foreach (var (slot, material) in caster.Materials.Index().Where(entry => CasterPass(entry.Item) >= 0))
            {
                commands.Draw(caster, material, slot, CasterPass(material));
                draws++;
            }
        }

        foreach (var batch in batches)
        {
            var cells = batch.Cells.Where(cell => Touches(cell.Bounds));
            // Instances of different cells are merged before they are split, which saves draws:
            // 2500 with a limit of 1000 take three.
            foreach (var matrices in cells.SelectMany(cell => cell.Matrices).Chunk(MaxInstancesPerDraw))
            {
                commands.DrawInstanced(batch.Mesh!, matrices, batch.Material!, batch.SubMesh, CasterPass(batch.Material!));
                draws++;
            }
        }

        commands.SetScissor(null);
        commands.Execute();
        return draws;
    }

    private void RestoreCasters()
    {
        bakedCasters.ForEach(caster => caster.CastShadows = true);
        bakedCasters.Clear();
    }
}
