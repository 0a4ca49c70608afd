using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>The slices of the chat wheel. Slice 0 points to the right, and they run clockwise.</summary>
public sealed class ChatWheelGraphic : Graphic
{
    public const float Inner = 74f;
    public const float Outer = 300f;

    private const float GapDegrees = 1.2f;
    private const int Segments = 10;

    /// <summary>A slice fades slowly up to this share of its length, by <see cref="KneeFade"/>, and quickly beyond.</summary>
    private const float Knee = 0.62f;
    private const float KneeFade = 0.35f;

    public int Count { get; set => SetAndRebuild(ref field, Math.Max(1, value)); } = 8;

    /// <summary>-1 for none.</summary>
    public int Selected { get; set => SetAndRebuild(ref field, value); } = -1;

    private float SliceDegrees => 360f / Count;

    public float SlotAngle(int slice) => -slice * SliceDegrees;

    public int SlotAt(Vector2 direction)
    {
        int turns = Maths.RoundEven(-MathF.Atan2(direction.Y, direction.X) * Maths.Rad2Deg / SliceDegrees);
        return (turns % Count + Count) % Count;
    }

    protected override void BuildMesh(UiMesh mesh)
    {
        for (int slice = 0; slice < Count; slice++)
        {
            if (slice == Selected)
                AddSlice(mesh, slice, Lumaro.WheelSel, Lumaro.WheelSelEdge);
            else if (slice % 2 == 1)
                AddSlice(mesh, slice, Lumaro.WheelEven, Lumaro.WheelEvenEdge);
            else
                AddSlice(mesh, slice, Lumaro.WheelDark, Lumaro.WheelDarkEdge);
        }
    }

    private void AddSlice(UiMesh mesh, int slice, Color fill, Color edge)
    {
        float span = SliceDegrees - GapDegrees;
        var centre = Rect.Area.Center;
        for (int i = 0; i <= Segments; i++)
        {
            var outward = Maths.Heading(SlotAngle(slice) + span * ((float)i / Segments - 0.5f));
            int first = mesh.AddVertex(centre + outward * Inner, fill);
            mesh.AddVertex(centre + outward * Maths.Lerp(Inner, Outer, Knee), Color.Lerp(fill, edge, KneeFade));
            mesh.AddVertex(centre + outward * Outer, edge);
            if (i == 0)
                continue;

            mesh.AddQuad(first - 3, first, first + 1, first - 2);
            mesh.AddQuad(first - 2, first + 1, first + 2, first - 1);
        }
    }
}
