namespace Kelvo.Server;

// What members say to the room, and the lobby as they are shown it.
public sealed partial class ServerLobby
{
    /// <summary>Lobby and pick commands a second from one member; more are dropped without a word.</summary>
    private const double CommandRate = 8;

    private const double CommandBurst = 20;

    private bool CanStartPrivate =>
        CountOn(Team.Radiant) > 0 && CountOn(Team.Dire) > 0 && Seated.All(member => member == Host || member.Room.Ready);

    private static bool WithinRate(NetMember member) => member.LobbyRate.Take(CommandRate, CommandBurst, NetTime.Now);

    private void OnMessage(NetMember member, NetMsg message, ref NetReader reader)
    {
        switch (message)
        {
            case NetMsg.LobbyCmd:
                ReadLobbyCmd(member, ref reader);
                break;
            case NetMsg.RulesCmd:
                ReadRulesCmd(member, ref reader);
                break;
            case NetMsg.MapLoaded:
                OnMapLoaded(member);
                break;
            case NetMsg.Bye:
                ReadBye(member, ref reader);
                break;
            case NetMsg.Ack or NetMsg.Cmds or NetMsg.CmdsRe:
                // Honest, but there is no link yet to take them.
                break;
            default:
                server.Strike(member, SecurityEvent.UnknownMessage, $"неизвестное сообщение {(int)message}");
                break;
        }
    }

    private void ReadLobbyCmd(NetMember member, ref NetReader reader)
    {
        var command = LobbyCodec.ReadCmd(ref reader);
        if (reader.Failed)
            server.Strike(member, SecurityEvent.Malformed, "битая команда лобби");
        else if (!Enum.IsDefined(command.Kind))
            server.Strike(member, SecurityEvent.BadCommand, $"чужой вид команды лобби {(int)command.Kind}");
        else if (WithinRate(member) && Current == Phase.Lobby)
            OnLobbyCmd(member, command);
    }

    private void ReadRulesCmd(NetMember member, ref NetReader reader)
    {
        var command = CommandCodec.ReadRules(ref reader);
        if (reader.Failed)
            server.Strike(member, SecurityEvent.Malformed, "битая команда стадий");
        else if (!NetGuard.ValidRules(command))
            server.Strike(member, SecurityEvent.BadCommand, "недопустимая команда стадий");
        else if (WithinRate(member) && Current == Phase.Rules && member.Room.Rules is { } seat)
            GameRules.Submit(seat.Id, command);
    }

    private void ReadBye(NetMember member, ref NetReader reader)
    {
        byte reason = reader.U8();
        if (reader.Failed)
        {
            server.Strike(member, SecurityEvent.Malformed, "битый Bye");
        }
        else if (member.Room is { Bye: false } data)
        {
            data.Bye = true;
            Log.Info($"[Server] {member.Name}: выход (Bye, причина {reason}) в фазе {Current}");
            server.Kick(member, reason);
        }
    }

    private void OnLobbyCmd(NetMember member, LobbyCmd command)
    {
        if (!TryLobbyCmd(member, command))
        {
            // The sender's screen snaps back.
            WriteLobby();
            SendWritten(member);
        }
        else if (Current == Phase.Lobby)
        {
            BroadcastLobby();
        }
    }

    private bool TryLobbyCmd(NetMember member, LobbyCmd command)
    {
        bool byHost = member == Host;
        switch (command.Kind)
        {
            case LobbyCmdKind.SetSlot when command.A is >= 0 and < Slots && (MemberAt(command.A) ?? member) == member:
                MoveToSlot(member.Room, command.A);
                return true;
            case LobbyCmdKind.SetReady:
                member.Room.Ready = command.A != 0;
                return true;
            case LobbyCmdKind.SetDifficulty when byHost && command.A is >= 0 and <= MaxDifficulty:
                Difficulty = command.A;
                return true;
            case LobbyCmdKind.Start when byHost && (!Private || CanStartPrivate):
                StartRules();
                return true;
            case LobbyCmdKind.Kick when byHost && Seated.FirstOrDefault(other => other != member && other.Id == command.A) is { } target:
                server.Kick(target, LeaveReason.Kicked);
                return true;
            default:
                return false;
        }
    }

    private void MoveToSlot(Data data, int slot)
    {
        if (Private && TeamOf(slot) != TeamOf(data.Slot))
            ResetReady();
        data.Slot = (byte)slot;
        data.Ready = false;
    }

    private void BroadcastLobby()
    {
        WriteLobby();
        foreach (var member in Seated)
            SendWritten(member);
    }

    private void WriteLobby()
    {
        var state = new LobbyState { Code = LobbyCode, HostMember = Host?.Id ?? 0, Difficulty = (byte)Difficulty };
        foreach (var member in Seated)
            state.Members.Add(new LobbyMember(member.Id, member.Name, member.Room.Slot, member.Room.Ready, Connected: true));
        LobbyCodec.Write(w.Begin(NetMsg.LobbyState), state);
    }
}
