/*
 * Lets the GPU draw into a texture that shaders can sample afterwards. PrepareFramebuffer builds
 * the GPU objects on first use and returns the framebuffer to draw into; FinishDrawing must follow
 * before the texture is sampled. With multisampling, colour is drawn into a renderbuffer and then
 * resolved into the texture. Whether the plain framebuffer exists decides if everything is
 * assembled anew.
 */
using Silk.NET.OpenGL;

namespace Kelvo.Engine;

/// <summary>A texture that can be drawn into, with a depth buffer and multisampling of its own if asked for.</summary>
public sealed class RenderTarget(
    int width, int height, TextureFormat format = TextureFormat.Rgba8, bool depthBuffer = false, int samples = 1, bool mipmaps = false)
    : Texture(width, height, format, mipmaps)
{
    private readonly GpuHandle framebuffer = new(GpuObjectKind.Framebuffer);
    private readonly GpuHandle sampledFramebuffer = new(GpuObjectKind.Framebuffer);
    private readonly GpuHandle sampledColor = new(GpuObjectKind.Renderbuffer);
    private readonly GpuHandle depth = new(GpuObjectKind.Renderbuffer);

    public int Samples { get; } = samples;

    /// <summary>
    /// The GPU's limit counts too: 8 samples on a limit of 4 become 4, and a limit of 1 turns
    /// multisampling off.
    /// </summary>
    private bool IsMultisampled => Math.Min(Samples, Gpu.MaxSamples) > 1;

    /// <summary>Reads the colours back from the GPU. Slow: for screenshots and tests.</summary>
    public Picture ReadPixels() => Viewport.Read(this);

    public override void Dispose()
    {
        KeepOnlyPicture();
        base.Dispose();
    }

    /// <summary>Frees all that drawing into it needs. Drawing into it again would start with an empty picture.</summary>
    public void KeepOnlyPicture()
    {
        // The texture's own handle stays, so the picture can still be sampled. With the
        // framebuffer gone, the next PrepareFramebuffer runs Assemble again, which clears.
        framebuffer.Release();
        sampledFramebuffer.Release();
        sampledColor.Release();
        depth.Release();
    }

    /// <summary>The framebuffer to draw into.</summary>
    internal uint PrepareFramebuffer()
    {
        if (framebuffer.Create())
            Assemble();

        return IsMultisampled ? sampledFramebuffer.Id : framebuffer.Id;
    }

    /// <summary>Makes what was drawn readable as a texture.</summary>
    internal void FinishDrawing()
    {
        // Nothing has been drawn since creation or KeepOnlyPicture, so there is nothing to
        // resolve.
        if (!framebuffer.IsLive)
            return;

        if (IsMultisampled)
        {
            // A blit is clipped by the scissor rectangle, so one left over from drawing would
            // resolve only a part.
            GpuState.SetScissor(null);
            Gpu.Api.BindFramebuffer(GLEnum.ReadFramebuffer, sampledFramebuffer.Id);
            Gpu.Api.BindFramebuffer(GLEnum.DrawFramebuffer, framebuffer.Id);
            Gpu.Api.BlitFramebuffer(0, 0, Width, Height, 0, 0, Width, Height, ClearBufferMask.ColorBufferBit, GLEnum.Nearest);
        }

        // Comes after the resolve, because the smaller levels are computed from level 0.
        GenerateMipmaps();
    }

    internal void BindForReading()
    {
        // Multisampled pixels cannot be read directly, so they are resolved first and read from
        // the plain framebuffer.
        FinishDrawing();
        Gpu.Api.BindFramebuffer(GLEnum.ReadFramebuffer, framebuffer.Id);
    }

    private void Assemble()
    {
        var gl = Gpu.Api;
        bool depthOnly = Format == TextureFormat.Depth16;
        // Creates the texture and its storage, which must exist before it can be attached.
        Prepare();
        gl.BindFramebuffer(GLEnum.Framebuffer, framebuffer.Id);
        gl.FramebufferTexture2D(GLEnum.Framebuffer, depthOnly ? GLEnum.DepthAttachment : GLEnum.ColorAttachment0, Dimension, handle.Id, 0);
        if (depthOnly)
        {
            // Without a colour attachment, older OpenGL versions call a framebuffer incomplete
            // unless both buffers are none.
            gl.DrawBuffer(GLEnum.None);
            gl.ReadBuffer(GLEnum.None);
        }
        else if (IsMultisampled)
        {
            sampledFramebuffer.Create();
            // This framebuffer stays bound, so the depth buffer, the check and the clear below
            // apply to it.
            gl.BindFramebuffer(GLEnum.Framebuffer, sampledFramebuffer.Id);
            Attach(sampledColor, Layout.Storage, GLEnum.ColorAttachment0);
        }

        if (depthBuffer && !depthOnly)
            Attach(depth, GLEnum.DepthComponent24, GLEnum.DepthAttachment);

        var status = gl.CheckFramebufferStatus(GLEnum.Framebuffer);
        if (status != GLEnum.FramebufferComplete)
            Log.Error($"[Render] The target \"{Name}\" ({Width}x{Height} {Format}) cannot be drawn into: {status}");

        // New storage has undefined content, and a leftover scissor rectangle would limit the
        // clear.
        GpuState.SetScissor(null);
        GpuState.Clear(default(Color), depth: true);
    }

    private void Attach(GpuHandle renderbuffer, GLEnum storage, GLEnum attachment)
    {
        var gl = Gpu.Api;
        // Colour and depth need equal sample counts to form a complete framebuffer; 0 means plain
        // storage.
        uint sampleCount = IsMultisampled ? (uint)Math.Min(Samples, Gpu.MaxSamples) : 0;
        renderbuffer.Create();
        gl.BindRenderbuffer(GLEnum.Renderbuffer, renderbuffer.Id);
        gl.RenderbufferStorageMultisample(GLEnum.Renderbuffer, sampleCount, storage, (uint)Width, (uint)Height);
        gl.FramebufferRenderbuffer(GLEnum.Framebuffer, attachment, GLEnum.Renderbuffer, renderbuffer.Id);
    }
}
