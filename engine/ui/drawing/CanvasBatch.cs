/*
 * Gathers a canvas's elements into one mesh and replays it as draw calls. Collect walks the tree
 * in drawing order, fills scratch lists shared by all batches, and uploads them with one submesh
 * per draw; Record then issues the draws. A nested canvas that is not a layer takes an entry among
 * the draws, so its own batch is recorded at its place in the order. Nested canvases are only
 * listed and given their inherited state here, so they need a Collect of their own.
 */
using System.Runtime.InteropServices;

namespace Kelvo.Engine;

/// <summary>The graphics of one canvas as one mesh in screen space, divided into as few draws as their order allows.</summary>
internal sealed class CanvasBatch
{
    /// <summary>
    /// Half a step of 8-bit alpha, about 0.002; anything less rounds to 0.
    /// </summary>
    private const float Invisible = 0.5f / 255;
    private const int UsualVertices = 8192;

    private static readonly PropertyId DepthTestId = "_ZTest";

    // Scratch space: canvases are collected one after another.
    private static readonly List<CanvasVertex> vertices = new(UsualVertices);
    /// <summary>
    /// A quad has 4 vertices and 6 indices, hence 3 / 2: 12288 indices for 8192 vertices.
    /// </summary>
    private static readonly List<int> indices = new(UsualVertices * 3 / 2);
    private static readonly List<SubMesh> ranges = [];
    private static readonly MaterialBlock block = new();

    private readonly Mesh mesh = new("Canvas", changing: true);
    /// <summary>
    /// Entries are reused from one Collect to the next; only the first drawCount are current.
    /// </summary>
    private readonly List<CanvasDraw> draws = [new(), new(), new(), new()];
    private int drawCount;

    /// <summary>The canvases directly inside this one that are shown.</summary>
    public List<Canvas> Nested { get; } = [];

    /// <summary>The draw calls of this batch alone.</summary>
    public int DrawCalls => draws.Take(drawCount).Count(draw => draw.Nested is null);

    public void Collect(UiRect root, Inherited inherited)
    {
        vertices.Clear();
        indices.Clear();
        Nested.Clear();
        drawCount = 0;
        Visit(root, inherited);

        ranges.Clear();
        // Each range ends where the next draw starts. Starts of 0, 30 and 30 with 48 indices give
        // lengths 30, 0 and 18; the empty one belongs to a nested canvas and keeps submesh numbers
        // equal to draw numbers.
        for (int i = 0; i < drawCount; i++)
            ranges.Add(
                new SubMesh(draws[i].FirstIndex, (i + 1 < drawCount ? draws[i + 1].FirstIndex : indices.Count) - draws[i].FirstIndex));
        mesh.SetVertices<CanvasVertex>(CollectionsMarshal.AsSpan(vertices));
        mesh.SetIndices(CollectionsMarshal.AsSpan(indices));
        mesh.SetSubMeshes(CollectionsMarshal.AsSpan(ranges));
    }

    public void Record(CommandList commands, in CanvasSurface surface)
    {
        for (int i = 0; i < drawCount; i++)
        {
            var draw = draws[i];
            if (draw.Nested is { } nested)
            {
                nested.Batch.Record(commands, surface);
                continue;
            }
            draw.Fill(block);
            // Set at recording, because the depth test belongs to the surface and not to the
            // collected elements.
            block.SetFloat(DepthTestId, (int)surface.DepthTest);
            commands.SetScissor(surface.ToTarget(draw.Clip));
            // The vertices are already in screen space, hence the identity matrix.
            commands.Draw(mesh, Matrix4x4.Identity, draw.Material ?? CanvasRenderer.CommonMaterial(draw.Slots), i, 0, block);
        }
    }

    public void Release() => mesh.Dispose();

    /// <summary>
    /// Areas that do not meet give an empty rectangle, never a negative size: 0 to 10 against 20 to
    /// 30 becomes 20 to 20.
    /// </summary>
    private static Rect Intersection(Rect area, Rect? other) => other is { } clip
        ? Rect.FromMinMax(Vector2.Max(area.Min, clip.Min), Vector2.Max(Vector2.Min(area.Max, clip.Max), Vector2.Max(area.Min, clip.Min)))
        : area;

    private static void AddVertices(Graphic graphic, UiMesh source, CanvasDraw draw, Color tint)
    {
        var toScreen = graphic.Rect.ToScreen;
        bool upright = toScreen is { M12: 0, M21: 0 };
        // The length on screen of one vertical unit, which also holds under rotation; it scales
        // the glyph distances to pixels.
        float pixelsPerUnit = new Vector2(toScreen.M21, toScreen.M22).Length();
        var maskRect = graphic.MaskTexture is null ? null : graphic.MaskRect ?? graphic.Rect;
        bool tinted = tint != Color.White;
        foreach (ref readonly var vertex in source.Vertices)
        {
            // Only unrotated elements are aligned to pixels. Snapping meshes round each vertex.
            // Other vertices with a distance range shift vertically by what their baseline lacks
            // to a whole pixel, so one at 20.3 moves them by -0.3 and glyphs keep their shape.
            var position = Vector2.Transform(vertex.Position, toScreen);
            if (upright && source.SnapsToPixels)
                position = Vector2.Round(position);
            else if (upright && vertex.DistanceRange > 0 && vertex.Baseline * toScreen.M22 + toScreen.M32 is var baseline)
                position.Y += MathF.Round(baseline) - baseline;
            var texture = source.Textures[vertex.Texture];
            vertices.Add(new CanvasVertex
            {
                Position = position,
                Uv = vertex.Uv,
                MaskUv = maskRect?.ScreenToFraction(position) ?? default,
                Glyph = new Vector2(vertex.DistanceRange, vertex.Growth) * pixelsPerUnit,
                Color = tinted ? (Color)vertex.Color * tint : vertex.Color,
                Texture = draw.NumberOf(texture),
                IsPremultiplied = texture is { IsPremultiplied: true } ? byte.MaxValue : default,
                IsMasked = maskRect is not null ? byte.MaxValue : default,
                IsHighlighted = graphic.Highlighted ? byte.MaxValue : default,
            });
        }
    }

    /// <summary>
    /// Parents are added before their children and so lie beneath them. The state is passed by
    /// value, so changes reach only this element and its descendants; opacity 0.5 inside 0.5 gives
    /// 0.25.
    /// </summary>
    private void Visit(UiRect rect, Inherited state)
    {
        if (rect.Opacity is { InUse: true } group)
            state = state with { Alpha = state.Alpha * group.Alpha };
        if (rect.Clip is { InUse: true })
            state = state with { Clip = Intersection(rect.ScreenArea, state.Clip) };
        if (rect.Graphic is { InUse: true } graphic)
            AddGraphic(graphic, state);
        for (int i = 0; i < rect.Children.Count; i++)
        {
            var child = rect.Children[i];
            // A child with a canvas never joins this batch; if that canvas is disabled, its whole
            // subtree is skipped.
            if (child is { ActiveSelf: true, Canvas: null })
                Visit(child, state);
            else if (child.Canvas is { IsActiveAndEnabled: true } nested)
                AddNested(nested, state);
        }
    }

    private void AddNested(Canvas nested, Inherited state)
    {
        Nested.Add(nested);
        // A layer escapes the clip rectangle but keeps the inherited opacity. It gets no entry
        // among the draws, so Record does not draw it.
        nested.Inherit(nested.IsLayer ? state with { Clip = null } : state);
        if (!nested.IsLayer)
            NextDraw(null, null, nested);
    }

    private void AddGraphic(Graphic graphic, Inherited state)
    {
        var tint = graphic.Tint with { A = graphic.Tint.A * state.Alpha };
        if (tint.A * graphic.Color.A < Invisible || (state.Clip is { } clip && !clip.Overlaps(graphic.Rect.ScreenArea)))
            return;
        // Read even for an empty mesh, so that the next move of the element is noticed.
        var toScreen = graphic.Rect.ToScreen;
        var source = graphic.Mesh;
        if (source.Indices.IsEmpty)
            return;
        // The share of the screen covered. The determinant is the area scale, negative when
        // mirrored: area 5000 at scale 2 is 20000 pixels, about 1% of 1920x1080.
        float coverage = source.Area * Math.Abs(toScreen.GetDeterminant()) / (Screen.Width * Screen.Height);
        // Only the last draw is asked, since joining an earlier one would put the graphic beneath
        // those in between.
        if (drawCount == 0 || !draws[drawCount - 1].Accepts(graphic, source, state.Clip, coverage))
            NextDraw(graphic.Material, state.Clip, null);
        draws[drawCount - 1].Add(graphic, source, coverage);
        // Mesh indices count from 0, so they are offset by the vertices already there: after 8
        // vertices, index 2 becomes 10. This must precede AddVertices, which raises that count.
        foreach (int index in source.Indices)
            indices.Add(vertices.Count + index);
        AddVertices(graphic, source, draws[drawCount - 1], tint);
    }

    private void NextDraw(Material? material, Rect? clip, Canvas? nested)
    {
        if (drawCount == draws.Count)
            draws.Add(new CanvasDraw());
        // Takes the current index count as the draw's start, so it must run before the graphic's
        // indices are added.
        draws[drawCount++].Begin(indices.Count, material, clip, nested);
    }

    /// <summary>What the elements above pass down: their opacity, and their clip rectangle on the screen.</summary>
    public readonly record struct Inherited(float Alpha, Rect? Clip)
    {
        public static Inherited Nothing => new(1, null);
    }
}
