namespace Kelvo.Net;

/// <summary>One row for each line of the scoreboard.</summary>
internal static class PlayerRows
{
    public static void Write(DeltaFrame table, List<PlayerInfo> players, StringUse use)
    {
        foreach (var player in players)
        {
            var w = table.BeginRow(table.Count);
            w.ZVar(player.Player);
            w.ZVar(player.Hero);
            use.Write(w, player.Npc);
            w.U8((int)player.Team);
            w.U8(Mask.Bits(player.Bot, player.Alive));
            w.ZVar(player.Level);
            w.ZVar(player.Kills);
            w.ZVar(player.Deaths);
            w.ZVar(player.Assists);
            w.ZVar(player.LastHits);
            w.ZVar(player.Denies);
            w.ZVar(player.NetWorth);
            w.WriteTimer(player.RespawnLeft, table.Tick);
            w.WriteHealthFrac(player.HealthFrac);
            use.WriteEach(w, player.Items);
            table.EndGroup();
        }
    }

    public static void Read(DeltaFrame table, Snapshot snapshot, NetStrings strings)
    {
        for (int row = 0; row < table.Count; row++)
        {
            var r = table.Read(row, 0);
            var player = snapshot.AddPlayer();
            player.Player = r.ZVar();
            player.Hero = r.ZVar();
            player.Npc = StringUse.Read(ref r, strings);
            player.Team = (Team)r.U8();
            int bits = r.U8();
            player.Bot = bits.Bit(0);
            player.Alive = bits.Bit(1);
            player.Level = r.ZVar();
            player.Kills = r.ZVar();
            player.Deaths = r.ZVar();
            player.Assists = r.ZVar();
            player.LastHits = r.ZVar();
            player.Denies = r.ZVar();
            player.NetWorth = r.ZVar();
            player.RespawnLeft = r.ReadTimer(table.Tick);
            player.HealthFrac = r.ReadHealthFrac();
            StringUse.ReadEach(ref r, strings, player.Items);
        }
    }
}
