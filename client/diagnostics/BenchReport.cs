namespace Kelvo.Client;

/// <summary>Where the device benchmark and the menu meet: the one offers its start and leaves its result, the other shows both.</summary>
public static class BenchReport
{
    /// <summary>Starts a benchmark; null in a program that has none.</summary>
    public static Action? Run { get; set; }

    public static string? PendingSummary { get; set; }

    public static string? PendingText { get; set; }

    public static bool Pending => PendingText is not null;

    public static bool WarmupBusy => KelvoWarmup.Busy;

    public static bool CanShare => AndroidExitInfo.CanShare;

    public static void Dismiss()
    {
        PendingText = null;
        PendingSummary = null;
    }

    public static bool Share(string subject, string text) =>
        DeviceQuery.Try("[Bench] поделиться не вышло: ", () => Device.Services.OpenShareSheet(subject, text));

    public static string AvailMemory() => AndroidExitInfo.AvailMemory();

    /// <summary>A time of the match as reports write it: 1:05, or -1:15 before the horn.</summary>
    public static string Clock(int seconds) => $"{(seconds < 0 ? "-" : "")}{Math.Abs(seconds) / 60}:{Math.Abs(seconds) % 60:00}";
}
