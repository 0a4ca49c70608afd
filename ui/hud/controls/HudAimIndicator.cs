namespace Kelvo.Ui;

/// <summary>
/// The marker on the ground that shows where an aimed cast or attack will land: a circle or a rectangle, and a line to it.
/// </summary>
public sealed class HudAimIndicator : Component
{
    /// <summary>The smallest circle, in metres: it marks a point that has no area of its own, such as the end of a teleport.</summary>
    public const float PointRadius = 0.8f;

    private const float Lift = 0.12f;
    private const float WidestLine = 1.4f;

    private static readonly Color Normal = new(1f, 0.82f, 0.45f);
    private static readonly Color Cancel = new(1f, 0.25f, 0.2f);
    private static readonly PropertyId ColorId = Shader.Id("_Color");
    private static readonly PropertyId SizeId = Shader.Id("_Size");

    private MeshRenderer circle = null!;
    private MeshRenderer line = null!;
    private MeshRenderer rect = null!;

    public static Color ColorOf(bool cancel) => cancel ? Cancel : Normal;

    public static HudAimIndicator Create()
    {
        var root = new SceneObject("AimIndicator", active: false);
        var quad = new Mesh { Name = "AimQuad", Bounds = new Bounds(Vector3.Zero, Vector3.One) };
        quad.SetVertices<MeshVertex>([Corner(0, 0), Corner(1, 0), Corner(1, 1), Corner(0, 1)]);
        quad.SetIndices((ReadOnlySpan<ushort>)[0, 2, 1, 0, 3, 2]);
        var shader = Shader.Find("Kelvo/AimIndicator")!;
        shader.Compile();

        MeshRenderer Part(string name, int mode)
        {
            var material = new Material(shader);
            material.SetFloat("_Mode", mode);
            return new SceneObject(name, root).Add(new MeshRenderer { Mesh = quad, Material = material, CastShadows = false });
        }

        return root.Add(new HudAimIndicator { circle = Part("Circle", 0), line = Part("Line", 1), rect = Part("Rect", 2) });
    }

    public void Show(Vector3 centre, float radius, Vector3? from, Color color)
    {
        Object.SetActive(true);
        rect.Enabled = false;
        radius = MathF.Max(radius, PointRadius);
        Place(circle, centre, Vector3.UnitZ, 2f * radius, 2f * radius, color);
        Line(centre, radius, from, radius, color);
    }

    public void ShowRect(Vector3 centre, Vector3 direction, float length, float width, Vector3 from, Color color)
    {
        Object.SetActive(true);
        circle.Enabled = false;
        Place(rect, centre, direction, width, length, color);

        var towards = (centre - from).Flat().Normalized();
        float across = MathF.Abs(Vector3.Dot(towards, rect.Object.Right));
        float along = MathF.Abs(Vector3.Dot(towards, rect.Object.Forward));
        Line(centre, MathF.Min(width / 2f / across, length / 2f / along), from, width, color);
    }

    public void Hide() => Object.SetActive(false);

    protected override void OnDestroy() => circle.Mesh?.Dispose();

    private static MeshVertex Corner(float u, float v) => new() { Position = new Vector3(u - 0.5f, 0f, v - 0.5f), Uv = new Vector2(u, v) };

    private static void Place(MeshRenderer part, Vector3 centre, Vector3 direction, float width, float length, Color color)
    {
        part.Enabled = true;
        part.Material!.SetColor(ColorId, color);
        part.Material.SetVector(SizeId, new Vector4(width, length, 0f, 0f));
        part.Object.SetPose(centre + Vector3.UnitY * Lift, Maths.LookRotation(direction.Flat()));
        part.Object.LocalScale = new Vector3(width, 1f, length);
    }

    /// <summary>Runs from the caster to the edge of the shape, which lies <paramref name="gap"/> before its centre.</summary>
    private void Line(Vector3 centre, float gap, Vector3? from, float width, Color color)
    {
        var start = from ?? centre;
        var way = (centre - start).Flat();
        float length = way.Length() - gap;
        line.Enabled = length > 0.01f;
        if (line.Enabled)
            Place(line, start + way.Normalized() * (length / 2f), way, MathF.Min(width, WidestLine), length, color);
    }
}
