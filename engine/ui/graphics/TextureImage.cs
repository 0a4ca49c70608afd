namespace Kelvo.Engine;

/// <summary>Shows a part of a texture over the whole element.</summary>
public sealed class TextureImage : Graphic
{
    public Texture? Texture { get; set => SetAndRebuild(ref field, value); }

    /// <summary>The part that is shown, in fractions of the texture from its lower left.</summary>
    public Rect UvRect { get; set => SetAndRebuild(ref field, value); } = new(0, 0, 1, 1);

    protected override Texture? MainTexture => Texture;

    protected override void BuildMesh(UiMesh mesh) => mesh.AddQuad(Rect.Area.Min, Rect.Area.Max, Color, UvRect.Min, UvRect.Max);
}
