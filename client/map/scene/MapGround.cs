/*
 * Builds the renderers for the board's ground, its outskirts and its water, and sets the global
 * shader values that describe the board. Show passes each mesh and each baked texture that it
 * makes through Own, and OnDestroy disposes what Own has gathered. The detail and noise textures
 * belong to WorldProps, so they stay out of that list.
 */
namespace Kelvo.Client;

/// <summary>Shows the ground and the water, and publishes the pictures that their shaders paint by.</summary>
public sealed class MapGround : Component
{
    public const string OutskirtsShader = "Kelvo/Outskirts";

    private static readonly PropertyId RectId = "_KelvoBoardRect";

    private readonly List<IDisposable> owned = [];

    /// <summary>What the board covers.</summary>
    public Rect Area { get; private set; }

    public void Show(BakedScenery scenery)
    {
        var globals = Shader.Globals;
        Area = scenery.Area;
        // The size goes in as its reciprocal, so that (position - xy) * zw gives a place on the
        // board from 0 to 1. A board 50 wide stores 0.02.
        globals.SetVector(RectId, new Vector4(Area.X, Area.Y, 1 / Area.Width, 1 / Area.Height));
        globals.SetTexture("_KelvoBoardSurfaces", Own(scenery.Surfaces.ToTexture("Board surfaces")));
        globals.SetTexture("_KelvoBoardSurroundings", Own(scenery.Surroundings.ToTexture("Board surroundings")));
        globals.SetTexture("_KelvoBoardDetail", WorldProps.GroundDetail);
        globals.SetTexture("_KelvoBoardNoise", WorldProps.GroundNoise);

        // The ground has the costliest pixels, so it is drawn after what stands on it.
        var felt = new Material(KelvoMapShadows.TerrainShader) { Queue = RenderQueue.Opaque + 100 };
        var ground = new SceneObject("Ground", Object);
        foreach (var chunk in scenery.Ground)
            MeshRenderer.Create(chunk.Name, Own(chunk.ToMesh()), felt, ground).CastShadows = false;
        // Sharing the ground's queue puts the outskirts after the standing scenery too.
        var wilds = new Material(OutskirtsShader) { Queue = felt.Queue };
        foreach (var chunk in scenery.Outskirts)
            MeshRenderer.Create(chunk.Name, Own(chunk.ToMesh()), wilds, ground).CastShadows = false;
        MeshRenderer.Create("Water", Own(scenery.Water.ToMesh()), new Material("Kelvo/Water"), Object).CastShadows = false;
    }

    protected override void OnDestroy()
    {
        Shader.Globals.SetVector(RectId, Vector4.Zero);
        owned.ForEach(resource => resource.Dispose());
    }

    private T Own<T>(T resource)
        where T : IDisposable
    {
        // Handing the resource back lets a call wrap the expression that makes it.
        owned.Add(resource);
        return resource;
    }
}
