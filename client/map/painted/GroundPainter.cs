namespace Kelvo.Client;

/// <summary>Paints a map's ground with the ground's own shader code, so that the picture cannot go stale as a stored one would.</summary>
internal static class GroundPainter
{
    public const string DecalHolder = "Decals";

    private const int Size = 3072;
    private const float HighestGround = 30;

    /// <summary>Null without a GPU or without a ground.</summary>
    public static KelvoPaintedGroundData? Paint(SceneObject mapRoot)
    {
        if (!Gpu.Available || mapRoot.Get<MapGround>() is not { } ground || Shader.Find("Hidden/Kelvo/GroundPaint") is not { } shader)
            return null;

        var area = ground.Area;
        var map = new RenderTarget(Size, Size) { Name = "Painted ground", Anisotropic = false };
        var commands = new CommandList();
        commands.SetTarget(map);
        commands.SetViewProjection(Matrix4x4.Identity, Projections.TopDown(area, -HighestGround, HighestGround));

        var felt = new Material(shader);
        var chunks = TerrainOf(mapRoot);
        chunks.ForEach(chunk => commands.Draw(chunk, felt));

        var flat = new Material(shader);
        flat.EnableKeyword("DECAL");
        var decals = new List<MeshRenderer>();
        mapRoot.Find(DecalHolder)?.GetAllInChildren(decals, includeInactive: false);
        decals.ForEach(decal => commands.Draw(decal, flat));
        commands.Execute();
        map.KeepOnlyPicture();

        return new KelvoPaintedGroundData(
            map,
            new Vector4(area.X, area.Y, 1 / area.Width, 1 / area.Height),
            area.Width / Size,
            decals.ConvertAll(decal => $"{DecalHolder}/{decal.Object.Name}"),
            [.. chunks.Select(chunk => (chunk.Material!, Vector4.Zero)).Distinct()]);
    }

    public static List<MeshRenderer> TerrainOf(SceneObject mapRoot)
    {
        var renderers = new List<MeshRenderer>();
        mapRoot.GetAllInChildren(renderers, includeInactive: true);
        return renderers.FindAll(renderer => renderer.Material?.Shader.Name == KelvoMapShadows.TerrainShader);
    }
}
