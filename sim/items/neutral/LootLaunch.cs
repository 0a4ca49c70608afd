namespace Kelvo.Sim;

/// <summary>The flight of dropped loot to the hero it is meant for. Nothing drops loot yet, so nothing flies.</summary>
public sealed class LootLaunch : SimComponent
{
    public override void SimTick() { }
}
