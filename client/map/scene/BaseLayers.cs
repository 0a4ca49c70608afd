namespace Kelvo.Client;

/// <summary>Round each main building, banners in the wind and a mosaic; once it has fallen, banners on the ground and a scorch.</summary>
internal static class BaseLayers
{
    private const string MainBuildingGroup = "npc_kelvo_fort";
    private const string ClipName = "wave";
    private const float Distance = 11.4f;
    private const float WaveAngle = 16;
    private const float FallenAngle = 86;

    private static readonly float[] Bearings = [-75, 165, -15, 105];

    private static readonly AnimationClip Wave = new(ClipName, 4.5f, new PoseFrames(1, 24, (_, phase) =>
        new BonePose(Vector3.Zero, Maths.YawRotation(WaveAngle * MathF.Sin(phase * MathF.Tau)))));

    public static void Raise(SceneObject mapRoot)
    {
        var holder = new SceneObject("Layers", mapRoot);
        var decals = new SceneObject(GroundPainter.DecalHolder, mapRoot);
        var layers = new KelvoWorldLayers();
        foreach (var main in MapData.Buildings.Where(building => building.Group == MainBuildingGroup))
        {
            var (side, prefix) = main.Position.X + main.Position.Z < 0 ? (Team.Radiant, "living_") : (Team.Dire, "burnt_");
            var places = Array.ConvertAll(Bearings, bearing => main.Position + Vector3.UnitZ.RotatedY(bearing) * Distance);
            layers.Layers.Add(new(KelvoWorldLayers.LayerName(side, destroyed: false), true,
                [Decal(prefix + "mosaic", main.Position, decals), .. places.Select(at => Standing(prefix + "banner", at, holder))]));
            layers.Layers.Add(new(KelvoWorldLayers.LayerName(side, destroyed: true), false,
                [Decal(prefix + "scorch", main.Position, decals), .. places.Select(at => Fallen(prefix + "banner", at, holder))]));
        }

        holder.Add(layers);
    }

    private static SceneObject Decal(string model, Vector3 position, SceneObject holder)
    {
        var decal = WorldProps.Show(model, new SceneObject(model, holder) { Position = position });
        decal.CastShadows = false;
        return decal.Object;
    }

    private static SceneObject Standing(string model, Vector3 position, SceneObject holder)
    {
        var banner = new SceneObject(model, holder) { Position = position, Rotation = Maths.YawRotation(180) };

        // The layer switches the outer object and the quality level the inner one, so neither undoes the other.
        var prop = new SceneObject("Prop", banner);
        prop.Add(new AnimationPlayer([WorldProps.Show(model, new SceneObject("Pole", prop)).Object], [Wave]));
        prop.Add(new KelvoPropAnim { Idle = ClipName, IdleLoop = 1, LowHide = true });
        return banner;
    }

    private static SceneObject Fallen(string model, Vector3 position, SceneObject holder)
    {
        var lying = Maths.Euler(-FallenAngle, Dice.Range(0f, 360), 0);
        return WorldProps.Show(model, new SceneObject(model, holder) { Position = position, Rotation = lying }).Object;
    }
}
