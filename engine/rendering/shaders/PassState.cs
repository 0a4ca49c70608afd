namespace Kelvo.Engine;

/// <summary>A setting of a pass: a fixed number, or the property of the material that holds it.</summary>
internal readonly record struct StateSetting(int Fixed, PropertyId? Property = null)
{
    public int Resolve(MaterialBlock? block, Material material) =>
        Property is { } id ? (int)ShaderValues.Resolve(id, block, material).Vector.X : Fixed;
}

/// <summary>The draw state as a shader file gives it.</summary>
internal sealed record PassState
{
    public int Queue = RenderQueue.Opaque;
    public StateSetting Source = new((int)BlendFactor.One);
    public StateSetting Destination = new((int)BlendFactor.Zero);
    public StateSetting SourceAlpha = new((int)BlendFactor.One);
    public StateSetting DestinationAlpha = new((int)BlendFactor.Zero);
    public StateSetting Operation = new((int)BlendOperation.Add);
    public StateSetting DepthTest = new((int)Engine.DepthTest.LessEqual);
    public StateSetting DepthWrite = new(1);
    public StateSetting Cull = new((int)CullMode.Back);
    public ColorChannels Channels = ColorChannels.All;
    public Vector2 DepthOffset;

    public DrawState Resolve(MaterialBlock? block, Material material, Vector2 depthBias) => new(
        new BlendState(
            (BlendFactor)Source.Resolve(block, material),
            (BlendFactor)Destination.Resolve(block, material),
            (BlendFactor)SourceAlpha.Resolve(block, material),
            (BlendFactor)DestinationAlpha.Resolve(block, material),
            (BlendOperation)Operation.Resolve(block, material)),
        (DepthTest)DepthTest.Resolve(block, material),
        DepthWrite.Resolve(block, material) != 0,
        (CullMode)Cull.Resolve(block, material),
        Channels,
        DepthOffset + depthBias);
}
