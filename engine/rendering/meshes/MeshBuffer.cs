using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Kelvo.Engine;

/// <summary>The vertex or index bytes of a mesh, in memory and on the GPU.</summary>
internal sealed class MeshBuffer(GLEnum target, bool changing)
{
    public const int ShortestChanging = 1024;

    private readonly GpuHandle handle = new(GpuObjectKind.Buffer);

    private byte[] bytes = [];
    private Array? shared;
    private int length;
    private bool changed;

    public ReadOnlySpan<byte> Bytes => MemoryMarshal.CreateReadOnlySpan(ref MemoryMarshal.GetArrayDataReference(shared ?? bytes), length);

    public void Set(ReadOnlySpan<byte> content)
    {
        if (changing)
            Spares<byte>.Grow(ref bytes, Math.Max(content.Length, ShortestChanging));
        else if (content.Length > bytes.Length)
            bytes = new byte[Math.Max(content.Length, bytes.Length * 2)];

        content.CopyTo(bytes);
        shared = null;
        length = content.Length;
        changed = true;
    }

    /// <summary>Stands for the first bytes of an array of plain values, which must have that many.</summary>
    public void Share(Array values, int byteCount)
    {
        shared = values;
        length = byteCount;
        changed = true;
    }

    public void Bind()
    {
        handle.Create();
        Gpu.Api.BindBuffer(target, handle.Id);
    }

    public void Upload()
    {
        bool created = handle.Create();
        if (created || changed)
        {
            Bind();
            Gpu.Api.BufferData(target, Bytes, created && !changing ? GLEnum.StaticDraw : GLEnum.DynamicDraw);
            changed = false;
        }
    }

    public void Release() => handle.Release();
}
