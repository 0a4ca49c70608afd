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

    public static SceneObject Create(ClientEntity entity, Template? fallbackHero) => entity.Kind switch
    {
        EntityKind.Rune => CreateRune((RuneType)entity.Variant, entity.Position),
        EntityKind.Item => CreateItem(entity.Npc == null ? null : ItemDef.Get(entity.Npc), entity.Position),
        _ => CreateUnit(entity, TemplateOf(entity, fallbackHero)),
    };

    private static SceneObject CreateRune(RuneType type, Vector3 position)
    {
        var template = Resources.Load<Template>("Runes/" + Runes.Model(type));
        var view = template?.Instantiate() ?? Scaled(Primitives.Create(Primitives.Sphere), RuneShapeScale);
        using var renderers = RentedList<Renderer>.Rent();
        view.GetAllInChildren(renderers);
        foreach (var renderer in renderers)
        {
            renderer.CastShadows = false;
            if (template == null || type == RuneType.Wisdom)
                renderer.Recolor(Runes.Tint(type));
        }

        return WithEffect(view, Runes.Particle(type), position);
    }

    private static SceneObject CreateItem(ItemDef? item, Vector3 position)
    {
        var template = Resources.Load<Template>("Pickups/" + Path.GetFileNameWithoutExtension(TextOf(item, "Model", DefaultItemModel)));
        var view = template?.Instantiate() ?? Scaled(Primitives.Create(Primitives.Cube), ItemShapeScale);
        return WithEffect(view, TextOf(item, "Effect", DefaultItemEffect), position);
    }

    private static SceneObject CreateUnit(ClientEntity unit, Template? template)
    {
        bool bodiless = unit.Def?.Model is { } model && (model.Contains("invisiblebox") || model.Contains("attachto_ghost"));
        var view = template?.Instantiate() ?? (bodiless ? new SceneObject("") : Primitives.Create(Primitives.Capsule));
        float scale = unit.Def?.ModelScale ?? 1;
        if (unit.LooksLikeHero)
            scale = (CosmeticsDef.PersonaScale(unit.Npc, unit.Appearance) is > 0 and var persona ? persona : scale)
                * KelvoRules.HeroModelScale;
        if (unit.Kind == EntityKind.Ward || unit.Npc == BossNpc || template == null)
            scale = MathF.Max(scale, MinScale);
        return Scaled(view, scale * Figure.MatchScale);
    }

    private static Template? TemplateOf(ClientEntity unit, Template? fallbackHero) => unit switch
    {
        { Kind: EntityKind.Ward } => UnitTemplates.Get(unit.Npc) ?? UnitTemplates.Get(WardTemplate),
        { LooksLikeHero: true, Npc: { } npc } =>
            UnitTemplates.Get(CosmeticsDef.ModelNpc(npc, unit.Appearance)) ?? UnitTemplates.Get(npc) ?? fallbackHero,
        _ => UnitTemplates.Get(unit.Npc),
    };

    private static string TextOf(ItemDef? item, string key, string fallback) =>
        KV.Str(item?.Raw, key) is { Length: > 0 } text ? text : fallback;

    private static SceneObject Scaled(SceneObject view, float scale)
    {
        view.LocalScale = new Vector3(scale);
        return view;
    }

    private static SceneObject WithEffect(SceneObject view, string? effect, Vector3 position)
    {
        view.Position = position;
        KelvoFx.Create(effect, position, Quaternion.Identity, view);
        return view;
    }
}
