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
        if (camera.ClearsToSky && SceneLighting.Sky is { } sky)
        {
            DrawList.Add(new Drawable(Primitives.FullScreen, 0, sky, null, false), sky.Shader.Pass(0), [Matrix4x4.Identity]);
            DrawList.Flush();
        }

        visible.Gather(camera, camera.Frustum, shadowCasters: false);
        CanvasRenderer.DrawWithin(camera, visible);
        visible.Submit();
    }
}
