using System.Runtime.InteropServices;

namespace Kelvo.Engine;

/// <summary>A corner of a graphic in its element's space.</summary>
public struct UiVertex(Vector2 position, Color32 color, Vector2 uv)
{
    public Vector2 Position = position;
    public Color32 Color = color;
    public Vector2 Uv = uv;

    /// <summary>Index into the mesh's textures.</summary>
    internal byte Texture;

    /// <summary>For glyphs: the distance that the texture's range of values stands for. Zero for pictures.</summary>
    internal float DistanceRange;

    /// <summary>For glyphs: how far the outline is pushed outward.</summary>
    internal float Growth;

    /// <summary>For glyphs: the height of the line they stand on, which is put on a whole pixel.</summary>
    internal float Baseline;
}

/// <summary>The triangles of one graphic. It keeps its memory from one rebuild to the next.</summary>
public sealed class UiMesh
{
    private readonly List<UiVertex> vertices = [];
    private readonly List<int> indices = [];

    public Span<UiVertex> Vertices => CollectionsMarshal.AsSpan(vertices);

    public ReadOnlySpan<int> Indices => CollectionsMarshal.AsSpan(indices);

    /// <summary>Puts the corners on whole pixels, which keeps thin edges even.</summary>
    public bool SnapsToPixels { get; set; }

    /// <summary>The area of all triangles together.</summary>
    internal float Area { get; private set; }

    /// <summary>What the vertices sample; null stands for plain white.</summary>
    internal List<Texture?> Textures { get; } = [];

    /// <summary>Returns the index of the new vertex.</summary>
    public int AddVertex(Vector2 position, Color32 color, Vector2 uv = default)
    {
        vertices.Add(new UiVertex(position, color, uv));
        return vertices.Count - 1;
    }

    public void AddTriangle(int a, int b, int c)
    {
        indices.Add(a);
        indices.Add(b);
        indices.Add(c);
    }

    /// <summary>Two triangles over four vertices given round the quad.</summary>
    public void AddQuad(int a, int b, int c, int d)
    {
        AddTriangle(a, b, c);
        AddTriangle(c, d, a);
    }

    /// <summary>An upright quad; its vertices run counter-clockwise from the lower left.</summary>
    public void AddQuad(Vector2 min, Vector2 max, Color32 color, Vector2 uvMin = default, Vector2 uvMax = default)
    {
        int first = AddVertex(min, color, uvMin);
        AddVertex(new Vector2(max.X, min.Y), color, new Vector2(uvMax.X, uvMin.Y));
        AddVertex(max, color, uvMax);
        AddVertex(new Vector2(min.X, max.Y), color, new Vector2(uvMin.X, uvMax.Y));
        AddQuad(first, first + 1, first + 2, first + 3);
    }

    internal void Clear(Texture? mainTexture)
    {
        vertices.Clear();
        indices.Clear();
        Textures.Clear();
        Textures.Add(mainTexture);
        SnapsToPixels = false;
    }

    internal void MeasureArea()
    {
        Area = 0;
        for (int i = 0; i < indices.Count; i += 3)
        {
            var corner = Vertices[indices[i]].Position;
            Area += Math.Abs(Vector2.Cross(Vertices[indices[i + 1]].Position - corner, Vertices[indices[i + 2]].Position - corner)) / 2;
        }
    }

    internal byte IndexOf(Texture texture)
    {
        if (!Textures.Contains(texture))
            Textures.Add(texture);
        return (byte)Textures.IndexOf(texture);
    }
}
