namespace Kelvo.Engine;

/// <summary>Draws the canvases: those of a camera within its scene, the others over the finished picture.</summary>
internal static class CanvasRenderer
{
    private static readonly CommandList commands = new();
    private static readonly Material?[] materialsBySlots = new Material?[CanvasDraw.MaxSlots + 1];

    /// <summary>The material of graphics that have none of their own, with so many texture slots.</summary>
    public static Material CommonMaterial(int slots)
    {
        if (materialsBySlots[slots] is { } known)
            return known;
        var material = materialsBySlots[slots] = new Material(Canvas.ShaderName);
        material.EnableKeyword($"PICTURES_{slots}");
        return material;
    }

    public static void DrawOverlays()
    {
        FrameProbe.Enter(typeof(Canvases));
        Canvases.Refresh();
        commands.Reset();
        foreach (var canvas in Canvases.InOrder)
        {
            if (canvas.IsLayer && canvas.Placed.Camera is null)
                Record(canvas, CanvasSurface.Overlay);
        }
        commands.Execute();
    }

    /// <summary>Draws a camera's canvases, each after the part of the scene that may show through it.</summary>
    public static void DrawWithin(Camera camera, VisibleDraws scene)
    {
        var canvases = Canvases.InOrder;
        for (int i = 0; i < canvases.Count; i++)
        {
            if (!canvases[i].IsLayer || canvases[i].Placed.Camera != camera)
                continue;
            float distance = canvases[i].Placed.PlaneDistance;
            scene.SubmitBeyond(distance, canvases[i].Placed.Queue);
            Canvases.Refresh();
            commands.Reset();
            Record(canvases[i], CanvasSurface.Before(camera, distance));
            commands.Execute();
        }
    }

    private static void Record(Canvas canvas, in CanvasSurface surface)
    {
        commands.SetViewProjection(Matrix4x4.Identity, surface.Projection);
        canvas.Batch.Record(commands, surface);
    }
}
