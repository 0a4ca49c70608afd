namespace Kelvo.Content;

/// <summary>The small authored definition files, merged into documents. Every node still knows its file and line.</summary>
public sealed class Definitions
{
    public const string Root = "definitions";

    private const string TextsDocument = "localization/kelvo_" + GameData.Language;

    /// <summary>The document that a folder, or a section of a hero's file, goes into.</summary>
    private static readonly Dictionary<string, string> Targets = new()
    {
        ["hero"] = "heroes",
        ["units"] = "units",
        ["abilities"] = "abilities",
        ["items"] = "items",
        ["itembuild"] = "itembuilds",
        ["texts"] = TextsDocument,
    };

    private readonly ContentContext context;

    public Definitions(ContentContext context)
    {
        this.context = context;
        Sandbox = ReadFolder("sandbox");
        Documents = ReadFolder("documents");
        foreach ((string folder, string target) in Targets)
        {
            Documents[target] = Json.NewObject();
            foreach (string file in context.Files($"{Root}/{folder}", "*.json"))
                AddMembers(Documents[target], context.ReadJson(file));
        }

        foreach (string file in context.Files($"{Root}/heroes", "*.json"))
            AddSections(context.ReadJson(file));
    }

    /// <summary>By the name that the program asks for.</summary>
    public Dictionary<string, Json> Documents { get; }

    /// <summary>The documents of the sandbox map.</summary>
    public Dictionary<string, Json> Sandbox { get; }

    public Json Heroes => Document("heroes");
    public Json Units => Document("units");
    public Json Abilities => Document("abilities");
    public Json Items => Document("items");
    public Json Texts => Document(TextsDocument);

    public IEnumerable<KeyValuePair<string, Json>> AbilitiesAndItems => Abilities.Members.Concat(Items.Members);

    /// <summary>The members of the object under a key; none when there is no such object.</summary>
    public static IEnumerable<KeyValuePair<string, Json>> MembersOf(Json? block, string key) =>
        (block?[key] ?? Json.NewObject()).Members;

    public static IEnumerable<KeyValuePair<string, Json>> ValuesOf(Json? ability) => MembersOf(ability, "AbilityValues");

    /// <summary>An ability's value, which for the common ones may also stand in the block itself.</summary>
    public static Json? ValueOf(Json? ability, string key) =>
        ability?["AbilityValues"]?[key] ?? (AbilityDef.TopLevelValues.Contains(key) ? ability?[key] : null);

    /// <summary>An item as the game reads it, with only the keys of its values: the game refuses an item with a malformed one.</summary>
    public static ItemDef ItemOf(string name, Json block)
    {
        var copy = block.Clone();
        foreach (var (key, _) in ValuesOf(block))
            copy["AbilityValues"]!.Set(key, "");

        return new ItemDef(name, copy);
    }

    /// <summary>The entries of a hero's or unit's slots "Ability1", "Ability2" and so on.</summary>
    public static IEnumerable<Json> SlotsOf(Json unit) =>
        unit.Members.Where(member => BlockKeys.WithoutNumber(member.Key) == BlockKeys.Slot && member.Value.Text is { Length: > 0 })
            .Select(member => member.Value);

    public static bool IsTalent(string ability) =>
        ability.StartsWith(HeroDef.TalentPrefix, StringComparison.Ordinal) && ability != HeroDef.AttributeBonus;

    /// <summary>An empty object for a document that nobody wrote.</summary>
    public Json Document(string name) => Documents.GetValueOrDefault(name) ?? Json.NewObject();

    private Dictionary<string, Json> ReadFolder(string folder) =>
        context.Files($"{Root}/{folder}", "*.json").ToDictionary(file => Path.GetFileNameWithoutExtension(file), context.ReadJson);

    private void AddSections(Json heroFile)
    {
        foreach (var (section, members) in heroFile.Members)
        {
            if (Targets.TryGetValue(section, out string? target))
            {
                AddMembers(Documents[target], members);
            }
            else
            {
                context.Error(members, $"Unknown section \"{section}\".");
            }
        }
    }

    private void AddMembers(Json document, Json piece)
    {
        foreach (var (name, value) in piece.Members)
        {
            if (document[name] is { } earlier && earlier.ToString() != value.ToString())
                context.Error(value, $"\"{name}\" is defined differently in {earlier.Source}, line {earlier.Line}.");

            document.Set(name, value);
        }
    }
}
