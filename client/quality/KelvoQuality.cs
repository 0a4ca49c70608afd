namespace Kelvo.Client;

/// <summary>How much the picture may cost.</summary>
public enum KelvoQualityLevel
{
    Low,
    Medium,
    High,
}

/// <summary>The one place where quality level, render scale and frame rate are chosen.</summary>
public static class KelvoQuality
{
    public const string QualityKey = "kelvo.ui.quality";
    public const string ResolutionKey = "kelvo.ui.renderscale";
    public const string OldResolutionKey = "kelvo.ui.resolution";
    public const string FpsKey = "kelvo.ui.fps";
    public const int DefaultResolution = 2;
    public const KelvoQualityLevel DefaultLevel = KelvoQualityLevel.Medium;
    public const int MaxFps = 165;
    public const string TerrainParallax = "_KELVO_TERRAIN_PARALLAX";
    public const string LowShaders = "_KELVO_LOW";

    public static readonly float[] ResolutionScales = [0.6f, 0.75f, 1];
    public static readonly string[] ResolutionNames = ["60%", "75%", "100%"];

    private const float RealtimeShadowDistance = 70;
    private const int HighAnisotropy = 8;
    private const float CoarseMeshPixels = 2.5f;
    private const float FineMeshPixels = 0.5f;

    private static bool applied;

    public static KelvoQualityLevel Current { get; private set; } = KelvoQualityLevel.High;

    /// <summary>An index of <see cref="ResolutionScales"/>.</summary>
    public static int Resolution { get; private set; } = DefaultResolution;

    public static int MapShadowResolution { get; private set; } = 4096;

    public static float CurrentRenderScale => RenderSettings.RenderScale;

    /// <summary>The selectable frame rates, highest first. A desktop has one.</summary>
    public static int[] FpsOptions => Device.IsMobile
        ? [.. DisplayRefresh.Rates.Where(rate => rate <= MaxFps).DefaultIfEmpty(DisplayRefresh.UsualHz)]
        : [DisplayRefresh.UsualHz];

    public static string[] FpsNames => Array.ConvertAll(FpsOptions, rate => rate.ToString());

    public static int TargetFps => FpsOptions[Math.Clamp(Settings.GetInt(FpsKey, 0), 0, FpsOptions.Length - 1)];

    private static bool IsHigh => Current == KelvoQualityLevel.High;

    private static bool IsLow => Current == KelvoQualityLevel.Low;

    public static KelvoQualityLevel Saved() =>
        (KelvoQualityLevel)Math.Clamp(Settings.GetInt(QualityKey, (int)DefaultLevel), 0, (int)KelvoQualityLevel.High);

    public static void ApplySaved()
    {
        MigrateResolution();
        SetResolution(Settings.GetInt(ResolutionKey, DefaultResolution));
        Apply(Saved());
    }

    /// <summary>Carries a render scale that was stored under the old key over to the new one.</summary>
    public static void MigrateResolution()
    {
        if (Settings.Has(ResolutionKey) || !Settings.Has(OldResolutionKey))
            return;
        Settings.SetInt(ResolutionKey, Settings.GetInt(OldResolutionKey, 0) switch { 1 => 0, 2 => 1, _ => DefaultResolution });
        Settings.Delete(OldResolutionKey);
        Settings.Save();
    }

    /// <summary>Does not store the choice.</summary>
    public static void SetResolution(int index)
    {
        Resolution = Math.Clamp(index, 0, ResolutionScales.Length - 1);
        RenderSettings.RenderScale = ResolutionScales[Resolution];
    }

    public static void SetFps(int index)
    {
        Settings.SetInt(FpsKey, Math.Clamp(index, 0, FpsOptions.Length - 1));
        ApplyFps();
    }

    public static void ApplyFps()
    {
        Screen.TargetFrameRate = TargetFps;
        if (!Device.IsMobile)
            return;

        Screen.VerticalSync = false;
        DisplayRefresh.Request(TargetFps);
    }

    /// <summary>Does not store the choice.</summary>
    public static void Apply(KelvoQualityLevel level)
    {
        bool isFirst = !applied;
        bool isChange = applied && level != Current;
        applied = true;
        Current = level;
        ApplyToMap(isFirst);
        ApplyToRenderer();
        KelvoPaintedGround.ApplyQuality();
        ApplyToEffects();
        if (isChange)
            NotifyOfChange();
        ApplyFps();
    }

    private static void ApplyToMap(bool isFirst)
    {
        bool castersChange = KelvoInstancedRenderer.DrawLowQuality == IsLow;
        bool treesChange = KelvoInstancedRenderer.RealtimeTreeShadows != IsHigh;
        if (isFirst || KelvoInstancedRenderer.DrawDecor != IsHigh)
            KelvoDecor.Apply(IsHigh);
        KelvoLowQuality.Apply(IsLow);
        KelvoInstancedRenderer.RealtimeTreeShadows = IsHigh;
        MapShadowResolution = IsHigh ? 4096 : 2048;
        if (Scenes.Find<KelvoMapShadows>() is { } shadows)
            ApplyToShadows(shadows, castersChange, treesChange);
    }

    private static void ApplyToShadows(KelvoMapShadows shadows, bool castersChange, bool treesChange)
    {
        if (shadows.Sun is { Shadows: not LightShadows.None } sun)
            sun.Shadows = IsHigh ? LightShadows.Soft : LightShadows.Hard;

        bool resolutionChanges = shadows.BakedResolution != MapShadowResolution;
        shadows.BakedResolution = MapShadowResolution;
        if (castersChange || resolutionChanges)
            shadows.Rebake();
        else if (treesChange)
            shadows.RebuildTreeMask();
    }

    private static void ApplyToRenderer()
    {
        RenderSettings.RenderScale = ResolutionScales[Resolution];
        RenderSettings.ShadowDistance = IsLow ? 0 : RealtimeShadowDistance;
        RenderSettings.ShadowMapSize = IsHigh ? 2048 : 1024;
        RenderSettings.MeshErrorPixels = IsLow ? CoarseMeshPixels : FineMeshPixels;
        RenderSettings.Samples = IsHigh ? 2 : 1;

        // A software rasteriser needs minutes for a frame of distant ground that is filtered anisotropically.
        RenderSettings.Anisotropy = IsHigh && !Gpu.IsSoftware ? HighAnisotropy : 1;
        Shader.SetGlobalKeyword(TerrainParallax, IsHigh);
        Shader.SetGlobalKeyword(LowShaders, IsLow);
    }

    private static void ApplyToEffects()
    {
        ParticleWorld.DetailLevel = (int)Current;
        PScreenSpace.LowResDivisor = IsLow ? 8 : 4;
        ParticleLights.Limit = Current switch { KelvoQualityLevel.High => 4, KelvoQualityLevel.Medium => 2, _ => 0 };
        KelvoDeathScreen.UseLut = !IsLow;
    }

    private static void NotifyOfChange()
    {
        KelvoPropAnim.ApplyQuality();
        KelvoWorldParticles.Restart();
        ClientWorld.Instance?.ApplyQuality();
    }
}
