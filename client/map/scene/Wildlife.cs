/*
 * Gives each placed creature a scene object that plays a looping movement worked out by formula.
 * Habits ties a model's name to its clip and to whether it is out at night, and Clip builds the
 * frames by calling a pose function with the phase, the share of the clip that has passed. Release
 * looks up the habit and sets up the objects. The clips are static, so creatures of one kind share
 * theirs.
 */
namespace Kelvo.Client;

/// <summary>Brings the map's ducks, hares and crows to life. Each is one rigid model with a clip of its own.</summary>
internal static class Wildlife
{
    private const string ClipName = "idle";
    private const int Poses = 96;

    private static readonly Dictionary<string, (AnimationClip Clip, bool ByNight)> Habits = new()
    {
        ["ducks"] = (Clip(14, Circling), false),
        ["hare"] = (Clip(9, Hopping), true),
        ["crow"] = (Clip(6, Pecking), true),
    };

    public static void Release(PlacedModel[] placed, SceneObject mapRoot)
    {
        var holder = new SceneObject("Wildlife", mapRoot);
        foreach (var kind in placed.Where(model => model.Role == SceneryRole.Creature))
        {
            // A creature model without an entry in Habits throws KeyNotFoundException here.
            var (clip, byNight) = Habits[kind.Model];
            foreach (var (matrix, _) in kind.Placements)
            {
                Matrix4x4.Decompose(matrix, out var scale, out var rotation, out var position);
                var home = new SceneObject(kind.Model, holder) { Position = position, Rotation = rotation, LocalScale = scale };
                // The clip moves the "Body" child, so its poses are relative to the home object,
                // which keeps the placed position, rotation and scale.
                home.Add(new AnimationPlayer([WorldProps.Show(kind.Model, new SceneObject("Body", home)).Object], [clip]));
                home.Add(new KelvoAmbientCreature { Day = true, Night = byNight, Anim = ClipName });
            }
        }
    }

    private static AnimationClip Clip(float seconds, Func<float, BonePose> poseAt) =>
        new(ClipName, seconds, new PoseFrames(1, Poses, (_, phase) => poseAt(phase)));

    private static BonePose Circling(float phase) => new(Vector3.Zero, Maths.YawRotation(360 * phase));

    /// <summary>Six hops round a small circle, with a rest after each.</summary>
    private static BonePose Hopping(float phase)
    {
        const int Hops = 6;
        const float Radius = 0.9f;
        const float Height = 0.35f;
        const float ShareInTheAir = 0.25f;

        // Each hop has a sixth of the clip, 1.5 of 9 seconds, and is in the air for the first
        // quarter of that. At phase 0.25 the second hop is half over, so flight is capped at 1 and
        // the bearing rests at 120 degrees, just where the third hop begins.
        float flight = Math.Min(phase * Hops % 1 / ShareInTheAir, 1);
        float bearing = 360 * (MathF.Floor(phase * Hops) + flight) / Hops;
        var place = Vector3.UnitZ.RotatedY(bearing) * Radius + Vector3.UnitY * (Height * MathF.Sin(flight * MathF.PI));
        // A quarter turn more than the bearing points the body along the circle.
        return new BonePose(place, Maths.YawRotation(bearing + 90));
    }

    private static BonePose Pecking(float phase)
    {
        const float DipDegrees = 48;
        const float GlanceDegrees = 55;

        // The sine runs five times in a clip. Cutting off its negative half leaves a pause after
        // each dip, and the fourth power narrows the dip: a sine of 0.5 gives 0.0625, or 3 of the
        // 48 degrees.
        float dip = MathF.Pow(Math.Max(MathF.Sin(5 * MathF.Tau * phase), 0), 4);
        return new BonePose(Vector3.Zero, Maths.Euler(DipDegrees * dip, GlanceDegrees * MathF.Sin(MathF.Tau * phase), 0));
    }
}
