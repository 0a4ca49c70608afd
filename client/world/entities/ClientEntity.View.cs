namespace Kelvo.Client;

public sealed partial class ClientEntity
{
    private const float BarAboveModel = 0.3f;

    /// <summary>Without an offset in the definition, this share of the model counts as the body.</summary>
    private const float BodyShareOfModel = 0.7f;

    private bool belongsToMap;
    private KelvoMapObjectView? mapObjectView;
    private AmbientEffects? ambient;
    private InvokerOrbsView? orbs;
    private SceneObject? overhead;

    /// <summary>The scene object that shows the entity. Null for a building or map object that the map does not hold.</summary>
    public SceneObject? View { get; private set; }

    /// <summary>The animator of what is shown now, which may be a swapped model.</summary>
    public KelvoAnimator? Anim { get; private set; }

    /// <summary>The animator of the entity's own body.</summary>
    public KelvoAnimator? BodyAnim { get; private set; }

    /// <summary>The uniform scale of the view before the server's multiplier.</summary>
    public float BaseScale { get; private set; } = 1;

    /// <summary>Metres from the view's origin up to its health bar.</summary>
    public float BarHeight { get; private set; }

    /// <summary>Metres from the view's origin to the top of its model as it was made.</summary>
    public float OverheadModelHeight { get; private set; }

    /// <summary>Metres from the middle of the model to the outside of its bulk.</summary>
    public float BodyRadius { get; private set; }

    /// <summary>Metres from the feet to the head, for picking and for what floats above the unit.</summary>
    public float BodyHeight => Def is { HealthBarOffset: > 0 }
        ? KelvoUnits.U(Def.HealthBarOffset) * (belongsToMap ? View?.LocalScale.Y ?? 1 : Figure.MatchScale)
        : OverheadModelHeight * BodyShareOfModel;

    /// <summary>The anchor above the view for effects such as a stun's stars; null while the entity is not visible.</summary>
    public SceneObject? Overhead()
    {
        if (!Visible)
            return null;

        overhead ??= new SceneObject("overhead", View);
        PlaceOverhead();
        return overhead;
    }

    internal void CreateView(MapViews mapViews, Template? fallbackHero)
    {
        if (Kind is EntityKind.Building or EntityKind.MapObject)
            BindToMap(mapViews);
        else
            Adopt(ViewFactory.Create(this, fallbackHero));

        if (View != null && IsUnit)
            Measure(View);
        if (!Alive)
            Die(animate: false);
        ShowState();
    }

    internal void UpdateView(float dt)
    {
        if (!Visible)
            return;

        if (belongsToMap)
        {
            UpdateNoDraw();
            return;
        }

        UpdateSwap();
        UpdateNoDraw();
        UpdateLift(dt);
        Place(dt);
        PlaceOverhead();
        UpdateFade(dt);
        UpdateOverlays();
        ambient?.Update();
        UpdateOrbs();
        UpdateAnimation();
    }

    internal void ApplyQuality()
    {
        mapObjectView?.ApplyQuality();
        ambient?.Restart();
    }

    /// <summary>Destroys the view unless it belongs to the map.</summary>
    internal void DestroyView()
    {
        if (belongsToMap)
            return;

        ambient?.Stop();
        orbs?.Clear(immediate: true);
        View?.Destroy();
        (View, Anim, BodyAnim) = (null, null, null);
    }

    private void BindToMap(MapViews mapViews)
    {
        MapBuilding = Kind == EntityKind.Building ? mapViews.EntryOf(ViewKey) : null;
        View = Kind == EntityKind.Building ? mapViews.Building(ViewKey) : mapViews.MapObject(ViewKey, Position);
        belongsToMap = true;
        ViewPos = View?.Position ?? Position;
        if (MapBuilding is { } building)
        {
            MarkAttachment(Attachments.HitLocation, building.HitLoc);
            MarkAttachment(Attachments.Attack1, building.FxLoc);
        }

        if (Kind != EntityKind.MapObject)
            return;

        mapObjectView = View?.GetOrAdd<KelvoMapObjectView>();
        mapObjectView?.Init((MapObjectKind)Variant);
    }

    private void MarkAttachment(string name, Vector3 position)
    {
        if (View != null && Attachment(name) == null)
            _ = new SceneObject(name, View) { Position = position };
    }

    private void Adopt(SceneObject view)
    {
        View = view;
        view.Name = $"{Npc ?? Kind.ToString()} [{Id}]";
        (BaseScale, baseRotation) = (view.LocalScale.X, view.Rotation);
        Anim = BodyAnim = view.GetInChildren<KelvoAnimator>();
        SettleLift();
        Place(0);
        if (Anim != null)
        {
            view.Add<KelvoAnimEvents>();
            Anim.OnAnimEvent += (eventClass, _) => Footsteps.OnEvent(eventClass, this);
        }

        ambient = new AmbientEffects(this, view);
        if (Kind == EntityKind.Unit && Alive && Anim?.Has(Activities.Spawn) == true)
            Play(Activities.Spawn, 1);
    }

    private void Measure(SceneObject view)
    {
        using var renderers = RentedList<Renderer>.Rent();
        view.GetAllInChildren(renderers);
        foreach (var renderer in renderers)
        {
            var bounds = renderer.Bounds;
            OverheadModelHeight = MathF.Max(OverheadModelHeight, bounds.Max.Y - view.Position.Y);
            BodyRadius = MathF.Max(BodyRadius, MathF.Min(bounds.Size.X, bounds.Size.Z) / 2 * BodyShareOfModel);
        }

        BarHeight = Def is { HealthBarOffset: > 0 } ? BodyHeight : OverheadModelHeight + BarAboveModel;
    }

    private void UpdateOrbs()
    {
        if (orbs == null && state.Orbs != 0 && BodyAnim != null)
            orbs = new InvokerOrbsView(BodyAnim, Appearance);
        orbs?.Sync(state.Orbs, show: Alive && swapped == null);
    }
}
