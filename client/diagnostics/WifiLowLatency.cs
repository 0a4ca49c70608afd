namespace Kelvo.Client;

/// <summary>Keeps a handheld's radio from saving power, which would delay packets, while the game is in the foreground.</summary>
public static class WifiLowLatency
{
    private const int FirstApiWithLowLatency = 29;
    private const float LinkPeriod = 2;
    private const int WeakestSignal = -126;

    private static Host? instance;
    private static string link = "";
    private static float linkAt = float.NegativeInfinity;

    public static bool Supported => Device.IsMobile;

    public static bool Enabled => Exists(instance);

    public static string State { get; private set; } = "выкл";

    /// <summary>Band, signal and speed of the connection.</summary>
    public static string Link
    {
        get
        {
            if (Time.Unscaled - linkAt >= LinkPeriod)
            {
                linkAt = Time.Unscaled;
                link = DescribeLink();
            }

            return link;
        }
    }

    public static void Boot() => Apply(Supported);

    public static void Apply(bool on)
    {
        if (on == Enabled)
            return;

        if (on)
            instance = new SceneObject(nameof(WifiLowLatency)).Add<Host>();
        else
            instance!.Object.Destroy();
    }

    private static string DescribeLink()
    {
        try
        {
            if (Device.Services.Wifi is not { Megahertz: > 0, SignalDbm: >= WeakestSignal } wifi)
                return "Wi-Fi не подключён — режим не действует";

            string band = wifi.Megahertz switch { > 5924 => "6", > 4899 => "5", _ => "2,4" };
            return $"{band} ГГц, {wifi.SignalDbm} дБм, {wifi.Megabits} Мбит/с";
        }
        catch (Exception failure)
        {
            return $"Wi-Fi: нет данных ({failure.Message})";
        }
    }

    private sealed class Host : Component
    {
        private IWifiLock? wifiLock;

        protected override void OnCreate() => Object.KeepAcrossScenes();

        protected override void OnEnable()
        {
            Device.Paused += OnPause;
            Report(Acquire);
        }

        protected override void OnDisable()
        {
            Device.Paused -= OnPause;
            Report(() => Release("выкл"));
        }

        private static void Report(Func<string> change)
        {
            try
            {
                State = change();
            }
            catch (Exception failure)
            {
                State = "ошибка: " + failure.Message;
                Log.Warning("[WifiLowLatency] " + failure.Message);
            }
        }

        private void OnPause(bool paused) => Report(() => paused ? Release("вкл, игра свёрнута") : Acquire());

        private string Acquire()
        {
            var device = Device.Services;
            var mode = device.ApiLevel >= FirstApiWithLowLatency ? WifiLockMode.LowLatency : WifiLockMode.HighPerformance;
            wifiLock ??= device.CreateWifiLock(mode, "marvessa");
            if (!wifiLock.IsHeld)
                wifiLock.Acquire();
            return wifiLock.IsHeld ? "вкл, держится" : "вкл, но система не дала";
        }

        private string Release(string state)
        {
            if (wifiLock is { IsHeld: true })
                wifiLock.Release();
            return state;
        }
    }
}
