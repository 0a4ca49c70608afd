using System.Runtime.InteropServices;

namespace Kelvo.Client.Particles;

/// <summary>
/// The quads of one frame, in drawing order and in one mesh. Neighbours that share a material become one batch,
/// so a screen full of effects on one atlas takes a handful of draws.
/// </summary>
public sealed class PMeshBuffer
{
    private const int IndicesPerQuad = 6;

    private readonly List<Batch> batches = [];
    private PVertex[] vertices = [];
    private SubMesh[] ranges = [];
    private int quads;

    public Mesh Mesh { get; } = new("particles");

    /// <summary>One for each submesh.</summary>
    public ReadOnlySpan<Batch> Batches => CollectionsMarshal.AsSpan(batches);

    public ReadOnlySpan<PVertex> Vertices => vertices.AsSpan(0, 4 * quads);

    public void Clear()
    {
        batches.Clear();
        quads = 0;
    }

    /// <summary>Grows everything to this many quads ahead of need, and leaves the buffer empty.</summary>
    public void Reserve(int count)
    {
        const int Batches = 256;
        batches.EnsureCapacity(Batches);
        Scratch.Take(ref ranges, Batches);
        Clear();
        while (quads < count)
            AddQuad();
        Upload();
        Clear();
    }

    /// <summary>Room for the corners of the next quad, in order around it. <see cref="EndBatch"/> gives it its material.</summary>
    public Span<PVertex> AddQuad() => Scratch.Take(ref vertices, 4 * ++quads)[^4..];

    /// <summary>Room for the corners of several quads, as <see cref="AddQuad"/> gives it for one.</summary>
    public Span<PVertex> AddQuads(int count)
    {
        quads += count;
        return Scratch.Take(ref vertices, 4 * quads)[^(4 * count)..];
    }

    /// <summary>Assigns the quads added since the last call. A batch sorts at the distance of its last and nearest part.</summary>
    public void EndBatch(Material material, float distance)
    {
        int first = batches.Count > 0 ? batches[^1].EndQuad : 0;
        if (quads == first)
            return;

        if (batches.Count > 0 && batches[^1].Material == material)
        {
            batches[^1] = batches[^1] with { EndQuad = quads, Distance = distance };
        }
        else
        {
            batches.Add(new Batch(material, first, quads, distance));
        }
    }

    /// <summary>Drops the quads that a failed renderer left without a batch.</summary>
    public void Abandon() => quads = batches.Count > 0 ? batches[^1].EndQuad : 0;

    /// <summary>Hands the quads to <see cref="Mesh"/>, which reads them from here until the next <see cref="Clear"/>.</summary>
    public void Upload()
    {
        if (Mesh.IndexCount < quads * IndicesPerQuad)
            Mesh.SetIndices(QuadIndices(vertices.Length / 4));

        var used = Scratch.Take(ref ranges, batches.Count);
        for (int i = 0; i < used.Length; i++)
            used[i] = new SubMesh(batches[i].FirstQuad * IndicesPerQuad, (batches[i].EndQuad - batches[i].FirstQuad) * IndicesPerQuad);
        Mesh.ShareVertices(vertices, 4 * quads);
        Mesh.SetSubMeshes(used);
    }

    private static int[] QuadIndices(int quads)
    {
        ReadOnlySpan<int> corners = [0, 1, 2, 0, 2, 3];
        int[] indices = new int[quads * IndicesPerQuad];
        for (int i = 0; i < indices.Length; i++)
            indices[i] = i / IndicesPerQuad * 4 + corners[i % IndicesPerQuad];
        return indices;
    }

    /// <summary>A run of quads with one material, and how far from the camera it sorts, in metres.</summary>
    public readonly record struct Batch(Material Material, int FirstQuad, int EndQuad, float Distance);
}
