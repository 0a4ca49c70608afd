namespace Kelvo.Client;

/// <summary>
/// Everything that shows a match apart from the HUD: the map, the client world with its effects and fog, the camera and the bars.
/// </summary>
public sealed class MatchView
{
    private const string FallbackHero = "npc_kelvo_hero_nevermore";

    private MatchView(Camera camera, DirectionalLight? sun)
    {
        Map = MapScene.Build(sun);
        Map.SetUpShadows();
        World = new SceneObject("Client").Add(new ClientWorld { MapRoot = Map.Root, FallbackHero = UnitTemplates.Get(FallbackHero) });
        World.Object.Add<LocalPresenter>();
        World.Object.Add<GroundMarks>();
        World.Object.Add<BuildingVeils>();
        camera.Background = MapScene.Backdrop;
        Rig = camera.Object.Add<KelvoCameraRig>();
        camera.Object.Add(new KelvoHealthBars { Cam = camera });
    }

    public MapScene Map { get; }

    public ClientWorld World { get; }

    public KelvoCameraRig Rig { get; }

    /// <summary>Builds the view of the selected map, with a camera and a sun of its own unless they are given.</summary>
    public static MatchView Create(Camera? camera = null, DirectionalLight? sun = null) =>
        new(camera ?? new SceneObject("Main Camera").Add<Camera>(), sun);

    /// <summary>Takes a player's seat once its first snapshot is waiting, and puts the camera on its hero.</summary>
    public void Attach(int playerId, ICommandSink? sink = null)
    {
        GameClient.Init(playerId, sink);
        World.Object.GetOrAdd<ClientFog>();
        World.Flush();
        FollowOwnHero();
    }

    public void FollowOwnHero()
    {
        if (ClientWorld.Me is not { } me)
            return;

        Rig.Target = me.View;
        Rig.SnapTo(KelvoCameraRig.FocusFor(me.ViewPos, me.Team));
    }
}
