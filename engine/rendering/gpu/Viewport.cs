/*
 * Holds the current target and matrices, and passes the target size, the matrices and the camera
 * position to the shaders as global values. SetTarget and SetMatrices flush DrawList first, since
 * its pending calls belong to the old settings. Read switches the target for a moment and then
 * restores it.
 */
using Silk.NET.OpenGL;

namespace Kelvo.Engine;

/// <summary>Where draws go at the moment and through which matrices; publishes both to the shaders.</summary>
internal static class Viewport
{
    private static readonly PropertyId ViewId = "_View";
    private static readonly PropertyId ProjectionId = "_Projection";
    private static readonly PropertyId ViewProjectionId = "_ViewProjection";
    private static readonly PropertyId CameraPositionId = "_CameraPosition";
    private static readonly PropertyId TargetSizeId = "_TargetSize";

    /// <summary>Stands in for the window's own picture when there is no display.</summary>
    public static RenderTarget? Backbuffer { get; set; }

    /// <summary>Null for the screen.</summary>
    public static RenderTarget? Target { get; private set; }

    public static Matrix4x4 View { get; private set; } = Matrix4x4.Identity;

    public static Matrix4x4 Projection { get; private set; } = Matrix4x4.Identity;

    public static void SetTarget(RenderTarget? target)
    {
        DrawList.Flush();
        // Setting the same target again doesn't finish it, so drawing on it can go on.
        if (Target != target)
            Target?.FinishDrawing();

        Target = target;
        // Null means the screen: Backbuffer if there is one, otherwise framebuffer 0 at the size
        // of Screen.
        var actual = target ?? Backbuffer;
        int width = actual?.Width ?? Screen.Width;
        int height = actual?.Height ?? Screen.Height;
        Gpu.Api.BindFramebuffer(GLEnum.Framebuffer, actual?.PrepareFramebuffer() ?? 0);
        Gpu.Api.Viewport(0, 0, (uint)width, (uint)height);
        // Makes OpenGL encode linear shader output as sRGB when it is written.
        GpuState.Switch(EnableCap.FramebufferSrgb, actual?.Format == TextureFormat.Srgba8);
        GpuState.SetScissor(null);
        Shader.Globals.SetVector(TargetSizeId, new Vector4(width, height, 1f / width, 1f / height));
    }

    public static void SetMatrices(in Matrix4x4 view, in Matrix4x4 projection)
    {
        DrawList.Flush();
        View = view;
        Projection = projection;
        // The inverse of the view matrix takes the eye from the origin to its place in the world,
        // so its translation is the camera position.
        Matrix4x4.Invert(view, out var eye);
        Shader.Globals.SetMatrix(ViewId, view);
        Shader.Globals.SetMatrix(ProjectionId, projection);
        Shader.Globals.SetMatrix(ViewProjectionId, view * projection);
        Shader.Globals.SetVector(CameraPositionId, new Vector4(eye.Translation, 1));
    }

    /// <summary>Reads a target, or the screen, back from the GPU.</summary>
    public static Picture Read(RenderTarget? target)
    {
        var previous = Target;
        SetTarget(target);
        // Comes after SetTarget, which has drawn what was pending and bound the framebuffer.
        target?.BindForReading();
        var picture = new Picture(target?.Width ?? Screen.Width, target?.Height ?? Screen.Height);
        Gpu.Api.ReadPixels(0, 0, (uint)picture.Width, (uint)picture.Height, GLEnum.Rgba, GLEnum.UnsignedByte, picture.Pixels.AsSpan());
        SetTarget(previous);
        return picture;
    }

    /// <summary>
    /// Forgets the targets without a flush or an OpenGL call, so it needs no context.
    /// </summary>
    public static void Reset()
    {
        Backbuffer = null;
        Target = null;
    }
}
