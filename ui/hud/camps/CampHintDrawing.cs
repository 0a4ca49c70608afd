using System.Runtime.InteropServices;

namespace Kelvo.Ui;

/// <summary>The boxes and arrows of the camp hints, as one mesh of flat coloured shapes that lie on the ground.</summary>
internal sealed class CampHintDrawing : Component
{
    private const float Line = 10;
    private const float Lift = 8;
    private const float ArrowOffset = 110;
    private const float ArrowLen = 150;
    private const float ArrowWidth = 70;
    private const float FillAlpha = 0.18f;

    /// <summary>In metres; more than any map, so that the mesh is never culled.</summary>
    private const float WholeMap = 1000;

    /// <summary>Without a shadow the yellow arrow is lost on the sand of a camp.</summary>
    private static readonly Vector3 ShadowOffset = new(0.14f, 0, -0.18f);

    private readonly Mesh mesh = new() { Name = "CampHints" };
    private readonly List<MeshVertex> vertices = [];
    private readonly List<ushort> indices = [];

    public static CampHintDrawing Create()
    {
        var drawing = new SceneObject("CampHints").Add<CampHintDrawing>();
        var material = new Material(Shader.Find("Kelvo/CampHint")!);
        drawing.Object.Add(new MeshRenderer { Mesh = drawing.mesh, Material = material, CastShadows = false });
        return drawing;
    }

    /// <summary>A box reaches further above the ground than below, so its own middle would float.</summary>
    public static Vector3 MiddleOf(Bounds box) => KelvoUnits.Above(KelvoHeight.Snap(box.Center), Lift);

    public void Clear()
    {
        vertices.Clear();
        indices.Clear();
    }

    public void Upload()
    {
        mesh.SetVertices<MeshVertex>(CollectionsMarshal.AsSpan(vertices));
        mesh.SetIndices(CollectionsMarshal.AsSpan(indices));
        mesh.Bounds = new Bounds(Vector3.Zero, new Vector3(WholeMap));
    }

    public void Outline(Bounds box, Color color)
    {
        var middle = MiddleOf(box);
        var east = Vector3.UnitX * box.Extents.X;
        var north = Vector3.UnitZ * box.Extents.Z;
        ReadOnlySpan<Vector3> corners = [middle - east - north, middle + east - north, middle + east + north, middle - east + north];
        for (int i = 0; i < corners.Length; i++)
            Strip(corners[i], corners[(i + 1) % corners.Length], KelvoUnits.U(Line), color);
        Polygon(corners, color.WithAlpha(color.A * FillAlpha));
    }

    /// <summary>An arrow in the left or the right half of a box, pointing along a heading in degrees.</summary>
    public void Arrow(Bounds box, bool left, float heading, Color color)
    {
        var middle = MiddleOf(box) + Vector3.UnitX * KelvoUnits.U(left ? -ArrowOffset : ArrowOffset);
        ArrowShape(middle + ShadowOffset, heading, MobileUi.TextShadow);
        ArrowShape(middle, heading, color);
    }

    protected override void OnDestroy() => mesh.Dispose();

    private static Vector3 Across(Vector3 way) => new Vector3(-way.Z, 0, way.X).Normalized();

    private void ArrowShape(Vector3 middle, float heading, Color color)
    {
        var along = CampHints.ArrowDirection(heading) * KelvoUnits.U(ArrowLen);
        var halfHead = Across(along) * KelvoUnits.U(ArrowWidth / 2);
        var neck = middle + 0.1f * along;
        Strip(middle - along / 2, neck, KelvoUnits.U(0.36f * ArrowWidth), color);
        Polygon([neck - halfHead, middle + along / 2, neck + halfHead], color);
    }

    private void Strip(Vector3 from, Vector3 to, float width, Color color)
    {
        var half = Across(to - from) * (width / 2);
        Polygon([from - half, to - half, to + half, from + half], color);
    }

    private void Polygon(ReadOnlySpan<Vector3> corners, Color color)
    {
        int first = vertices.Count;
        foreach (var corner in corners)
            vertices.Add(new MeshVertex(corner, Vector3.UnitY, color));
        for (int i = 2; i < corners.Length; i++)
            indices.AddRange((ushort)first, (ushort)(first + i - 1), (ushort)(first + i));
    }
}
