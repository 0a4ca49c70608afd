namespace Kelvo.Content;

/// <summary>
/// Compiles the effect scripts into particle definitions, and writes their manifest and the colour volumes that they name.
/// </summary>
public sealed class EffectsStep : ContentStep
{
    private const string AmbientTable = "effects/ambient.json";

    public override IEnumerable<string> Inputs => ["effects", AbilityNumbers.Folder];

    public override void Run(ContentContext context)
    {
        var script = new EffectScript(context);
        foreach (string file in context.Files("effects", "*.fx"))
            script.Read(file);

        var library = new EffectLibrary(context);
        foreach (var (heading, points) in script.Snapshots)
            heading.Checked(context, () => library.AddSnapshot(heading.Text, points));
        foreach (var (heading, paths, lines) in script.Effects)
            library.AddEffect(heading, paths, lines);
        foreach (var (line, path, target) in script.Aliases)
            line.Checked(context, () => library.AddAlias(path, target));
        library.Write();

        var ambient = context.ReadJson(AmbientTable);
        var units = ambient.Members.SelectMany(group => group.Value.Members);
        foreach (var path in units.SelectMany(unit => unit.Value.Items).Where(path => !library.Has(path.Text)))
            context.Error(path, $"There is no effect {path.Text}.");
        context.Write("Particles/ambient.json", ambient);
    }
}
