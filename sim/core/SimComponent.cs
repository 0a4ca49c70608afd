namespace Kelvo.Sim;

/// <summary>A component that is ticked in one phase of every step while it is enabled.</summary>
public abstract class SimComponent : Component
{
    protected virtual SimPhase Phase => SimPhase.World;

    public abstract void SimTick();

    protected override void OnEnable() => SimLoop.Add(this, Phase);

    protected override void OnDisable() => SimLoop.Remove(this, Phase);
}
