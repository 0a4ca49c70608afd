namespace Kelvo.Engine;

/// <summary>
/// Tips a figure away from a camera that looks down steeply. It then shows its face and stands taller on the screen without looking
/// tilted. The bones lean, not only the picture, so effects stay on hands and heads.
/// </summary>
public sealed class FigureLean : Component
{
    public const float Degrees = 14;

    private const float FromPitch = 35;
    private const float FullPitch = 55;

    private static int frame = -1;
    private static Quaternion lean;

    // After the views were placed, before anything reads their attachments.
    protected override int FrameOrder => FrameOrders.ClientWorld + 1;

    protected override void OnLateFrame()
    {
        if (frame != Time.Frame)
        {
            frame = Time.Frame;
            lean = Camera.Main is { } camera ? AwayFrom(camera) : Quaternion.Identity;
        }

        Object.Rotation = lean * Object.Parent!.Rotation;
    }

    private static Quaternion AwayFrom(Camera camera) => Quaternion.CreateFromAxisAngle(
        camera.Object.Right, Degrees * Maths.Deg2Rad * Maths.InverseLerp(FromPitch, FullPitch, camera.Pitch));
}
