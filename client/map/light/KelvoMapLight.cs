namespace Kelvo.Client;

/// <summary>Blends the map's light regions into one set of values, by where the camera is and whether it is day.</summary>
public static partial class KelvoMapLight
{
    /// <summary>Change of the day factor per second.</summary>
    public const float TransitionSpeed = 1;

    /// <summary>The same for the colours of the fog of war.</summary>
    public const float SlowTransitionSpeed = 0.2f;

    private const string MainSuffix = "_RF";
    private const float NarrowestRing = 0.001f;

    private static Region[] regions = [];
    private static int loadedVersion = -1;
    private static bool started;

    public static bool Ready => regions.Length > 0;

    /// <summary>0 by night, 1 by day.</summary>
    public static float DayFast { get; private set; } = 1;

    /// <inheritdoc cref="DayFast"/>
    public static float DaySlow { get; private set; } = 1;

    public static Values Current { get; private set; }

    /// <summary>The main region by day: the light for which the scene's own sun and ambient colours stand.</summary>
    public static Values Reference { get; private set; }

    /// <summary>The region with the largest weight.</summary>
    public static string MainName { get; private set; } = "";

    /// <summary>Makes the next update jump to the time of day instead of fading to it.</summary>
    public static void Reset() => started = false;

    public static void Update(Vector3 cameraWorld, bool day, float dt)
    {
        if (loadedVersion != MapData.Version)
            Load();
        if (!Ready)
            return;

        int target = day ? 1 : 0;
        DayFast = started ? Maths.MoveTowards(DayFast, target, TransitionSpeed * dt) : target;
        DaySlow = started ? Maths.MoveTowards(DaySlow, target, SlowTransitionSpeed * dt) : target;
        started = true;
        Blend(Weigh(new Vector2(cameraWorld.X, cameraWorld.Z) * KelvoUnits.FromOstra));
    }

    private static void Load()
    {
        loadedVersion = MapData.Version;
        MapData.Load();
        regions = [.. MapData.Lights.Select(light => new Region(light))];
        if (!Ready)
            return;
        var main = Array.Find(regions, region => region.Name.EndsWith(MainSuffix)) ?? regions[0];
        Reference = Current = main.Day;
        MainName = main.Name;
    }

    /// <summary>Gives every region its weight, and returns the nearest one.</summary>
    private static Region Weigh(Vector2 camera)
    {
        var nearest = regions[0];
        bool insideAny = false;
        foreach (var region in regions)
        {
            region.Distance = Vector2.Distance(camera, region.Origin);
            insideAny |= region.IsInside;
            if (region.Distance < nearest.Distance)
                nearest = region;
        }

        float sum = 0f;
        foreach (var region in regions)
        {
            region.Weight = insideAny ? InnerWeight(region) : RingWeight(region);
            sum += region.Weight;
        }

        if (sum > 0)
        {
            foreach (var region in regions)
                region.Weight /= sum;
        }
        else
        {
            nearest.Weight = 1;
        }

        return nearest;
    }

    private static float InnerWeight(Region region) => region.IsInside ? 1 : 0;

    private static float RingWeight(Region region)
    {
        float weight = region.Ring;
        foreach (var other in regions)
            weight *= other == region ? 1 : 1 - other.Ring;
        return weight;
    }

    private static void Blend(Region nearest)
    {
        var sum = default(Values);
        var main = nearest;
        foreach (var region in regions)
        {
            sum.Add(region.Day, region.Weight * DayFast, region.Weight * DaySlow);
            sum.Add(region.Night, region.Weight * (1 - DayFast), region.Weight * (1 - DaySlow));
            if (region.Weight > main.Weight)
                main = region;
        }

        Current = sum;
        MainName = main.Name;
    }

    /// <summary>A circle of the map with a light of its own. Distances are game units.</summary>
    private sealed class Region(Json light)
    {
        public readonly string Name = light.Str("name") ?? "";
        public readonly Vector2 Origin = light["origin"] is { IsArray: true, Count: >= 2 } at
            ? new(at[0]!.AsFloat(), at[1]!.AsFloat())
            : default;
        public readonly Values Day = Values.Read(light, "_day");
        public readonly Values Night = Values.Read(light, "_night");
        public float Distance;
        public float Weight;

        private readonly float inner = KelvoHeroLighting.F(light["inner_radius"], 0);
        private readonly float outer = KelvoHeroLighting.F(light["outer_radius"], 0);

        public bool IsInside => Distance < inner;

        /// <summary>1 at the inner radius, 0 from the outer one on.</summary>
        public float Ring => Distance < outer ? 1 - (Distance - inner) / Math.Max(outer - inner, NarrowestRing) : 0;
    }
}
