namespace Kelvo.Server;

// The pick, which GameRules runs with a link to each human.
public sealed partial class ServerLobby
{
    private static void SeatOnRules(NetMember member)
    {
        var data = member.Room;
        data.RulesLink = new NetRulesLink(member.Pipe);
        data.Rules = GameRules.AddPlayer(TeamOf(data.Slot), bot: false, data.RulesLink, member.Name);
    }

    private static void RejoinRules(Data data)
    {
        if (data is { Rules: { } seat, RulesLink: { } link } && (!seat.Bot || GameRules.Reclaim(seat, link)))
        {
            seat.Link = link;
            link.Resend();
        }
    }

    private void StartRules()
    {
        var mode = Private && CountOn(Team.Radiant) == 1 && CountOn(Team.Dire) == 1 ? MatchMode.Mid1v1 : MatchMode.AllPick;
        Log.Info(Private
            ? $"[Server] Начать: закрытое лобби {LobbyCode}, {mode}, людей {Seated.Count()}, без ботов"
            : $"[Server] Начать: сложность ботов {Difficulty}, людей {Seated.Count()}");
        BeginRules(mode, wait: 0);
        for (int slot = 0; slot < Slots; slot++)
        {
            if (MemberAt(slot) is { } member)
                SeatOnRules(member);
            else if (!Private)
                GameRules.AddPlayer(TeamOf(slot), bot: true);
        }
    }

    private void StartWaiting()
    {
        Log.Info($"[Server] Открытая комната: выбор героя сразу, ждём людей {WaitForPlayers:0} с, потом боты (сложность {Difficulty})");
        BeginRules(MatchMode.AllPick, WaitForPlayers);
        foreach (var member in Seated)
            SeatOnRules(member);
    }

    private void BeginRules(MatchMode mode, float wait)
    {
        GameRules.Begin(HeroPool.Ported(), Clock.TickCount, mode, wait);
        SetPhase(Phase.Rules);
    }

    private void TickRules(float realDt)
    {
        int people = CountSeated(static data => data.Rules is not null);
        if (people == 0)
        {
            AbortRules();
            return;
        }

        if (Waiting && (GameRules.WaitOver || people >= Slots))
            EndWaiting();
        GameRules.Advance(realDt);
        if (GameRules.State == GameState.WaitForMap)
            BeginLoading();
    }

    private void EndWaiting()
    {
        List<int> free = [.. Enumerable.Range(0, Slots).Where(slot => MemberAt(slot) is null)];
        foreach (int slot in free)
            GameRules.AddPlayer(TeamOf(slot), bot: true);
        Log.Info($"[Server] Ожидание людей кончилось: людей {Seated.Count()}, ботов {free.Count} — выбор героя");
        GameRules.EndWait();
        PhaseChanged?.Invoke(Current);
    }

    private void AbortRules()
    {
        Log.Info("[Server] Людей на стадиях не осталось — стадии сняты, лобби открыто");
        GameRules.Abort();
        foreach (var data in server.Members.Select(static member => member.Room))
        {
            data.Rules = null;
            data.RulesLink = null;
        }
        ForgetDisconnected(seatless: false);
        SetPhase(Phase.Lobby);
    }

    /// <summary>While the room waits the seat is freed; later it is kept for the member's return.</summary>
    private void LeaveRules(NetMember member)
    {
        if (member.Room.Rules is not { } seat)
            return;

        if (Waiting)
        {
            GameRules.Remove(seat);
            server.Remove(member);
        }
        else
        {
            GameRules.Disconnect(seat);
        }
    }
}
