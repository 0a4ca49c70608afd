namespace Kelvo.Client;

/// <summary>
/// Casts the local team's vision from the viewers that the server sends and shows it to all shaders. Also drives the map's light.
/// </summary>
public sealed class ClientFog : Component
{
    public const int N = VisionMap.N;

    /// <summary>How much of its brightness hidden ground keeps.</summary>
    private const float HiddenBrightness = 0.42f;

    private const int UsualViewers = 128;

    private static readonly PropertyId MapId = "_KelvoFogMap";
    private static readonly PropertyId RectId = "_KelvoFogRect";
    private static readonly PropertyId ParamsId = "_KelvoFogParams";

    private readonly VisionMap map = new();
    private readonly FowCaches caches = new();
    private readonly List<FowViewer> viewers = new(UsualViewers);
    private readonly CellSet grid = new();
    private readonly FogPicture picture = new();
    private readonly DayNightLight light = new();
    private (int Version, Team Team, bool AllVision) source = (-1, Team.None, false);
    private bool treesChanged = true;
    private bool viewersChanged;

    public static ClientFog? Instance { get; private set; }

    /// <summary>The faded cells without blur.</summary>
    public Texture FogTexture => picture.Sharp;

    /// <summary>The texture that shaders sample: white where the team sees.</summary>
    public Texture VisionTexture => picture.Soft;

    public void Receive(Snapshot snapshot)
    {
        var next = (snapshot.FowVersion, snapshot.Team, (snapshot.Demo & DemoFlags.AllVision) != 0);
        if (next == source)
            return;

        source = next;
        viewers.Clear();
        viewers.AddRange(snapshot.Viewers);
        viewersChanged = true;
    }

    /// <summary>Whether the team sees the place now, however far its picture has faded.</summary>
    public bool VisibleAt(Vector3 world) => grid[VisionMap.Index(world)];

    protected override void OnCreate()
    {
        Instance = this;
        caches.Reserve(UsualViewers);
        float corner = -KelvoUnits.U(VisionMap.Bound);
        Shader.Globals.SetTexture(MapId, VisionTexture);
        Shader.Globals.SetVector(RectId, new Vector4(corner, corner, -0.5f / corner, -0.5f / corner));
        Shader.Globals.SetVector(ParamsId, new Vector4(1, HiddenBrightness, 0, 0));
        KelvoTrees.Changed += MarkTrees;
        KelvoSky.Attach();
    }

    protected override void OnFrame()
    {
        light.Update(VisionMap.IsDay(ClientWorld.ServerTime));
        if (ClientWorld.LocalTeam == Team.None)
            return;

        if (treesChanged)
            RebuildTrees();
        if (viewersChanged)
            Recompute();

        // Who comes back to a paused match would otherwise find all of it dark.
        picture.Fade(Time.UnscaledDelta);
    }

    protected override void OnDestroy()
    {
        KelvoTrees.Changed -= MarkTrees;
        picture.Dispose();
        if (Instance != this)
            return;

        Instance = null;
        Shader.Globals.SetVector(ParamsId, default);
        Shader.Globals.SetTexture(MapId, null);
        KelvoHeroLighting.Clear();
    }

    private void MarkTrees() => treesChanged = true;

    private void RebuildTrees()
    {
        treesChanged = false;
        map.BeginTrees();
        foreach (var tree in KelvoTrees.All)
        {
            if (tree.Alive)
                map.AddTree(tree.Position);
        }

        if (!map.EndTrees())
            return;

        caches.InvalidateChanged(map);
        viewersChanged = true;
    }

    private void Recompute()
    {
        viewersChanged = false;
        grid.Fill(source.AllVision);
        foreach (var viewer in viewers)
        {
            if (viewer.Radius > 0)
                map.Cast(grid, caches.Use(viewer.Id), viewer.Pos, viewer.Radius, viewer.Type);
            else
                grid.Add(VisionMap.Index(viewer.Pos));
        }

        caches.Purge();
        picture.FadeTowards(grid);
    }
}
