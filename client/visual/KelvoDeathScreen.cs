namespace Kelvo.Client;

/// <summary>Drains the colour from the screen while the own hero is dead, and reddens its edges while the hero takes damage.</summary>
public sealed class KelvoDeathScreen : Component
{
    private const string DeathFx = "particles/generic_gameplay/screen_death_indicator.qpcf";
    private const string DamageFx = "particles/generic_gameplay/screen_damage_indicator.qpcf";
    private const string Lut = "materials/models/heroes/statuseffects/colorwarp_death_colorwarp3d_z000_tga_bc3fac69.qtex";
    private const float LutBlend = 0.5f;
    private const float GreyScale = 0.25f;
    private const float PainFactor = 3;
    private const float PainFadeRate = 3;
    private const float MinPain = 0.002f;

    /// <summary>The share of the screen's height at the bottom where the HUD hides the hero.</summary>
    private const float BehindHud = 0.1f;

    public static bool DeathEffect = true;
    public static bool UseLut = true;

    /// <summary>How hard the own hero is being hit, from 0 to 1.</summary>
    public static float Pain;

    private static readonly PropertyId FxId = "_KelvoDeathFx";
    private static readonly PropertyId LutId = "_KelvoDeathLut";

    private readonly Texture3D? lut = ColorVolumes.Get(Lut);
    private FxHandle deathFx;
    private FxHandle damageFx;
    private bool wasAlive = true;
    private int heroId;

    protected override void OnEnable()
    {
        Shader.Globals.SetTexture(LutId, lut);
        GameClient.MatchEvent += OnMatchEvent;
    }

    protected override void OnDisable()
    {
        GameClient.MatchEvent -= OnMatchEvent;
        Watch(0);
    }

    protected override void OnLateFrame()
    {
        var hero = GameClient.Hero;
        int id = ClientWorld.LocalHero == 0 ? 0 : hero.Id;
        if (id != heroId)
            Watch(id);
        if (id == 0)
            return;

        ShowDeath(hero.IsAlive);
        ShowPain(hero);
    }

    private static bool HeroOnScreen() =>
        Camera.Main is { } camera && ClientWorld.Me is { } me
        && camera.WorldToViewportPoint(me.ViewPos) is { X: > 0 and < 1, Y: > BehindHud and < 1, Z: > 0 };

    private static FxHandle CreateOnScreen(string path, bool lowResolution)
    {
        var handle = KelvoFx.Create(path, default, Quaternion.Identity);
        handle.Effect?.LowRes = lowResolution;
        return handle;
    }

    // Nobody comes back to life after the end, and its picture belongs to the winners, not to the own hero's last death.
    private void OnMatchEvent(GameEvent happened)
    {
        if (happened.Kind == GameEventKind.GameOver)
            Enabled = false;
    }

    private void Watch(int hero)
    {
        deathFx.Release(immediate: true);
        damageFx.Release(immediate: true);
        Shader.Globals.SetVector(FxId, default);
        heroId = hero;
        wasAlive = true;
        Pain = 0;
    }

    private void ShowDeath(bool alive)
    {
        bool shown = !alive && DeathEffect;
        Shader.Globals.SetVector(FxId, shown ? new Vector4(1, UseLut && lut is not null ? LutBlend : 0, GreyScale, 0) : default);
        if (alive == wasAlive)
            return;

        wasAlive = alive;
        deathFx.Release(immediate: true);
        if (shown)
            deathFx = CreateOnScreen(DeathFx, lowResolution: true);
    }

    private void ShowPain(HeroMirror hero)
    {
        float target = Maths.Clamp01(hero.RecentDamage * PainFactor * (HeroOnScreen() ? 1 : 2) / Math.Max((int)hero.MaxHealth, 1));
        Pain = target > Pain ? target : Maths.Lerp(Pain, target, Time.Delta * PainFadeRate);
        if (Pain < MinPain)
            Pain = 0;
        if (!damageFx.Live)
            damageFx = CreateOnScreen(DamageFx, lowResolution: false);
        KelvoFx.SetControlPointValue(damageFx, 1, new Vector3(Pain, 0, 0));
    }
}
