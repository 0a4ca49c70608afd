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

    public static void Trim(string reason)
    {
        if (Time.Unscaled - lastTrim < MinInterval)
            return;

        lastTrim = Time.Unscaled;
        int sounds = KelvoSound.TrimCache();
        FreeUnused();
        KelvoCrashReport.Mark($"уборка памяти ({reason}): звуков забыто {sounds}");
    }

    /// <summary>Figures and pictures that nothing refers to any more go back to the system with the garbage. It takes a moment.</summary>
    public static void FreeUnused()
    {
        Resources.UnloadUnused(typeof(Figure), typeof(Template), typeof(Sprite), typeof(Texture));
        Gpu.FreeForgotten();
    }
}
