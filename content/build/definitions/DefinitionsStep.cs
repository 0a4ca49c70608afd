using System.Reflection;

namespace Kelvo.Content;

/// <summary>Checks the authored definitions and writes the documents that <see cref="GameData"/> reads.</summary>
public sealed class DefinitionsStep : ContentStep
{
    public override IEnumerable<string> Inputs => [Definitions.Root];

    public override IEnumerable<Assembly> Code => base.Code.Append(typeof(Sim.AbilityLogic).Assembly);

    public override void Run(ContentContext context)
    {
        var definitions = new Definitions(context);
        foreach (var check in TypeScan.Instances<DefinitionCheck>(typeof(DefinitionCheck).Assembly))
            check.Run(definitions, context);

        Write(context, definitions.Documents, MapData.Default);
        Write(context, definitions.Sandbox, Sim.HeroDemo.AddonMap);
    }

    private static void Write(ContentContext context, Dictionary<string, Json> documents, string map)
    {
        foreach (var (name, document) in documents)
            context.Write(MapData.ResFor(map, name + ".json"), document);
    }
}
