/*
 * Places the stage's camera from three eased values: a pose, a sideways shift and a distance
 * factor. Aim and Frame set only the targets unless told to snap, Approach moves the current
 * values towards them by a share, and Apply writes the result to the camera. Until Apply runs, no
 * change shows.
 */
namespace Kelvo.Ui;

/// <summary>The stage's camera. It eases towards a pose, and frames the hero where a page has room for it.</summary>
internal sealed class StageCamera(SceneObject stage)
{
    private const float SmallestPan = 0.01f;

    private CameraPose pose = CameraPose.OfPortrait(null);
    private CameraPose poseTarget = CameraPose.OfPortrait(null);
    private float shift;
    private float shiftTarget;
    private float distance = 1;
    private float distanceTarget = 1;

    public Camera Camera { get; } = new SceneObject("StageCamera", stage)
        .Add(new Camera { Background = new Color(0.03f, 0.035f, 0.04f), NearClip = 0.3f, FarClip = 120 });

    /// <summary>A shift of the lens to the right, in design units.</summary>
    public float Pan { get; set; }

    public void Aim(CameraPose target, bool snap)
    {
        poseTarget = target;
        if (snap)
            pose = target;
    }

    public void Frame(float x, float timesAsFar, bool snap)
    {
        shiftTarget = x;
        distanceTarget = timesAsFar;
        if (snap)
        {
            shift = x;
            distance = timesAsFar;
        }
    }

    public void Approach(float share)
    {
        pose = pose.Toward(poseTarget, share);
        shift = Maths.Lerp(shift, shiftTarget, share);
        distance = Maths.Lerp(distance, distanceTarget, share);
    }

    public void Apply(Vector3? feet)
    {
        Camera.FieldOfView = pose.FieldOfView;
        var forward = Vector3.Transform(Vector3.UnitZ, pose.Rotation);
        // Depth of a point one unit above the feet along the view, 0 if it lies behind the camera.
        // Without feet it is 0, so the distance factor then has no effect.
        float depth = feet is { } place ? Math.Max(0, Vector3.Dot(forward, place + Vector3.UnitY - pose.Position)) : 0;
        // The shift counts in half picture widths: 1 turns by half the horizontal field of view, 0
        // not at all.
        float turn = MathF.Atan(shift * MathF.Tan(Camera.HorizontalFieldOfView * Maths.Deg2Rad / 2)) * Maths.Rad2Deg;
        // A distance of 1 keeps the pose's own place; 2 backs off by one more depth.
        Camera.Object.SetPose(pose.Position - forward * (distance - 1) * depth, pose.Rotation * Maths.YawRotation(-turn));

        // Drops the last pan, which would otherwise stay once Pan falls below the threshold.
        Camera.ResetProjection();
        if (Math.Abs(Pan) >= SmallestPan)
            Camera.Projection = Camera.Projection with { M31 = -2 * Pan / (Camera.Aspect * MobileUi.H) };
    }
}
