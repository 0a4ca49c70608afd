namespace Kelvo.Engine;

/// <summary>
/// A run of triangles that one draw call can show: one material, one clip rectangle, one mask and a few textures. Or the place in the
/// order where a nested canvas is drawn.
/// </summary>
/// <remarks>
/// A software rasteriser samples every slot of the shader for every pixel, whichever the pixel needs. So the shader comes with 1, 2, 4
/// and 8 slots, and large graphics do not share a draw with many small ones.
/// </remarks>
internal sealed class CanvasDraw
{
    public const int MaxSlots = 8;

    /// <summary>What a shader has when no keyword says otherwise, and the least that can apply a mask.</summary>
    private const int DefaultSlots = 2;

    private static readonly PropertyId[] SlotIds = [.. Enumerable.Range(0, MaxSlots).Select(slot => Shader.Id($"_Picture{slot}"))];
    private static readonly PropertyId MaskId = "_MaskTex";

    private readonly List<Texture> textures = new(MaxSlots);
    private Texture? mask;
    private float covered;

    public Canvas? Nested { get; private set; }

    public Material? Material { get; private set; }

    public Rect? Clip { get; private set; }

    public int FirstIndex { get; private set; }

    /// <summary>The slots of the smallest shader that can show this draw.</summary>
    public int Slots => SlotsFor(textures.Count, mask is not null);

    /// <summary>The needless samples, in screenfuls, that are worth saving one draw call.</summary>
    private static float SamplesPerDraw => Gpu.IsSoftware ? 0.01f : 0.12f;

    public void Begin(int firstIndex, Material? material, Rect? clip, Canvas? nested)
    {
        FirstIndex = firstIndex;
        Material = material;
        Clip = clip;
        Nested = nested;
        mask = null;
        covered = 0;
        textures.Clear();
    }

    /// <param name="coverage">The share of the screen that the graphic covers.</param>
    public bool Accepts(Graphic graphic, UiMesh mesh, Rect? clip, float coverage)
    {
        bool masked = graphic.MaskTexture is not null;
        if (Nested is not null || Material != graphic.Material || Clip != clip
            || (masked && mask is not null && mask != graphic.MaskTexture))
            return false;
        int count = textures.Count;
        foreach (var texture in mesh.Textures)
            count += IsNew(texture) ? 1 : 0;
        int joined = SlotsFor(count, masked || mask is not null);
        float needless = covered * (joined - Slots) + coverage * (joined - SlotsFor(mesh.Textures.Count, masked));
        return joined <= (Material is null ? MaxSlots : DefaultSlots) && needless <= SamplesPerDraw;
    }

    public void Add(Graphic graphic, UiMesh mesh, float coverage)
    {
        foreach (var texture in mesh.Textures)
        {
            if (IsNew(texture))
                textures.Add(texture!);
        }
        mask ??= graphic.MaskTexture;
        covered += coverage;
    }

    /// <inheritdoc cref="CanvasVertex.Texture"/>
    public byte NumberOf(Texture? texture) => (byte)(texture is null ? 0 : textures.IndexOf(texture) + 1);

    public void Fill(MaterialBlock block)
    {
        for (int slot = 0; slot < MaxSlots; slot++)
            block.SetTexture(SlotIds[slot], slot < textures.Count ? textures[slot] : Texture.White);
        block.SetTexture(MaskId, mask ?? Texture.White);
    }

    private static int SlotsFor(int textureCount, bool masked) =>
        (int)BitOperations.RoundUpToPowerOf2((uint)Math.Max(textureCount, masked ? DefaultSlots : 1));

    private bool IsNew(Texture? texture) => texture is not null && !textures.Contains(texture);
}
