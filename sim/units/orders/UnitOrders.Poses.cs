namespace Kelvo.Sim;

// The base animation that goes with what the unit is doing.
public sealed partial class UnitOrders
{
    private enum Pose
    {
        None,
        Idle,
        Run,
        Attack,
        Cast,
        Stun,
        Die,
        Spawn,
        Taunt,
    }

    private Pose pose;
    private float spawnEnd;
    private float tauntEnd;

    public bool IsTaunting => tauntEnd > SimTime.Now;

    /// <summary>Plays the taunt animation until it is over or any order comes.</summary>
    public void Taunt(float duration, string? modifier)
    {
        Stop();
        tauntEnd = SimTime.Now + duration;
        Play(Pose.Taunt, Activities.Taunt, 1, modifier is null ? null : Activities.Intern([modifier]));
    }

    public void PlayIdle()
    {
        if (pose != Pose.Spawn || SimTime.Now >= spawnEnd)
            Hold(Pose.Idle, Activities.Idle);
    }

    public void PlaySpawn()
    {
        float rate = 1 / MathF.Sqrt(MathF.Max(0.01f, unit.EntityModelScale));
        Play(Pose.Spawn, Activities.Spawn, rate);
        spawnEnd = SimTime.Now + ClipLength(Activities.Spawn) / rate;
        PlayIdle();
    }

    /// <summary>Seconds of the variant that clients choose for the activity now; 0 when the model has none.</summary>
    public float ClipLength(string activity) => GameData.SequenceDuration(
        unit.ModelOverride ?? unit.Def.Model, activity, unit.ActivityMods, GameData.ClipSeed(unit.Id, unit.ActivitySeq));

    private void Play(Pose next, string activity, float rate = 1, string[]? modifiers = null)
    {
        unit.PlayActivity(activity, rate, modifiers);
        pose = next;
    }

    /// <summary>Starts the activity unless the unit is in that pose already.</summary>
    private void Hold(Pose next, string activity)
    {
        if (pose != next)
            Play(next, activity);
    }

    private bool ContinueTauntAnimation()
    {
        if (IsTaunting && Current == Order.Idle)
            return true;
        tauntEnd = 0;
        return false;
    }
}
