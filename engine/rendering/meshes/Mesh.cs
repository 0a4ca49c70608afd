using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Kelvo.Engine;

/// <summary>A range of a mesh's indices that is drawn with one material.</summary>
public readonly record struct SubMesh(int FirstIndex, int IndexCount);

/// <summary>
/// Indexed triangles; the front of a triangle is where cross(b − a, c − a) points. The data may be replaced every frame without
/// garbage, and reaches the GPU when it is drawn.
/// </summary>
/// <param name="changing">The main thread fills it again and again, so it grows by shared memory.</param>
public sealed class Mesh(string name = "", bool changing = false) : IDisposable
{
    private static readonly VertexInput[] Inputs = Enum.GetValues<VertexInput>();
    private static int created;

    private readonly GpuHandle vertexArray = new(GpuObjectKind.VertexArray);
    private readonly MeshBuffer indices = new(GLEnum.ElementArrayBuffer, changing);
    private readonly List<SubMesh> subMeshes = new(changing ? 16 : 0);

    private MeshBuffer vertices = new(GLEnum.ArrayBuffer, changing);
    private (float Error, Mesh Mesh)[] simpler = [];
    private VertexLayout? layout;
    private VertexLayout? describedLayout;
    private int indexSize = sizeof(ushort);
    private Bounds? givenBounds;
    private Bounds? measuredBounds;

    public string Name { get; set; } = name;

    public int VertexCount => layout is null ? 0 : vertices.Length / layout.Stride;

    public int IndexCount => indices.Length / indexSize;

    /// <summary>1 unless <see cref="SetSubMeshes"/> divided the indices.</summary>
    public int SubMeshCount => Math.Max(1, subMeshes.Count);

    /// <summary>The box around the vertices, unless one was set.</summary>
    public Bounds Bounds
    {
        get => givenBounds ?? (measuredBounds ??= Measure());
        set => givenBounds = value;
    }

    internal int SortId { get; } = Interlocked.Increment(ref created);

    /// <summary>Lays in the memory by which changing meshes grow.</summary>
    public static void StockMemory() => Spares<byte>.Stock(256, MeshBuffer.ShortestChanging, 256 * MeshBuffer.ShortestChanging);

    /// <summary>
    /// A mesh that never changes. It takes the arrays over and lets them go when the GPU has them: reading it after that is slow the first
    /// time, and disposing of it is for good.
    /// </summary>
    /// <param name="levels">The finest comes first.</param>
    public static Mesh Final<T>(string name, T[] vertices, int[] indices, SimplerLevel[] levels) where T : unmanaged, IVertex
    {
        var mesh = new Mesh(name);
        mesh.UseLayoutOf<T>();
        mesh.vertices.SetFinal(vertices);
        mesh.SetFinalIndices(indices);
        mesh.measuredBounds = mesh.Measure();
        mesh.SetSimplerLevels(levels);
        return mesh;
    }

    public void SetVertices<T>(ReadOnlySpan<T> source) where T : unmanaged, IVertex
    {
        UseLayoutOf<T>();
        vertices.Set(MemoryMarshal.AsBytes(source));
    }

    /// <summary>Takes the start of an array as its vertices without a copy. The owner leaves them alone until the mesh is drawn.</summary>
    public void ShareVertices<T>(T[] source, int count) where T : unmanaged, IVertex
    {
        UseLayoutOf<T>();
        vertices.Share(source, MemoryMarshal.AsBytes(source.AsSpan(0, count)).Length);
    }

    public void SetIndices(ReadOnlySpan<ushort> source) => SetIndices(MemoryMarshal.AsBytes(source), sizeof(ushort));

    public void SetIndices(ReadOnlySpan<int> source) => SetIndices(MemoryMarshal.AsBytes(source), sizeof(int));

    /// <summary>Divides the indices, or draws only some of them. The ranges last until they are set again.</summary>
    public void SetSubMeshes(params ReadOnlySpan<SubMesh> ranges)
    {
        subMeshes.Clear();
        subMeshes.AddRange(ranges);
    }

    /// <summary>For a mesh of one part whose vertices are final. The finest level comes first.</summary>
    public void SetSimplerLevels(SimplerLevel[] levels) => simpler = Array.ConvertAll(levels, level =>
    {
        var mesh = new Mesh(Name) { vertices = vertices, layout = layout, measuredBounds = Bounds };
        mesh.SetFinalIndices(level.Indices);
        return (level.Error, mesh);
    });

    /// <summary>The simplest level whose error is no larger than that; the mesh itself when there is none.</summary>
    public Mesh Within(float error)
    {
        for (int i = simpler.Length - 1; i >= 0; i--)
        {
            if (simpler[i].Error <= error)
                return simpler[i].Mesh;
        }

        return this;
    }

    public SubMesh GetSubMesh(int index) => subMeshes.Count == 0 ? new SubMesh(0, IndexCount) : subMeshes[index];

    /// <summary>The vertices, or nothing when they are of another type.</summary>
    public ReadOnlySpan<T> GetVertices<T>() where T : unmanaged, IVertex =>
        layout == T.Layout ? MemoryMarshal.Cast<byte, T>(vertices.Bytes) : default;

    public int GetIndex(int position) => indexSize == sizeof(int)
        ? MemoryMarshal.Cast<byte, int>(indices.Bytes)[position]
        : MemoryMarshal.Cast<byte, ushort>(indices.Bytes)[position];

    public Vector3 GetPosition(int vertex)
    {
        var floats = MemoryMarshal.Cast<byte, float>(vertices.Bytes[(vertex * layout!.Stride)..]);
        return new Vector3(floats[0], floats[1], layout.Fields[0].Components > 2 ? floats[2] : 0);
    }

    /// <summary>A new mesh with the same triangles over other vertices.</summary>
    public Mesh WithVertices<T>(ReadOnlySpan<T> source) where T : unmanaged, IVertex
    {
        var copy = new Mesh(Name);
        copy.SetVertices(source);
        copy.SetIndices(indices.Bytes, indexSize);
        copy.subMeshes.AddRange(subMeshes);
        return copy;
    }

    /// <summary>Frees the GPU memory now instead of at some garbage collection.</summary>
    public void Dispose()
    {
        vertexArray.Release();
        vertices.Release();
        indices.Release();
        Array.ForEach(simpler, static level => level.Mesh.Dispose());
    }

    public override string ToString() => Name;

    internal unsafe void Draw(int subMesh, int instances)
    {
        var (first, count) = GetSubMesh(subMesh);
        count = Math.Min(count, IndexCount - first);
        if (layout is null || count <= 0)
            return;

        Bind(layout);
        var indexType = indexSize == sizeof(int) ? GLEnum.UnsignedInt : GLEnum.UnsignedShort;
        Gpu.Api.DrawElementsInstanced(GLEnum.Triangles, (uint)count, indexType, (void*)(first * indexSize), (uint)instances);
        RenderStats.CountDraw(count / 3 * instances);
    }

    private void UseLayoutOf<T>() where T : unmanaged, IVertex
    {
        if (T.Layout.Stride != Unsafe.SizeOf<T>())
            throw new ArgumentException($"The layout of {typeof(T).Name} does not add up to its size.");

        layout = T.Layout;
        measuredBounds = null;
    }

    private void SetIndices(ReadOnlySpan<byte> bytes, int size)
    {
        indexSize = size;
        indices.Set(bytes);
    }

    private void SetFinalIndices(int[] source)
    {
        bool fitsShort = VertexCount <= ushort.MaxValue;
        indexSize = fitsShort ? sizeof(ushort) : sizeof(int);
        if (fitsShort)
            indices.SetFinal(Array.ConvertAll(source, static index => (ushort)index));
        else
            indices.SetFinal(source);
    }

    private void Bind(VertexLayout current)
    {
        bool isNew = vertexArray.Create();
        GpuState.BindVertexArray(vertexArray.Id);
        vertices.Upload();
        indices.Upload();
        if (isNew || describedLayout != current)
            Describe(current);
    }

    private unsafe void Describe(VertexLayout current)
    {
        var gl = Gpu.Api;
        describedLayout = current;
        vertices.Bind();
        indices.Bind();
        foreach (var input in Inputs)
            gl.DisableVertexAttribArray((uint)input);

        // What a shader reads from the inputs that a layout lacks: white, and nothing occluded.
        gl.VertexAttrib4((uint)VertexInput.Color, 1f, 1f, 1f, 1f);
        gl.VertexAttrib4((uint)VertexInput.Surface, 1f, 0f, 0f, 0f);
        int offset = 0;
        for (int i = 0; i < current.Fields.Count; i++)
        {
            var field = current.Fields[i];
            var type = field.Bytes ? GLEnum.UnsignedByte : GLEnum.Float;
            gl.EnableVertexAttribArray((uint)field.Input);
            gl.VertexAttribPointer((uint)field.Input, field.Components, type, field.Bytes, (uint)current.Stride, (void*)offset);
            offset += field.Size;
        }
    }

    private Bounds Measure()
    {
        var box = BoxBuilder.Empty;
        for (int i = VertexCount - 1; i >= 0; i--)
            box.Add(GetPosition(i));

        return box.ToBounds();
    }
}
