namespace Kelvo.Client;

/// <summary>Makes the scene object for a unit, a rune or a dropped item, with a plain shape where there is no template.</summary>
internal static class ViewFactory
{
    private const string WardTemplate = "npc_kelvo_observer_wards";
    private const string BossNpc = "npc_kelvo_roshan";
    private const string DefaultItemModel = "models/props_gameplay/red_box.qmdl";
    private const string DefaultItemEffect = "particles/generic_gameplay/dropped_item.qpcf";
    private const float RuneShapeScale = 0.6f;
    private const float ItemShapeScale = 0.5f;
    private const float MinScale = 0.5f;

    public static ViewModel ModelOf(ClientEntity entity, Template? fallbackHero) => entity.Kind switch
    {
        EntityKind.Rune => new(Rune: (RuneType)entity.Variant),
        EntityKind.Item => new(Pickup: TextOf(entity, "Model", DefaultItemModel)),
        _ => TemplateOf(entity, fallbackHero) is { } figure
            ? new(figure, entity.LooksLikeHero)
            : new(Bodiless: IsBodiless(entity.Def?.Model)),
    };

    public static SceneObject Build(ViewModel model) => model switch
    {
        { Figure: { } figure } => figure.Instantiate(),
        { Rune: { } type } => BuildRune(type),
        { Pickup: { } path } => Resources.Load<Template>("Pickups/" + Path.GetFileNameWithoutExtension(path))?.Instantiate()
            ?? Scaled(Primitives.Create(Primitives.Cube), ItemShapeScale),
        { Bodiless: true } => new SceneObject(""),
        _ => Primitives.Create(Primitives.Capsule),
    };

    /// <summary>Gives a unit's view its size, and a rune or an item its effect.</summary>
    public static void Fit(SceneObject view, ClientEntity entity, ViewModel model)
    {
        view.Position = entity.Position;
        if (entity.IsUnit)
        {
            Scaled(view, ScaleOf(entity, plainShape: model.Figure is null));
            return;
        }

        string? effect = model.Rune is { } type ? Runes.Particle(type) : TextOf(entity, "Effect", DefaultItemEffect);
        KelvoFx.Create(effect, entity.Position, Quaternion.Identity, view);
    }

    private static SceneObject BuildRune(RuneType type)
    {
        var template = Resources.Load<Template>("Runes/" + Runes.Model(type));
        var view = template?.Instantiate() ?? Scaled(Primitives.Create(Primitives.Sphere), RuneShapeScale);
        using var renderers = RentedList<Renderer>.Rent();
        view.GetAllInChildren(renderers);
        foreach (var renderer in renderers)
        {
            renderer.CastShadows = false;
            if (template is null || type == RuneType.Wisdom)
            {
                renderer.Recolor(Runes.Tint(type));
                renderer.Material!.SetFloat("_Dye", 1);
            }
        }

        return view;
    }

    private static bool IsBodiless(string? model) =>
        model is not null && (model.Contains("invisiblebox") || model.Contains("attachto_ghost"));

    private static float ScaleOf(ClientEntity unit, bool plainShape)
    {
        float scale = unit.Def?.ModelScale ?? 1;
        if (unit.HasHeroFigure)
            scale = (CosmeticsDef.PersonaScale(unit.Npc, unit.Appearance) is > 0 and var persona ? persona : scale)
                * KelvoRules.HeroModelScale;
        if (unit.Kind == EntityKind.Ward || unit.Npc == BossNpc || plainShape)
            scale = MathF.Max(scale, MinScale);
        return scale * unit.FigureScale;
    }

    private static Template? TemplateOf(ClientEntity unit, Template? fallbackHero) => unit switch
    {
        { Kind: EntityKind.Ward } => UnitTemplates.Get(unit.Npc) ?? UnitTemplates.Get(WardTemplate),
        { LooksLikeHero: true, Npc: { } npc } =>
            UnitTemplates.Get(CosmeticsDef.ModelNpc(npc, unit.Appearance)) ?? UnitTemplates.Get(npc) ?? fallbackHero,
        _ => UnitTemplates.Get(unit.Npc),
    };

    private static string TextOf(ClientEntity item, string key, string fallback) =>
        KV.Str(ItemDef.Get(item.Npc)?.Raw, key) is { Length: > 0 } text ? text : fallback;

    private static SceneObject Scaled(SceneObject view, float scale)
    {
        view.LocalScale = new Vector3(scale);
        return view;
    }
}
