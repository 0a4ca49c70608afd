namespace Kelvo.Sim;

/// <summary>Planted, it becomes a tree for a while.</summary>
[ItemBehaviour("item_branches")]
public sealed class IronBranchLogic : ItemLogic
{
    private const float ClearRadius = 80;

    public override bool CastFiltered => !Trees.CanPlaceAt(CastPoint);

    public override void OnSpellStart()
    {
        var point = CastPoint;
        if (!Trees.CanPlaceAt(point))
            return;

        float duration = V("tree_duration");
        Trees.CreateTemp(point, duration, true, false, Team.Neutral);
        using var inTheWay = RentedList<Unit>.Rent();
        Unit.InRadius(point, ClearRadius, inTheWay, static unit => unit is not BuildingUnit);
        foreach (var unit in inTheWay)
            unit.FindClearSpace();

        int effect = Fx.Witnessed.At("particles/items_fx/ironwood_tree.qpcf", point).Value(1, Vector3.Zero);
        SimDelay.After(duration, () => SimFx.Release(effect));
        RemoveItem();
    }
}
