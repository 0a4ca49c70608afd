namespace Kelvo.Content;

/// <summary>Merges the small authored definition files into the documents that <see cref="GameData"/> reads.</summary>
public sealed class DefinitionsStep : ContentStep
{
    private const string Root = "definitions";
    private const string SandboxMap = "hero_demo_main";
    private const string Texts = "localization/kelvo_" + GameData.Language;

    /// <summary>The document that a folder, or a section of a hero's file, goes into.</summary>
    private static readonly Dictionary<string, string> Targets = new()
    {
        ["hero"] = "heroes",
        ["units"] = "units",
        ["abilities"] = "abilities",
        ["items"] = "items",
        ["itembuild"] = "itembuilds",
        ["texts"] = Texts,
    };

    public override IEnumerable<string> Inputs => [Root, "build/definitions"];

    public override void Run(ContentContext context)
    {
        foreach ((string name, Json document) in Merge(context))
        {
            context.Write($"{GameData.Folder}{name}.json", document);
        }

        CopyFolder(context, "documents", MapData.Default);
        CopyFolder(context, "sandbox", SandboxMap);
    }

    private static Dictionary<string, Json> Merge(ContentContext context)
    {
        var documents = Targets.Values.ToDictionary(name => name, _ => Json.NewObject());
        foreach ((string folder, string target) in Targets)
        {
            foreach (string file in context.Files($"{Root}/{folder}", "*.json"))
            {
                AddMembers(context, documents[target], context.ReadJson(file));
            }
        }

        foreach (string file in context.Files($"{Root}/heroes", "*.json"))
        {
            foreach ((string section, Json members) in context.ReadJson(file).Members)
            {
                if (Targets.TryGetValue(section, out string? target))
                {
                    AddMembers(context, documents[target], members);
                }
                else
                {
                    context.Error(members, $"Unknown section \"{section}\".");
                }
            }
        }

        return documents;
    }

    private static void AddMembers(ContentContext context, Json document, Json piece)
    {
        foreach ((string name, Json value) in piece.Members)
        {
            if (document[name] is { } earlier && earlier.ToString() != value.ToString())
            {
                context.Error(value, $"\"{name}\" is defined differently in {earlier.Source}, line {earlier.Line}.");
            }

            document.Set(name, value);
        }
    }

    private static void CopyFolder(ContentContext context, string folder, string map)
    {
        foreach (string file in context.Files($"{Root}/{folder}", "*.json"))
        {
            context.Write(MapData.ResFor(map, Path.GetFileName(file)), context.ReadJson(file));
        }
    }
}
