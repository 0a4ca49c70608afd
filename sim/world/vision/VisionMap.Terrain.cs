namespace Kelvo.Sim;

public sealed partial class VisionMap
{
    /// <summary>A cell counts as one level higher once its ground has climbed this share of a level's height.</summary>
    private const float LevelThreshold = 0.75f;

    /// <summary>The map's permanent sources of vision; radii in game units.</summary>
    [SurvivesWorld]
    public static readonly List<(Vector3 Position, float Radius, Team Team)> Revealers = [];

    [SurvivesWorld]
    private static byte[] terrain = [];

    [SurvivesWorld]
    private static int terrainVersion = -1;

    /// <summary>The levels, cliffs and walls of the selected map, derived once per map.</summary>
    private static byte[] LoadMap()
    {
        if (terrainVersion == MapData.Version)
            return terrain;

        var misc = MapData.Misc;
        terrain = DeriveLevels(LevelHeights(misc["tilegrid"]));
        MarkCliffs();
        Revealers.Clear();
        if (misc["fow"] is { } walls)
        {
            foreach (var point in walls.Items)
                terrain[CellOf(Number(point, 0), Number(point, 1))] |= Wall;
            foreach (var entry in misc["revealers"]?.Items ?? [])
                Revealers.Add(
                    (new Vector3(Number(entry, 0), 0, Number(entry, 1)) * KelvoUnits.ToOstra, Number(entry, 2), (Team)Number(entry, 3)));
        }

        terrainVersion = MapData.Version;
        return terrain;
    }

    private static float Number(Json array, int index) => array.Items[index].AsFloat(0);

    /// <summary>The ground heights at which each level after the first begins.</summary>
    private static List<float> LevelHeights(Json? scale)
    {
        float floor = scale?.Float("minheight", 0) ?? 0;
        float max = scale?.Float("maxheight", 1024) ?? 1024;
        float step = scale?.Float("stepheight", 128) ?? 128;
        List<float> heights = [];
        do
        {
            heights.Add(floor + LevelThreshold * step);
            floor += step;
        }
        while (floor < max && heights.Count < LevelMask);

        if (floor < max)
            Log.Warning($"[Kelvo] в map_misc.json больше {LevelMask} уровней высоты: верхние считаются одним");
        return heights;
    }

    private static byte[] DeriveLevels(List<float> levelHeights)
    {
        byte[] levels = new byte[N * N];
        for (int i = 0; i < levels.Length; i++)
        {
            float ground = KelvoHeight.Ready ? KelvoHeight.Ground((i % N + 0.5f) * Cell - Bound, (i / N + 0.5f) * Cell - Bound) : 0;
            while (levels[i] < levelHeights.Count && levelHeights[levels[i]] <= ground)
                levels[i]++;
        }

        return levels;
    }

    private static void MarkCliffs()
    {
        for (int y = 1; y < N - 1; y++)
        {
            for (int x = 1; x < N - 1; x++)
            {
                int i = x + y * N;
                if (Level(i) > Math.Min(Math.Min(Level(i - 1), Level(i + 1)), Math.Min(Level(i - N), Level(i + N))))
                    terrain[i] |= Cliff;
            }
        }

        static int Level(int cell) => terrain[cell] & LevelMask;
    }
}
