namespace Kelvo.Engine;

/// <summary>
/// A recipe for a tree of scene objects. Templates are made by code and published with <c>Resources.Provide</c>. The recipe fills an
/// inactive root, so the components are created only when the whole tree stands in its place.
/// </summary>
public sealed class Template(string name, Action<SceneObject> build) : IResource<Template>
{
    public static string[] Extensions { get; } = [];

    public string Name { get; } = name;

    public static Template Read(string path, byte[] bytes) => throw new NotSupportedException("Templates have no file format.");

    /// <summary>A new copy at the origin of a parent, or of the world.</summary>
    public SceneObject Instantiate(SceneObject? parent = null, bool active = true)
    {
        var root = new SceneObject(Name, parent, active: false);
        build(root);
        root.SetActive(active);
        return root;
    }

    /// <summary>A new copy at a place in the world.</summary>
    public SceneObject Instantiate(Vector3 position, Quaternion rotation, SceneObject? parent = null)
    {
        var root = Instantiate(parent, active: false);
        root.Position = position;
        root.Rotation = rotation;
        root.SetActive(true);
        return root;
    }

    public override string ToString() => Name;
}
