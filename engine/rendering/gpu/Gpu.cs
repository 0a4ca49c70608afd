using Silk.NET.OpenGL;

namespace Kelvo.Engine;

/// <summary>The OpenGL context of the process, when there is one. Everything above it also works without, and then draws nothing.</summary>
public static class Gpu
{
    public const string ApiName = "OpenGL";

    private const GLEnum DedicatedKilobytes = (GLEnum)0x9047;

    private static GL? api;

    public static bool Available => api is not null;

    public static string Name { get; private set; } = "";

    /// <summary>0 when the driver doesn't tell.</summary>
    public static int MemoryMegabytes { get; private set; }

    public static string Version { get; private set; } = "";

    /// <summary>True when the processor does the drawing.</summary>
    public static bool IsSoftware { get; private set; }

    public static int MaxSamples { get; private set; } = 1;

    internal static float MaxAnisotropy { get; private set; } = 1;

    /// <summary>Counts the contexts of this process. Objects of an earlier context are stale and get uploaded again.</summary>
    internal static int Generation { get; private set; }

    internal static GL Api => api ?? throw new InvalidOperationException("There is no graphics context.");

    /// <summary>Waits until everything that was drawn so far is finished.</summary>
    public static void Finish() => api?.Finish();

    /// <summary>Between frames, after a garbage collection: deletes what that has found forgotten, and frees its memory.</summary>
    public static void FreeForgotten()
    {
        GC.WaitForPendingFinalizers();
        GpuHandle.DeleteGarbage();
        if (IsSoftware)
            EmptyRasterQueues();
        Finish();
        NativeHeap.ReturnFreeMemory();
    }

    internal static void Attach(GL gl)
    {
        api = gl;
        Generation++;
        Name = gl.GetStringS(StringName.Renderer);
        IsSoftware = Name.Contains("llvmpipe") || Name.Contains("softpipe") || Name.Contains("Software");
        Version = gl.GetStringS(StringName.Version);
        MaxSamples = gl.GetInteger(GLEnum.MaxSamples);
        MemoryMegabytes = gl.IsExtensionPresent("GL_NVX_gpu_memory_info") ? gl.GetInteger(DedicatedKilobytes) >> 10 : 0;
        MaxAnisotropy = gl.IsExtensionPresent("GL_EXT_texture_filter_anisotropic") ? gl.GetFloat(GLEnum.MaxTextureMaxAnisotropy) : 1;
        GpuState.Reset();
        if (IsSoftware)
            NativeHeap.KeepFreedMemory();
    }

    internal static void Detach()
    {
        api?.Dispose();
        api = null;
        IsSoftware = false;
        Generation++;
    }

    /// <summary>
    /// A software rasteriser that falls behind, as it does while loading, opens further queues. Each keeps its triangles and textures
    /// until it is used again, which came to 90 MB. Clearing the screen faster than it can follow uses them all.
    /// </summary>
    private static void EmptyRasterQueues()
    {
        const int Queues = 16;
        Viewport.SetTarget(null);
        for (int queue = 0; queue < Queues; queue++)
        {
            GpuState.Clear(Color.Black, depth: true);
            Api.Flush();
        }
    }
}
