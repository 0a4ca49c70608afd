/*
 * Restarts or stops particle systems by their clock, and in the end cap spreads a value over the
 * living particles. The two restarting operators keep a due time for each system in the state that
 * State(s) hands out by reference, so what Operate writes there is what the next call reads. The
 * other two store nothing themselves and work from the system as it stands. Load fills the
 * settings that Operate depends on.
 */
namespace Kelvo.Client.Particles;

/// <summary>Has the system and its children, or one group of them, emit again after a random time.</summary>
[PClass("C_OP_RestartAfterDuration")]
internal sealed class RestartAfterDuration : StatefulOperator<RestartAfterDuration.Timer>
{
    private PRange durations;
    private (int Cp, int Component) gate;
    private int group;
    private bool onlyChildren;

    public override void Operate(PSystem s, float strength)
    {
        // The gate counts if both numbers are set; the default of -1 leaves the timer running
        // freely.
        if (gate is ( >= 0, >= 0) && s.Cp(gate.Cp).Pos.Axis(gate.Component) <= 0)
            return;

        // A closed gate returns before this, so a due time that passes meanwhile fires on the
        // first call after the gate opens.
        ref var timer = ref State(s);
        // Hashing the step index gives each restart a fresh wait, while the same seed and step
        // repeat it.
        float later = s.Time + durations.At(PRandom.Hash(s.Seed + s.StepIndex, Salt));
        timer.Due ??= later;
        if (s.Time < timer.Due)
            return;

        // The next wait runs from now, not from the old due time, so a long step causes one
        // restart and not a series.
        timer.Due = later;
        if (!onlyChildren)
            s.RestartEmitters();
        foreach (var child in s.Children)
        {
            // The group matters only with onlyChildren; otherwise the whole set of children
            // restarts along with the system.
            if (!onlyChildren || child.Def.GroupId == group)
                child.RestartEmitters();
        }
    }

    protected override void Load(Kv kv)
    {
        durations = PRange.Read(kv, "m_flDurationMin", "m_flDurationMax", 1, 1);
        gate = (kv.Int("m_nCP", -1), kv.Int("m_nCPField", -1));
        group = kv.Int("m_nChildGroupID");
        onlyChildren = kv.Bool("m_bOnlyChildren");
    }

    internal record struct Timer(float? Due);
}

/// <summary>Has a group of children emit again in clusters, with a pause after each cluster.</summary>
[PClass("C_OP_RepeatedTriggerChildGroup")]
internal sealed class RepeatedTriggerChildGroup : StatefulPreEmission<(float Due, int Left)>
{
    private int group;
    private FloatInput refire = FloatInput.Zero;
    private FloatInput clusterSize = FloatInput.Zero;
    private FloatInput cooldown = FloatInput.Zero;

    public override void Operate(PSystem s, float strength)
    {
        ref var cluster = ref State(s);
        if (s.Time < cluster.Due)
            return;

        // A size below 2, infinite or NaN becomes 1. With size 3, refire 0.1 and cooldown 1,
        // restarts come at 0, 0.1 and 0.2, then at 1.2, because Left reaches 0 on the third.
        if (cluster.Left < 1)
            cluster.Left = clusterSize.EvalSystem(s) is >= 2 and < float.PositiveInfinity and var size ? (int)size : 1;
        cluster.Left--;
        cluster.Due = s.Time + (cluster.Left == 0 ? cooldown : refire).EvalSystem(s);
        foreach (var child in s.Children)
        {
            if (child.Def.GroupId == group)
                child.RestartEmitters();
        }
    }

    protected override void Load(Kv kv)
    {
        group = kv.Int("m_nChildGroupID");
        refire = F(kv, "m_flClusterRefireTime", 0.1f);
        clusterSize = F(kv, "m_flClusterSize", 3);
        cooldown = F(kv, "m_flClusterCooldown", 1);
    }
}

/// <summary>Stops the system and its children after a time.</summary>
[PClass("C_OP_StopAfterCPDuration")]
internal sealed class StopAfterCPDuration : PPreEmission
{
    private FloatInput duration = FloatInput.Zero;
    private bool destroy;
    private bool endCap;

    public override bool EndsParticles => true;

    public override void Operate(PSystem s, float strength)
    {
        // The duration is evaluated anew on each call, since its source may change over time.
        if (s.Stopped || s.Time < duration.EvalSystem(s))
            return;

        s.Stop(endCap);
        for (int i = 0; destroy && i < s.Count; i++)
            s.Kill(i);
    }

    protected override void Load(Kv kv)
    {
        duration = F(kv, "m_flDuration", 1);
        destroy = kv.Bool("m_bDestroyImmediately");
        endCap = kv.Bool("m_bPlayEndCap", true);
    }
}

/// <summary>In the end cap, remaps each particle's place among the living to a scalar attribute.</summary>
[PClass("C_OP_RemapParticleCountOnScalarEndCap")]
internal sealed class RemapParticleCountOnScalarEndCap : POperator
{
    private ScalarOutput output;
    private PRange places;
    private PRange values;
    private bool backwards;

    public override void Operate(PSystem s, float strength)
    {
        // Counted backwards, the first of 5 particles has place 4. Places shift whenever the count
        // changes.
        for (int i = 0; s.InEndCap && i < s.Count; i++)
            output.Blend(s, i, places.Remap(backwards ? s.Count - 1 - i : i, values), share: 1);
    }

    protected override void Load(Kv kv)
    {
        output = ScalarOutput.WithMethod(kv);
        places = new PRange(kv.Int("m_nInputMin"), kv.Int("m_nInputMax", 1));
        values = PRange.Output(kv);
        backwards = kv.Bool("m_bBackwards");
    }
}
