namespace Kelvo.Sim;

/// <summary>A cast of an ability or item that a bot has decided on.</summary>
public readonly record struct BotOrder(AbilitySlot Slot, Unit? Target = null, Vector3? Point = null, Trees.Tree? Tree = null)
{
    /// <summary>The aim of a cast that has neither target nor point.</summary>
    public Vector3 Direction { get; init; }

    /// <summary>The alternative cast; it needs a point.</summary>
    public bool Alternative { get; init; }

    /// <summary>False when the controller refuses, because the cast has become impossible meanwhile.</summary>
    public bool Give(HeroController controller)
    {
        if (Slot is Item item)
            return controller.UseItem(item, Direction, Target, Point, Alternative, Tree);

        return Point is { } point
            ? controller.TryCastAt(Slot, point, alternative: Alternative)
            : controller.TryCast(Slot, Direction, Target);
    }
}
