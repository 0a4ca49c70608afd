namespace Kelvo.Engine;

/// <summary>The sun's one shadow map, laid over the place that the camera looks at.</summary>
internal static class SunShadows
{
    private const float WidthPerDistance = 1.02f;
    private const float WidthMargin = 7;

    // The width moves in steps, so that shadow edges do not crawl while the camera zooms.
    private const float WidthStep = 2;
    private const float DepthMargin = 40;
    private const float LevelViewDistance = 6;
    private const float NormalOffsetInTexels = 1.7f;

    private static readonly Vector2 CasterBias = new(2, 3);
    private static readonly Matrix4x4 ClipToTexture = Matrix4x4.CreateScale(0.5f) * Matrix4x4.CreateTranslation(0.5f, 0.5f, 0.5f);
    private static readonly PropertyId MapId = "_ShadowMap";
    private static readonly PropertyId MatrixId = "_ShadowMatrix";
    private static readonly PropertyId ParamsId = "_ShadowParams";
    private static readonly VisibleDraws casters = new();

    private static RenderTarget? map;

    public static void Render(Camera camera)
    {
        var sun = DirectionalLight.Sun;
        if (sun is null || sun.Shadows == LightShadows.None || RenderSettings.ShadowDistance <= 0)
        {
            Shader.Globals.SetVector(ParamsId, Vector4.Zero);
            return;
        }

        int size = RenderSettings.ShadowMapSize;
        float distance = FocusDistance(camera);
        float halfWidth = MathF.Ceiling((WidthPerDistance * distance + WidthMargin) / WidthStep) * WidthStep;
        float texel = 2 * halfWidth / size;
        var view = ViewOf(sun, camera.Object.Position + camera.Object.Forward * distance, texel);
        var projection =
            Projections.Orthographic(-halfWidth, halfWidth, -halfWidth, halfWidth, -halfWidth - DepthMargin, halfWidth + DepthMargin);
        DrawCasters(camera, view, projection, size);

        float softness = sun.Shadows == LightShadows.Soft ? 1f / size : 0;
        Shader.Globals.SetTexture(MapId, map);
        Shader.Globals.SetMatrix(MatrixId, view * projection * ClipToTexture);
        Shader.Globals.SetVector(ParamsId, new Vector4(sun.ShadowStrength, softness, texel * NormalOffsetInTexels, 0));
    }

    private static void DrawCasters(Camera camera, in Matrix4x4 view, in Matrix4x4 projection, int size)
    {
        if (map?.Width != size)
        {
            map?.Dispose();
            map = new RenderTarget(size, size, TextureFormat.Depth16) { Name = "Sun shadows" };
        }

        Viewport.SetTarget(map);
        GpuState.Clear(null, depth: true);
        Viewport.SetMatrices(view, projection);
        DrawList.DepthBias = CasterBias;
        casters.Gather(camera, new Frustum(view * projection), shadowCasters: true);
        casters.Submit();
        DrawList.DepthBias = Vector2.Zero;
    }

    /// <summary>How far away the line of sight meets the level y = 0.</summary>
    private static float FocusDistance(Camera camera)
    {
        float descent = -camera.Object.Forward.Y;
        float distance = descent > 0.2f ? camera.Object.Position.Y / descent : LevelViewDistance;
        return Math.Clamp(distance, 0, RenderSettings.ShadowDistance);
    }

    /// <summary>Centred on whole texels, so that shadow edges stand still while the camera pans.</summary>
    private static Matrix4x4 ViewOf(DirectionalLight sun, Vector3 focus, float texel)
    {
        var turned = Projections.View(Vector3.Zero, sun.Object.Rotation);
        var center = Vector3.Round(Vector3.Transform(focus, turned) / texel) * texel;
        return turned * Matrix4x4.CreateTranslation(-center);
    }
}
