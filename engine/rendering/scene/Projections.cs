namespace Kelvo.Engine;

/// <summary>
/// View and projection matrices. The world is left-handed; a view looks along its −z, and clip space runs from −1 to 1 on all axes.
/// Matrices multiply row vectors here (<c>world * view * projection</c>) and column vectors in GLSL.
/// </summary>
public static class Projections
{
    public static Matrix4x4 View(Vector3 position, Quaternion rotation) =>
        Matrix4x4.CreateTranslation(-position) * Matrix4x4.CreateFromQuaternion(Quaternion.Conjugate(rotation))
            * Matrix4x4.CreateScale(1, 1, -1);

    public static Matrix4x4 Perspective(float verticalDegrees, float aspect, float near, float far)
    {
        float focal = 1 / MathF.Tan(verticalDegrees * Maths.Deg2Rad / 2);
        return new Matrix4x4
        {
            M11 = focal / aspect,
            M22 = focal,
            M33 = (far + near) / (near - far),
            M34 = -1,
            M43 = 2 * far * near / (near - far),
        };
    }

    /// <summary>View and projection in one: x and z across the picture, and higher ground at nearer depths.</summary>
    public static Matrix4x4 TopDown(Rect area, float minY, float maxY)
    {
        var swapYAndZ = new Matrix4x4 { M11 = 1, M23 = 1, M32 = 1, M44 = 1 };
        return swapYAndZ * Orthographic(area.X, area.XMax, area.Y, area.YMax, -maxY, -minY);
    }

    public static Matrix4x4 Orthographic(float left, float right, float bottom, float top, float near, float far) => new()
    {
        M11 = 2 / (right - left),
        M22 = 2 / (top - bottom),
        M33 = 2 / (near - far),
        M41 = (right + left) / (left - right),
        M42 = (top + bottom) / (bottom - top),
        M43 = (far + near) / (near - far),
        M44 = 1,
    };
}
