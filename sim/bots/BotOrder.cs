namespace Kelvo.Sim;

/// <summary>A cast of an ability or item that a bot has decided on.</summary>
public readonly record struct BotOrder(AbilitySlot Slot, Unit? Target = null, Vector3? Point = null, Trees.Tree? Tree = null)
{
    /// <summary>False when the controller refuses, because the cast has become impossible meanwhile.</summary>
    public bool Give(HeroController controller) => Slot is Item item ? controller.UseItem(item, Vector3.Zero, Target, Point, tree: Tree)
        : Point is { } point ? controller.TryCastAt(Slot, point)
        : controller.TryCast(Slot, Vector3.Zero, Target);
}
