namespace Kelvo.Client;

/// <summary>A beam or chain inside an effect template: a band between two places in the world that faces the camera.</summary>
public sealed class KelvoFxLine : Component
{
    public Vector3 From;
    public Vector3 To;

    /// <summary>Metres.</summary>
    public float Width = 0.1f;

    public Color Color = Color.White;

    /// <summary>After the controls have moved its ends.</summary>
    protected override int FrameOrder => FrameOrders.Particles;

    protected override void OnLateFrame()
    {
        if (From == To || Camera.Main is not { } camera)
            return;

        var along = To - From;
        var across = Vector3.Cross(along, camera.Object.Forward).Normalized() * Width;
        var normal = Vector3.Cross(across, along).Normalized();
        var placement =
            Matrix4x4.Create(new Vector4(across, 0), new Vector4(along, 0), new Vector4(normal, 0), new Vector4((From + To) / 2, 1));
        FlatQuad.Draw(placement, Color);
    }
}
