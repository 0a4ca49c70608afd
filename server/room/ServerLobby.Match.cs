namespace Kelvo.Server;

// The running match: its pauses and its end.
public sealed partial class ServerLobby
{
    private const float ResendSeconds = 1;

    private bool matchOver;
    private float endTime;
    private float emptyTime;
    private float resendTime;

    /// <summary><see cref="Team.None"/> until the game is over, and for good when it is <see cref="Abandoned"/>.</summary>
    public Team Winner { get; private set; }

    public bool Abandoned { get; private set; }

    /// <summary>The game has its result. The world runs on for a while, but nobody has anything left to win in it.</summary>
    public bool Decided => matchOver;

    /// <summary>For a server that is stopped: a match that is decided already counts.</summary>
    public void EndDecided()
    {
        if (Current == Phase.Match && Decided)
            EndMatch();
    }

    private void TickMatch(float realDt)
    {
        if (PauseRules.Paused)
            ResendPaused(realDt);
        if (!matchOver)
            CheckAbandoned(realDt);
        if (!matchOver)
            return;

        endTime += realDt;
        if (Abandoned || endTime >= NetConfig.MatchEndDelay)
            EndMatch();
    }

    /// <summary>The connected members who are being sent their player's snapshots.</summary>
    private IEnumerable<(NetLink Link, MatchServer.Player Player)> Bound() =>
        from member in Seated
        let player = member.Room.Seat?.Player
        where member.Link is not null && player?.Link == member.Link
        select (member.Link, player);

    private void BroadcastPause()
    {
        foreach (var (link, player) in Bound())
            link.SendPause(PauseRules.Info(player.Id));
    }

    /// <summary>Who arrives during a pause gets a single snapshot, and that may be lost.</summary>
    private void ResendPaused(float realDt)
    {
        resendTime += realDt;
        if (resendTime < ResendSeconds)
            return;

        resendTime = 0;
        foreach (var (link, player) in Bound().Where(bound => bound.Link.Encoder.Acked == 0))
        {
            link.Reset();
            MatchServer.PublishTo(player);
        }
    }

    private void OnGameOver(Team winner)
    {
        if (matchOver)
            return;

        matchOver = true;
        Winner = winner;
        decidedAt = SimTime.Now;
        foreach (var member in Seated)
            member.Room.SawGameOver = true;
        finalSeats = GatherSeats();
        PhaseChanged?.Invoke(Current);
        Log.Info($"[Server] Конец игры: победа {winner}; MatchEnd через {NetConfig.MatchEndDelay:0} с");
    }

    /// <summary>
    /// Newcomers want another match, and so does who has seen the end and said goodbye: he would only be shown it again.
    /// </summary>
    private string? WhyOver(NetMember? member) => Decided && member is null or { Room: { SawGameOver: true, Bye: true } }
        ? $"Матч окончен — комната закроется через {Math.Max(1, NetConfig.MatchEndDelay - endTime + ServerBootstrap.EndFlushSeconds):0} с"
        : null;

    private void CheckAbandoned(float realDt)
    {
        emptyTime = LoadWaiting > 0 ? 0 : emptyTime + realDt;
        if (emptyTime < NetConfig.ReconnectWindow)
            return;

        Log.Info($"[Server] Людей в матче нет {NetConfig.ReconnectWindow:0} с — матч брошен, конец без победителя");
        matchOver = true;
        Abandoned = true;
    }

    private void EndMatch()
    {
        ReportMatch();
        foreach (var member in Seated)
            TellEnd(member);
        SetPhase(Phase.Ended);
        Finished?.Invoke();
    }

    private void TellEnd(NetMember member)
    {
        w.Begin(NetMsg.MatchEnd).U8((byte)Winner);
        SendWritten(member);
    }
}
