/*
 * Builds a sample of each listed procedural shape into one mesh and shows it on the lawn.
 * AllShapes creates the shapes, places them in rows of five, bakes occlusion over the whole
 * builder and only then turns it into a mesh, so the baked shading is part of what is rendered.
 */
namespace Kelvo.Tools;

/// <summary>Shows the procedural vocabulary.</summary>
internal static class PrimitiveGallery
{
    private const int Columns = 5;
    private const float Spacing = 2.4f;

    [GalleryEntry("shapes", "every procedural shape, with baked occlusion")]
    private static void AllShapes(GalleryStage stage)
    {
        // The jittered icosphere takes its random numbers from a fixed seed, so repeated runs show
        // the same stone.
        Shape[] shapes =
        [
            Shapes.Box(new Vector3(1.2f, 1.4f, 1), 0.1f, new Vector2(0.7f)),
            Shapes.Prism(8, 0.8f, 0.6f, 1.4f, 0.12f),
            Shapes.Lathe(9, [new(0.7f, 0), new(0.3f, 0.6f), new(0.5f, 1.2f), new(0, 1.6f)], jag: 0.1f),
            Shapes.Lathe(18, [new(0.6f, 0), new(0.9f, 0.4f), new(0.5f, 0.9f), new(0, 1.1f)], radial: side => side % 3 == 0 ? 0.85f : 1),
            Shapes.Ball(0.7f, 10),
            Shapes.Icosphere(0.7f, 1).Jitter(new Random(1), 0.05f),
            Shapes.Crystal(0.5f, 1.8f, 6, 0.35f),
            Shapes.Tube(6, [new(0, 0, 0), new(0.5f, 0.8f, 0), new(-0.2f, 1.6f, 0)], [0.3f, 0.2f, 0]),
            Shapes.Plate([new(-0.7f, 0), new(0.7f, 0), new(0.7f, 1.3f), new(0, 0.7f), new(-0.7f, 1.3f)], 0.3f, 0.08f),
            Shapes.Ring(0.7f, 0.2f, 12, 6),
            Shapes.Sheet(new SheetForm(0.8f, 1.3f, 1.4f, 0.2f, 0.3f, 0.06f, 6, 4)),
        ];
        var builder = new MeshBuilder();
        var paint = Paint.Gradient(0x8F7A60, 0xDCC79C) with { Smoothness = 0.3f };
        foreach (var (index, shape) in shapes.Index())
        {
            // Columns are centred on x = 0 and rows run from back to front: index 7 lands at x =
            // 0, z = 0, and index 10 at x = -4.8, z = -2.4. Subtracting the lowest point of the
            // bounds stands each shape on the ground, wherever its own origin lies.
            var place = new Vector3((index % Columns - Columns / 2) * Spacing, -shape.Bounds.Min.Y, (1 - index / Columns) * Spacing);
            builder.Add(shape, Matrix4x4.CreateTranslation(place), paint);
        }

        // Has to follow the last Add, since it works on what the builder holds. The reach of 1 is
        // well below the spacing of 2.4.
        builder.BakeOcclusion(new OcclusionOptions(Reach: 1));
        MeshRenderer.Create("Shapes", builder.ToMesh("Shapes"), Primitives.NewMaterial(Color.White));
        stage.AddGround();
        stage.Camera.Orbit(new Vector3(0, 0.5f, 0), 11, 40);
    }
}
