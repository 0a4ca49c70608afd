namespace Kelvo.Client.Particles;

/// <summary>What stands for a model path: rigid parts, and perhaps a template whose copies play <paramref name="Sequences"/>.</summary>
public sealed record PModel(PModel.Part[] Parts, Template? Animated, PAnimatedModel.Seq[] Sequences)
{
    public PModel(Part part)
        : this([part], null, [])
    {
    }

    /// <param name="Materials">One for each submesh; the last serves all further ones.</param>
    /// <param name="Local">From the mesh into the model.</param>
    public sealed record Part(Mesh Mesh, Material[] Materials, Matrix4x4 Local);
}
