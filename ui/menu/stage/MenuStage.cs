using static Kelvo.Client.KelvoHeroLighting;

namespace Kelvo.Ui;

/// <summary>The living hero behind the pages: on a pedestal in its own light, or standing in the scene of the last match.</summary>
public sealed class MenuStage : Component
{
    private const string DefaultCamera = "default";
    private const string TauntCamera = "slot_taunt";
    private const string Loadout = "ACT_KELVO_LOADOUT";
    private const float ShortestTaunt = 0.5f;
    private const float PedestalYaw = 90;

    /// <summary>How fast camera and hero close in on their targets, per second.</summary>
    private const float Easing = 6;

    private static MenuStage? current;

    private StageCamera camera = null!;
    private StageLight light = null!;
    private StageFloor floor = null!;
    private SceneObject? hero;
    private SceneObject? rootBone;
    private KelvoAnimator? animator;
    private Json? portrait;
    private Quaternion lean = Quaternion.Identity;
    private float baseYaw;
    private float yaw;
    private float yawTarget;
    private float? backToIdleAt;
    private bool visible = true;
    private float appearsAt;

    public static bool CanShowScene => LastMatchScene.Shared is not null;

    public Camera Cam => camera.Camera;

    /// <summary>The hero that is shown.</summary>
    public string? Npc { get; private set; }

    public bool InScene { get; private set; }

    public static MenuStage Create()
    {
        var stage = new SceneObject("MenuStage").Add<MenuStage>();
        stage.camera = new StageCamera(stage.Object);
        stage.light = new StageLight(stage.Object);
        stage.floor = new StageFloor(stage.Object);
        current = stage;
        return stage;
    }

    /// <summary>Shows the hero anew, so that its effects and shadow follow the level of quality.</summary>
    public static void ApplyQuality()
    {
        if (Exists(current) && current.Npc is { } npc)
            current.Show(npc);
    }

    public void Show(string npc)
    {
        Npc = npc;
        portrait = GameData.LoadoutPortrait(npc);
        backToIdleAt = null;
        yaw = 0;
        yawTarget = 0;
        hero?.Destroy();
        int look = CosmeticsDef.Worn(npc);
        hero = (UnitTemplates.Get(CosmeticsDef.ModelNpc(npc, look)) ?? UnitTemplates.Get(npc))?.Instantiate(Object);
        animator = hero?.GetInChildren<KelvoAnimator>();
        rootBone = hero?.GetInChildren<SkinnedMeshRenderer>()?.RootBone;
        if (!Exists(hero))
            return;

        hero.Name = "StageHero";
        PlayIdle();
        if (!HeroAppearance.Apply(hero, npc, look, animator))
            AddOwnEffects(hero, npc);
        if (InScene)
            PlaceInScene(hero, npc, look, LastMatchScene.Shared!);
        else
            PlaceOnPedestal(hero, npc, look);
        SetVisible(visible);
        Apply();
    }

    public void ShowScene(string npc)
    {
        if (!CanShowScene)
            return;

        bool isThere = InScene && Npc == npc && Exists(hero);
        InScene = true;
        SetVisible(true);
        if (!isThere)
            Show(npc);
    }

    /// <summary>Leaves the scene of the last match; the next <see cref="Show"/> builds its hero anew.</summary>
    public void UsePedestal()
    {
        if (!InScene)
            return;

        Npc = null;
        InScene = false;
        SetFraming(0, 1, snap: true);
    }

    public void SetVisible(bool on)
    {
        visible = on;
        Appear();
    }

    /// <summary>Keeps the hero from standing behind a page that is still fading out.</summary>
    public void AppearAfter(float seconds) => appearsAt = Time.Now + seconds;

    /// <param name="x">The hero's place across the screen, from -1 to 1.</param>
    /// <param name="distance">How many times as far away the camera stands.</param>
    /// <param name="snap">Whether the camera jumps there.</param>
    public void SetFraming(float x, float distance, bool snap = false) => camera.Frame(x, distance, snap);

    /// <summary>Moves the whole picture to the right by design units.</summary>
    public void SetPan(float pan) => camera.Pan = pan;

    public void Rotate(float degrees) => yawTarget += degrees;

    public void ResetRotation() => yawTarget = 0;

    public void PlayTaunt(TauntDef? taunt)
    {
        if (taunt is null || !Exists(animator))
            return;

        string[] modifiers = taunt.Modifier is { } modifier ? [modifier] : [];
        animator.Play(Activities.Taunt, 1, modifiers);
        backToIdleAt = Time.Now + Math.Max(ShortestTaunt, animator.Length(Activities.Taunt, modifiers));
        Focus(TauntCamera, snap: false);
    }

    /// <summary>Aims at one of the cameras of the hero's portrait, and turns the hero as that camera wants it.</summary>
    public void Focus(string name, bool snap)
    {
        var cameras = portrait?["cameras"];
        camera.Aim(CameraPose.OfPortrait(cameras?[name] ?? cameras?[DefaultCamera]), snap);
        var preset = portrait?["hero_presets"]?[name == DefaultCamera ? "Default" : name];
        yawTarget = -V3(preset?["PortraitHeroRotation"], Vector3.Zero).Y;
        if (snap)
            yaw = yawTarget;
    }

    protected override void OnFrame()
    {
        Appear();
        if (Time.Now >= backToIdleAt)
        {
            backToIdleAt = null;
            PlayIdle();
            Focus(DefaultCamera, snap: false);
        }

        float share = 1 - MathF.Exp(-Easing * Time.Delta);
        yaw = Maths.Lerp(yaw, yawTarget, share);
        camera.Approach(share);
        Apply();
    }

    // Moves that walk away would leave the pedestal.
    protected override void OnLateFrame()
    {
        if (!Exists(hero) || !Exists(rootBone))
            return;

        var back = (hero.Position - rootBone.Position).Flat();
        rootBone.Position += back;
        animator?.ShiftProps(back);
    }

    protected override void OnDestroy() => KelvoHeroLighting.Clear();

    private void Appear()
    {
        bool on = visible && Time.Now >= appearsAt;
        floor.SetVisible(on);
        if (!Exists(hero) || hero.ActiveSelf == on)
            return;

        hero.SetActive(on);
        if (on)
        {
            animator?.ResetPlayback();
            PlayIdle();
        }
    }

    private void Apply()
    {
        camera.Apply(Exists(hero) ? hero.Position : null);
        hero?.Rotation = Maths.YawRotation(baseYaw + yaw) * lean;
    }

    private void PlayIdle()
    {
        string activity = portrait?.Str("PortraitAnimationActivity") ?? Loadout;
        animator?.Play(animator.Has(activity) ? activity : Activities.Idle);
    }

    private void AddOwnEffects(SceneObject model, string npc)
    {
        foreach (var effect in Resources.Json("Particles/ambient")?["heroes"]?[npc]?.Items ?? [])
            KelvoFx.CreateOnUnit(effect.Text, model, animator);
    }

    private void PlaceOnPedestal(SceneObject model, string npc, int look)
    {
        float personaScale = CosmeticsDef.PersonaLoadoutScale(npc, look);
        model.LocalScale = new Vector3(personaScale > 0 ? personaScale : GameData.Hero(npc)?.LoadoutScale ?? 1);
        baseYaw = PedestalYaw;
        lean = Quaternion.Identity;
        floor.UsePedestal(large: portrait?.Str("PortraitBackgroundModel")?.Contains("_large") == true);
        light.Apply(portrait);
        Focus(DefaultCamera, snap: true);
    }

    private void PlaceInScene(SceneObject model, string npc, int look, LastMatchScene scene)
    {
        float personaScale = CosmeticsDef.PersonaScale(npc, look);
        model.LocalScale = new Vector3(scene.ScaleOf(npc) * (personaScale > 0 ? personaScale : GameData.Hero(npc)?.ModelScale ?? 1));
        model.Position = scene.PlaceOf(npc);
        baseYaw = scene.Yaw;
        lean = Maths.Euler(scene.Pitch, 0, 0);
        floor.UseShadowCatcher(model.Position with { Y = scene.GroundHeight });
        light.Apply(scene.Light);
        camera.Aim(scene.Camera, snap: true);
        camera.Frame(0, 1, snap: true);
    }
}
