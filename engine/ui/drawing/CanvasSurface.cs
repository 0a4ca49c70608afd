namespace Kelvo.Engine;

/// <summary>Where a canvas is drawn: how its screen pixels map to the target's, and whether what is nearer hides it.</summary>
internal readonly record struct CanvasSurface(Matrix4x4 Projection, Vector2 PixelScale, DepthTest DepthTest)
{
    public static CanvasSurface Overlay => new(ScreenAt(0), Vector2.One, DepthTest.Always);

    /// <summary>The plane that fills a camera's picture at a distance, on the target that the camera is drawing into.</summary>
    public static CanvasSurface Before(Camera camera, float distance)
    {
        var clip = Vector4.Transform(new Vector4(0, 0, -distance, 1), camera.Projection);
        var targetSize = Viewport.Target is { } target ? new Vector2(target.Width, target.Height) : Screen.Size;
        return new CanvasSurface(ScreenAt(clip.Z / clip.W), targetSize / Screen.Size, DepthTest.LessEqual);
    }

    public Rect? ToTarget(Rect? onScreen) => onScreen is { } area ? Rect.FromMinMax(area.Min * PixelScale, area.Max * PixelScale) : null;

    private static Matrix4x4 ScreenAt(float clipDepth) =>
        Projections.Orthographic(0, Screen.Width, 0, Screen.Height, -1, 1) with { M43 = clipDepth };
}
