using System.Runtime.InteropServices;

namespace Kelvo.Engine;

/// <summary>Finds what lies in a frustum and puts it in drawing order.</summary>
internal sealed class VisibleDraws
{
    private const int QueueShift = 48;
    private const int MaterialShift = 24;
    private const int IdMask = (1 << MaterialShift) - 1;

    private readonly List<SceneDraw> draws = new(1024);
    private readonly List<Rank> ranks = new(1024);

    private Vector3 eye;
    private DetailGauge detail;
    private bool forShadows;
    private int submitted;

    public void Gather(Camera camera, in Frustum frustum, bool shadowCasters)
    {
        draws.Clear();
        ranks.Clear();
        submitted = 0;
        eye = camera.Object.Position;
        detail = new DetailGauge(camera);
        forShadows = shadowCasters;
        foreach (var renderer in Renderer.Active)
        {
            if (renderer.Mesh is not null && (!forShadows || renderer.CastShadows) && camera.Sees(renderer.Object.Layer))
                AddIfInside(renderer, renderer.Mesh, frustum);
        }

        foreach (ref readonly var queued in QueuedDraws.All)
        {
            bool wanted = (queued.Camera is null || queued.Camera == camera) && (!forShadows || queued.CastShadows)
                && camera.Sees(queued.Layer);
            if (wanted && (queued.Bounds is not { } bounds || frustum.Intersects(bounds)))
                Add(queued.Draw, queued.Center);
        }

        ranks.Sort();
    }

    /// <summary>Draws all that has not been drawn yet.</summary>
    public void Submit() => SubmitUpTo(long.MaxValue);

    /// <summary>Draws what comes before something at that distance in a sorted queue.</summary>
    public void SubmitBeyond(float distance, int queue) => SubmitUpTo((long)queue << QueueShift | FarthestFirst(distance));

    // The bits of a positive float sort like the number, so their complement puts the farthest first.
    private static long FarthestFirst(float distance) => ~BitConverter.SingleToUInt32Bits(distance);

    private void SubmitUpTo(long key)
    {
        var all = CollectionsMarshal.AsSpan(draws);
        for (; submitted < ranks.Count && ranks[submitted].Key <= key; submitted++)
        {
            ref readonly var draw = ref all[ranks[submitted].Index];
            if (forShadows)
            {
                draw.Submit(draw.What.Material.Shader.ShadowCaster!);
                continue;
            }

            foreach (var pass in draw.What.Material.CameraPasses)
                draw.Submit(pass);
        }

        DrawList.Flush();
    }

    private void AddIfInside(Renderer renderer, Mesh mesh, in Frustum frustum)
    {
        if (!frustum.Intersects(renderer.CullingBounds))
            return;

        if (!forShadows)
            renderer.MarkVisible();

        mesh = mesh.Within(detail.Tolerance(renderer.Object.LocalToWorld));
        var materials = renderer.Materials;
        for (int slot = 0; slot < materials.Length; slot++)
        {
            var what = new Drawable(mesh, Math.Min(slot, mesh.SubMeshCount - 1), materials[slot], renderer.Block, renderer.ReceiveShadows);
            Add(new SceneDraw { What = what, Renderer = renderer }, renderer.Bounds.Center);
        }
    }

    private void Add(in SceneDraw draw, Vector3 center)
    {
        var material = draw.What.Material;
        if (forShadows && material.Shader.ShadowCaster is null)
            return;

        int queue = material.Queue;
        long withinQueue = queue >= RenderQueue.FirstSorted && !forShadows
            ? FarthestFirst(Vector3.Distance(eye, center))
            : (long)(material.SortId & IdMask) << MaterialShift | (long)(draw.What.Mesh.SortId * 16 + draw.What.SubMesh & IdMask);
        ranks.Add(new Rank((long)queue << QueueShift | withinQueue, draws.Count));
        draws.Add(draw);
    }

    private readonly record struct Rank(long Key, int Index) : IComparable<Rank>
    {
        public int CompareTo(Rank other) => Key != other.Key ? Key.CompareTo(other.Key) : Index.CompareTo(other.Index);
    }
}
