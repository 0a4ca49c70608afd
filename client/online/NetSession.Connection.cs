namespace Kelvo.Client;

// Connecting, coming back and leaving.
public sealed partial class NetSession
{
    /// <summary>A message queued just before a disconnection would be lost.</summary>
    public const float ByeWait = 0.4f;

    public const string ConnectionLost = "Связь с сервером потеряна";

    private const string Restarted = "Матч прерван: сервер перезапущен";
    private const float CloseWait = 0.5f;
    private const float BackgroundToReconnect = 2;

    /// <summary>The server's phases from this one on have a match to return to.</summary>
    private const byte LoadingPhase = 2;

    private ServerAddress server;
    private string code = "";
    private string? name;
    private byte[]? ticket;
    private ulong token;
    private float reconnectSince;
    private float nextTry;
    private float? pausedAt;
    private bool leaving;
    private float byeAt;
    private float? closeAt;

    public string Host => server.Host;

    public int Port => server.Port;

    public bool Reconnecting { get; private set; }

    public int ReconnectTries { get; private set; }

    /// <summary>Why the match was given up, in the player's words.</summary>
    public string WhyLost { get; private set; } = ConnectionLost;

    public float ReconnectTime => Reconnecting ? Time.Unscaled - reconnectSince : 0;

    /// <summary>Says goodbye, and is gone within a second.</summary>
    public void Leave()
    {
        if (leaving)
            return;

        leaving = true;
        Reconnecting = false;
        if (Instance == this)
            Instance = null;
        if (!Connected)
        {
            Close();
            return;
        }

        packet.Begin(NetMsg.Bye).U8(LeaveReason.Left);
        Send();
        byeAt = Time.Unscaled;
    }

    /// <summary>The player has seen how the match ended, and a game that is started anew has nothing to come back to.</summary>
    public void ForgetSeat() => ReconnectTokens.Forget(server);

    /// <summary>A system that suspends the program may have closed its socket meanwhile.</summary>
    public void OnAppPause(bool paused)
    {
        float away = Time.Real - pausedAt ?? 0;
        pausedAt = paused ? Time.Real : null;
        if (!paused && away >= BackgroundToReconnect && InMatch && !Reconnecting)
            BeginReconnecting($"игра была в фоне {away:0} с");
    }

    private static NetSession Open(ServerAddress server, string code, string? name, byte[]? ticket)
    {
        Instance?.Leave();
        var holder = new SceneObject(nameof(NetSession));
        holder.KeepAcrossScenes();
        var session = holder.Add(new NetSession
        {
            server = server,
            code = code,
            name = PlayerName.Clean(name),
            ticket = ticket,
            token = ReconnectTokens.Load(server),
        });
        session.Connect();
        return session;
    }

    /// <summary>Whoever held a seat is refused like this only by another server than the one that gave it.</summary>
    private static bool KnowsNobody(NetRejectReason reason) => reason is not (NetRejectReason.Version or NetRejectReason.Bad);

    private void Connect() => Client.Connect(Host, Port, code, name, token, ticket);

    private void OnStateChanged(NetClientState state)
    {
        if (state == NetClientState.Connected)
            OnWelcome(Client.Welcome);
        else if (InMatch && state == NetClientState.Lost && Client.SentAway)
            GiveUp(Client.RejectText);
        else if (InMatch && state == NetClientState.Lost && !Reconnecting)
            BeginReconnecting(Client.RejectText);
        else if (InMatch && state == NetClientState.Rejected && Reconnecting)
            GiveUp(KnowsNobody(Client.RejectReason) ? Restarted : Client.RejectText);
    }

    private void OnWelcome(NetWelcome welcome)
    {
        if (welcome.SnapshotEvery != 0)
            NetConfig.SnapshotEvery = welcome.SnapshotEvery;
        if (welcome.Token != 0 && welcome.Token != token)
        {
            token = welcome.Token;
            ReconnectTokens.Store(server, token);
        }

        if (!Reconnecting)
            return;

        Reconnecting = false;
        if (welcome.Phase >= LoadingPhase)
            Log.Info($"[Net] Связь восстановлена ({ReconnectTries} попыт.), ждём MatchStart");
        else
            GiveUp(Restarted);
    }

    private void KeepConnected()
    {
        if (!Reconnecting && InMatch && Client.SilenceMs > NetConfig.SilenceReconnectMs)
            BeginReconnecting($"сервер молчит {Client.SilenceMs / 1000:0.0} с");

        if (!Reconnecting)
            return;

        if (ReconnectTime >= NetConfig.ReconnectWindow)
        {
            Client.Stop();
            GiveUp(Client.RejectText);
        }
        else if (Client.State != NetClientState.Connecting && Time.Unscaled >= nextTry)
        {
            ReconnectTries++;
            nextTry = Time.Unscaled + NetConfig.ReconnectEvery;
            Connect();
        }
    }

    private void BeginReconnecting(string? why)
    {
        if (token == 0)
        {
            GiveUp(Client.RejectText);
            return;
        }

        Reconnecting = true;
        reconnectSince = nextTry = Time.Unscaled;
        ReconnectTries = 0;
        Log.Warning($"[Net] Связь потеряна ({why}) — переподключение");
    }

    private void GiveUp(string? why)
    {
        Reconnecting = false;
        WhyLost = why ?? ConnectionLost;
        Log.Warning($"[Net] Матч оставлен: {WhyLost}");
        Lost?.Invoke(this);
    }

    private void GoOnLeaving()
    {
        if (closeAt is null && (!Connected || Time.Unscaled - byeAt >= ByeWait))
        {
            Client.Disconnect();
            closeAt = Time.Unscaled + CloseWait;
        }
        else if (Time.Unscaled >= closeAt)
        {
            Close();
        }
    }

    private void Close()
    {
        Client.Stop();
        Object.Destroy();
    }
}
