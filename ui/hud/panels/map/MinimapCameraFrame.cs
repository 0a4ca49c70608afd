namespace Kelvo.Ui;

/// <summary>The outline of the ground that the camera sees, on a map.</summary>
public sealed class MinimapCameraFrame : Graphic
{
    private const int Corners = 4;
    private const float MinMoveSquared = 0.1f;
    private const float LineWidth = 2;

    /// <summary>The line fades out over this distance on both sides, which smooths its slanted edges.</summary>
    private const float Feather = 1.5f;

    private readonly Vector2[] corners = new Vector2[Corners];

    /// <summary>Four points round the quad, measured from the map's centre.</summary>
    public void SetCorners(ReadOnlySpan<Vector2> points)
    {
        for (int i = 0; i < Corners; i++)
        {
            if (Vector2.DistanceSquared(points[i], corners[i]) <= MinMoveSquared)
                continue;
            points.CopyTo(corners);
            MarkMeshDirty();
            return;
        }
    }

    protected override void BuildMesh(UiMesh mesh)
    {
        for (int i = 0; i < Corners; i++)
        {
            var from = corners[i];
            var to = corners[(i + 1) % Corners];
            var across = new Vector2(to.Y - from.Y, from.X - to.X).Normalized() * (LineWidth + Feather) / 2;
            int first = mesh.AddVertex(from, Color);
            mesh.AddVertex(to, Color);
            foreach (var side in (ReadOnlySpan<Vector2>)[across, -across])
                mesh.AddQuad(
                    first, first + 1, mesh.AddVertex(to + side, Color.WithAlpha(0)), mesh.AddVertex(from + side, Color.WithAlpha(0)));
        }
    }
}
