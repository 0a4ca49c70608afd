namespace Kelvo.Engine;

/// <summary>
/// Looks along its object's forward axis. Screen points are pixels from the lower left corner, with the depth in metres as z.
/// </summary>
public sealed class Camera : Component
{
    private static readonly List<Camera> cameras = [];

    private Matrix4x4? projection;

    /// <summary>The camera that fills the screen: the one enabled last.</summary>
    public static Camera? Main => cameras is [.., var last] ? last : null;

    /// <summary>Vertical, in degrees.</summary>
    public float FieldOfView { get; set; } = 45;

    public float NearClip { get; set; } = 0.3f;

    public float FarClip { get; set; } = 1000;

    public Color Background { get; set; } = new(0, 0, 0, 1);

    /// <summary>Puts <see cref="SceneLighting.Sky"/> behind the scene, if there is one.</summary>
    public bool ClearsToSky { get; set; }

    /// <summary>One bit for each layer that the camera draws.</summary>
    public int LayerMask { get; set; } = ~0;

    public int PixelWidth => Screen.Width;

    public int PixelHeight => Screen.Height;

    public float Aspect => (float)PixelWidth / PixelHeight;

    public float HorizontalFieldOfView => 2 * MathF.Atan(MathF.Tan(FieldOfView * Maths.Deg2Rad / 2) * Aspect) / Maths.Deg2Rad;

    /// <summary>Degrees below the horizon.</summary>
    public float Pitch => MathF.Asin(Math.Clamp(-Object.Forward.Y, -1, 1)) / Maths.Deg2Rad;

    public Matrix4x4 View => Projections.View(Object.Position, Object.Rotation);

    /// <summary>Follows the field of view and the clip planes until it is set, and again after <see cref="ResetProjection"/>.</summary>
    public Matrix4x4 Projection
    {
        get => projection ?? Projections.Perspective(FieldOfView, Aspect, NearClip, FarClip);
        set => projection = value;
    }

    public Matrix4x4 ViewProjection => View * Projection;

    public Frustum Frustum => new(ViewProjection);

    public void ResetProjection() => projection = null;

    public bool Sees(int layer) => (LayerMask >> layer & 1) != 0;

    /// <summary>Places the camera at a distance from a point, looking at it.</summary>
    public void Orbit(Vector3 target, float distance, float pitch, float yaw = 0)
    {
        Object.Rotation = Maths.Euler(pitch, yaw, 0);
        Object.Position = target - Object.Forward * distance;
    }

    /// <summary>x and y run from 0 to 1 across the picture; z is negative behind the camera.</summary>
    public Vector3 WorldToViewportPoint(Vector3 world)
    {
        var seen = SeenFromHere(world);
        var clip = Vector4.Transform(new Vector4(seen.X, seen.Y, -seen.Z, 1), Projection);
        var flat = clip.W == 0 ? Vector2.Zero : new Vector2(clip.X, clip.Y) / clip.W;
        return new Vector3(flat * 0.5f + new Vector2(0.5f), seen.Z);
    }

    public Vector3 WorldToScreenPoint(Vector3 world) => WorldToViewportPoint(world) * new Vector3(PixelWidth, PixelHeight, 1);

    /// <summary>The ray starts on the near plane.</summary>
    public Ray ViewportPointToRay(Vector2 point)
    {
        Matrix4x4.Invert(Projection, out var unproject);
        var clip = point * 2 - Vector2.One;
        var near = Unproject(new Vector4(clip, -1, 1), unproject);
        var farther = Unproject(new Vector4(clip, 0.5f, 1), unproject);
        return new Ray(Object.Position + near, Vector3.Normalize(farther - near));
    }

    public Ray ScreenPointToRay(Vector2 pixel) => ViewportPointToRay(pixel / new Vector2(PixelWidth, PixelHeight));

    protected override void OnEnable() => cameras.Add(this);

    protected override void OnDisable() => cameras.Remove(this);

    private Vector3 SeenFromHere(Vector3 world) => Vector3.Transform(world - Object.Position, Quaternion.Conjugate(Object.Rotation));

    /// <summary>The world offset from the camera of a point in clip space.</summary>
    private Vector3 Unproject(Vector4 clip, in Matrix4x4 unproject)
    {
        var seen = Vector4.Transform(clip, unproject);
        return Vector3.Transform(new Vector3(seen.X, seen.Y, -seen.Z) / seen.W, Object.Rotation);
    }
}
