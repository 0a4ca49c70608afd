namespace Kelvo.Engine;

/// <summary>The particulars of a queued draw. The default is the first submesh for every camera, without shadows.</summary>
public struct DrawOptions
{
    public int SubMesh;

    /// <summary>Copied when the draw is queued.</summary>
    public MaterialBlock? Block;

    /// <summary>The only camera that draws it, or null for all.</summary>
    public Camera? Camera;

    /// <summary>
    /// The world box to cull and sort by. Without one a single draw takes the box of its mesh, and an instanced draw is never culled.
    /// </summary>
    public Bounds? Bounds;
    public bool CastShadows;
    public bool ReceiveShadows;
    public int Layer;
}
