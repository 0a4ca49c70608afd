namespace Kelvo.Engine;

/// <summary>Draws the frame: every camera with its shadows, renderers and queued draws, then the overlay.</summary>
public static class Graphics
{
    private const string Context = "[Render]";

    private static readonly PropertyId TimeId = "_Time";
    private static readonly Queue<Action> preparations = new();

    /// <summary>Raised once before the cameras draw, after all late updates.</summary>
    public static event Action? FrameRendering;

    /// <summary>Raised before a camera draws; draws queued here are still in time.</summary>
    public static event Action<Camera>? CameraRendering;

    /// <summary>Raised when the scene is finished and the screen is the target: command lists executed here appear on top.</summary>
    public static event Action? Overlay;

    /// <summary>Set while an opaque overlay fills the screen: the main camera rests.</summary>
    public static bool SceneCovered { get; set; }

    /// <summary>Queues a mesh for the cameras of this frame.</summary>
    public static void Draw(Mesh mesh, in Matrix4x4 matrix, Material material, in DrawOptions options = default) =>
        QueuedDraws.Add(mesh, new ReadOnlySpan<Matrix4x4>(in matrix), material, options, options.Bounds ?? mesh.Bounds.Transformed(matrix));

    /// <summary>Queues any number of copies of a mesh. Arrays in the block feed the shader's <c>#instance</c> values.</summary>
    public static void DrawInstanced(Mesh mesh, ReadOnlySpan<Matrix4x4> matrices, Material material, in DrawOptions options = default) =>
        QueuedDraws.Add(mesh, matrices, material, options, options.Bounds);

    /// <summary>Runs work that needs the GPU once, before the next frame that is drawn.</summary>
    public static void BeforeNextFrame(Action work) => preparations.Enqueue(work);

    /// <summary>Compiles the grading that a hero's death switches on, ahead of its first use.</summary>
    public static void PrepareDeathLook() => FinalPass.CompileDeathLook();

    internal static void RenderFrame()
    {
        FrameProbe.Enter(typeof(Graphics));
        int queuedByComponents = QueuedDraws.All.Length;
        GpuHandle.DeleteGarbage();
        if (Gpu.IsSoftware)
            NativeHeap.ReturnFreeMemoryNowAndThen();

        Viewport.SetTarget(null);
        Shader.Globals.SetVector(TimeId, new Vector4(Time.Now, Time.Unscaled, Time.Delta, 0));
        Guard.Raise(FrameRendering, Context);
        SceneLighting.Publish();
        while (preparations.TryDequeue(out var work))
            Guard.Run(work, Context);

        if (!RenderMainCamera())
            GpuState.Clear(new Color(0, 0, 0, 1), depth: true);

        Guard.Raise(Overlay, Context);
        QueuedDraws.KeepFirst(queuedByComponents);
        RenderStats.EndFrame();
    }

    /// <summary>True when a camera filled the screen.</summary>
    private static bool RenderMainCamera()
    {
        var camera = SceneCovered ? null : Camera.Main;
        if (camera is not null)
        {
            Guard.Raise(CameraRendering, camera, Context);
            var sceneTarget = FinalPass.SceneTarget();
            CameraRenderer.Render(camera, sceneTarget);
            FinalPass.Present(sceneTarget);
        }

        Viewport.SetTarget(null);
        return camera is not null;
    }
}
