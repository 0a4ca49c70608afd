namespace Kelvo.Content;

/// <summary>Where a piece goes within its model. Metres and degrees; y is up and the model's front faces +z.</summary>
public static class Spots
{
    public static Matrix4x4 At(float x, float y, float z, float yaw = 0, float pitch = 0, float roll = 0) =>
        Maths.Trs(new Vector3(x, y, z), Maths.Euler(pitch, yaw, roll), Vector3.One);

    /// <summary>On the axis of the model.</summary>
    public static Matrix4x4 Up(float y, float yaw = 0) => At(0, y, 0, yaw);

    /// <summary>On a circle round the axis, facing away from it and leaning outward.</summary>
    public static Matrix4x4 Round(float angle, float radius, float y, float lean = 0) => At(0, y, radius, pitch: lean) * Up(0, angle);

    public static Matrix4x4 Stretch(float x, float y, float z) => Matrix4x4.CreateScale(x, y, z);

    /// <summary>Angles that divide the circle evenly; with a phase of a half, none points to the front.</summary>
    public static IEnumerable<float> Spokes(int count, float phase = 0) =>
        Enumerable.Range(0, count).Select(k => 360f * (k + phase) / count);
}
