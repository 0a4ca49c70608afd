using static Kelvo.Client.KelvoHeroLighting;

namespace Kelvo.Ui;

/// <summary>Where hero, camera and light are in the painted scene of the home page.</summary>
internal sealed class LastMatchScene(Json document, Json hero, Json camera)
{
    private static readonly Lazy<LastMatchScene?> shared = new(Read);

    private readonly Vector3 angles = V3(hero["angles"], new Vector3(10, 285, 0));
    private readonly Vector3 origin = V3(hero["origin"], new Vector3(-25, -940.8f, 0));

    /// <summary>Null when the document is missing, or lacks its hero or its camera.</summary>
    public static LastMatchScene? Shared => shared.Value;

    public float Pitch => angles.X;

    public float Yaw => 90 - angles.Y;

    public float GroundHeight => CameraPose.SourcePos(origin).Y;

    public Json? Light => document["light"] is { IsObject: true } light ? light : null;

    public CameraPose Camera => new(
        CameraPose.SourcePos(V3(camera["origin"], Vector3.Zero)),
        CameraPose.SourceAngles(V3(camera["angles"], Vector3.Zero)),
        F(camera["vfov"], CameraPose.VFov(F(camera["fov"], 40))));

    public float ScaleOf(string npc) => F(hero["scale"], 0.8f) * F(EntryOf(npc)?["scale"], 1);

    /// <summary>A hero's own offset is given as it faces.</summary>
    public Vector3 PlaceOf(string npc)
    {
        var entry = EntryOf(npc);
        var offset = new Vector3(F(entry?["x"], 0), F(entry?["y"], 0), F(entry?["z"], 0));
        return CameraPose.SourcePos(origin + Vector3.Transform(offset, Matrix4x4.CreateRotationZ(angles.Y * Maths.Deg2Rad)));
    }

    private static LastMatchScene? Read() =>
        Resources.Json("GameData/lastmatch_scene") is { } document && document["hero"] is { } hero && document["camera"] is { } camera
            ? new LastMatchScene(document, hero, camera)
            : null;

    private Json? EntryOf(string npc) => document["heroes"]?[npc.Replace(HeroDef.NamePrefix, "")];
}
