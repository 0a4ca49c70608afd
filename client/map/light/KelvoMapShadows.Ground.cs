/*
 * Paints shadows on the ground into one two-channel picture seen from above: those of the baked
 * casters on the terrain, and a soft blob for each living tree. BakeGround needs the depth map, so
 * BakeDepth runs before it, and DrawTreeMask has to follow because BakeGround clears both
 * channels. Whichever is first creates the picture through EnsureGround, which also fixes
 * groundRect, the area that both use to place their drawing. The first component of each parameter
 * vector tells the shaders whether that part is on.
 */
using System.Runtime.InteropServices;

namespace Kelvo.Client;

public sealed partial class KelvoMapShadows
{
    public const int MaxGroundSize = 4096;
    public const string TerrainShader = "Kelvo/Multiblend";

    private const string GroundBakeShader = "Hidden/Kelvo/GroundShadowBake";
    private const int SmallestGroundMap = 16;
    private const float GroundMargin = 30;

    // Metres: how far below a caster its shadow may land, and how far a shadow is blurred.
    private const float DeepestDrop = 12;
    private const float SoftEdge = 2;

    private const int BlobPass = 0;
    private const int WipePass = 1;

    private static readonly PropertyId GroundMapId = "_KelvoGroundShadowMap";
    private static readonly PropertyId GroundParamsId = "_KelvoGroundShadowParams";
    private static readonly PropertyId TreeRectId = "_KelvoTreeShadowRect";
    private static readonly PropertyId TreeParamsId = "_KelvoTreeShadowParams";
    private static readonly PropertyId DensityId = "_Density";

    private readonly CommandList treeCommands = new();
    private readonly List<Matrix4x4> blobs = [];
    private List<(MeshRenderer Renderer, int SubMesh)> groundParts = [];
    private RenderTarget? ground;
    private Material? blobMaterial;

    /// <summary>The ground that the picture covers: x and z in metres.</summary>
    private Rect groundRect;

    /// <summary>
    /// Metres per texel. This value counts only until BakeDepth replaces it with the texel size of
    /// the depth map.
    /// </summary>
    private float groundTexel = 0.25f;

    /// <summary>Draws the shadows of the living trees again, and returns a report for the log.</summary>
    public string RebuildTreeMask() => DrawTreeMask(null);

    private static Rect GroundShadedBy(Bounds box, Vector3 light)
    {
        // Follows the light until it has dropped by the box's height plus 12 m. For light (0.6,
        // -0.8, 0) and a box 4 m high that is 16 / 0.8 = 20 lengths, or (12, -16, 0). The floor
        // keeps the reach finite when the light is almost level. It is taken before the box grows
        // by the blur, which would lengthen it.
        var reach = light * ((box.Size.Y + DeepestDrop) / Math.Max(-light.Y, 0.01f));
        box.Size += new Vector3(2 * SoftEdge);
        return Footprint(Union(box, new Bounds(box.Center + reach, box.Size)));
    }

    private string DrawTreeMask(Rect? area)
    {
        // Cleared before the early exits, so a failed attempt also counts as done until something
        // marks the trees dirty again.
        treesDirty = false;
        KelvoInstancedRenderer.RealtimeShadows = false;
        if (!Exists(Sun) || KelvoTrees.All.Count == 0)
            return WithoutTreeMask("нет деревьев");
        if (KelvoInstancedRenderer.RealtimeTreeShadows)
            return WithoutTreeMask("деревья — реалтайм-тени");
        if (EnsureGround() is not { } target)
            return WithoutTreeMask("нет текстуры земли");
        blobMaterial ??= Resources.Load<Material>("TreeShadowBlob")?.Clone();
        if (blobMaterial is null)
            return "нет материала Resources/TreeShadowBlob";

        blobMaterial.SetFloat(DensityId, TreeShadowDensity);
        PlaceBlobs(Sun.Object.Forward);
        treeCommands.Reset();
        treeCommands.SetTarget(target);
        treeCommands.SetScissor(TexelsOf(area, groundRect, target));
        // The blob matrices already end in the target's clip space, so nothing is left for the
        // view and projection to do.
        treeCommands.SetViewProjection(Matrix4x4.Identity, Matrix4x4.Identity);
        // The wipe comes before the blobs, or trees that have fallen since the last drawing would
        // keep their shadows.
        treeCommands.Draw(Primitives.FullScreen, Matrix4x4.Identity, blobMaterial, pass: WipePass);
        treeCommands.DrawInstanced(Primitives.FullScreen, CollectionsMarshal.AsSpan(blobs), blobMaterial, pass: BlobPass);
        treeCommands.SetScissor(null);
        treeCommands.Execute();
        Shader.Globals.SetVector(TreeParamsId, new Vector4(1, Sun.ShadowStrength, 0, 0));
        return $"тени деревьев: {blobs.Count} из {KelvoTrees.All.Count} (G текстуры земли {target.Width}x{target.Height})";
    }

    private static string WithoutTreeMask(string report)
    {
        Shader.Globals.SetVector(TreeParamsId, Vector4.Zero);
        return report;
    }

    /// <summary>One quad for each living tree, from a little behind its trunk to where the shadow of its top falls.</summary>
    private void PlaceBlobs(Vector3 light)
    {
        float descent = -light.Y;
        float level = Math.Max(0.001f, light.Flat().Length());
        // The drop per metre of ground. The floor of 0.2 limits the part of the shadow that comes
        // from the height to three tree heights, 0.6 / 0.2.
        float slope = Math.Max(0.2f, descent / level);
        var along = light.Flat() / level;
        // Ground x and z are treated as the x and y of a flat picture, so turning about z lines
        // the quad's long axis up with the light.
        var turn = Matrix4x4.CreateRotationZ(MathF.Atan2(along.Z, along.X));
        var toTarget = Projections.Orthographic(groundRect.X, groundRect.XMax, groundRect.Y, groundRect.YMax, -1, 1);
        blobs.Clear();
        foreach (var tree in KelvoTrees.All)
        {
            // With descent 0.8 and slope 1.33, a tree of radius 1 and height 4 gives 1.25 + 1.8 =
            // 3.05 m.
            float length = tree.Radius / Math.Max(descent, 0.3f) + 0.6f * tree.Height / slope;
            // The quad starts half a radius behind the trunk. In that example it is 1.775 m to
            // each side of a centre 1.275 m along the light, and so runs from -0.5 to 3.05.
            float halfLength = (0.5f * tree.Radius + length) / 2;
            var centre = tree.Position + along * (length - halfLength);
            var place = turn * Matrix4x4.CreateTranslation(centre.X, centre.Z, 0);
            // Applied from left to right: size, turn, move to the tree, then into clip space. The
            // sizes are halves because the quad spans -1 to 1.
            if (tree.Alive)
                blobs.Add(Matrix4x4.CreateScale(halfLength, tree.Radius, 1) * place * toTarget);
        }
    }

    private string BakeGround(Rect? area)
    {
        CollectGroundParts();
        // Switched off before the checks, so each early return leaves the terrain part off; only a
        // finished drawing turns it on.
        Shader.Globals.SetVector(GroundParamsId, Vector4.Zero);
        if (EnsureGround() is not { } target)
            return "нет рельефа и деревьев";
        if (groundParts.Count == 0 || baked is null)
            return "рельеф — по глубине (нет рельефа или запечённой тени)";
        if (Shader.Find(GroundBakeShader) is not { } shader)
            return "нет шейдера " + GroundBakeShader;

        var material = new Material(shader);
        var terrain = groundParts.Select(part => part.Renderer.Bounds).Aggregate(Union);
        var commands = new CommandList();
        commands.SetTarget(target);
        commands.SetScissor(TexelsOf(area, groundRect, target));
        // White goes into both channels, so tree shadows in the cleared area are lost until the
        // mask is drawn again.
        commands.Clear(Color.White);
        // The height range comes from all terrain parts, even for a small area, with a metre to
        // spare so that the highest and lowest ground is not clipped.
        commands.SetViewProjection(Matrix4x4.Identity, Projections.TopDown(groundRect, terrain.Min.Y - 1, terrain.Max.Y + 1));
        foreach (var (renderer, subMesh) in groundParts.Where(part => area?.Overlaps(Footprint(part.Renderer.Bounds)) ?? true))
            commands.Draw(renderer, material, subMesh);
        commands.SetScissor(null);
        commands.Execute();
        Shader.Globals.SetVector(GroundParamsId, Vector4.UnitX);
        return $"тень рельефа {target.Width}x{target.Height} ({groundRect.Width / target.Width * 100:0.#} см), "
            + $"{groundParts.Count} частей рельефа";
    }

    /// <summary>
    /// Lists submeshes, not renderers: one with two terrain materials appears twice, and its other
    /// materials are left out.
    /// </summary>
    private void CollectGroundParts() => groundParts =
    [
        .. from renderer in MapRenderers()
           from slot in renderer.Materials.Index()
           where slot.Item.Shader.Name == TerrainShader
           select (renderer, slot.Index),
    ];

    /// <summary>
    /// The picture is kept once made, so its area and resolution stay as they were. A null result
    /// is not kept, and the next call tries again.
    /// </summary>
    private RenderTarget? EnsureGround() => ground ??= CreateGround();

    private RenderTarget? CreateGround()
    {
        if (groundParts.Count == 0)
            CollectGroundParts();
        // Trees join as boxes without size, so those standing beyond the terrain still fall within
        // the picture, and a map without terrain can have tree shadows.
        var boxes = groundParts.Select(part => part.Renderer.Bounds)
            .Concat(KelvoTrees.All.Select(tree => new Bounds(tree.Position, default)))
            .ToList();
        if (boxes.Count == 0)
            return null;

        var area = boxes.Aggregate(Union);
        area.Size += new Vector3(GroundMargin);
        groundRect = Footprint(area);
        // Coarsens the texel when the map is too large for the limit: 2048 m across needs at least
        // 0.5 m, which gives 4096 texels even if groundTexel is 0.1.
        float texel = Math.Max(groundTexel, Math.Max(groundRect.Width, groundRect.Height) / MaxGroundSize);
        int width = Texels(groundRect.Width, texel, SmallestGroundMap);
        int height = Texels(groundRect.Height, texel, SmallestGroundMap);

        // The ground is meshed from the lowest level up, so there is no depth buffer; it would be twice the size of the picture.
        var target = new RenderTarget(width, height, TextureFormat.Rg8) { Name = "KelvoGroundShadows" };

        var commands = new CommandList();
        commands.SetTarget(target);
        // New texels hold no defined content, and the tree mask may be drawn without a terrain
        // bake, so the picture starts with the same white that BakeGround clears to.
        commands.Clear(Color.White, depth: false);
        commands.Execute();
        Shader.Globals.SetTexture(GroundMapId, target);
        // Stores the corner and the reciprocal size, so (position - xy) * zw gives 0..1 without a
        // division; a width of 200 m is stored as 0.005.
        Shader.Globals.SetVector(TreeRectId, new Vector4(groundRect.X, groundRect.Y, 1 / groundRect.Width, 1 / groundRect.Height));
        return target;
    }
}
