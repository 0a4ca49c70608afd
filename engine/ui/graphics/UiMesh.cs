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
    private UiVertex[] vertices = [];
    private int[] indices = [];
    private int vertexCount;
    private int indexCount;

    public Span<UiVertex> Vertices => vertices.AsSpan(0, vertexCount);

    public ReadOnlySpan<int> Indices => indices.AsSpan(0, indexCount);

    /// <summary>Puts the corners on whole pixels, which keeps thin edges even.</summary>
    public bool SnapsToPixels { get; set; }

    /// <summary>The area of all triangles together.</summary>
    internal float Area { get; private set; }

    /// <summary>What the vertices sample; null stands for plain white.</summary>
    internal List<Texture?> Textures { get; } = new(4);

    /// <summary>Lays in the memory for graphics that will first show, or grow, later on.</summary>
    public static void StockMemory()
    {
        Spares<UiVertex>.Stock(1024, shortest: 4, longest: 2048);
        Spares<int>.Stock(2048, shortest: 4, longest: 4096);
        Spares<char>.Stock(512, shortest: 4, longest: 512);
    }

    /// <summary>Returns the index of the new vertex.</summary>
    public int AddVertex(Vector2 position, Color32 color, Vector2 uv = default)
    {
        Spares<UiVertex>.Grow(ref vertices, vertexCount + 1);
        vertices[vertexCount] = new UiVertex(position, color, uv);
        return vertexCount++;
    }

    public void AddTriangle(int a, int b, int c)
    {
        Spares<int>.Grow(ref indices, indexCount + 3);
        indices[indexCount++] = a;
        indices[indexCount++] = b;
        indices[indexCount++] = c;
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
        vertexCount = 0;
        indexCount = 0;
        Textures.Clear();
        Textures.Add(mainTexture);
        SnapsToPixels = false;
    }

    /// <summary>Empties the mesh and gives its memory to others.</summary>
    internal void Release()
    {
        Clear(null);
        Spares<UiVertex>.Return(ref vertices);
        Spares<int>.Return(ref indices);
    }

    internal void MeasureArea()
    {
        Area = 0;
        for (int i = 0; i < indexCount; i += 3)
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
