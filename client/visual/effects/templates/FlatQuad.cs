namespace Kelvo.Client;

/// <summary>All that the parts of an effect template draw: a unit square of one colour.</summary>
internal static class FlatQuad
{
    private static readonly PropertyId ColorId = "_Color";
    private static readonly MaterialBlock block = new();

    private static Material Material => field ??= new Material("Kelvo/Unlit");

    public static void Draw(in Matrix4x4 placement, Color color)
    {
        block.SetVector(ColorId, new Vector4(color.R, color.G, color.B, color.A));
        Graphics.Draw(Primitives.Quad, placement, Material, new DrawOptions { Block = block });
    }
}
