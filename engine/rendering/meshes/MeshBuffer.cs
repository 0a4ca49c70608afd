using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Kelvo.Engine;

/// <summary>The vertex or index bytes of a mesh, in memory and on the GPU.</summary>
internal sealed class MeshBuffer(GLEnum target, bool changing) : IGpuOnly
{
    public const int ShortestChanging = 1024;

    private readonly GpuHandle handle = new(GpuObjectKind.Buffer);

    private byte[] bytes = [];
    private Array? shared;
    private bool changed;
    private bool isFinal;

    public int Length { get; private set; }

    public ReadOnlySpan<byte> Bytes
    {
        get
        {
            ReadBack();
            return MemoryMarshal.CreateReadOnlySpan(ref MemoryMarshal.GetArrayDataReference(shared ?? bytes), Length);
        }
    }

    private bool IsOnlyOnGpu => shared is null && bytes.Length < Length;

    public void Set(ReadOnlySpan<byte> content)
    {
        if (changing)
            Spares<byte>.Grow(ref bytes, Math.Max(content.Length, ShortestChanging));
        else if (content.Length > bytes.Length)
            bytes = new byte[Math.Max(content.Length, bytes.Length * 2)];

        content.CopyTo(bytes);
        shared = null;
        Length = content.Length;
        changed = true;
    }

    /// <summary>Stands for the first bytes of an array of plain values, which must have that many.</summary>
    public void Share(Array values, int byteCount)
    {
        shared = values;
        Length = byteCount;
        changed = true;
    }

    /// <summary>Like <see cref="Share"/>, but lets go of the array when the GPU has its content.</summary>
    public void SetFinal<T>(T[] values) where T : unmanaged
    {
        Share(values, MemoryMarshal.AsBytes(values.AsSpan()).Length);
        isFinal = true;
        GpuOnly.Add(this);
    }

    public void ReadBack()
    {
        if (!IsOnlyOnGpu)
            return;

        bytes = new byte[Length];
        if (handle.IsLive)
        {
            Gpu.Api.BindBuffer(GLEnum.CopyReadBuffer, handle.Id);
            Gpu.Api.GetBufferSubData(GLEnum.CopyReadBuffer, 0, bytes.AsSpan());
        }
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
            if (isFinal)
            {
                shared = null;
                bytes = [];
            }
        }
    }

    public void Release() => handle.Release();
}
