namespace Kelvo.Engine;

/// <summary>
/// The moment that matters in a movement, such as the hit of a blow, and the second of the clip at which it must be shown.
/// </summary>
public readonly record struct Beat(float Phase, float Time);

/// <summary>
/// A movement with a name and a length in seconds. With a beat, the parts before and after it each run at their own pace.
/// </summary>
public sealed record AnimationClip(string Name, float Length, PoseFrames Frames, Beat? Beat = null)
{
    public float PhaseAt(float time) => Beat switch
    {
        { } beat when time < beat.Time => beat.Phase * time / beat.Time,
        { } beat => float.Lerp(beat.Phase, 1, Maths.InverseLerp(beat.Time, Length, time)),
        _ => time / Length,
    };
}
