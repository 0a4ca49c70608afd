namespace Kelvo.Net;

/// <summary>The room's messages on the wire. A read that fills a record answers false when the message is malformed.</summary>
public static class LobbyCodec
{
    private const int MaxTrees = 1_000_000;

    public static void Write(NetWriter w, LobbyState lobby)
    {
        w.Var(lobby.HostMember);
        w.U8(lobby.Difficulty);
        w.Str(lobby.Code);
        w.U8(lobby.Members.Count);
        foreach (var member in lobby.Members)
        {
            w.Var(member.Member);
            w.Str(member.Name);
            w.U8(member.Slot);
            w.Bool(member.Ready);
            w.Bool(member.Connected);
        }
    }

    public static bool Read(ref NetReader r, LobbyState lobby)
    {
        lobby.HostMember = r.VarInt();
        lobby.Difficulty = r.U8();
        lobby.Code = r.Str();
        lobby.Members.Clear();
        for (int left = r.U8(); left > 0 && !r.Failed; left--)
            lobby.Members.Add(new LobbyMember(Member: r.VarInt(), Name: r.Str(), Slot: r.U8(), Ready: r.Bool(), Connected: r.Bool()));
        return !r.Failed;
    }

    public static void Write(NetWriter w, LobbyCmd command)
    {
        w.U8((byte)command.Kind);
        w.ZVar(command.A);
    }

    public static LobbyCmd ReadCmd(ref NetReader r) => new((LobbyCmdKind)r.U8(), r.ZVar());

    public static void Write(NetWriter w, MatchStartInfo start)
    {
        w.Var(start.Player);
        w.U8((int)start.Team);
        w.Str(start.Hero);
        w.U8((byte)start.Mode);
        w.U8(start.Difficulty);
        w.Bool(start.InProgress);
        w.U8(start.Players.Count);
        foreach (var player in start.Players)
        {
            w.Str(player.Hero);
            w.U8((int)player.Team);
            w.Bool(player.Human);
            w.Str(player.Name);
        }
    }

    public static bool Read(ref NetReader r, MatchStartInfo start)
    {
        start.Player = r.VarInt();
        start.Team = (Team)r.U8();
        start.Hero = r.Str();
        start.Mode = (MatchMode)r.U8();
        start.Difficulty = r.U8();
        start.InProgress = r.Bool();
        start.Players.Clear();
        for (int left = r.U8(); left > 0 && !r.Failed; left--)
            start.Players.Add(new MatchStartPlayer(Hero: r.Str(), Team: (Team)r.U8(), Human: r.Bool(), Name: r.Str()));
        return !r.Failed;
    }

    public static void Write(NetWriter w, WorldStateInfo world)
    {
        w.Var(world.Tick);
        w.Var(world.TreeCount);
        for (int i = 0; i < WorldStateInfo.MaskBytes(world.TreeCount); i++)
            w.U8(i < world.DeadMask.Length ? world.DeadMask[i] : 0);
        w.Var(world.Temp.Count);
        foreach (var tree in world.Temp)
        {
            w.Var(tree.Index);
            w.Vec(tree.Pos);
        }
    }

    public static bool Read(ref NetReader r, WorldStateInfo world)
    {
        world.Tick = r.VarInt();
        uint trees = r.Var();
        if (r.Failed || trees > MaxTrees)
            return false;

        world.Prepare((int)trees);
        r.Bytes(world.DeadMask, 0, world.DeadMask.Length);
        world.Temp.Clear();
        for (uint left = r.Var(); left > 0 && !r.Failed; left--)
            world.Temp.Add(new TempTree(r.VarInt(), r.Vec()));
        return !r.Failed;
    }

    public static void Write(NetWriter w, PauseInfo pause)
    {
        w.Bool(pause.Paused);
        w.Var(pause.ByPlayer);
        w.U8((int)pause.Team);
        w.F32(pause.ResumeIn);
        w.U8(pause.PausesLeft);
    }

    public static PauseInfo ReadPause(ref NetReader r) =>
        new(Paused: r.Bool(), ByPlayer: r.VarInt(), Team: (Team)r.U8(), ResumeIn: r.F32(), PausesLeft: r.U8());
}
