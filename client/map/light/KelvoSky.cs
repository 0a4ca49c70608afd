namespace Kelvo.Client;

/// <summary>Publishes the distance fog. As the camera blends into its close view, the fog draws near and a sky stands behind it.</summary>
public sealed class KelvoSky : Component
{
    public const float HideTreesNear = 5;

    // Game units.
    public const float InspectorFogStart = 1850f / 3;
    public const float InspectorFogEnd = 4000;

    private const int AngularFogType = 2;
    private const float NarrowestBand = 0.001f;

    private static readonly PropertyId FogId = "_KelvoCamFog";
    private static readonly PropertyId FogColorId = "_KelvoCamFogColor";
    private static readonly PropertyId CubeId = "_SkyCube";
    private static readonly PropertyId TintId = "_SkyTint";
    private static readonly PropertyId SkyFogColorId = "_SkyFogColor";
    private static readonly PropertyId AngularId = "_SkyAngular";
    private static readonly PropertyId RotationId = "_SkyRot";

    private CubeMap? shownCube;
    private KelvoCameraRig? rig;
    private Camera? cam;
    private KelvoSkyDef? def;
    private Material? material;
    private bool loaded;
    private bool active;
    private bool savedClear;
    private Material? savedSky;

    public static KelvoSky? Instance { get; private set; }

    public static void Attach()
    {
        if (Scenes.Find<KelvoCameraRig>()?.Object is { } holder && holder.Get<KelvoSky>() is null)
            holder.Add<KelvoSky>();
    }

    protected override void OnCreate()
    {
        Instance = this;
        rig = Object.Get<KelvoCameraRig>();
        cam = Object.Get<Camera>();
        Shader.Globals.SetVector(FogId, Vector4.Zero);
    }

    protected override void OnLateFrame()
    {
        float blend = Maths.Clamp01(rig?.CloseBlend ?? 0);
        if (blend > 0 && !loaded)
            Load();

        bool show = blend > 0 && material is not null && KelvoMapLight.Ready;
        if (show && !active)
            Activate();
        else if (!show && active)
            Deactivate();
        if (!KelvoMapLight.Ready)
            return;

        var fog = ApplyFog(blend);
        if (show)
            ApplySky(material!, def!.InfoOf(KelvoMapLight.MainName), fog);
    }

    protected override void OnDisable()
    {
        if (active)
            Deactivate();
        Shader.Globals.SetVector(FogId, Vector4.Zero);
    }

    protected override void OnDestroy()
    {
        if (Instance == this)
            Instance = null;
        Keep(null);
    }

    private void Load()
    {
        loaded = true;
        def = KelvoSkyDef.Load();
        if (def is { Shader: { } shader, LightInfos.Length: > 0 })
            material = new Material(shader) { Name = "KelvoSky" };
        else
            Log.Warning("[Kelvo] нет неба (Resources/GameData/KelvoSky)");
    }

    private void Activate()
    {
        active = true;
        savedClear = cam?.ClearsToSky ?? false;
        savedSky = SceneLighting.Sky;
        SceneLighting.Sky = material;
        cam?.ClearsToSky = true;
        KelvoInstancedRenderer.HideTreesNearCamera = HideTreesNear;
    }

    private void Deactivate()
    {
        active = false;
        cam?.ClearsToSky = savedClear;
        SceneLighting.Sky = savedSky;
        KelvoInstancedRenderer.HideTreesNearCamera = 0;
    }

    private Color ApplyFog(float blend)
    {
        var light = KelvoMapLight.Current;
        float start = KelvoUnits.U(float.Lerp(light.FogStart, InspectorFogStart, blend));
        float end = KelvoUnits.U(float.Lerp(light.FogEnd, InspectorFogEnd, blend));
        var color = Color.Lerp(light.Fog, light.InspectorFog, blend).WithAlpha(1);
        if (end <= start)
        {
            Shader.Globals.SetVector(FogId, Vector4.Zero);
            return color;
        }

        float exponent = def?.FogExponent ?? KelvoSkyDef.DefaultFogExponent;
        float density = def?.FogMaxDensity ?? KelvoSkyDef.DefaultFogMaxDensity;
        Shader.Globals.SetVector(FogId, new Vector4(1 / (end - start), -start / (end - start), exponent, density));
        Shader.Globals.SetColor(FogColorId, color);
        return color;
    }

    private void ApplySky(Material sky, KelvoSkyDef.LightInfo info, Color fog)
    {
        float night = Maths.Clamp01(1 - KelvoMapLight.DayFast);
        var (sin, cos) = MathF.SinCos(float.Lerp(info.YawDay, info.YawNight, night) * Maths.Deg2Rad);
        var band = info.AngularFog;
        Keep((night > 0.5f ? Cube(info.SkyNight) : null) ?? Cube(info.SkyDay));
        sky.SetTexture(CubeId, shownCube);
        sky.SetColor(TintId, KelvoMapLight.Current.SkyTint.WithAlpha(1));
        sky.SetColor(SkyFogColorId, fog.WithAlpha(info.SkyFogType == AngularFogType ? 1 : 0));
        sky.SetVector(
            AngularId,
            new Vector4(band.Z, 1 / Math.Max(band.W - band.Z, NarrowestBand), band.Y, 1 / Math.Min(band.X - band.Y, -NarrowestBand)));
        sky.SetVector(RotationId, new Vector4(cos, sin, 0, 0));
    }

    /// <summary>Only one at a time, for each takes 32 MB.</summary>
    private void Keep(CubeMap? cube)
    {
        if (shownCube is not null && shownCube != cube)
            Resources.Unload(shownCube);
        shownCube = cube;
    }

    private static CubeMap? Cube(string? path) => path is null ? null : Resources.Load<CubeMap>(path);
}
