namespace Kelvo.Ui;

/// <summary>Multiplies the image or text beside it by a vertical gradient.</summary>
public sealed class MenuGradient : Component, IMeshEffect
{
    private const float MinHeight = 0.001f;

    private Color top = Color.White;
    private Color bottom = Color.White;

    public void Set(Color top, Color bottom)
    {
        this.top = top;
        this.bottom = bottom;
        Rebuild();
    }

    public void Modify(UiMesh mesh)
    {
        float lowest = float.MaxValue, highest = float.MinValue;
        foreach (var vertex in mesh.Vertices)
        {
            lowest = Math.Min(lowest, vertex.Position.Y);
            highest = Math.Max(highest, vertex.Position.Y);
        }
        foreach (ref var vertex in mesh.Vertices)
            vertex.Color =
                (Color)vertex.Color * Color.Lerp(bottom, top, (vertex.Position.Y - lowest) / Math.Max(highest - lowest, MinHeight));
    }

    protected override void OnEnable() => Rebuild();

    protected override void OnDisable() => Rebuild();

    private void Rebuild() => Object.Get<Graphic>()?.MarkMeshDirty();
}
