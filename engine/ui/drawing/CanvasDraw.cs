namespace Kelvo.Engine;

/// <summary>
/// A run of triangles that one draw call can show: one material, one clip rectangle, one mask and as many textures as the shader has
/// slots. Or the place in the order where a nested canvas is drawn.
/// </summary>
internal sealed class CanvasDraw
{
    public const int Slots = 12;

    private static readonly PropertyId[] SlotIds = [.. Enumerable.Range(0, Slots).Select(slot => Shader.Id($"_Picture{slot}"))];
    private static readonly PropertyId MaskId = "_MaskTex";

    private readonly List<Texture> textures = new(Slots);
    private Texture? mask;

    public Canvas? Nested { get; private set; }

    public Material? Material { get; private set; }

    public Rect? Clip { get; private set; }

    public int FirstIndex { get; private set; }

    public void Begin(int firstIndex, Material? material, Rect? clip, Canvas? nested)
    {
        FirstIndex = firstIndex;
        Material = material;
        Clip = clip;
        Nested = nested;
        mask = null;
        textures.Clear();
    }

    /// <summary>Takes a graphic's textures in, if the graphic can join this draw.</summary>
    public bool TryJoin(Graphic graphic, UiMesh mesh, Rect? clip)
    {
        var masksDiffer = mask != null && graphic.MaskTexture != null && mask != graphic.MaskTexture;
        if (Nested != null || Material != graphic.Material || Clip != clip || masksDiffer)
            return false;
        var before = textures.Count;
        foreach (var texture in mesh.Textures)
        {
            if (texture != null && !textures.Contains(texture))
                textures.Add(texture);
        }
        if (textures.Count > Slots)
        {
            textures.RemoveRange(before, textures.Count - before);
            return false;
        }
        mask ??= graphic.MaskTexture;
        return true;
    }

    /// <inheritdoc cref="CanvasVertex.Texture"/>
    public byte NumberOf(Texture? texture) => (byte)(texture == null ? 0 : textures.IndexOf(texture) + 1);

    public void Fill(MaterialBlock block)
    {
        for (var slot = 0; slot < Slots; slot++)
            block.SetTexture(SlotIds[slot], slot < textures.Count ? textures[slot] : Texture.White);
        block.SetTexture(MaskId, mask ?? Texture.White);
    }
}
