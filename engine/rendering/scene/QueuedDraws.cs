using System.Runtime.InteropServices;

namespace Kelvo.Engine;

/// <summary>One thing that a camera may draw: a submesh of a renderer, or a queued draw.</summary>
internal struct SceneDraw
{
    public Drawable What;

    /// <summary>Null for a queued draw, whose matrices are <see cref="Matrices"/> in <see cref="QueuedDraws.Arguments"/>.</summary>
    public Renderer? Renderer;
    public Range Matrices;

    public readonly void Submit(ShaderPass pass)
    {
        if (Renderer is null)
        {
            DrawList.Add(What, pass, QueuedDraws.Arguments[Matrices]);
        }
        else
        {
            DrawList.Add(What, pass, [Renderer.Object.LocalToWorld], Renderer.PoseBones());
        }
    }
}

/// <summary>The draws that code has asked for in this frame.</summary>
internal static class QueuedDraws
{
    private static readonly List<Entry> entries = new(512);

    private static int frame;

    public static DrawArguments Arguments { get; } = new();

    public static ReadOnlySpan<Entry> All
    {
        get
        {
            DropEarlierFrames();
            return CollectionsMarshal.AsSpan(entries);
        }
    }

    public static void Add(Mesh mesh, ReadOnlySpan<Matrix4x4> matrices, Material material, in DrawOptions options, Bounds? bounds)
    {
        DropEarlierFrames();
        if (matrices.IsEmpty)
            return;

        var what = new Drawable(mesh, options.SubMesh, material, Arguments.Keep(options.Block), options.ReceiveShadows);
        var draw = new SceneDraw { What = what, Matrices = Arguments.Keep(matrices) };
        entries.Add(new Entry(draw, bounds, bounds?.Center ?? matrices[0].Translation, options.Camera, options.CastShadows, options.Layer));
    }

    /// <summary>
    /// Drops the draws that were queued while the frame was drawn; their listeners queue them again if it is drawn twice.
    /// </summary>
    public static void KeepFirst(int count) => entries.RemoveRange(count, entries.Count - count);

    // Frames also pass without being drawn: in tests, and while the window is minimised.
    private static void DropEarlierFrames()
    {
        if (frame != Time.Frame)
        {
            frame = Time.Frame;
            entries.Clear();
            Arguments.Clear();
        }
    }

    public readonly record struct Entry(SceneDraw Draw, Bounds? Bounds, Vector3 Center, Camera? Camera, bool CastShadows, int Layer);
}
