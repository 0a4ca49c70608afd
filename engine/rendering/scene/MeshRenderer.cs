namespace Kelvo.Engine;

/// <summary>Shows a rigid mesh.</summary>
public sealed class MeshRenderer : Renderer
{
    /// <summary>A new object that shows a mesh.</summary>
    public static MeshRenderer Create(string name, Mesh mesh, Material material, SceneObject? parent = null) =>
        new SceneObject(name, parent).Add(new MeshRenderer { Mesh = mesh, Material = material });
}
