namespace Kelvo.Net;

/// <summary>The rows of the own hero's ability and item slots.</summary>
internal static class SlotRows
{
    public static void Ability(ref Row row, ref AbilityState ability)
    {
        row.Text(ref ability.Name);
        row.Number(ref ability.Level);
        row.Centi(ref ability.ManaCost);
        row.Timer(ref ability.CooldownLeft);
        row.Centi(ref ability.CooldownLength);
        row.Flags(
            ref ability.CanLearn, ref ability.NeedsTarget, ref ability.AllowSelfTarget, ref ability.CanTargetAllies,
            ref ability.Visible, ref ability.Active, ref ability.Passive);
        Aim(ref row, ref ability.Aim);
        row.Centi(ref ability.CastRange);
        row.Number(ref ability.Counter);
        row.Number(ref ability.Order);
    }

    public static void Item(ref Row row, ref ItemState item)
    {
        row.Text(ref item.Name);
        if (item.Name is null)
            return;

        row.Number(ref item.Uid);
        row.Number(ref item.Charges);
        row.Number(ref item.SellPrice);
        row.Timer(ref item.CooldownLeft);
        row.Centi(ref item.CooldownTotal);
        row.Centi(ref item.ManaCost);
        row.Flags(
            ref item.Active, ref item.CanUse, ref item.Toggled, ref item.NeedsTarget,
            ref item.AllowSelfTarget, ref item.CanTargetAllies, ref item.TargetsTree, ref item.Own);
        Aim(ref row, ref item.Aim);
        row.Number(ref item.StoredRune);
        row.Number(ref item.Level);
        row.Number(ref item.AbilityCharges);
        row.Text(ref item.Icon);
    }

    private static void Aim(ref Row row, ref AimShape aim)
    {
        var (kind, distance, radius, tapSelf) = aim;
        row.Kind(ref kind);
        row.Centi(ref distance);
        row.Centi(ref radius);
        row.Flag(ref tapSelf);
        aim = new AimShape(kind, distance, radius, tapSelf);
    }
}
