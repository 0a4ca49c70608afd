namespace Kelvo.Server;

/// <summary>The one JSON object by which a running server tells the outside about itself. Readers never see half of it.</summary>
internal sealed class StatusFile
{
    private const double ShortestGapSeconds = 0.5;
    private const int Megabyte = 1 << 20;

    private readonly string path;
    private readonly NetServer server;
    private readonly ServerLobby lobby;
    private readonly double startedAt = NetTime.Now;
    private double writtenAt = double.NegativeInfinity;
    private StatusPeriod last;
    private bool changed = true;
    private bool warned;

    public StatusFile(string path, NetServer server, ServerLobby lobby)
    {
        this.path = path;
        this.server = server;
        this.lobby = lobby;
        server.Joined += _ => changed = true;
        server.Rejoined += _ => changed = true;
        server.Left += _ => changed = true;
        lobby.PhaseChanged += _ => changed = true;
    }

    private IEnumerable<NetMember> Connected => server.Members.Where(member => member.Connected);

    public void WriteWhenChanged()
    {
        if (changed && NetTime.Now - writtenAt >= ShortestGapSeconds)
            Write(last);
    }

    public void Write(StatusPeriod period)
    {
        last = period;
        changed = false;
        writtenAt = NetTime.Now;
        try
        {
            // Not forced to the disk: the match would wait for it, and after a crash the file means nothing anyway.
            File.WriteAllText(path + ".tmp", Text());
            File.Move(path + ".tmp", path, overwrite: true);
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException or ArgumentException)
        {
            if (!warned)
                Log.Warning($"[Server] Не записать состояние в {path}: {failure.Message}");
            warned = true;

            // To be tried again soon: a reader that held the file, or a full disk.
            changed = true;
        }
    }

    private string Text()
    {
        var json = new JsonBuilder().BeginObject();
        WriteRoom(json);
        WriteHealth(json);
        json.Key("version").Text(server.Build);
        json.Key("protocol").Number(server.Protocol);
        json.Key("instance").Text(SecurityLog.Instance);
        SecurityLog.StatusJson(json, server.Members);
        WriteTimings(json);
        json.Key("time").Text($"{DateTime.UtcNow:O}");
        return json.EndObject().EndLine().ToString();
    }

    private void WriteRoom(JsonBuilder json)
    {
        json.Key("port").Number(server.Port);
        json.Key("room").Text(server.TicketKey is null ? server.RoomCode : "");
        json.Key("lobby").Text(lobby.LobbyCode);
        json.Key("phase").Text(lobby.StatusPhase);
        json.Key("people").Number(server.CountConnected());
        json.Key("names").BeginArray();
        foreach (var member in Connected)
            json.Text(member.Name);
        json.EndArray();
        json.Key("users").BeginArray();
        foreach (var member in server.Members.Where(member => member is { UserId: not 0, Banned: false } && !lobby.Decided))
            json.Number(member.UserId);
        json.EndArray();
    }

    private void WriteHealth(JsonBuilder json)
    {
        json.Key("tick").Number(MatchServer.Tick);
        json.Key("fps").Number(last.Fps, "0.0");
        json.Key("busyMs").Number(last.BusyMs, "0.00");
        json.Key("maxBusyMs").Number(last.MaxBusyMs, "0.0");
        json.Key("downKBs").Number(last.DownKBs, "0.00");
        json.Key("upKBs").Number(last.UpKBs, "0.0");
        json.Key("dropped").Number(last.Dropped);
        json.Key("kicked").Number(server.Kicked);
        json.Key("banned").Number(server.BannedCount);
        json.Key("commandErrors").Number(MatchServer.CommandErrors);
        json.Key("stepErrors").Number(SimLoop.Errors);
        json.Key("rssMB").Number(Device.ResidentBytes / Megabyte);
        json.Key("uptimeS").Number((long)(NetTime.Now - startedAt));
    }

    private void WriteTimings(JsonBuilder json)
    {
        json.Key("net").BeginObject();
        json.Summary("stepMs", ServerNetMetrics.StepMs);
        json.Summary("stepGapMs", ServerNetMetrics.StepGapMs);
        json.Summary("publishMs", ServerNetMetrics.PublishMs);
        json.Summary("cmdWaitMs", ServerNetMetrics.CmdWaitMs);
        json.Summary("sendLagMs", ServerNetMetrics.SendLagMs);
        json.Summary("frameGapMs", ServerNetMetrics.FrameGapMs);
        json.Key("rtt").BeginArray();
        foreach (var member in Connected.Where(member => member.Rtt.Count > 0))
            json.BeginObject().Summary($"m{member.Id}", member.Rtt).EndObject();
        json.EndArray().EndObject();
    }
}
