namespace Kelvo.Net;

/// <summary>
/// One row for each entity. Fields that change together share a group: identity, placement, vitals, status, activity, gesture, look.
/// </summary>
internal static class EntityRows
{
    public static void Write(DeltaFrame table, in EntityState e, StringUse use)
    {
        var w = table.BeginRow(e.Id);
        w.U8((byte)e.Kind);
        w.U8((int)e.Team);
        use.Write(w, e.Npc);
        use.Write(w, e.ViewKey);
        w.Var(e.Owner);
        w.ZVar(e.Variant);
        w.Var(e.BlastRadius);
        w.ZVar(e.Appearance);
        table.EndGroup();

        w.WritePos(e.Pos);
        w.WriteYaw16(e.Yaw);
        table.EndGroup();

        w.Bool(e.Alive);
        w.U8((byte)e.Flags);
        w.WriteInt(e.Health);
        w.WriteInt(e.MaxHealth);
        w.WriteInt(e.Mana);
        w.WriteInt(e.MaxMana);
        w.WriteInt(e.Barrier);
        w.WriteInt(e.BarrierMax);
        table.EndGroup();

        w.Var(e.Level);
        w.WriteDeci(e.Armor);
        w.WriteInt(e.MoveSpeed);
        w.ZVar(e.State);
        w.U8((byte)e.Mobility);
        w.WriteFrac8(e.Progress);
        w.Var(e.Orbs);
        table.EndGroup();

        use.Write(w, e.Activity);
        w.WriteScale16(e.ActivitySpeed);
        ArrayCache.Write(w, e.ActivityMods, use);
        w.ZVar(e.ActivitySeq);
        table.EndGroup();

        use.Write(w, e.Gesture);
        ArrayCache.Write(w, e.GestureMods, use);
        w.ZVar(e.GestureSeq);
        table.EndGroup();

        use.Write(w, e.StatusFx);
        use.Write(w, e.Model);
        w.WriteScale16(e.ModelScale);
        w.WriteFrac8(e.Translucency);
        table.EndGroup();
    }

    public static void Read(DeltaFrame table, List<EntityState> entities, NetStrings strings, ArrayCache arrays)
    {
        for (int row = 0; row < table.Count; row++)
            entities.Add(Read(table, row, strings, arrays));
    }

    private static EntityState Read(DeltaFrame table, int row, NetStrings strings, ArrayCache arrays)
    {
        var e = new EntityState { Id = (int)table.Keys[row] };
        var r = table.Read(row, 0);
        e.Kind = (EntityKind)r.U8();
        e.Team = (Team)r.U8();
        e.Npc = StringUse.Read(ref r, strings);
        e.ViewKey = StringUse.Read(ref r, strings);
        e.Owner = r.VarInt();
        e.Variant = r.ZVar();
        e.BlastRadius = r.VarInt();
        e.Appearance = r.ZVar();

        r = table.Read(row, 1);
        e.Pos = r.ReadPos();
        e.Yaw = r.ReadYaw16();

        r = table.Read(row, 2);
        e.Alive = r.Bool();
        e.Flags = (EntityFlags)r.U8();
        e.Health = r.ReadInt();
        e.MaxHealth = r.ReadInt();
        e.Mana = r.ReadInt();
        e.MaxMana = r.ReadInt();
        e.Barrier = r.ReadInt();
        e.BarrierMax = r.ReadInt();

        r = table.Read(row, 3);
        e.Level = r.VarInt();
        e.Armor = r.ReadDeci();
        e.MoveSpeed = r.ReadInt();
        e.State = r.ZVar();
        e.Mobility = (Mobility)r.U8();
        e.Progress = r.ReadFrac8();
        e.Orbs = r.VarInt();

        r = table.Read(row, 4);
        e.Activity = StringUse.Read(ref r, strings);
        e.ActivitySpeed = r.ReadScale16();
        e.ActivityMods = arrays.Read(ref r, strings);
        e.ActivitySeq = r.ZVar();

        r = table.Read(row, 5);
        e.Gesture = StringUse.Read(ref r, strings);
        e.GestureMods = arrays.Read(ref r, strings);
        e.GestureSeq = r.ZVar();

        r = table.Read(row, 6);
        e.StatusFx = StringUse.Read(ref r, strings);
        e.Model = StringUse.Read(ref r, strings);
        e.ModelScale = r.ReadScale16();
        e.Translucency = r.ReadFrac8();
        return e;
    }
}
