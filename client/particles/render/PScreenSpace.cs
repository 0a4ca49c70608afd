using Kelvo.Client.Particles;

namespace Kelvo.Client;

/// <summary>
/// Draws screen-space definitions: directly, or into a small target that is then laid over the frame. They are authored in a square
/// whose left edge is x = 100, its right x = -100, its top y = 100 and its bottom y = -100.
/// </summary>
public static class PScreenSpace
{
    internal const string CompositeShader = "KelvoParticleScreenComposite";

    private const float HalfScreen = 100 * PMath.UnitToMeter;
    private const float FarthestSortDistance = 2;
    private const float SortStep = 0.001f;
    private const int SmallestTarget = 16;

    /// <summary>How many times smaller than the screen the low-resolution target is.</summary>
    public static int LowResDivisor = 4;

    private static readonly PropertyId MatrixId = "_KelvoScreenSpaceMatrix";
    private static readonly PropertyId MainTexId = "_MainTex";
    private static readonly CommandList commands = new();

    private static readonly Matrix4x4 ScreenMatrix = new(
        -1 / HalfScreen, 0, 0, 0,
        0, 0, 0, 0,
        0, 1 / HalfScreen, 0, 0,
        0, 0, 0.5f, 1);

    private static RenderTarget? target;
    private static Material? composite;

    public static PRenderContext Ctx { get; } = NewContext();
    public static PRenderContext LowCtx { get; } = NewContext();

    internal static void Begin()
    {
        Ctx.Clear();
        LowCtx.Clear();
    }

    /// <summary>Screen systems are drawn in the order of these calls.</summary>
    internal static void Draw(PSystem system, bool lowRes) => (lowRes ? LowCtx : Ctx).Draw(system, NextSortDistance());

    internal static void Submit(Camera camera)
    {
        Shader.Globals.SetMatrix(MatrixId, ScreenMatrix);
        Ctx.Submit(camera);
        if (LowCtx.DrawCalls > 0)
            RenderLowRes(camera);
    }

    private static float NextSortDistance() => FarthestSortDistance - SortStep * Ctx.Systems;

    private static void RenderLowRes(Camera camera)
    {
        int divisor = Math.Max(LowResDivisor, 1);
        int width = Math.Max(SmallestTarget, camera.PixelWidth / divisor);
        int height = Math.Max(SmallestTarget, camera.PixelHeight / divisor);
        if (target is null || target.Width != width || target.Height != height)
        {
            target?.Dispose();
            target = new RenderTarget(width, height) { Name = "particles screen" };
        }

        commands.Reset();
        commands.SetTarget(target);
        commands.Clear(new Color(0, 0, 0, 0), depth: false);
        LowCtx.Record(commands);
        commands.Execute();

        composite ??= Shader.Find(CompositeShader) is { } shader ? new Material(shader) : null;
        if (composite is not null)
        {
            composite.SetTexture(MainTexId, target);
            PRenderContext.Queue(Primitives.FullScreen, 0, composite, camera, NextSortDistance());
        }
    }

    private static PRenderContext NewContext() => new(isScreen: true)
    {
        CamPos = PMath.ToOstra(new Vector3(0, 0, -1000)),
        CamFwd = Vector3.UnitY,
        CamRight = -Vector3.UnitX,
        CamUp = Vector3.UnitZ,
        ScreenHeightTan = 0.1f,
    };
}
