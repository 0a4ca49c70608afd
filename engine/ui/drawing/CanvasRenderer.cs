namespace Kelvo.Engine;

/// <summary>Draws all canvases over the finished scene.</summary>
internal static class CanvasRenderer
{
    private static readonly CommandList Commands = new("Interface");
    private static readonly Material?[] MaterialsBySlots = new Material?[CanvasDraw.MaxSlots + 1];

    /// <summary>The material of graphics that have none of their own, with so many texture slots.</summary>
    public static Material CommonMaterial(int slots)
    {
        if (MaterialsBySlots[slots] is { } known)
            return known;
        var material = MaterialsBySlots[slots] = new Material("Kelvo/Interface");
        material.EnableKeyword($"PICTURES_{slots}");
        return material;
    }

    public static void Draw()
    {
        FrameProbe.Enter(typeof(Canvases));
        Canvases.Refresh();
        Commands.Reset();
        foreach (var canvas in Canvases.InOrder)
        {
            if (canvas.IsLayer)
                canvas.Batch.Record(Commands);
        }
        Commands.Execute();
    }
}
