namespace Kelvo.Sim;

/// <summary>A patch of ground that heals. No spell leaves one yet.</summary>
public sealed class AlleviationArea : SimComponent
{
    public override void SimTick() { }
}
