/*
 * Describes blending, depth, culling and channel writes as plain values that GpuState.Apply
 * compares with the last ones applied. BlendFactor, BlendOperation and DepthTest index the tables
 * in GpuState, so the order of their members has to match those tables.
 */
namespace Kelvo.Engine;

public enum BlendFactor
{
    Zero,
    One,
    DstColor,
    SrcColor,
    OneMinusDstColor,
    SrcAlpha,
    OneMinusSrcColor,
    DstAlpha,
    OneMinusDstAlpha,
    OneMinusSrcAlpha,
}

public enum BlendOperation
{
    Add,
    Subtract,
    ReverseSubtract,
    Min,
    Max,
}

public enum DepthTest
{
    Always,
    Less,
    LessEqual,
    Equal,
    GreaterEqual,
    Greater,
}

public enum CullMode
{
    Off,
    Front,
    Back,
}

[Flags]
public enum ColorChannels
{
    None = 0,
    R = 1,
    G = 2,
    B = 4,
    A = 8,
    All = R | G | B | A,
}

/// <summary>How the fragments of one draw combine with what the target holds.</summary>
internal readonly record struct BlendState(
    BlendFactor Source, BlendFactor Destination, BlendFactor SourceAlpha, BlendFactor DestinationAlpha, BlendOperation Operation)
{
    /// <summary>
    /// Source times one plus destination times zero is the source itself, so GpuState switches
    /// blending off for it.
    /// </summary>
    public bool Replaces =>
        this == new BlendState(BlendFactor.One, BlendFactor.Zero, BlendFactor.One, BlendFactor.Zero, BlendOperation.Add);
}

/// <summary>The fixed-function settings of one draw.</summary>
internal readonly record struct DrawState(
    BlendState Blend, DepthTest DepthTest, bool DepthWrite, CullMode Cull, ColorChannels Channels, Vector2 DepthOffset);
