using System.Runtime.InteropServices;

namespace Kelvo.Platform;

/// <summary>What differs between a desktop and a handheld device.</summary>
public interface IDeviceServices
{
    bool IsMobile { get; }

    /// <summary>The mobile system's API level, or -1.</summary>
    int ApiLevel { get; }

    /// <summary>Hands a text to the user's other programs; false when that did not work.</summary>
    bool Share(string text);
}

/// <summary>A desktop has no share sheet, so sharing means the clipboard, when there is one.</summary>
public sealed class DesktopServices(Func<string, bool>? copyToClipboard = null) : IDeviceServices
{
    public bool IsMobile => false;

    public int ApiLevel => -1;

    public bool Share(string text) => copyToClipboard?.Invoke(text) ?? false;
}

/// <summary>The machine the program runs on.</summary>
public static class Device
{
    public static IDeviceServices Services { get; set; } = new DesktopServices();

    public static bool IsMobile => Services.IsMobile;

    public static string Model => $"PC {RuntimeInformation.OSArchitecture}";

    public static string OperatingSystem => RuntimeInformation.OSDescription;

    public static int ProcessorCount => Environment.ProcessorCount;

    public static int MemoryMegabytes => (int)(GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20);

    public static long ResidentBytes => Environment.WorkingSet;
}
