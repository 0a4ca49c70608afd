namespace Kelvo.Tools;

/// <summary>The empty scene that a gallery entry fills: a camera placed like the game's, and daylight.</summary>
public sealed class GalleryStage
{
    public const float GameDistance = 29;
    public const float GamePitch = 60;

    private static readonly Color Backdrop = Color.Hex(0x5A5E68);
    private static readonly Color Grass = Color.Hex(0x819C55);

    public GalleryStage(GameHost host, string argument, CommandLine options)
    {
        Host = host;
        Argument = argument;
        Options = options;
        Camera = new SceneObject("Gallery camera").Add(new Camera { Background = Backdrop });
        Camera.Orbit(new Vector3(0, 0.6f, 0), GameDistance, GamePitch);
        Sun = new SceneObject("Gallery sun").Add<DirectionalLight>();
        (options.Has("night") ? LightingPreset.Moonlight : LightingPreset.Day).Apply(Sun);
    }

    /// <summary>Lets an entry run time forward before its picture is taken.</summary>
    public GameHost Host { get; }

    /// <summary>What followed the colon in the name that was asked for; empty without one.</summary>
    public string Argument { get; }

    public CommandLine Options { get; }

    public Camera Camera { get; }

    public DirectionalLight Sun { get; }

    /// <summary>A level lawn, or a floor of another sRGB colour, at height 0.</summary>
    public MeshRenderer AddGround(Color? color = null, float size = 400)
    {
        var material = Primitives.NewMaterial(color ?? Grass);
        material.SetFloat("_Rim", 0);
        var ground = MeshRenderer.Create("Ground", Primitives.Quad, material);
        ground.Object.Rotation = Maths.Euler(90, 0, 0);
        ground.Object.LocalScale = new Vector3(size);
        ground.CastShadows = false;
        return ground;
    }
}
