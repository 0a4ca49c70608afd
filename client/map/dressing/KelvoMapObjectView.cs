namespace Kelvo.Client;

/// <summary>Makes the model of a shrine, pool, watcher, outpost or twin gate show the object's state.</summary>
public sealed class KelvoMapObjectView : Component
{
    public const string LotusPrefix = "mango";
    public const int MaxLotuses = 6;

    private const string ShrineTwinkle = "particles/base_static/experience_shrine_active_rune_twinkle.qpcf";
    private const string ShrineRune = "particles/generic_gameplay/rune_wisdom.qpcf";
    private const string PortalAmbient = "particles/base_static/team_portal_ambient.qpcf";
    private const float ShrineRuneHeight = 1.2f;
    private const float PortalHeight = 128;
    private const float ReversePortalYaw = 146.084f;
    private const float LotusGrowthPerLevel = 0.25f;

    private static readonly Color Dim = new(0.35f, 0.35f, 0.38f);

    private readonly List<MeshRenderer> renderers = [];
    private readonly List<(int Number, Renderer Flower, Vector3 Scale)> lotuses = [];
    private MapObjectKind kind;
    private (int State, int Level, Team Owner)? shown;
    private FxHandle effect;
    private FxHandle secondEffect;

    public void Init(MapObjectKind kind)
    {
        this.kind = kind;
        shown = null;
        if (renderers.Count == 0)
            CollectRenderers();
        RestartEffects();
    }

    public void Apply(int state, int level, Team owner, float progress)
    {
        if (shown == (state, level, owner))
            return;
        shown = (state, level, owner);
        switch (kind)
        {
            case MapObjectKind.WisdomShrine:
                ShowShrine(state > 0);
                break;
            case MapObjectKind.LotusPool:
                ShowLotuses(state, level);
                break;
            case MapObjectKind.Watcher:
                Skin("lantern_of_sight", state == Watcher.Active ? owner : Team.None, state == Watcher.Destroyed ? Dim : Color.White);
                break;
            case MapObjectKind.Outpost:
                Skin("outpost", owner, Color.White);
                break;
        }
    }

    public void ApplyQuality() => RestartEffects();

    protected override void OnDestroy() => ReleaseEffects(immediate: true);

    private void CollectRenderers()
    {
        Object.GetAllInChildren(renderers, includeInactive: true);
        foreach (var renderer in renderers)
        {
            if (renderer.Object.Name.Split(LotusPrefix) is [_, var digits] && int.TryParse(digits, out int number)
                && number is >= 1 and <= MaxLotuses)
                lotuses.Add((number, renderer, renderer.Object.LocalScale));
        }
    }

    private void RestartEffects()
    {
        ReleaseEffects(immediate: true);
        if (kind == MapObjectKind.WisdomShrine)
            ShowShrine(shown?.State > 0);
        else if (kind == MapObjectKind.TwinGate && KelvoQuality.Current != KelvoQualityLevel.Low)
            OpenPortal();
    }

    private void ShowShrine(bool charged)
    {
        if (!charged)
        {
            ReleaseEffects(immediate: false);
        }
        else if (!effect.Live)
        {
            effect = Play(ShrineRune, ShrineRuneHeight, Quaternion.Identity);
            secondEffect = Play(ShrineTwinkle, ShrineRuneHeight, Quaternion.Identity);
        }
    }

    private void ShowLotuses(int count, int level)
    {
        foreach (var (number, flower, scale) in lotuses)
        {
            flower.Enabled = number <= count;
            flower.Object.LocalScale = scale * (1 + LotusGrowthPerLevel * level);
        }
    }

    private void OpenPortal()
    {
        effect = Play(PortalAmbient, 0, Object.Rotation);
        KelvoFx.SetControlPointEnt(effect, 1, PortalPoint("attach_portal", 0), orient: true);
        KelvoFx.SetControlPointEnt(effect, 2, PortalPoint("attach_portal_reverse", ReversePortalYaw), orient: true);
    }

    private SceneObject PortalPoint(string name, float yaw) => Object.Find(name) ?? new SceneObject(name, Object)
    {
        LocalPosition = Vector3.UnitY * KelvoUnits.U(PortalHeight),
        LocalRotation = Maths.YawRotation(yaw),
    };

    private void Skin(string model, Team owner, Color tint)
    {
        var block = new MaterialBlock();
        block.SetColor(KelvoInstancedRenderer.ObjectTint, tint);
        if (owner is Team.Radiant or Team.Dire
            && Resources.Load<Texture>($"MapSkins/{model}_{owner.Word()}") is { } skin)
            block.SetTexture("_ColorTex", skin);
        renderers.ForEach(renderer => renderer.SetBlock(block));
    }

    private FxHandle Play(string path, float height, Quaternion rotation)
    {
        var played = KelvoFx.Create(path, Object.Position + Vector3.UnitY * height, rotation, Object);
        KelvoFx.SetBackground(played);
        return played;
    }

    private void ReleaseEffects(bool immediate)
    {
        effect.Release(immediate);
        secondEffect.Release(immediate);
        effect = secondEffect = default;
    }
}
