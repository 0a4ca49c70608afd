namespace Kelvo.Engine;

/// <summary>Draws all canvases over the finished scene.</summary>
internal static class CanvasRenderer
{
    private static readonly CommandList Commands = new("Interface");

    private static Material Common => field ??= new Material("Kelvo/Interface");

    public static void Draw()
    {
        Canvases.Refresh();
        Commands.Reset();
        foreach (var canvas in Canvases.InOrder)
        {
            if (canvas.IsLayer)
                canvas.Batch.Record(Commands, Common);
        }
        Commands.Execute();
    }
}
