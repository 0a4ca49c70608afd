namespace Kelvo.Net;

/// <summary>The rows of the own hero's ability and item slots.</summary>
internal static class SlotRows
{
    public static void WriteAbility(NetWriter w, in AbilityState ability, StringUse use, int tick)
    {
        use.Write(w, ability.Name);
        w.ZVar(ability.Level);
        w.WriteCenti(ability.ManaCost);
        w.WriteTimer(ability.CooldownLeft, tick);
        w.WriteCenti(ability.CooldownLength);
        w.U8(Mask.Bits(
            ability.CanLearn, ability.NeedsTarget, ability.AllowSelfTarget, ability.CanTargetAllies,
            ability.Visible, ability.Active, ability.Passive));
        WriteAim(w, ability.Aim);
        w.WriteCenti(ability.CastRange);
        w.ZVar(ability.Counter);
        w.ZVar(ability.Order);
    }

    public static AbilityState ReadAbility(ref NetReader r, NetStrings strings, int tick)
    {
        var ability = default(AbilityState);
        ability.Name = StringUse.Read(ref r, strings);
        ability.Level = r.ZVar();
        ability.ManaCost = r.ReadCenti();
        ability.CooldownLeft = r.ReadTimer(tick);
        ability.CooldownLength = r.ReadCenti();
        int bits = r.U8();
        ability.CanLearn = bits.Bit(0);
        ability.NeedsTarget = bits.Bit(1);
        ability.AllowSelfTarget = bits.Bit(2);
        ability.CanTargetAllies = bits.Bit(3);
        ability.Visible = bits.Bit(4);
        ability.Active = bits.Bit(5);
        ability.Passive = bits.Bit(6);
        ability.Aim = ReadAim(ref r);
        ability.CastRange = r.ReadCenti();
        ability.Counter = r.ZVar();
        ability.Order = r.ZVar();
        return ability;
    }

    public static void WriteItem(NetWriter w, in ItemState item, StringUse use, int tick)
    {
        use.Write(w, item.Name);
        if (item.Name is null)
            return;

        w.ZVar(item.Uid);
        w.ZVar(item.Charges);
        w.ZVar(item.SellPrice);
        w.WriteTimer(item.CooldownLeft, tick);
        w.WriteCenti(item.CooldownTotal);
        w.WriteCenti(item.ManaCost);
        w.U8(Mask.Bits(
            item.Active, item.CanUse, item.Toggled, item.NeedsTarget,
            item.AllowSelfTarget, item.CanTargetAllies, item.TargetsTree, item.Own));
        WriteAim(w, item.Aim);
        w.ZVar(item.StoredRune);
        w.ZVar(item.Level);
        w.ZVar(item.AbilityCharges);
        use.Write(w, item.Icon);
    }

    public static ItemState ReadItem(ref NetReader r, NetStrings strings, int tick)
    {
        var item = new ItemState { Name = StringUse.Read(ref r, strings) };
        if (item.Name is null)
            return item;

        item.Uid = r.ZVar();
        item.Charges = r.ZVar();
        item.SellPrice = r.ZVar();
        item.CooldownLeft = r.ReadTimer(tick);
        item.CooldownTotal = r.ReadCenti();
        item.ManaCost = r.ReadCenti();
        int bits = r.U8();
        item.Active = bits.Bit(0);
        item.CanUse = bits.Bit(1);
        item.Toggled = bits.Bit(2);
        item.NeedsTarget = bits.Bit(3);
        item.AllowSelfTarget = bits.Bit(4);
        item.CanTargetAllies = bits.Bit(5);
        item.TargetsTree = bits.Bit(6);
        item.Own = bits.Bit(7);
        item.Aim = ReadAim(ref r);
        item.StoredRune = r.ZVar();
        item.Level = r.ZVar();
        item.AbilityCharges = r.ZVar();
        item.Icon = StringUse.Read(ref r, strings);
        return item;
    }

    private static void WriteAim(NetWriter w, in AimShape aim)
    {
        w.U8((byte)aim.Kind);
        w.WriteCenti(aim.Distance);
        w.WriteCenti(aim.Radius);
        w.Bool(aim.TapSelf);
    }

    private static AimShape ReadAim(ref NetReader r) =>
        new(Kind: (AimKind)r.U8(), Distance: r.ReadCenti(), Radius: r.ReadCenti(), TapSelf: r.Bool());
}
