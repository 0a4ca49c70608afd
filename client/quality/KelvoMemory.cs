namespace Kelvo.Client;

/// <summary>Gives back what the game can spare when the system runs short of memory.</summary>
public static class KelvoMemory
{
    private const float MinInterval = 20;

    private static float lastTrim = -999;

    public static void Boot()
    {
        Device.LowMemory += () => Trim("lowMemory");
        Device.MemoryUsageChanged += OnUsage;
    }

    public static void OnUsage(MemoryUsage level)
    {
        KelvoCrashReport.Mark($"система: память {level}");
        if (level >= MemoryUsage.High)
            Trim($"memoryUsage {level}");
    }

    /// <summary>Textures and meshes that nothing refers to any more leave the graphics card with the garbage.</summary>
    public static void Trim(string reason)
    {
        if (Time.Unscaled - lastTrim < MinInterval)
            return;

        lastTrim = Time.Unscaled;
        int sounds = KelvoSound.TrimCache();
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive);
        KelvoCrashReport.Mark($"уборка памяти ({reason}): звуков забыто {sounds}");
    }
}
