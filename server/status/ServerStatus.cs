namespace Kelvo.Server;

/// <summary>Times the server's frames and says every ten seconds how it is doing: in the log and in the status file.</summary>
internal sealed class ServerStatus
{
    private const double PeriodSeconds = 10;

    private readonly NetServer server;
    private readonly ServerLobby lobby;
    private readonly StatusFile? file;
    private double logAt = NetTime.Now + PeriodSeconds;
    private double? frameStart;
    private int frames;
    private double busyMs;
    private double maxBusyMs;

    public ServerStatus(NetServer server, ServerLobby lobby, string? statusPath)
    {
        this.server = server;
        this.lobby = lobby;
        file = statusPath is null ? null : new StatusFile(statusPath, server, lobby);
    }

    public void BeginFrame()
    {
        double now = Clock.Milliseconds;
        if (frameStart is not null)
            ServerNetMetrics.FrameGapMs.Add(now - frameStart.Value);
        frameStart = now;
    }

    public void EndFrame()
    {
        double work = Clock.Milliseconds - frameStart ?? 0;
        ServerNetMetrics.FrameMs.Add(work);
        frames++;
        busyMs += work;
        maxBusyMs = Math.Max(maxBusyMs, work);
        if (NetTime.Now >= logAt)
            EndPeriod();
        else
            file?.WriteWhenChanged();
    }

    private void EndPeriod()
    {
        var traffic = server.Stats;
        var period = new StatusPeriod(
            frames / PeriodSeconds, busyMs / frames, maxBusyMs, traffic.InKbps, traffic.OutKbps, server.Guard.Dropped);
        LogStatus(period);
        file?.Write(period);
        logAt = NetTime.Now + PeriodSeconds;
        frames = 0;
        busyMs = 0;
        maxBusyMs = 0;
    }

    private void LogStatus(StatusPeriod period)
    {
        Log.Info($"[Server] {lobby.Current}: людей {server.CountConnected()}, кадров {period.Fps:0}/с "
            + $"(работы {period.BusyMs:0.00} мс на кадр (с шагом матча), худший {period.MaxBusyMs:0.0} мс), шаг матча {MatchServer.Tick}"
            + $", вниз(от клиентов) {period.DownKBs:0.00} КБ/с, вверх {period.UpKBs:0.0} КБ/с"
            + (period.Dropped > 0 || server.Kicked > 0 ? GuardLine(server.Guard) : ""));
        if (MatchServer.Tick > 0 && ServerNetMetrics.StepMs.Count > 0)
            Log.Info($"[Server] {NetLine()}");
        if (SecurityLog.LogLine() is not "" and var security)
            Log.Info($"[Server] {security}");
    }

    private string GuardLine(NetGuardLayer guard) =>
        $", отсеяно пакетов {guard.Dropped} (без печати {guard.DroppedUnsealed}, флуд {guard.DroppedFlood}, "
        + $"фрагменты {guard.DroppedFragments}), отключено {server.Kicked}, в бане {server.BannedCount}";

    private string NetLine()
    {
        var step = ServerNetMetrics.StepMs.Summary();
        var gap = ServerNetMetrics.StepGapMs.Summary();
        var frame = ServerNetMetrics.FrameGapMs.Summary();
        var wait = ServerNetMetrics.CmdWaitMs.Summary();
        var lag = ServerNetMetrics.SendLagMs.Summary();
        var roundTrips =
            from member in server.Members
            where member is { Connected: true, Rtt.Count: > 0 }
            let rtt = member.Rtt.Summary()
            select $"; RTT {member.Name} {rtt.P50:0}/{rtt.P95:0}/{rtt.P99:0} мс, разброс {rtt.Jitter:0}";
        return $"задержка: шаг {step.P50:0.00}/{step.P99:0.00} мс (p50/p99, макс {step.Max:0.0}), "
            + $"промежуток шагов p99 {gap.P99:0.0} (макс {gap.Max:0.0}) мс, кадр p99 {frame.P99:0.0} мс, "
            + $"команда ждёт шага {wait.P50:0.0}/{wait.P95:0.0}/{wait.P99:0.0} мс (p50/p95/p99, n {wait.Total}), "
            + $"отправка после шага {lag.P50:0.0}/{lag.P99:0.0} мс{string.Concat(roundTrips)}";
    }
}
