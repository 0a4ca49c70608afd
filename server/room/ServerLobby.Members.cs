namespace Kelvo.Server;

// Coming, going and coming back, in every phase.
public sealed partial class ServerLobby
{
    private NetRejectReason Admit(string lobby)
    {
        if (Current != Phase.Lobby && !Waiting)
            return NetRejectReason.Started;

        int seated = Seated.Count();
        if (seated >= Slots)
            return NetRejectReason.Full;

        // Whoever brings a code into an empty open room makes it private.
        bool unclaimed = Current == Phase.Lobby && !Private && seated == 0;
        return unclaimed || lobby == LobbyCode ? NetRejectReason.None : NetRejectReason.Private;
    }

    private void OnJoined(NetMember member)
    {
        if (!Private && member.Lobby != "")
        {
            LobbyCode = member.Lobby;
            Log.Info($"[Server] Закрытое лобби {LobbyCode}: без ботов, вход только по коду");
        }

        var data = member.Room;
        data.Slot = Private ? FreeSlotOnSmallerSide(member) : FreeSlotFrom(0);
        if (Private)
            ResetReady();
        Log.Info($"[Server] Подключился {member.Name} (участник {member.Id}), место {data.Slot}");

        if (Waiting)
            SeatOnRules(member);
        else if (!Private && WaitForPlayers > 0)
            StartWaiting();
        else
            BroadcastLobby();
    }

    private byte FreeSlotOnSmallerSide(NetMember newcomer)
    {
        int first = CountOn(Team.Radiant);
        int second = Seated.Count(member => member != newcomer) - first;
        return FreeSlotFrom(second < first ? SlotsPerSide : 0);
    }

    private byte FreeSlotFrom(int start) => (byte)Enumerable.Range(start, Slots)
        .Select(slot => slot % Slots)
        .FirstOrDefault(slot => MemberAt(slot) is null, LobbyMember.NoSlot);

    private void ResetReady()
    {
        foreach (var member in server.Members)
            member.Room.Ready = false;
    }

    private void OnLeft(NetMember member)
    {
        Log.Info($"[Server] Ушёл {member.Name} (участник {member.Id}), причина {member.LeaveReason}");
        switch (Current)
        {
            case Phase.Lobby:
                LeaveLobby(member);
                break;
            case Phase.Rules:
                LeaveRules(member);
                break;
            default:
                LeaveMatch(member);
                break;
        }
    }

    private void LeaveLobby(NetMember member)
    {
        server.Remove(member);
        if (Private)
            ResetReady();
        if (Private && Host is null)
        {
            Log.Info($"[Server] Закрытое лобби {LobbyCode} опустело — комната снова открытая");
            LobbyCode = "";
        }
        BroadcastLobby();
    }

    private void OnRejoined(NetMember member)
    {
        Log.Info($"[Server] Вернулся {member.Name} (участник {member.Id})");
        var data = member.Room;
        data.Bye = false;
        switch (Current)
        {
            case Phase.Lobby:
                BroadcastLobby();
                break;
            case Phase.Rules:
                RejoinRules(data);
                break;
            case Phase.Loading or Phase.Match:
                RejoinMatch(member);
                break;
            case Phase.Ended:
                TellEnd(member);
                break;
        }
    }

    /// <summary>Expelled members are kept, for the security summary.</summary>
    private void ForgetDisconnected(bool seatless)
    {
        List<NetMember> gone =
        [
            .. server.Members.Where(member => member is { Connected: false, Banned: false } && (!seatless || member.Room.Seat is null)),
        ];
        gone.ForEach(server.Remove);
        if (gone.Count > 0)
            Log.Info($"[Server] Забыты отключившиеся: {gone.Count}");
    }
}
