namespace Kelvo.Client;

/// <summary>
/// Lets a figure's legs take steps while it moves without running: jostled by its neighbours in a brawl, or walking during a spell.
/// </summary>
public sealed class Footwork(KelvoAnimator animator, ClipState steps, float stride) : Component
{
    /// <summary>The copy of the run clip that is played on the legs alone.</summary>
    public const string ClipName = "footwork";

    private const int Layer = 1;
    private const float BlendTime = 0.1f;

    // Metres per second: less goes unnoticed, and more is a leap or a blow that no feet could follow.
    private const float SlowestStep = 0.3f;
    private const float FastestStep = 15;

    private static readonly string[] LegPrefixes = ["thigh", "leg"];

    private Vector3? lastPosition;

    protected override int FrameOrder => FrameOrders.ClientWorld + 1;

    private bool CanStep =>
        animator.CurrentActivity is not (null or Activities.Run or Activities.Die or Activities.Disabled or Activities.Flail);

    /// <summary>
    /// For a player that has the clip. <paramref name="stride"/> is the metres per second that the clip suits at scale 1.
    /// </summary>
    public static void AddTo(KelvoAnimator animator, AnimationPlayer player, float stride)
    {
        var steps = player[ClipName]!;
        var legs = Array.FindAll(player.Bones, static bone => LegPrefixes.Any(bone.Name.StartsWith));
        if (legs.Length == 0)
            return;

        steps.Layer = Layer;
        steps.Wrap = WrapMode.Loop;
        Array.ForEach(legs, steps.AddMixingTransform);
        animator.Object.Add(new Footwork(animator, steps, stride));
    }

    protected override void OnDisable()
    {
        lastPosition = null;
        steps.Stop();
    }

    protected override void OnLateFrame()
    {
        var moved = (Object.Position - (lastPosition ?? Object.Position)).Flat();
        lastPosition = Object.Position;
        if (Time.Delta <= 0)
            return;

        float speed = moved.Length() / Time.Delta;
        float pace = speed is > SlowestStep and < FastestStep && CanStep ? speed / (stride * Object.LossyScale.X) : 0;

        // Below the clip's own speed the steps get shorter, not slower.
        if (pace > 0)
            steps.Speed = MathF.CopySign(MathF.Max(pace, 1), Vector3.Dot(moved, Object.Forward));
        steps.Weight = Maths.MoveTowards(steps.Weight, MathF.Min(pace, 1), Time.Delta / BlendTime);
        steps.Enabled = steps.Weight > 0;
    }
}
