namespace Kelvo.Engine;

/// <summary>Shared white meshes of unit size round the origin, and the plain lit material.</summary>
public static class Primitives
{
    public const string LitShader = "Kelvo/Lit";

    private const int RoundSides = 16;

    /// <summary>In the x-y plane, facing −z, with texture coordinates from 0 to 1.</summary>
    public static Mesh Quad => field ??= MakeQuad("Quad", 0.5f);

    /// <summary>A quad from −1 to 1: it covers the target when all matrices are the identity.</summary>
    public static Mesh FullScreen => field ??= MakeQuad("Full screen", 1);

    public static Mesh Cube => field ??= Make("Cube", Shapes.Box(Vector3.One, 0), 0);

    public static Mesh Sphere => field ??= Make("Sphere", Shapes.Ball(0.5f, RoundSides), 1);

    /// <summary>2 high and 1 wide.</summary>
    public static Mesh Capsule => field ??= Make(
        "Capsule", Shapes.Ball(0.5f, RoundSides + 2).Deform(point => point + Vector3.UnitY * 0.5f * MathF.Sign(point.Y)), 1);

    /// <summary>Lit like the world: vertex colours times an sRGB colour.</summary>
    public static Material NewMaterial(Color color)
    {
        var material = new Material(LitShader);
        material.SetColor("_Color", color);
        return material;
    }

    /// <summary>A new object that shows a mesh in light grey.</summary>
    public static SceneObject Create(Mesh mesh, SceneObject? parent = null) =>
        MeshRenderer.Create(mesh.Name, mesh, NewMaterial(new Color(0.8f, 0.8f, 0.8f)), parent).Object;

    private static Mesh Make(string name, Shape shape, float smoothness)
    {
        var builder = new MeshBuilder();
        builder.Add(shape, Matrix4x4.Identity, new Paint(Color.White, Color.White) { Smoothness = smoothness });
        return builder.ToMesh(name);
    }

    private static Mesh MakeQuad(string name, float half)
    {
        MeshVertex Corner(float u, float v) =>
            new(new Vector3(u * 2 - 1, v * 2 - 1, 0) * half, -Vector3.UnitZ, Color.White) { Uv = new Vector2(u, v) };

        var mesh = new Mesh(name);
        mesh.SetVertices([Corner(0, 0), Corner(0, 1), Corner(1, 1), Corner(1, 0)]);
        mesh.SetIndices((ReadOnlySpan<ushort>)[0, 1, 2, 0, 2, 3]);
        return mesh;
    }
}
