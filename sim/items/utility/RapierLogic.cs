namespace Kelvo.Sim;

/// <summary>Falls to the ground, for anybody to take, when its owner dies. Its toggle trades damage for spell power.</summary>
[ItemBehaviour(Name)]
public sealed class RapierLogic : ItemLogic
{
    public const string Name = "item_rapier";

    private const float DropOffset = 55;
    private const float DropYawStep = 60;
    private const float DropYawBase = -120;

    public override bool ResetToggleOnRespawn => false;

    /// <summary>Only switching the toggle off starts the cooldown.</summary>
    public override float CooldownOnCast(float standard) => Item.Toggled ? standard : 0;

    public override void OnItemOwnerDied(DamageInfo killingBlow, bool reincarnating)
    {
        if (reincarnating)
            return;

        int carried = Inv.Bag.Count(static item => item?.Def.Name == Name);
        var (sin, cos) = MathF.SinCos((carried * DropYawStep + DropYawBase) * Maths.Deg2Rad);
        var point = Owner.Position + new Vector3(cos, 0, sin) * KelvoUnits.U(carried > 1 ? DropOffset : 0);
        Item.Toggled = false;
        RemoveItem();
        GroundItem.Drop(Def, Owner.Orders.SnapToGround(KelvoNav.NearestWalkable(point)));
    }
}
