/*
 * Keeps a copy of the bindings and draw settings last sent to OpenGL and compares new requests
 * with it. Attaching a context calls Reset, which sets the fixed defaults and marks the rest
 * unknown, so that the first bind and the first Apply go through. Whatever changes bindings behind
 * its back has to call ForgetBindings, as GpuHandle does after deleting an object.
 */
using Silk.NET.OpenGL;

namespace Kelvo.Engine;

/// <summary>Remembers what is bound and switched on, so that the driver only hears of changes.</summary>
internal static class GpuState
{
    /// <summary>The unit on which textures are bound while they are filled; no shader samples it.</summary>
    public const int UploadUnit = 15;

    /// <summary>
    /// Marks a binding as not known. Zero would not do, as it is the valid id for nothing bound.
    /// </summary>
    private const uint Unknown = uint.MaxValue;

    /// <summary>
    /// Indexed by the value of BlendFactor: SrcAlpha is 5 and finds the sixth entry. A member added
    /// there needs its entry at the same place here.
    /// </summary>
    private static readonly GLEnum[] Factors =
    [
        GLEnum.Zero, GLEnum.One, GLEnum.DstColor, GLEnum.SrcColor, GLEnum.OneMinusDstColor,
        GLEnum.SrcAlpha, GLEnum.OneMinusSrcColor, GLEnum.DstAlpha, GLEnum.OneMinusDstAlpha, GLEnum.OneMinusSrcAlpha,
    ];

    private static readonly GLEnum[] Operations = [GLEnum.FuncAdd, GLEnum.FuncSubtract, GLEnum.FuncReverseSubtract, GLEnum.Min, GLEnum.Max];
    private static readonly GLEnum[] Tests = [GLEnum.Always, GLEnum.Less, GLEnum.Lequal, GLEnum.Equal, GLEnum.Gequal, GLEnum.Greater];
    private static readonly uint[] textures = new uint[UploadUnit + 1];

    /// <summary>
    /// Null when the settings are unknown: each comparison in Apply then finds a difference and
    /// sets its part.
    /// </summary>
    private static DrawState? applied;
    private static uint program;
    private static uint vertexArray;

    public static void Reset()
    {
        var gl = Gpu.Api;
        gl.FrontFace(FrontFaceDirection.CW);
        // Stays on even for DepthTest.Always, because OpenGL writes no depth while the test is
        // disabled.
        gl.Enable(EnableCap.DepthTest);
        gl.Enable(EnableCap.TextureCubeMapSeamless);
        gl.Disable(EnableCap.Dither);
        gl.PixelStore(PixelStoreParameter.UnpackAlignment, 1);
        gl.PixelStore(PixelStoreParameter.PackAlignment, 1);
        applied = null;
        ForgetBindings();
    }

    /// <summary>
    /// OpenGL may give the id of a deleted object to a new one. If texture 7 were deleted and made
    /// again, a remembered 7 would make BindTexture skip a bind that is needed.
    /// </summary>
    public static void ForgetBindings()
    {
        program = Unknown;
        vertexArray = Unknown;
        Array.Fill(textures, Unknown);
    }

    public static void UseProgram(uint id)
    {
        if (program != id)
        {
            program = id;
            RenderStats.CountProgramSwitch();
            Gpu.Api.UseProgram(id);
        }
    }

    public static void BindVertexArray(uint id)
    {
        if (vertexArray != id)
        {
            vertexArray = id;
            Gpu.Api.BindVertexArray(id);
        }
    }

    public static void BindTexture(int unit, GLEnum target, uint id)
    {
        // The upload unit is bound even when the id matches, because the calls that fill a texture
        // act on the active unit, which a skipped bind leaves as it was.
        if (textures[unit] != id || unit == UploadUnit)
        {
            textures[unit] = id;
            Gpu.Api.ActiveTexture(TextureUnit.Texture0 + unit);
            Gpu.Api.BindTexture(target, id);
        }
    }

    public static void Apply(in DrawState state)
    {
        var gl = Gpu.Api;
        if (applied?.Blend != state.Blend)
            ApplyBlend(state.Blend);

        if (applied?.DepthTest != state.DepthTest || applied?.DepthWrite != state.DepthWrite)
        {
            gl.DepthFunc(Tests[(int)state.DepthTest]);
            gl.DepthMask(state.DepthWrite);
        }

        if (applied?.Cull != state.Cull)
        {
            Switch(EnableCap.CullFace, state.Cull != CullMode.Off);
            gl.CullFace(state.Cull == CullMode.Front ? GLEnum.Front : GLEnum.Back);
        }

        if (applied?.Channels != state.Channels)
            ApplyChannels(state.Channels);

        if (applied?.DepthOffset != state.DepthOffset)
        {
            Switch(EnableCap.PolygonOffsetFill, state.DepthOffset != Vector2.Zero);
            gl.PolygonOffset(state.DepthOffset.X, state.DepthOffset.Y);
        }

        applied = state;
    }

    public static void Clear(Color? color, bool depth)
    {
        var gl = Gpu.Api;
        // Clearing obeys the depth and colour masks, so both are opened first. That departs from
        // the applied state, which is dropped so that the next Apply sets everything again.
        gl.DepthMask(true);
        ApplyChannels(ColorChannels.All);
        applied = null;
        if (color is { } fill)
            gl.ClearColor(fill.R, fill.G, fill.B, fill.A);

        gl.Clear((color.HasValue ? ClearBufferMask.ColorBufferBit : 0) | (depth ? ClearBufferMask.DepthBufferBit : 0));
    }

    /// <summary>Limits drawing to a rectangle in pixels from the lower left corner; null lifts the limit.</summary>
    public static void SetScissor(Rect? area)
    {
        Switch(EnableCap.ScissorTest, area.HasValue);
        if (area is { } rect)
        {
            int left = (int)MathF.Round(rect.X);
            int bottom = (int)MathF.Round(rect.Y);
            // Subtracts rounded edges instead of rounding the width, so that neighbours meet: X
            // 0.4 and width 10.2 cover 0 to 11, and an area starting at 10.6 begins at 11. A
            // negative width would turn huge as a uint, hence the floor of 0.
            int width = Math.Max(0, (int)MathF.Round(rect.X + rect.Width) - left);
            int height = Math.Max(0, (int)MathF.Round(rect.Y + rect.Height) - bottom);
            Gpu.Api.Scissor(left, bottom, (uint)width, (uint)height);
        }
    }

    public static void Switch(EnableCap capability, bool on)
    {
        if (on)
        {
            Gpu.Api.Enable(capability);
        }
        else
        {
            Gpu.Api.Disable(capability);
        }
    }

    private static void ApplyBlend(BlendState blend)
    {
        Switch(EnableCap.Blend, !blend.Replaces);
        Gpu.Api.BlendEquation(Operations[(int)blend.Operation]);
        Gpu.Api.BlendFuncSeparate(
            Factors[(int)blend.Source], Factors[(int)blend.Destination], Factors[(int)blend.SourceAlpha],
            Factors[(int)blend.DestinationAlpha]);
    }

    private static void ApplyChannels(ColorChannels on) =>
        Gpu.Api.ColorMask(
            (on & ColorChannels.R) != 0, (on & ColorChannels.G) != 0, (on & ColorChannels.B) != 0, (on & ColorChannels.A) != 0);
}
