namespace Kelvo.Client;

public sealed partial class ClientEntity
{
    private const float BarAboveModel = 0.3f;

    /// <summary>Without an offset in the definition, this share of the model counts as the body.</summary>
    private const float BodyShareOfModel = 0.7f;

    private bool belongsToMap;
    private KelvoMapObjectView? mapObjectView;
    private EntityView? body;
    private InvokerOrbsView? orbs;
    private SceneObject? overhead;

    /// <summary>The scene object that shows the entity. Null for a building or map object that the map does not hold.</summary>
    public SceneObject? View => body?.Root;

    /// <summary>The animator of what is shown now, which may be a swapped model.</summary>
    public KelvoAnimator? Anim => (swapped ?? body)?.Anim;

    /// <summary>The animator of the entity's own body.</summary>
    public KelvoAnimator? BodyAnim => body?.Anim;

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
        ? KelvoUnits.U(Def.HealthBarOffset) * DefinitionScale
        : OverheadModelHeight * BodyShareOfModel;

    /// <summary>How much larger a match shows the unit's figure than it was modelled.</summary>
    internal float FigureScale => HasHeroFigure ? Figure.HeroMatchScale : Figure.MatchScale;

    internal StatusLook? StatusLook => (swapped ?? body)?.Status;

    /// <summary>An enemy that comes out of the fog may have stood there for long; only one that appears in plain sight is new.</summary>
    private bool IsNew => Team == ClientWorld.LocalTeam || ClientFog.Instance?.VisibleAt(Position) != false;

    /// <summary>How much larger the view is than its definition says.</summary>
    private float DefinitionScale => belongsToMap ? View?.LocalScale.Y ?? 1 : FigureScale;

    /// <summary>The anchor above the view for effects such as a stun's stars; null while the entity is not visible.</summary>
    public SceneObject? Overhead()
    {
        if (!Visible)
            return null;

        overhead = body!.Overhead;
        PlaceOverhead();
        return overhead;
    }

    internal void CreateView(MapViews mapViews, ViewPool pool, Template? fallbackHero)
    {
        if (Kind is EntityKind.Building or EntityKind.MapObject)
            BindToMap(mapViews);
        else
            Adopt(pool, ViewFactory.ModelOf(this, fallbackHero));

        if (View is not null && (IsUnit || Kind == EntityKind.MapObject))
            Measure(View);
        if (!Alive)
            Die(animate: false);
        ShowState(animate: false);
    }

    internal void UpdateView(ViewPool pool, float dt)
    {
        if (!Visible)
            return;

        if (belongsToMap)
        {
            UpdateNoDraw();
            return;
        }

        UpdateSwap(pool);
        UpdateNoDraw();
        UpdateLift(dt);
        Place(dt);
        PlaceOverhead();
        UpdateFade(dt);
        UpdateOverlays();
        body!.Ambient.Update(this);
        UpdateOrbs();
        UpdateAnimation();
    }

    internal void ApplyQuality()
    {
        mapObjectView?.ApplyQuality();
        if (!belongsToMap)
            body?.Ambient.Restart(this);
    }

    /// <summary>Gives the view up unless it belongs to the map.</summary>
    internal void ReleaseView(ViewPool pool)
    {
        if (belongsToMap || body is null)
            return;

        orbs?.Clear(immediate: true);
        EndSwap(pool);
        pool.Return(body);
        body = null;
        overhead = null;
    }

    private void BindToMap(MapViews mapViews)
    {
        MapBuilding = Kind == EntityKind.Building ? mapViews.EntryOf(ViewKey) : null;
        var placed = Kind == EntityKind.Building ? mapViews.Building(ViewKey) : mapViews.MapObject(ViewKey, Position);
        body = placed is null ? null : new EntityView(placed);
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
        if (View is not null && Attachment(name) is null)
            _ = new SceneObject(name, View) { Position = position };
        Attachment(name)?.ReserveChildren(KelvoAnimator.RoomOnAttachment);
    }

    private void Adopt(ViewPool pool, ViewModel model)
    {
        body = pool.Take(model);
        body.Owner = this;
        var view = body.Root;
        view.Name = Npc ?? view.Name;
        ViewFactory.Fit(view, this, model);
        BaseScale = view.LocalScale.X;
        baseRotation = view.Rotation;
        SettleLift();
        Place(0);
        body.Ambient.Begin(this);
        if (HasHeroFigure && Appearance != 0)
            body.OnDressed();
        if (Kind == EntityKind.Unit && Alive && IsNew && Anim?.Has(Activities.Spawn) == true)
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
        int shown = IsOwn ? OwnOrbs.Shown(Orbs) : Orbs;
        if (orbs is null && shown != 0 && BodyAnim is not null)
            orbs = new InvokerOrbsView(BodyAnim, Appearance);
        if (IsOwn && OwnOrbs.Quiet)
        {
            OwnOrbs.Quiet = false;
            orbs?.Quiet();
        }

        orbs?.Sync(shown, show: Alive && swapped is null && !Has(EntityFlags.NoDraw));
    }
}
