using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>How large a map draws its marks, in canvas units.</summary>
/// <param name="PerUnit">The size of an icon per game unit of the thing it stands for.</param>
public sealed record MinimapStyle(float PerUnit, float MinIcon, float Tower, float Creep, float HeroRing, float HeroIcon);

/// <summary>A map picture with fog, icons, buildings, units and the camera's view on it, which turns touches into world points.</summary>
public sealed partial class HudMinimap : UiComponent, IPointerDown, IPointerDrag, IPointerUp
{
    /// <summary>The vision texture covers this many game units from the map's centre each way.</summary>
    private const float VisionReach = 9472;

    private static readonly Vector2[] ViewportCorners = [Vector2.Zero, Vector2.UnitX, Vector2.One, Vector2.UnitY];

    private MinimapStyle style = null!;
    private KelvoCameraRig? cameraRig;
    private TextureImage? fog;
    private MinimapCameraFrame cameraFrame = null!;
    private bool picked;
    private PointerEvent? held;

    public static Sprite? MapSprite => Resources.Load<Sprite>(MapData.Name == "kelvo" ? "Map/topdown" : MapData.Res("topdown"));

    /// <summary>Whether presses and drags move the camera.</summary>
    public bool ControlsCamera { get; set; } = true;

    /// <summary>Offered each pressed world point first; true consumes the gesture.</summary>
    public Func<Vector3, bool>? OnPick { get; set; }

    /// <summary>Called when a drag of the camera ends.</summary>
    public Action? OnRelease { get; set; }

    /// <summary>Builds everything that lies on a map image, from the fog at the bottom to the camera's frame on top.</summary>
    public static HudMinimap Create(MobileHud hud, Image map, MinimapStyle style)
    {
        var minimap = map.Object.Add(new HudMinimap { style = style, cameraRig = hud.Rig });
        minimap.BuildFog();
        var icons = HudMapIcons.Create(map.Rect, style.PerUnit, style.MinIcon, hud.RuneSightings);
        hud.BuildingMarkers.AddTo(map.Rect, style.Tower);
        icons.Objects();

        // What moves in every frame has a batch of its own.
        var moving = Layer(map.Rect, "Moving");
        OwnCanvas(moving);
        minimap.creepLayer = Layer(moving, "Creeps");
        minimap.heroLayer = Layer(moving, "Heroes");
        var clip = Layer(moving, "CameraFrameClip").Add<ClipRect>().Rect;
        minimap.cameraFrame = Layer(clip, "CameraFrame").Add<MinimapCameraFrame>();
        return minimap;
    }

    /// <summary>Where a point in game units lies within the map's bounds, from 0 to 1.</summary>
    public static Vector2 Fraction(Vector2 point) => Vector2.Clamp(UnclampedFraction(point), Vector2.Zero, Vector2.One);

    public static Vector2 Fraction(Vector3 world) => Fraction(InGameUnits(world));

    /// <summary>The point in game units at a fraction of the map's bounds.</summary>
    public static Vector2 FromFraction(Vector2 fraction) =>
        MapData.MinimapBounds.Min + MapData.MinimapBounds.Size * Vector2.Clamp(fraction, Vector2.Zero, Vector2.One);

    public static Vector2 InGameUnits(Vector3 world) => new Vector2(world.X, world.Z) / KelvoUnits.U(1);

    /// <summary>The world point, at height 0, of a point in game units.</summary>
    public static Vector3 InWorld(Vector2 point) => new(KelvoUnits.U(point.X), 0, KelvoUnits.U(point.Y));

    /// <summary>A child stretched over the whole map.</summary>
    public static UiRect Layer(UiRect map, string name) => Fill(MobileUi.Rect(map, name));

    /// <summary>A world point measured from the map's centre, on the nearest edge when it lies outside.</summary>
    public Vector2 ToMap(Vector3 world) => (Fraction(world) - new Vector2(0.5f)) * Rect.Size;

    public Vector2 ToMapUnclamped(Vector3 world) => (UnclampedFraction(InGameUnits(world)) - new Vector2(0.5f)) * Rect.Size;

    /// <summary>The world point, at height 0, that the map shows at a screen point or nearest to it.</summary>
    public Vector3 ToWorld(Vector2 screen) => InWorld(FromFraction(Rect.ScreenToFraction(screen)));

    /// <summary>The ground that the map shows at a screen point; false outside the map.</summary>
    public bool ScreenToWorld(Vector2 screen, out Vector3 ground)
    {
        bool inside = Rect.Contains(screen);
        ground = inside ? KelvoHeight.Snap(ToWorld(screen)) : Vector3.Zero;
        return inside;
    }

    public void OnPointerDown(PointerEvent pointer)
    {
        picked = pointer.Button == PointerButton.Primary && OnPick?.Invoke(GroundAt(pointer)) == true;
        held = pointer;
        OnDrag(pointer);
    }

    public void OnDrag(PointerEvent pointer)
    {
        if (MovesCamera(pointer))
            cameraRig?.LookAt(GroundAt(pointer));
    }

    public void OnPointerUp(PointerEvent pointer)
    {
        if (MovesCamera(pointer))
            OnRelease?.Invoke();
        picked = false;
        held = null;
    }

    /// <summary>A stick that is pushed meanwhile brings the camera back in every frame.</summary>
    protected override void OnFrame()
    {
        if (held is not null)
            OnDrag(held);
    }

    protected override void OnLateFrame()
    {
        if (ClientWorld.LocalTeam == Team.None)
            return;
        if (fog is not null)
        {
            fog.Texture = ClientFog.Instance?.VisionTexture;
            fog.Enabled = fog.Texture is not null;
        }
        ShowUnits();
        if (Exists(cameraRig))
            ShowCameraFrame(cameraRig);
    }

    private static Vector2 UnclampedFraction(Vector2 point)
    {
        var bounds = MapData.MinimapBounds;
        var offset = point - bounds.Min;
        return new Vector2(bounds.Width == 0 ? 0 : offset.X / bounds.Width, bounds.Height == 0 ? 0 : offset.Y / bounds.Height);
    }

    private bool MovesCamera(PointerEvent pointer) => ControlsCamera && !picked && pointer.Button == PointerButton.Primary;

    private Vector3 GroundAt(PointerEvent pointer) => KelvoHeight.Snap(ToWorld(pointer.Position));

    private void BuildFog()
    {
        if (Shader.Find("KelvoMinimapFog") is not { } shader)
            return;
        var bounds = MapData.MinimapBounds;
        fog = Layer(Rect, "Fog").Add<TextureImage>();
        fog.Material = new Material(shader);
        fog.UvRect = new Rect((bounds.Min + new Vector2(VisionReach)) / (2 * VisionReach), bounds.Size / (2 * VisionReach));
        fog.Enabled = false;
    }

    /// <summary>Where the corners of the view meet the level of the camera's focus, or else the far clip distance.</summary>
    private void ShowCameraFrame(KelvoCameraRig rig)
    {
        Span<Vector2> corners = stackalloc Vector2[ViewportCorners.Length];
        for (int i = 0; i < corners.Length; i++)
        {
            var ray = rig.Cam.ViewportPointToRay(ViewportCorners[i]);
            float distance = (rig.Focus.Y - ray.Origin.Y) / ray.Direction.Y;
            corners[i] =
                ToMapUnclamped(ray.Origin + ray.Direction * (distance > 0 && distance <= rig.Cam.FarClip ? distance : rig.Cam.FarClip));
        }
        cameraFrame.SetCorners(corners);
    }
}
