namespace Kelvo.Net;

/// <summary>The one row of what belongs to the snapshot itself: the viewer, the two bosses and the sandbox.</summary>
internal static class MiscRows
{
    public static void Write(DeltaFrame table, Snapshot snapshot)
    {
        var w = table.BeginRow(0);
        w.U8((int)snapshot.Team);
        w.Var(snapshot.Player);
        w.Var(snapshot.HeroId);
        w.U8((byte)snapshot.Mode);
        w.U16((ushort)snapshot.Demo);
        w.Var(snapshot.FowVersion);
        table.EndGroup();

        WriteBoss(w, snapshot.Roshan);
        table.EndGroup();

        WriteBoss(w, snapshot.Tormentor);
        table.EndGroup();

        w.F32(snapshot.DemoSpeed);
        w.Var(snapshot.DemoUnits.Count);
        foreach (int unit in snapshot.DemoUnits)
            w.Var(unit);
        table.EndGroup();
    }

    public static void Read(DeltaFrame table, Snapshot snapshot)
    {
        var r = table.Read(0, 0);
        snapshot.Team = (Team)r.U8();
        snapshot.Player = r.VarInt();
        snapshot.HeroId = r.VarInt();
        snapshot.Mode = (MatchMode)r.U8();
        snapshot.Demo = (DemoFlags)r.U16();
        snapshot.FowVersion = r.VarInt();

        snapshot.Roshan = ReadBoss(table.Read(0, 1));
        snapshot.Tormentor = ReadBoss(table.Read(0, 2));

        r = table.Read(0, 3);
        snapshot.DemoSpeed = r.F32();
        snapshot.DemoUnits.Clear();
        for (uint left = r.Var(); left > 0 && !r.End; left--)
            snapshot.DemoUnits.Add(r.VarInt());
    }

    private static void WriteBoss(NetWriter w, in BossState boss)
    {
        w.U8((byte)boss.Status);
        w.F32(boss.From);
        w.F32(boss.Until);
        w.WritePos(boss.Pos);
        w.Bool(boss.Top);
    }

    private static BossState ReadBoss(NetReader r) => new()
    {
        Status = (BossStatus)r.U8(),
        From = r.F32(),
        Until = r.F32(),
        Pos = r.ReadPos(),
        Top = r.Bool(),
    };
}
