/*
 * Gathers the icons from all recipe files first and then paints them in parallel. A header line
 * sets the folder, height and card form for the icons below it, up to the next header or the end
 * of the file. Format errors raised while reading are reported by IconLibrary.ForEachLine, and the
 * remaining lines are still read.
 */
namespace Kelvo.Content;

/// <summary>Paints every icon that the files in interface/icons describe.</summary>
public sealed class IconStep : ContentStep
{
    public override IEnumerable<string> Inputs => ["interface"];

    public override void Run(ContentContext context)
    {
        var library = new IconLibrary(context);
        Dictionary<string, (Section Section, IconRecipe Recipe)> icons = [];
        foreach (string file in context.Files("interface/icons", "*.txt"))
        {
            // Declared inside the loop, so a header does not carry over into the next file.
            Section? section = null;
            IconLibrary.ForEachLine(context, file, line =>
            {
                if (line.StartsWith('['))
                {
                    section = Section.Parse(line);
                    return;
                }
                var (name, recipe) = IconLibrary.SplitDefinition(line);
                string folder = section?.Folder ?? throw new FormatException("No [Folder height] line stands above this icon.");
                // The dictionary spans all files, so a path described in two of them is reported
                // too; the first description stays.
                if (!icons.TryAdd($"{folder}/{name}.png", (section, IconRecipe.Parse(recipe, library))))
                    throw new FormatException($"\"{folder}/{name}\" is described twice.");
            });
        }
        // The dictionary no longer changes here, but context.Write may be called from several
        // threads at once.
        Parallel.ForEach(icons, icon =>
            context.Write(icon.Key, IconPainter.Paint(icon.Value.Recipe, icon.Value.Section.Height, icon.Value.Section.Card)));
    }

    private sealed record Section(string Folder, int Height, bool Card)
    {
        /// <summary>
        /// "[Items 64 card]" gives folder "Items", height 64 and a card. A doubled space makes an
        /// extra, empty part and is rejected.
        /// </summary>
        public static Section Parse(string line) => line.Trim('[', ']').Split(' ') switch
        {
            [var folder, var height] => new Section(folder, int.Parse(height), Card: false),
            [var folder, var height, "card"] => new Section(folder, int.Parse(height), Card: true),
            _ => throw new FormatException($"\"{line}\" is not [Folder height] or [Folder height card]."),
        };
    }
}
