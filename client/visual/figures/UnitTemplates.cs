namespace Kelvo.Client;

/// <summary>
/// The templates of unit views by name. Every hero and unit whose "Model" is a figure has one, and so has every model path that the
/// simulation may swap a unit to, under the key "folder_file".
/// </summary>
public static class UnitTemplates
{
    private const string ModelsDocument = "FigureModels";

    private static readonly Dictionary<string, Template> loaded = [];

    private static OrderedDictionary<string, (string Figure, UnitDef? Def)>? byNpc;
    private static Json? indexedHeroes;

    static UnitTemplates() => Scenes.Unloaded += _ => loaded.Clear();

    /// <summary>False when the figures were not built.</summary>
    public static bool Ready()
    {
        GameData.Load();
        if (byNpc is null || indexedHeroes != GameData.Heroes)
        {
            indexedHeroes = GameData.Heroes;
            byNpc = Resources.Json(ModelsDocument) is { } models ? Index(models) : null;
            loaded.Clear();
        }

        return byNpc is not null;
    }

    public static bool Has(string? npc) => npc is not null && Ready() && byNpc!.ContainsKey(npc);

    public static Template? Get(string? npc)
    {
        if (Has(npc) && loaded.TryGetValue(npc!, out var known))
            return known;

        return FigureOf(npc) is not { } figure ? null : loaded[npc!] = FigureTemplate.Create(npc!, figure, byNpc![npc!].Def);
    }

    public static Figure? FigureOf(string? npc) => Has(npc) ? Figure.Load(byNpc![npc!].Figure) : null;

    public static IEnumerable<string> Names() => Ready() ? byNpc!.Keys : [];

    public static List<string> Heroes() => [.. Names().Where(name => name.StartsWith(HeroDef.NamePrefix))];

    /// <summary>Has the figures read on other threads, ahead of their use.</summary>
    public static void Prefetch(IEnumerable<string> npcs)
    {
        foreach (string? npc in npcs.Where(Has))
            Resources.Prefetch<Figure>(Figure.Folder + byNpc![npc].Figure);
    }

    private static OrderedDictionary<string, (string, UnitDef?)> Index(Json figureByModel)
    {
        var index = new OrderedDictionary<string, (string, UnitDef?)>();
        var heroes = GameData.Heroes!.Members.Where(entry => entry.Value.IsObject).Select(UnitDef? (entry) => GameData.Hero(entry.Key));
        var units = GameData.Units!.Members.Where(entry => entry.Value.IsObject).Select(entry => GameData.Unit(entry.Key));
        foreach (var def in heroes.Concat(units))
        {
            if (def?.Model is { } model && figureByModel.Str(model) is { } figure)
                index[def.Name] = (figure, def);
        }

        foreach (var (model, figure) in figureByModel.Members)
        {
            index[$"{Path.GetFileName(Path.GetDirectoryName(model))}_{Path.GetFileNameWithoutExtension(model)}"] =
                (figure.AsString(), null);
        }

        return index;
    }
}
