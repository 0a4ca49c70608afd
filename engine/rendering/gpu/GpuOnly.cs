using System.Runtime.CompilerServices;

namespace Kelvo.Engine;

/// <summary>Content that gives up its copy in memory once the GPU has it.</summary>
internal interface IGpuOnly
{
    /// <summary>Gets the copy back, unless it is there.</summary>
    void ReadBack();
}

/// <summary>Knows all such content, so that it can outlive its context.</summary>
internal static class GpuOnly
{
    private static readonly ConditionalWeakTable<IGpuOnly, object?> all = [];

    /// <summary>From any thread.</summary>
    public static void Add(IGpuOnly content) => all.AddOrUpdate(content, null);

    public static void ReadAllBack()
    {
        foreach (var (content, _) in all)
            content.ReadBack();
    }
}
