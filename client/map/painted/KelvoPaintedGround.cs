namespace Kelvo.Client;

/// <summary>On the lowest quality, gives the ground's shader one picture to read in place of working out its layers.</summary>
public sealed class KelvoPaintedGround : Component
{
    public static bool ForceOff;
    public static bool Detail = true;

    public SceneObject? MapRoot;

    private const string LogTag = "[KelvoPaintedGround] ";
    private const float SmallestScale = 0.0001f;
    private const float WeightSnap = 0.001f;

    private static readonly PropertyId MapId = "_KelvoPaintedMap";
    private static readonly PropertyId RectId = "_KelvoPaintedRect";
    private static readonly PropertyId ParamsId = "_KelvoPaintedParams";
    private static readonly Vector2 Unpublished = new(-1);

    private readonly List<Renderer> hidden = [];
    private List<Renderer>? decals;
    private KelvoPaintedGroundData? data;
    private bool started;
    private bool missing;
    private bool disabled;
    private bool decalsHidden;
    private Vector2 applied = Unpublished;
    private Camera? rigCamera;
    private KelvoCameraRig? rig;

    public static KelvoPaintedGround? Instance { get; private set; }

    public string Status
    {
        get
        {
            if (disabled)
                return "выкл. до конца матча: слои мира сменились (разрушение базы), а картина — по слоям старта";
            if (missing)
                return "нет видеокарты, рисовать картину земли нечем";
            if (data is null)
                return $"выкл.: уровень {KelvoQuality.Current}";

            return $"картина {Measures(data)}, вес {Math.Max(applied.X, 0):0.##}{(ForceOff ? " (ForceOff)" : "")}"
                + $"{(Detail ? "" : ", без детали")}, декалей в картине {decals?.Count}, скрыто {hidden.Count}";
        }
    }

    public static void ApplyQuality()
    {
        if (Instance is { started: true } ground)
            ground.Refresh();
    }

    /// <summary>The picture shows the layers with which the match began, and is wrong once they have changed.</summary>
    public static void DisableForMatch()
    {
        if (Instance is not { disabled: false } ground)
            return;

        ground.disabled = true;
        ground.Unload();
        Log.Info(LogTag + ground.Status);
    }

    protected override void OnCreate()
    {
        Instance = this;
        Withdraw();
    }

    protected override void OnStart()
    {
        started = true;
        SetLayerGradients();
        Refresh();
    }

    protected override void OnEnable() => applied = Unpublished;

    protected override void OnLateFrame() => UpdateWeight();

    protected override void OnDisable()
    {
        HideDecals(false);
        Shader.Globals.SetVector(ParamsId, Vector4.Zero);
        applied = Unpublished;
    }

    protected override void OnDestroy()
    {
        Unload();
        if (Instance == this)
            Instance = null;
    }

    private static string Measures(KelvoPaintedGroundData painted) =>
        $"{painted.Map.Width}×{painted.Map.Height} ({painted.TexelMeters * 100:0.#} см на тексель)";

    private static void Withdraw()
    {
        Shader.Globals.SetVector(ParamsId, Vector4.Zero);
        Shader.Globals.SetTexture(MapId, Texture.Black);
    }

    /// <summary>A weight next to 0 or 1 counts as just that, so that the shader works out one ground and not both.</summary>
    private static float Snapped(float weight)
    {
        if (weight <= WeightSnap)
            return 0;
        return weight >= 1 - WeightSnap ? 1 : weight;
    }

    private void SetLayerGradients()
    {
        if (!Exists(MapRoot))
            return;

        foreach (var material in GroundPainter.TerrainOf(MapRoot).Select(chunk => chunk.Material!).Distinct())
        {
            float Scale(int layer) => Math.Max(material.GetVector($"_UV{layer}").X, SmallestScale);
            material.SetVector("_PaintGrad", new Vector4(1, Scale(0) / Scale(1), Scale(0) / Scale(2), Scale(0) / Scale(3)));
        }
    }

    private void Refresh()
    {
        if (KelvoQuality.Current != KelvoQualityLevel.Low || disabled)
            Unload();
        else if (data is null && !missing)
            Load();

        applied = Unpublished;
        if (IsActiveAndEnabled)
            UpdateWeight();
    }

    private void Load()
    {
        data = Exists(MapRoot) ? GroundPainter.Paint(MapRoot) : null;
        if (data is null)
        {
            missing = true;
            Log.Info(LogTag + Status);
            return;
        }

        Shader.Globals.SetTexture(MapId, data.Map);
        Shader.Globals.SetVector(RectId, data.Rect);
        foreach (var (material, lod) in data.PaintLod)
            material.SetVector("_PaintLod", lod);

        decals ??= [.. data.Decals.Select(path => MapRoot!.Find(path)?.Get<Renderer>()).OfType<Renderer>()];
        Log.Info($"{LogTag}нарисовано {Measures(data)}, декалей в картине {decals.Count}");
    }

    private void Unload()
    {
        if (data is null)
            return;

        HideDecals(false);
        Withdraw();
        applied = Vector2.Zero;
        data.Map.Dispose();
        data = null;
    }

    private void UpdateWeight()
    {
        float weight = data is null || ForceOff ? 0 : Snapped(1 - CloseBlend());
        var wanted = new Vector2(weight, weight > 0 && Detail ? 1 : 0);
        if (wanted != applied)
            Shader.Globals.SetVector(ParamsId, new Vector4(wanted, 0, 0));
        applied = wanted;
        HideDecals(weight >= 1);
    }

    private float CloseBlend()
    {
        if (Camera.Main != rigCamera)
        {
            rigCamera = Camera.Main;
            rig = rigCamera?.Object.Get<KelvoCameraRig>();
        }

        return rig?.CloseBlend ?? 0;
    }

    private void HideDecals(bool hide)
    {
        if (hide == decalsHidden)
            return;

        decalsHidden = hide;
        if (hide)
            hidden.AddRange(decals!.Where(decal => Exists(decal) && decal.Enabled));
        foreach (var decal in hidden.Where(decal => Exists(decal)))
            decal.Enabled = !hide;
        if (!hide)
            hidden.Clear();
    }
}
