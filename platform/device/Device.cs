using System.Runtime.InteropServices;

namespace Kelvo.Platform;

/// <summary>How hard the system presses for memory.</summary>
public enum MemoryUsage
{
    Unknown,
    Low,
    Medium,
    High,
    Critical,
}

/// <summary>The machine the program runs on, and what its system tells the program.</summary>
public static class Device
{
    /// <summary>True when the program goes to the background, false when it comes back. On a desktop: its window is minimised.</summary>
    public static event Action<bool>? Paused;

    public static event Action? LowMemory;

    public static event Action<MemoryUsage>? MemoryUsageChanged;

    public static DeviceServices Services { get; set; } = new();

    public static bool IsMobile => Services.IsMobile;

    public static string Name => Environment.MachineName;

    public static string Model => $"PC {RuntimeInformation.OSArchitecture}";

    public static string OperatingSystem => RuntimeInformation.OSDescription;

    public static string Processor => ProcessorFact("model name") ?? Environment.GetEnvironmentVariable("PROCESSOR_IDENTIFIER") ?? Model;

    /// <summary>0 when the system doesn't tell.</summary>
    public static int ProcessorMegahertz => double.TryParse(ProcessorFact("cpu MHz"), out double megahertz) ? (int)megahertz : 0;

    public static int ProcessorCount => Environment.ProcessorCount;

    public static int MemoryMegabytes => (int)(GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20);

    public static long ResidentBytes => Environment.WorkingSet;

    public static void ReportPause(bool paused) => Guard.Raise(Paused, paused, "[Device] Paused");

    public static void ReportLowMemory() => Guard.Raise(LowMemory, "[Device] LowMemory");

    public static void ReportMemoryUsage(MemoryUsage level) => Guard.Raise(MemoryUsageChanged, level, "[Device] MemoryUsageChanged");

    private static string? ProcessorFact(string key)
    {
        const string LinuxFacts = "/proc/cpuinfo";
        return File.Exists(LinuxFacts)
            ? File.ReadLines(LinuxFacts).FirstOrDefault(line => line.StartsWith(key))?.Split(':', 2)[^1].Trim()
            : null;
    }
}
