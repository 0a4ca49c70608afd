namespace Kelvo.Engine;

/// <summary>The forward pass of one camera.</summary>
internal static class CameraRenderer
{
    private static readonly VisibleDraws visible = new();

    public static void Render(Camera camera, RenderTarget? target)
    {
        SunShadows.Render(camera);
        Viewport.SetTarget(target);
        GpuState.Clear(camera.Background, depth: true);
        Viewport.SetMatrices(camera.View, camera.Projection);
        visible.Gather(camera, camera.Frustum, shadowCasters: false);
        CanvasRenderer.DrawWithin(camera, visible);
        visible.Submit();
    }
}
