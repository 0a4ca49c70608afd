/*
 * Turns the state of a map object into tints, skins, visible flowers and particle effects on its
 * model. Init has to come before Apply, since it sets the kind and gathers the renderers that the
 * painting needs. Apply then acts only when state, level or owner differ from what is shown. Init
 * and ApplyQuality both go through RestartEffects, which releases the two shared effect handles
 * and forgets the shown state, so that the next Apply shows it anew. A twin gate takes nothing
 * from Apply: its portal opens in RestartEffects, unless the quality is Low.
 */
namespace Kelvo.Client;

/// <summary>Makes the model of a shrine, pool, watcher, outpost or twin gate show the object's state.</summary>
public sealed class KelvoMapObjectView : Component
{
    public const string LotusPrefix = "mango";
    public const int MaxLotuses = 6;

    private const string ShrineTwinkle = "particles/base_static/experience_shrine_active_rune_twinkle.qpcf";
    private const string ShrineRune = "particles/generic_gameplay/rune_wisdom.qpcf";
    private const string LanternSmoke = "particles/base_static/lantern_smoke.qpcf";
    private const string PortalAmbient = "particles/base_static/team_portal_ambient.qpcf";
    private const float ShrineRuneHeight = 1.2f;
    private const float PortalHeight = 128;
    private const float ReversePortalYaw = 146.084f;
    private const float LotusGrowthPerLevel = 0.25f;

    /// <summary>Of a watcher that was put out, and of a shrine that was taken.</summary>
    private static readonly Color Spent = new(0.45f, 0.45f, 0.48f);

    private readonly List<MeshRenderer> renderers = [];
    /// <summary>
    /// The scale is the one found when the flower was collected, the base for all later growth.
    /// </summary>
    private readonly List<(int Number, Renderer Flower, Vector3 Scale)> lotuses = [];
    private MapObjectKind kind;
    /// <summary>
    /// Null until the first Apply after a restart, so that call always gets past the comparison.
    /// </summary>
    private (int State, int Level, Team Owner)? shown;
    private FxHandle effect;
    private FxHandle secondEffect;

    public void Init(MapObjectKind kind)
    {
        this.kind = kind;
        // Collecting twice would list each flower again, with a scale that may already have grown.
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
                ShowWatcher(state, owner);
                break;
            case MapObjectKind.Outpost:
                Paint(Color.White, SkinOf("outpost", owner));
                break;
        }
    }

    /// <summary>
    /// A shrine or watcher stays without its effect from here until the next Apply.
    /// </summary>
    public void ApplyQuality() => RestartEffects();

    protected override void OnDestroy() => ReleaseEffects(immediate: true);

    private void CollectRenderers()
    {
        Object.GetAllInChildren(renderers, includeInactive: true);
        foreach (var renderer in renderers)
        {
            // The name must hold the prefix once, with only a number from 1 to 6 after it:
            // "mango3" gives 3, while "mango7" and "mango3_leaf" are passed over.
            if (renderer.Object.Name.Split(LotusPrefix) is [_, var digits] && int.TryParse(digits, out int number)
                && number is >= 1 and <= MaxLotuses)
                lotuses.Add((number, renderer, renderer.Object.LocalScale));
        }
    }

    private void RestartEffects()
    {
        ReleaseEffects(immediate: true);
        // Otherwise an Apply with an unchanged state would return early and not bring back the
        // effects just released.
        shown = null;
        if (kind == MapObjectKind.TwinGate && KelvoQuality.Current != KelvoQualityLevel.Low)
            OpenPortal();
    }

    /// <summary>
    /// Null for an owner other than the two teams, and Paint then sets no skin texture.
    /// </summary>
    private static Texture? SkinOf(string model, Team owner) =>
        owner is Team.Radiant or Team.Dire ? Resources.Load<Texture>($"MapSkins/{model}_{owner.Word()}") : null;

    private void ShowWatcher(int state, Team owner)
    {
        // Runs on each change, so a watcher that stays destroyed but changes owner gets fresh
        // smoke.
        ReleaseEffects(immediate: false);
        if (state == Watcher.Destroyed)
            effect = Play(LanternSmoke, 0, Quaternion.Identity);
        // Only an active watcher wears its owner's skin; in another state the owner does not show.
        Paint(state == Watcher.Destroyed ? Spent : Color.White, state == Watcher.Active ? SkinOf("lantern_of_sight", owner) : null);
    }

    /// <summary>
    /// A charged shrine whose level or owner changes keeps its running effects, because the live
    /// handle prevents a second start.
    /// </summary>
    private void ShowShrine(bool charged)
    {
        Paint(charged ? Color.White : Spent);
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
            // Numbers begin at 1, so a count of 3 shows flowers 1 to 3 and a count of 0 hides them
            // all.
            flower.Enabled = number <= count;
            // Level 2 gives 1 + 0.25 * 2 = 1.5 times the collected scale; starting from that scale
            // keeps repeated calls from compounding.
            flower.Object.LocalScale = scale * (1 + LotusGrowthPerLevel * level);
        }
    }

    private void OpenPortal()
    {
        effect = Play(PortalAmbient, 0, Object.Rotation);
        KelvoFx.SetControlPointEnt(effect, 1, PortalPoint("attach_portal", 0), orient: true);
        KelvoFx.SetControlPointEnt(effect, 2, PortalPoint("attach_portal_reverse", ReversePortalYaw), orient: true);
    }

    /// <summary>
    /// A point that the model already has keeps its own place and turn; the height and yaw here
    /// apply only to one that is created.
    /// </summary>
    private SceneObject PortalPoint(string name, float yaw) => Object.Find(name) ?? new SceneObject(name, Object)
    {
        LocalPosition = Vector3.UnitY * KelvoUnits.U(PortalHeight),
        LocalRotation = Maths.YawRotation(yaw),
    };

    private void Paint(Color tint, Texture? skin = null)
    {
        // A new block each time, so a skin from an earlier call is not carried into one without a
        // skin.
        var block = new MaterialBlock();
        block.SetColor(KelvoInstancedRenderer.ObjectTint, tint);
        if (skin is not null)
            block.SetTexture("_ColorTex", skin);
        renderers.ForEach(renderer => renderer.SetBlock(block));
    }

    private FxHandle Play(string path, float height, Quaternion rotation)
    {
        // The height is added along the world's up axis, however the object is turned.
        var played = KelvoFx.Create(path, Object.Position + Vector3.UnitY * height, rotation, Object);
        KelvoFx.SetBackground(played);
        return played;
    }

    private void ReleaseEffects(bool immediate)
    {
        effect.Release(immediate);
        secondEffect.Release(immediate);
        // Forgets the released handles, so that the Live test in ShowShrine cannot mistake a
        // fading effect for a running one.
        effect = secondEffect = default;
    }
}
