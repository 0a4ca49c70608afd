namespace Kelvo.Engine;

/// <summary>Turns <see cref="RenderSettings.MeshErrorPixels"/> into metres for the things that one camera sees.</summary>
public readonly struct DetailGauge(Camera camera)
{
    /// <summary>Below this height the picture gets no coarser meshes: they would lose their shape before anybody gained speed.</summary>
    private const int LowestPicture = 720;

    private readonly Vector3 eye = camera.Object.Position;
    private readonly float errorPerMetre =
        RenderSettings.MeshErrorPixels * 2 / (camera.Projection.M22 * Math.Max(camera.PixelHeight, LowestPicture));

    /// <summary>The error that goes unnoticed in a mesh placed like this, in the mesh's own units.</summary>
    public float Tolerance(in Matrix4x4 placement) =>
        errorPerMetre * Vector3.Distance(eye, placement.Translation) / new Vector3(placement.M21, placement.M22, placement.M23).Length();
}
