/*
 * Writes the effect textures in Run and describes the same textures for the manifest in Sheets and
 * Materials. The two sides share only the keys and the cell layout: CutoutSheet fills cells row by
 * row from the top left, and Sheet computes its rectangles in that order, so a change to Columns
 * or to the order of shapes has to reach both.
 */
namespace Kelvo.Content;

/// <summary>Draws the textures of the effects: the atlas of shapes, the repeating strips of ropes, the border and the lettering.</summary>
public sealed class EffectTextures : ContentStep
{
    internal const string Folder = "ParticlesV2Tex/";
    internal const string Atlas = "particle/shapes";
    internal const string Letters = "particle/letters";
    internal const string Border = "particle/border";
    internal const string CableMaterial = "materials/particle/cord.qmat";
    internal const int CellSize = 256;
    internal const int Columns = 8;

    // Keeps a cell's neighbours out of its filtered edge.
    private const float Inset = 0.012f;

    public override IEnumerable<string> Inputs => [];

    public override void Run(ContentContext context)
    {
        // The 32 shapes fill four rows of eight cells, 2048 by 1024 texels.
        context.Write($"{Folder}{Atlas}.png", CutoutSheet.Draw(AtlasShapes.Cutouts, Columns).EncodePng());
        foreach (var (name, pattern) in AtlasShapes.Strips)
            context.Write($"{Folder}{StripKey(name)}.png", CutoutSheet.Draw([pattern], 1).EncodePng());
        context.Write($"{Folder}{Border}.png", ScreenBorder.Draw().EncodePng());
        context.Write($"{Folder}{Letters}.png", Lettering.DrawPng());
    }

    internal static string PathOf(string key) => $"materials/{key}.qtex";

    /// <summary>
    /// The strip's name is its method's name in lower case, so Materials finds "cord" only while
    /// that method is called Cord.
    /// </summary>
    internal static string StripKey(string strip) => "particle/" + strip;

    /// <summary>The manifest's section on these textures.</summary>
    internal static Json Sheets()
    {
        // A sequence's number is its position here. Shapes map one to one, while letters are
        // looked up by text, so sequences can share a cell.
        var sheets = Nodes.Of(
            (Atlas, Sheet(Enumerable.Range(0, AtlasShapes.Names.Count), AtlasShapes.Names.Count)),
            (Letters, Sheet(Lettering.Sequences.Select(text => Array.IndexOf(Lettering.Cells, text)), Lettering.Cells.Length)));
        return AtlasShapes.Strips.Keys.Aggregate(sheets, (all, strip) => all.Set(StripKey(strip), Nodes.Of(("repeat", true))));
    }

    /// <summary>The manifest's section on materials: the one that all cables have.</summary>
    internal static Json Materials() =>
        Nodes.Of((CableMaterial, Nodes.Of(("texture", StripKey("cord")), ("params", Nodes.Of(("g_flSpecularIntensity", 0.3))))));

    /// <summary>
    /// Rounds up, so 32 cells need 4 rows and 33 need 5.
    /// </summary>
    internal static int RowsFor(int cells) => (cells + Columns - 1) / Columns;

    private static Json Sheet(IEnumerable<int> cells, int cellCount) => Nodes.Of(("seq", Json.NewArray(cells.Select(cell =>
    {
        // Cell 9 of 32 is row 1, column 1; its rectangle runs from (0.1265, 0.253) to (0.2485,
        // 0.497).
        var (row, column) = Math.DivRem(cell, Columns);
        float rows = RowsFor(cellCount);
        var image =
            Json.NewArray((column + Inset) / Columns, (row + Inset) / rows, (column + 1 - Inset) / Columns, (row + 1 - Inset) / rows);
        return Nodes.Of(("clamp", true), ("frames", Json.NewArray(Nodes.Of(("t", 1), ("img", Json.NewArray().Add(image))))));
    }))));
}
