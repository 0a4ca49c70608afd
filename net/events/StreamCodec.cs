namespace Kelvo.Net;

/// <summary>A step's events on the wire: for each its kind, a mask of the fields that are not zero, and those fields.</summary>
public static class StreamCodec
{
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
        if (mask.Has(SimField.Id))
            w.Var(e.Id);
        if (mask.Has(SimField.Entity))
            w.Var(e.Entity);
        if (mask.Has(SimField.Target))
            w.Var(e.Target);
        if (mask.Has(SimField.Name))
            strings.Write(w, e.Name);
        if (mask.Has(SimField.Attachment))
            strings.Write(w, e.Attachment);
        if (mask.Has(SimField.Position))
            w.Vec(e.Pos);
        if (mask.Has(SimField.Vector))
            w.Vec(e.Vec);
        if (mask.Has(SimField.Rotation))
        {
            w.Vec(new Vector3(e.Rot.X, e.Rot.Y, e.Rot.Z));
            w.F32(e.Rot.W);
        }

        if (mask.Has(SimField.Value))
            w.F32(e.Value);
        if (mask.Has(SimField.Index))
            w.ZVar(e.Index);
    }

    public static SimEvent ReadSim(ref NetReader r, NetStrings strings)
    {
        var kind = (SimEventKind)r.U8();
        int mask = r.U16();
        return new SimEvent
        {
            Kind = kind,
            Id = mask.Has(SimField.Id) ? r.VarInt() : 0,
            Entity = mask.Has(SimField.Entity) ? r.VarInt() : 0,
            Target = mask.Has(SimField.Target) ? r.VarInt() : 0,
            Name = mask.Has(SimField.Name) ? ReliableStrings.Read(ref r, strings) : null,
            Attachment = mask.Has(SimField.Attachment) ? ReliableStrings.Read(ref r, strings) : null,
            Pos = mask.Has(SimField.Position) ? r.Vec() : default,
            Vec = mask.Has(SimField.Vector) ? r.Vec() : default,
            Rot = ReadRotation(ref r, mask),
            Value = mask.Has(SimField.Value) ? r.F32() : 0,
            Index = mask.Has(SimField.Index) ? r.ZVar() : 0,
            Flag = mask.Has(SimField.Flag),
            Audience = AudienceOf(mask),
        };
    }

    public static void WriteGame(NetWriter w, in GameEvent e, ReliableStrings strings)
    {
        int mask = MaskOf(e);
        w.U8((byte)e.Kind);
        w.U16(mask);
        if (mask.Has(GameField.Entity))
            w.Var(e.Entity);
        if (mask.Has(GameField.Name))
            strings.Write(w, e.Name);
        if (mask.Has(GameField.Team))
            w.U8((int)e.Team);
        if (mask.Has(GameField.Other))
            w.Var(e.Other);
        if (mask.Has(GameField.OtherName))
            strings.Write(w, e.OtherName);
        if (mask.Has(GameField.OtherTeam))
            w.U8((int)e.OtherTeam);
        if (mask.Has(GameField.OtherKind))
            w.U8((byte)e.OtherKind);
        if (mask.Has(GameField.Value))
            w.ZVar(e.Value);
        if (mask.Has(GameField.Amount))
            w.F32(e.Amount);
        if (mask.Has(GameField.Detail))
            strings.Write(w, e.Detail);
        if (mask.Has(GameField.Type))
            w.U8(e.Type);
        if (mask.Has(GameField.Position))
            w.Vec(e.Pos);
        if (mask.Has(GameField.Player))
            w.Var(e.Player);
        if (mask.Has(GameField.Audience))
            w.U8((int)e.Audience);
    }

    public static GameEvent ReadGame(ref NetReader r, NetStrings strings)
    {
        var kind = (GameEventKind)r.U8();
        int mask = r.U16();
        return new GameEvent
        {
            Kind = kind,
            Entity = mask.Has(GameField.Entity) ? r.VarInt() : 0,
            Name = mask.Has(GameField.Name) ? ReliableStrings.Read(ref r, strings) : null,
            Team = mask.Has(GameField.Team) ? (Team)r.U8() : default,
            Other = mask.Has(GameField.Other) ? r.VarInt() : 0,
            OtherName = mask.Has(GameField.OtherName) ? ReliableStrings.Read(ref r, strings) : null,
            OtherTeam = mask.Has(GameField.OtherTeam) ? (Team)r.U8() : default,
            OtherKind = mask.Has(GameField.OtherKind) ? (EntityKind)r.U8() : default,
            Value = mask.Has(GameField.Value) ? r.ZVar() : 0,
            Amount = mask.Has(GameField.Amount) ? r.F32() : 0,
            Detail = mask.Has(GameField.Detail) ? ReliableStrings.Read(ref r, strings) : null,
            Type = mask.Has(GameField.Type) ? r.U8() : default,
            Flag = mask.Has(GameField.Flag),
            Pos = mask.Has(GameField.Position) ? r.Vec() : default,
            Player = mask.Has(GameField.Player) ? r.VarInt() : 0,
            Audience = mask.Has(GameField.Audience) ? (Team)r.U8() : default,
        };
    }

    private static int MaskOf(in SimEvent e) => Mask.If(e.Id != 0, SimField.Id)
        | Mask.If(e.Entity != 0, SimField.Entity)
        | Mask.If(e.Target != 0, SimField.Target)
        | Mask.If(e.Name is not null, SimField.Name)
        | Mask.If(e.Attachment is not null, SimField.Attachment)
        | Mask.If(e.Pos != Vector3.Zero, SimField.Position)
        | Mask.If(e.Vec != Vector3.Zero, SimField.Vector)
        | Mask.If(e.Rot != default && !e.Rot.IsIdentity, SimField.Rotation)
        | Mask.If(e.Value != 0, SimField.Value)
        | Mask.If(e.Index != 0, SimField.Index)
        | Mask.If(e.Flag, SimField.Flag)
        | Mask.If(e.Rot.IsIdentity, SimField.IdentityRotation)
        | Mask.If(e.Audience == Team.Radiant, SimField.RadiantOnly)
        | Mask.If(e.Audience == Team.Dire, SimField.DireOnly);

    private static int MaskOf(in GameEvent e) => Mask.If(e.Entity != 0, GameField.Entity)
        | Mask.If(e.Name is not null, GameField.Name)
        | Mask.If(e.Team != 0, GameField.Team)
        | Mask.If(e.Other != 0, GameField.Other)
        | Mask.If(e.OtherName is not null, GameField.OtherName)
        | Mask.If(e.OtherTeam != 0, GameField.OtherTeam)
        | Mask.If(e.OtherKind != 0, GameField.OtherKind)
        | Mask.If(e.Value != 0, GameField.Value)
        | Mask.If(e.Amount != 0, GameField.Amount)
        | Mask.If(e.Detail is not null, GameField.Detail)
        | Mask.If(e.Type != 0, GameField.Type)
        | Mask.If(e.Flag, GameField.Flag)
        | Mask.If(e.Pos != Vector3.Zero, GameField.Position)
        | Mask.If(e.Player != 0, GameField.Player)
        | Mask.If(e.Audience != 0, GameField.Audience);

    private static Quaternion ReadRotation(ref NetReader r, int mask)
    {
        if (mask.Has(SimField.Rotation))
            return new Quaternion(r.Vec(), r.F32());
        return mask.Has(SimField.IdentityRotation) ? Quaternion.Identity : default;
    }

    private static Team AudienceOf(int mask) => (mask & (SimField.RadiantOnly | SimField.DireOnly)) switch
    {
        SimField.RadiantOnly => Team.Radiant,
        SimField.DireOnly => Team.Dire,
        _ => Team.None,
    };

    /// <summary>The fields of a simulation event, and what it says by its mask alone.</summary>
    private static class SimField
    {
        public const int Id = 1;
        public const int Entity = 1 << 1;
        public const int Target = 1 << 2;
        public const int Name = 1 << 3;
        public const int Attachment = 1 << 4;
        public const int Position = 1 << 5;
        public const int Vector = 1 << 6;
        public const int Rotation = 1 << 7;
        public const int Value = 1 << 8;
        public const int Index = 1 << 9;
        public const int Flag = 1 << 10;
        public const int IdentityRotation = 1 << 11;
        public const int RadiantOnly = 1 << 12;
        public const int DireOnly = 1 << 13;
    }

    /// <summary>The fields of a game event.</summary>
    private static class GameField
    {
        public const int Entity = 1;
        public const int Name = 1 << 1;
        public const int Team = 1 << 2;
        public const int Other = 1 << 3;
        public const int OtherName = 1 << 4;
        public const int OtherTeam = 1 << 5;
        public const int OtherKind = 1 << 6;
        public const int Value = 1 << 7;
        public const int Amount = 1 << 8;
        public const int Detail = 1 << 9;
        public const int Type = 1 << 10;
        public const int Flag = 1 << 11;
        public const int Position = 1 << 12;
        public const int Player = 1 << 13;
        public const int Audience = 1 << 14;
    }
}
