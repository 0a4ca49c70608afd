using Kelvo.Client.Particles;

namespace Kelvo.Client;

public static partial class ParticleWorld
{
    /// <summary>Whether <see cref="ProfileStats"/> are gathered.</summary>
    public static bool Profile;

    /// <summary>Whether a unit's bones are read only once in a frame.</summary>
    public static bool BoneCache = true;

    /// <summary>By the path of an effect.</summary>
    public static Dictionary<string, EffectCost> ProfileStats { get; } = [];

    public static int ProfileFrames { get; private set; }

    /// <summary>Null unless the world is being profiled.</summary>
    private static EffectCost? CostOf(PDef? def)
    {
        if (!Profile || def is null)
            return null;
        return ProfileStats.TryGetValue(def.Path, out var cost) ? cost : ProfileStats[def.Path] = new EffectCost();
    }

    private static double ProfileClock() => Profile ? Clock.Milliseconds : 0;

    /// <summary>What all plays of one effect have cost.</summary>
    public sealed class EffectCost
    {
        public double TickMs { get; internal set; }
        public double DrawMs { get; internal set; }
        public int Ticks { get; internal set; }
        public int Spawns { get; internal set; }
    }
}
