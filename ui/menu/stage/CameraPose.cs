using static Kelvo.Client.KelvoHeroLighting;

namespace Kelvo.Ui;

/// <summary>Where the stage's camera stands. Documents give it in game units with z up, and with angles as the map has them.</summary>
internal readonly record struct CameraPose(Vector3 Position, Quaternion Rotation, float FieldOfView)
{
    public static CameraPose OfPortrait(Json? camera) => new(
        SourcePos(V3(camera?["PortraitPosition"], new Vector3(800, -370, 112))),
        SourceAngles(V3(camera?["PortraitAngles"], new Vector3(0, 155, 0))),
        VFov(F(camera?["PortraitFOV"], 25)));

    public static Vector3 SourcePos(Vector3 units) => new Vector3(units.X, units.Z, units.Y) * KelvoUnits.ToOstra;

    public static Quaternion SourceAngles(Vector3 angles) => Maths.Euler(angles.X, 90 - angles.Y, -angles.Z);

    /// <summary>The vertical field of view of a 4:3 picture with this horizontal one.</summary>
    public static float VFov(float horizontal) => 2 * MathF.Atan(MathF.Tan(horizontal * Maths.Deg2Rad / 2) * 0.75f) * Maths.Rad2Deg;

    public CameraPose Toward(CameraPose target, float share) => new(
        Vector3.Lerp(Position, target.Position, share),
        Quaternion.Slerp(Rotation, target.Rotation, share),
        Maths.Lerp(FieldOfView, target.FieldOfView, share));
}
