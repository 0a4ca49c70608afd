namespace Kelvo.Client.Tests;

/// <summary>Runs a test on a made-up phone, with a data folder of its own.</summary>
public abstract class DeviceTest : IDisposable
{
    private readonly string folderBefore = AppInfo.DataFolder;

    protected DeviceTest()
    {
        Scenes.Clear(includeKept: true);
        AppInfo.DataFolder = Directory.CreateTempSubdirectory("kelvo-device").FullName;
        Device.Services = Phone;
    }

    protected MadeUpPhone Phone { get; } = new();

    public void Dispose()
    {
        KelvoCrashReport.OnQuit();
        Scenes.Clear(includeKept: true);
        Device.Services = new DeviceServices();
        Screen.VerticalSync = true;
        Directory.Delete(AppInfo.DataFolder, recursive: true);
        AppInfo.DataFolder = folderBefore;
        GC.SuppressFinalize(this);
    }

    protected static string CrashFile(string name) => Path.Combine(AppInfo.DataFolder, "crash", name);

    protected sealed class MadeUpPhone : DeviceServices, IWifiLock
    {
        public int Api { get; set; } = 30;
        public List<ExitRecord> Exits { get; } = [];
        public List<DisplayMode> Modes { get; } = [];
        public List<DisplayMode> Requested { get; } = [];
        public List<WifiLockMode> Locks { get; } = [];
        public WifiConnection? Connection { get; set; }
        public bool IsHeld { get; private set; }

        public override bool IsMobile => true;
        public override int ApiLevel => Api;
        public override WifiConnection? Wifi => Connection;
        public override DisplayMode? CurrentMode => Modes.Count > 0 ? Modes[0] : null;
        public override IReadOnlyList<DisplayMode> SupportedModes => Modes;

        public override IReadOnlyList<ExitRecord> ExitRecords(int most) => Exits;

        public override void RequestMode(DisplayMode mode) => Requested.Add(mode);

        public override IWifiLock CreateWifiLock(WifiLockMode mode, string tag)
        {
            Locks.Add(mode);
            return this;
        }

        public void Acquire() => IsHeld = true;

        public void Release() => IsHeld = false;
    }
}
