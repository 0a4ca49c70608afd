namespace Kelvo.Net;

/// <summary>A step's events on the wire: for each its kind, a mask of the fields that are not zero, and those fields.</summary>
public static class StreamCodec
{
    private const int SId = 1;
    private const int SEntity = 1 << 1;
    private const int STarget = 1 << 2;
    private const int SName = 1 << 3;
    private const int SAttach = 1 << 4;
    private const int SPos = 1 << 5;
    private const int SVec = 1 << 6;
    private const int SRot = 1 << 7;
    private const int SValue = 1 << 8;
    private const int SIndex = 1 << 9;
    private const int SFlag = 1 << 10;
    private const int SRotIdentity = 1 << 11;
    private const int SRadiantOnly = 1 << 12;
    private const int SDireOnly = 1 << 13;

    private const int GEntity = 1;
    private const int GName = 1 << 1;
    private const int GTeam = 1 << 2;
    private const int GOther = 1 << 3;
    private const int GOtherName = 1 << 4;
    private const int GOtherTeam = 1 << 5;
    private const int GOtherKind = 1 << 6;
    private const int GValue = 1 << 7;
    private const int GAmount = 1 << 8;
    private const int GDetail = 1 << 9;
    private const int GType = 1 << 10;
    private const int GFlag = 1 << 11;
    private const int GPos = 1 << 12;
    private const int GPlayer = 1 << 13;
    private const int GAudience = 1 << 14;

    public static void Write(NetWriter w, StreamBundle bundle, ReliableStrings strings)
    {
        w.Var(bundle.Tick);
        w.Var(bundle.Sim.Count);
        foreach (var simEvent in bundle.Sim)
            WriteSim(w, simEvent, strings);
        w.Var(bundle.Game.Count);
        foreach (var gameEvent in bundle.Game)
            WriteGame(w, gameEvent, strings);
        w.Var(bundle.Deleted.Count);
        int previous = 0;
        foreach (int id in bundle.Deleted)
        {
            w.ZVar(id - previous);
            previous = id;
        }
    }

    public static bool Read(ref NetReader r, NetStrings strings, StreamBundle bundle)
    {
        bundle.Clear();
        bundle.Tick = r.VarInt();
        for (uint left = r.Var(); left > 0 && !r.Failed; left--)
            bundle.Sim.Add(ReadSim(ref r, strings));
        for (uint left = r.Var(); left > 0 && !r.Failed; left--)
            bundle.Game.Add(ReadGame(ref r, strings));
        int id = 0;
        for (uint left = r.Var(); left > 0 && !r.Failed; left--)
        {
            id += r.ZVar();
            bundle.Deleted.Add(id);
        }

        return !r.Failed;
    }

    public static void WriteSim(NetWriter w, in SimEvent e, ReliableStrings strings)
    {
        int mask = MaskOf(e);
        w.U8((byte)e.Kind);
        w.U16(mask);
        if (mask.Has(SId))
            w.Var(e.Id);
        if (mask.Has(SEntity))
            w.Var(e.Entity);
        if (mask.Has(STarget))
            w.Var(e.Target);
        if (mask.Has(SName))
            strings.Write(w, e.Name);
        if (mask.Has(SAttach))
            strings.Write(w, e.Attachment);
        if (mask.Has(SPos))
            w.Vec(e.Pos);
        if (mask.Has(SVec))
            w.Vec(e.Vec);
        if (mask.Has(SRot))
        {
            w.Vec(new Vector3(e.Rot.X, e.Rot.Y, e.Rot.Z));
            w.F32(e.Rot.W);
        }

        if (mask.Has(SValue))
            w.F32(e.Value);
        if (mask.Has(SIndex))
            w.ZVar(e.Index);
    }

    public static SimEvent ReadSim(ref NetReader r, NetStrings strings)
    {
        var kind = (SimEventKind)r.U8();
        int mask = r.U16();
        return new SimEvent
        {
            Kind = kind,
            Id = mask.Has(SId) ? r.VarInt() : 0,
            Entity = mask.Has(SEntity) ? r.VarInt() : 0,
            Target = mask.Has(STarget) ? r.VarInt() : 0,
            Name = mask.Has(SName) ? ReliableStrings.Read(ref r, strings) : null,
            Attachment = mask.Has(SAttach) ? ReliableStrings.Read(ref r, strings) : null,
            Pos = mask.Has(SPos) ? r.Vec() : default,
            Vec = mask.Has(SVec) ? r.Vec() : default,
            Rot = ReadRotation(ref r, mask),
            Value = mask.Has(SValue) ? r.F32() : 0,
            Index = mask.Has(SIndex) ? r.ZVar() : 0,
            Flag = mask.Has(SFlag),
            Audience = AudienceOf(mask),
        };
    }

    public static void WriteGame(NetWriter w, in GameEvent e, ReliableStrings strings)
    {
        int mask = MaskOf(e);
        w.U8((byte)e.Kind);
        w.U16(mask);
        if (mask.Has(GEntity))
            w.Var(e.Entity);
        if (mask.Has(GName))
            strings.Write(w, e.Name);
        if (mask.Has(GTeam))
            w.U8((int)e.Team);
        if (mask.Has(GOther))
            w.Var(e.Other);
        if (mask.Has(GOtherName))
            strings.Write(w, e.OtherName);
        if (mask.Has(GOtherTeam))
            w.U8((int)e.OtherTeam);
        if (mask.Has(GOtherKind))
            w.U8((byte)e.OtherKind);
        if (mask.Has(GValue))
            w.ZVar(e.Value);
        if (mask.Has(GAmount))
            w.F32(e.Amount);
        if (mask.Has(GDetail))
            strings.Write(w, e.Detail);
        if (mask.Has(GType))
            w.U8(e.Type);
        if (mask.Has(GPos))
            w.Vec(e.Pos);
        if (mask.Has(GPlayer))
            w.Var(e.Player);
        if (mask.Has(GAudience))
            w.U8((int)e.Audience);
    }

    public static GameEvent ReadGame(ref NetReader r, NetStrings strings)
    {
        var kind = (GameEventKind)r.U8();
        int mask = r.U16();
        return new GameEvent
        {
            Kind = kind,
            Entity = mask.Has(GEntity) ? r.VarInt() : 0,
            Name = mask.Has(GName) ? ReliableStrings.Read(ref r, strings) : null,
            Team = mask.Has(GTeam) ? (Team)r.U8() : default,
            Other = mask.Has(GOther) ? r.VarInt() : 0,
            OtherName = mask.Has(GOtherName) ? ReliableStrings.Read(ref r, strings) : null,
            OtherTeam = mask.Has(GOtherTeam) ? (Team)r.U8() : default,
            OtherKind = mask.Has(GOtherKind) ? (EntityKind)r.U8() : default,
            Value = mask.Has(GValue) ? r.ZVar() : 0,
            Amount = mask.Has(GAmount) ? r.F32() : 0,
            Detail = mask.Has(GDetail) ? ReliableStrings.Read(ref r, strings) : null,
            Type = mask.Has(GType) ? r.U8() : default,
            Flag = mask.Has(GFlag),
            Pos = mask.Has(GPos) ? r.Vec() : default,
            Player = mask.Has(GPlayer) ? r.VarInt() : 0,
            Audience = mask.Has(GAudience) ? (Team)r.U8() : default,
        };
    }

    private static int MaskOf(in SimEvent e) => Mask.If(e.Id != 0, SId)
        | Mask.If(e.Entity != 0, SEntity)
        | Mask.If(e.Target != 0, STarget)
        | Mask.If(e.Name is not null, SName)
        | Mask.If(e.Attachment is not null, SAttach)
        | Mask.If(e.Pos != Vector3.Zero, SPos)
        | Mask.If(e.Vec != Vector3.Zero, SVec)
        | Mask.If(e.Rot != default && !e.Rot.IsIdentity, SRot)
        | Mask.If(e.Value != 0, SValue)
        | Mask.If(e.Index != 0, SIndex)
        | Mask.If(e.Flag, SFlag)
        | Mask.If(e.Rot.IsIdentity, SRotIdentity)
        | Mask.If(e.Audience == Team.Radiant, SRadiantOnly)
        | Mask.If(e.Audience == Team.Dire, SDireOnly);

    private static int MaskOf(in GameEvent e) => Mask.If(e.Entity != 0, GEntity)
        | Mask.If(e.Name is not null, GName)
        | Mask.If(e.Team != 0, GTeam)
        | Mask.If(e.Other != 0, GOther)
        | Mask.If(e.OtherName is not null, GOtherName)
        | Mask.If(e.OtherTeam != 0, GOtherTeam)
        | Mask.If(e.OtherKind != 0, GOtherKind)
        | Mask.If(e.Value != 0, GValue)
        | Mask.If(e.Amount != 0, GAmount)
        | Mask.If(e.Detail is not null, GDetail)
        | Mask.If(e.Type != 0, GType)
        | Mask.If(e.Flag, GFlag)
        | Mask.If(e.Pos != Vector3.Zero, GPos)
        | Mask.If(e.Player != 0, GPlayer)
        | Mask.If(e.Audience != 0, GAudience);

    private static Quaternion ReadRotation(ref NetReader r, int mask)
    {
        if (mask.Has(SRot))
            return new Quaternion(r.Vec(), r.F32());
        return mask.Has(SRotIdentity) ? Quaternion.Identity : default;
    }

    private static Team AudienceOf(int mask) => (mask & (SRadiantOnly | SDireOnly)) switch
    {
        SRadiantOnly => Team.Radiant,
        SDireOnly => Team.Dire,
        _ => Team.None,
    };
}
