using System.Collections.Concurrent;

namespace Kelvo.Engine;

internal enum GpuObjectKind
{
    Buffer,
    VertexArray,
    Texture,
    Framebuffer,
    Renderbuffer,
    Query,
    Program,
}

/// <summary>Owns one OpenGL object. Released or forgotten, the object is deleted at the start of the next drawn frame.</summary>
internal sealed class GpuHandle(GpuObjectKind kind)
{
    private static readonly ConcurrentQueue<(GpuObjectKind Kind, uint Id, int Generation)> garbage = new();

    private int generation = -1;

    ~GpuHandle() => Release();

    public uint Id { get; private set; }

    /// <summary>Whether the object exists in the current context.</summary>
    public bool IsLive => generation == Gpu.Generation;

    public static void DeleteGarbage()
    {
        while (garbage.TryDequeue(out var dead))
        {
            if (dead.Generation == Gpu.Generation)
            {
                Delete(dead.Kind, dead.Id);
                GpuState.ForgetBindings();
            }
        }
    }

    /// <summary>Makes the object unless it exists. True when it is new and so still empty.</summary>
    public bool Create()
    {
        if (IsLive)
            return false;

        var gl = Gpu.Api;
        generation = Gpu.Generation;
        Id = kind switch
        {
            GpuObjectKind.Buffer => gl.GenBuffer(),
            GpuObjectKind.VertexArray => gl.GenVertexArray(),
            GpuObjectKind.Texture => gl.GenTexture(),
            GpuObjectKind.Framebuffer => gl.GenFramebuffer(),
            GpuObjectKind.Renderbuffer => gl.GenRenderbuffer(),
            GpuObjectKind.Query => gl.GenQuery(),
            _ => gl.CreateProgram(),
        };
        return true;
    }

    /// <summary>Gives the object up. The handle can make a new one afterwards.</summary>
    public void Release()
    {
        if (IsLive)
            garbage.Enqueue((kind, Id, generation));

        generation = -1;
    }

    private static void Delete(GpuObjectKind kind, uint id)
    {
        var gl = Gpu.Api;
        switch (kind)
        {
            case GpuObjectKind.Buffer:
                gl.DeleteBuffer(id);
                break;
            case GpuObjectKind.VertexArray:
                gl.DeleteVertexArray(id);
                break;
            case GpuObjectKind.Texture:
                gl.DeleteTexture(id);
                break;
            case GpuObjectKind.Framebuffer:
                gl.DeleteFramebuffer(id);
                break;
            case GpuObjectKind.Renderbuffer:
                gl.DeleteRenderbuffer(id);
                break;
            case GpuObjectKind.Query:
                gl.DeleteQuery(id);
                break;
            default:
                gl.DeleteProgram(id);
                break;
        }
    }
}
