using System.Collections;
using System.Net;
using System.Net.NetworkInformation;
using System.Net.Sockets;

namespace Kelvo.Server;

/// <summary>Starts the dedicated server, gives it its turns before and after the world's step, and ends it after its match.</summary>
public sealed class ServerBootstrap : Component
{
    public const double ReportFlushSeconds = 3;

    /// <summary>The time that the match's end has for reaching the players.</summary>
    public const float EndFlushSeconds = 1;

    private ServerOptions options = null!;
    private bool quitWhenFinished;
    private ServerStatus? status;

    public static ServerBootstrap? Instance { get; private set; }

    public NetServer Server { get; private set; } = null!;

    /// <summary>Null when the server could not start.</summary>
    public ServerLobby? Lobby { get; private set; }

    public string RoomCode => Server.RoomCode;

    public int Port => Server.Port;

    protected override int FrameOrder => FrameOrders.NetPoll;

    /// <summary>With <paramref name="quitWhenFinished"/> the program ends after the match, or when the server cannot start.</summary>
    public static ServerBootstrap Create(ServerOptions options, bool quitWhenFinished = true)
    {
        var host = new SceneObject("Server", active: false);
        var bootstrap = host.Add<ServerBootstrap>();
        bootstrap.options = options;
        bootstrap.quitWhenFinished = quitWhenFinished;
        bootstrap.Server = new NetServer(options.Code);
        host.SetActive(true);
        bootstrap.StartUp();
        return bootstrap;
    }

    protected override void OnCreate() => Instance = this;

    protected override void OnFrame()
    {
        status?.BeginFrame();
        Server.Poll();
        Lobby?.Tick(Time.UnscaledDelta);
    }

    protected override void OnLateFrame()
    {
        Server.SendNow();
        ServerNetMetrics.Sent();
        status?.EndFrame();
    }

    protected override void OnDestroy()
    {
        if (Instance == this)
            Instance = null;
        if (Lobby is { Current: not ServerLobby.Phase.Ended } lobby)
            Log.Info($"[Server] Сервер остановлен в фазе {lobby.Current}, людей {Server.CountConnected()}");
        MatchServer.Hooks = null;
        SecurityLog.Close(Server.Members);
        MatchReporter.Stop();
        Lobby?.Dispose();
        Server.Stop();
    }

    private static void LogAddresses(int port, string? chosen)
    {
        // With an IPv6 address chosen, all IPv4 ones stay open.
        _ = IPAddress.TryParse(chosen, out var address);
        bool allOfIPv4 = address is not { AddressFamily: AddressFamily.InterNetwork } || address.Equals(IPAddress.Any);
        try
        {
            var networks = NetworkInterface.GetAllNetworkInterfaces()
                .Where(network => network.OperationalStatus == OperationalStatus.Up)
                .Where(network => network.NetworkInterfaceType != NetworkInterfaceType.Loopback);
            foreach (var network in networks)
            {
                foreach (var own in network.GetIPProperties().UnicastAddresses)
                {
                    if (own.Address.Equals(address) || (allOfIPv4 && own.Address.AddressFamily == AddressFamily.InterNetwork))
                        Log.Info($"[Server] Адрес для друзей: {new IPEndPoint(own.Address, port)} (сеть {network.Name})");
                }
            }
        }
        catch (NetworkInformationException failure)
        {
            Log.Warning($"[Server] Не удалось получить адреса: {failure.Message}");
        }
    }

    private static IEnumerator QuitAfterEnd()
    {
        // By the wall clock: the frame that waited for the report must not count.
        for (float end = Time.Real + EndFlushSeconds; Time.Real < end;)
            yield return null;
        AppInfo.Quit((int)ServerExit.Finished);
    }

    private void StartUp()
    {
        if (options.Unknown is { } unknown)
        {
            Log.Error($"[Server] Неизвестный параметр {unknown} — сервер не запускается");
            Fail(ServerExit.BadSetup);
        }
        else if (options is { TicketKeyPath: null, CodeCanBeTyped: false })
        {
            Log.Error($"[Server] -kelvocode {options.Code}: нужны латинские буквы и цифры, не больше восьми — сервер не запускается");
            Fail(ServerExit.BadSetup);
        }
        else if (!PrepareWorld())
        {
            Fail(ServerExit.NoContent);
        }
        else if (!ReadTicketKey() || !Listen() || !StartReports())
        {
            Fail(ServerExit.BadSetup);
        }
        else
        {
            OpenRoom();
        }
    }

    private void Fail(ServerExit exit)
    {
        Server.Stop();
        if (quitWhenFinished)
            AppInfo.Quit((int)exit);
    }

    private bool PrepareWorld()
    {
        try
        {
            Resources.ReportMissing();
            GameData.Load();
            double started = Clock.Seconds;
            MapData.Select(options.Map);
            MatchHost.EnsureWorld().Hold = true;
            Log.Info($"[Server] Мир карты построен за {Clock.Seconds - started:0.0} с");
            return true;
        }
        catch (Exception failure) when (failure is GameDataException or MatchStartException)
        {
            Log.Error($"[Server] Сервер не запускается: {failure.Message}");
            return false;
        }
    }

    private bool ReadTicketKey()
    {
        if (options.TicketKeyPath is not { } path)
            return true;

        try
        {
            Server.TicketKey = File.ReadAllBytes(path);
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException or ArgumentException)
        {
            Log.Error($"[Server] Ключ билетов {path}: {failure.Message}");
        }

        if (Server.TicketKey is { Length: >= ConnectTicket.KeySize })
            return true;

        Log.Error($"[Server] Ключ билетов {path} не прочитан или короче {ConnectTicket.KeySize} байт — сервер не запускается");
        return false;
    }

    private bool Listen()
    {
        IPAddress? address = null;
        if (options.Address is { } text && !IPAddress.TryParse(text, out address))
        {
            Log.Error($"[Server] -kelvoaddress {text}: не IP-адрес — сервер не запускается");
            return false;
        }

        if (Server.Start(options.Port, address))
            return true;

        Log.Error($"[Server] Не удалось занять порт {options.Port} (UDP): занят другим сервером?");
        return false;
    }

    private bool StartReports()
    {
        if (options.ReportUrl is not { } url)
            return true;
        if (Server.TicketKey is not { } key)
        {
            Log.Error("[Server] -kelvoreporturl без -kelvoticketkey: итог матча подписать нечем — не отправляется");
            return true;
        }

        if (!Uri.TryCreate(url, UriKind.Absolute, out var address) || address.Scheme is not ("http" or "https"))
        {
            Log.Error($"[Server] -kelvoreporturl {url}: нужен адрес http или https — сервер не запускается");
            return false;
        }

        string dir = options.ReportDir ?? Path.Combine(AppInfo.DataFolder, "match-reports");
        try
        {
            MatchReporter.Start(dir, url, key);
            Log.Info($"[Server] Итоги матчей → {url}, очередь {dir} (ждут отправки: {MatchReporter.Queue!.Pending})");
            return true;
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException or ArgumentException)
        {
            Log.Error($"[Server] Итоги матчей → {url}, очередь {dir}: {failure.Message} — сервер не запускается");
            return false;
        }
    }

    private void OpenRoom()
    {
        bool byTicket = Server.TicketKey is not null;
        LoadAntiCheat();
        OpenSecurityLog();
        MatchServer.Hooks = new ServerHooks(Server);
        Lobby = new ServerLobby(Server) { WaitForPlayers = byTicket ? NetConfig.WaitForPlayers : 0 };
        Lobby.Finished += OnFinished;
        status = new ServerStatus(Server, Lobby, options.StatusPath);

        string version = $"версия {Server.Build}, протокол {Server.Protocol}";
        Log.Info(byTicket
            ? $"[Server] Комната на порту {Port} (UDP), вход по билетам бэкенда, {version}"
            : $"[Server] Комната {RoomCode}, порт {Port} (UDP), {version}");
        LogAddresses(Port, options.Address);
    }

    private void LoadAntiCheat()
    {
        string? path = options.AntiCheatPath;
        var warnings = new List<string>();
        SecurityLog.Config = AntiCheatConfig.Load(path, warnings, out bool found);
        foreach (string warning in warnings)
            Log.Warning($"[Server] Античит, {path}: {warning}");
        if (path is not null && !found)
            Log.Info($"[Server] Античит: {path} нет — настройки по умолчанию");
    }

    private void OpenSecurityLog()
    {
        SecurityLog.Instance = $"{Port}-{DateTimeOffset.UtcNow.ToUnixTimeSeconds()}-{(uint)NetGuard.RandomU64():x8}";
        SecurityLog.Open(options.SecurityLogPath ?? Path.Combine(AppInfo.DataFolder, $"security-{Port}.jsonl"), background: true);
        Log.Info($"[Server] Журнал безопасности: {SecurityLog.FilePath ?? "только счётчики"}, матч {SecurityLog.Instance}; "
            + $"античит: {SecurityLog.Config}");
    }

    private void OnFinished()
    {
        Server.SendNow();
        if (MatchReporter.Queue is { } queue && !queue.Flush(TimeSpan.FromSeconds(ReportFlushSeconds)))
            Log.Warning($"[Server] Итог матча не ушёл за {ReportFlushSeconds} с — остался в очереди {queue.Dir}");
        Log.Info("[Server] Матч кончился — выход (скрипт запуска поднимет новый сервер)");
        if (quitWhenFinished)
            Routines.Start(this, QuitAfterEnd());
    }
}
