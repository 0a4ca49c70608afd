namespace Kelvo.Client;

/// <summary>Keeps the face of a rune toward the camera. Of its turning it shows only a sway, as it would vanish edge-on.</summary>
internal sealed class RuneToken : Component
{
    public const float Height = 1.15f;

    private const float SwayDegrees = 26;

    protected override void OnLateFrame()
    {
        if (Camera.Main is { } camera)
            Object.Rotation = camera.Object.Rotation * Maths.YawRotation(180 + SwayDegrees * Object.Parent!.Forward.X);
    }
}
