namespace Kelvo.Platform;

/// <summary>
/// What a handheld system offers. These are the answers of a desktop, which has none of it; another platform overrides them. An
/// override may throw, and its callers go on without it.
/// </summary>
public class DeviceServices
{
    public virtual bool IsMobile => false;

    /// <summary>The mobile system's API level, or -1.</summary>
    public virtual int ApiLevel => -1;

    public virtual bool HasShareSheet => false;

    public virtual SystemMemory? Memory => null;

    /// <summary>From 0, normal, upward; -1 when unknown.</summary>
    public virtual int ThermalStatus => -1;

    /// <summary>Null while there is no connection.</summary>
    public virtual WifiConnection? Wifi => null;

    /// <summary>Null where the program does not choose the display's mode.</summary>
    public virtual DisplayMode? CurrentMode => null;

    public virtual IReadOnlyList<DisplayMode> SupportedModes => [];

    /// <summary>How the program's last runs ended, newest first.</summary>
    public virtual IReadOnlyList<ExitRecord> ExitRecords(int most) => [];

    public virtual void OpenShareSheet(string subject, string text) => throw new NotSupportedException("нет окна «Поделиться»");

    /// <summary>How close the device will be to throttling in so many seconds; 1 is there.</summary>
    public virtual float ThermalHeadroom(int forecastSeconds) => float.NaN;

    public virtual IWifiLock CreateWifiLock(WifiLockMode mode, string tag) => throw new NotSupportedException("нет управления Wi-Fi");

    public virtual void RequestMode(DisplayMode mode) => throw new NotSupportedException("режим экрана выбирает система");
}

/// <summary>A resolution and refresh rate of a display.</summary>
public readonly record struct DisplayMode(int Width, int Height, float RefreshRate, int Id = 0);

/// <summary>In bytes. Below the threshold the system counts memory as low.</summary>
public readonly record struct SystemMemory(long Available, long Total, long Threshold, bool IsLow);

public readonly record struct WifiConnection(int Megahertz, int SignalDbm, int Megabits);

public enum WifiLockMode
{
    HighPerformance = 3,
    LowLatency = 4,
}

/// <summary>Keeps the radio from saving power. One release undoes any number of acquisitions.</summary>
public interface IWifiLock
{
    bool IsHeld { get; }

    void Acquire();

    void Release();
}

/// <summary>
/// The system's note on one ended run. <paramref name="ReadTrace"/> fetches the stacks or the crash record, if it kept any.
/// </summary>
public sealed record ExitRecord(
    int Pid, DateTimeOffset Time, int Reason, int Status, int Importance, long PssKilobytes, long RssKilobytes,
    string? Description = null, Func<byte[]?>? ReadTrace = null);
