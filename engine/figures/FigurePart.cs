namespace Kelvo.Engine;

/// <summary>One painted shape on a bone, read from a line "bone place | shape | colours | both".</summary>
internal sealed record FigurePart(Shape Shape, Matrix4x4 Placement, Paint Paint, int Bone)
{
    private const float BoxBevelGain = 1.28f;
    private const float PlateBevelGain = 1.30f;
    private const int MostDivisions = 256;

    /// <summary>Cloth follows this second bone more and more from height <see cref="SkinHeights"/>.X to .Y.</summary>
    public int SecondBone { get; private init; }

    public Vector2? SkinHeights { get; private init; }

    /// <summary>The renderer that shows the part, so that a weapon can be hidden alone.</summary>
    public string Piece { get; init; } = "";

    /// <summary>Multiplies the colours on the figure's left and on its right.</summary>
    public (Color Left, Color Right)? Split { get; init; }

    /// <summary>The part, and its mirror image if the line asks for both.</summary>
    public static IEnumerable<FigurePart> Parse(string line, Skeleton skeleton)
    {
        string[][] fields = Array.ConvertAll(line.Split('|'), Words.Split);
        if (fields is not ([[_, _, ..], [_, ..], [_, ..]] or [[_, _, ..], [_, ..], [_, ..], ["both"]]))
            throw new FormatException("A part is written as \"bone x,y,z | shape | TOP>BOTTOM [| both]\".");

        string[] place = fields[0];
        var form = new Words(fields[1][1..]);
        var paint = ParsePaint(fields[2], fields[1][0], form.Optional("sm"));
        int skin = Array.FindIndex(place, word => word.StartsWith('~'));
        string bone = place[0];
        string secondBone = skin < 0 ? place[0] : place[skin][1..];
        var placement = ParsePlacement(skin < 0 ? place[1..] : place[1..skin]);
        placement.Translation += skeleton.Bones[skeleton.IndexOf(bone)].Joint;
        var part = new FigurePart(ParseShape(fields[1][0], form), placement, paint, skeleton.IndexOf(bone))
        {
            SecondBone = skeleton.IndexOf(secondBone),
            SkinHeights = skin < 0 ? null : new Vector2(Words.Exactly(2, Words.Numbers(Words.At(place, skin + 1).Replace(':', ',')))),
        };
        form.End();
        if (!part.Shape.Facets.Any(part.Shape.HasArea))
            throw new FormatException("The shape has no surface.");

        return fields.Length == 3 ? [part] : [part, part with
        {
            Placement = placement * Skeleton.Mirror,
            Bone = skeleton.IndexOf(Skeleton.OtherSide(bone)),
            SecondBone = skeleton.IndexOf(Skeleton.OtherSide(secondBone)),
        }];
    }

    /// <summary>Steps of "x,y,z rX,Y,Z" with ">" between them; the last acts first.</summary>
    private static Matrix4x4 ParsePlacement(string[] words) =>
        string.Join(' ', words).Split('>').Aggregate(Matrix4x4.Identity, (outer, text) => ParseStep(text) * outer);

    private static Matrix4x4 ParseStep(string text)
    {
        var step = new Words(Words.Split(text));
        var turn = step.List("r") is { } angles ? Skeleton.Turn(new Vector3(Words.Exactly(3, angles))) : Quaternion.Identity;
        step.End();
        return Maths.Trs(new Vector3(step.Value(0, 3)), turn, Vector3.One);
    }

    private static Paint ParsePaint(string[] words, string kind, float? smoothness)
    {
        string[] colors = words[0].Split('>');
        var surface = new Words(words[1..]);
        float? asked = surface.Optional("s");
        var paint = new Paint(Color.Parse(colors[^1]).Linear, Color.Parse(colors[0]).Linear)
        {
            Emissive = surface.Optional("e") ?? 0,
            Gloss = surface.Optional("g") ?? 0,
            Smoothness = kind is "gem" or "plate" ? 0 : smoothness ?? asked ?? (kind == "box" ? 0.25f : 0.5f),
            BevelGain = kind == "box" ? BoxBevelGain : PlateBevelGain,
            BevelLift = Vector3.Zero,
        };
        surface.End();
        return paint;
    }

    private static Shape ParseShape(string kind, Words form) => kind switch
    {
        "box" => Shapes.Box(
            new Vector3(form.Value(0, 3)),
            form.Number("b"),
            new Vector2(Words.Exactly(2, form.List("t") ?? [1, 1])),
            form.Optional("sh") ?? 0),
        "lathe" => Shapes.Lathe(Sides(form), Outline(form, 2), form.Optional("z") ?? 1, form.Optional("jag") ?? 0),
        "ball" => Shapes.Ball(form.Value(0, 1)[0], Sides(form), form.Optional("y") ?? 1, form.Optional("z") ?? 1),
        "gem" => Shapes.Gem(form.Value(0, 2)[0], form.Value(0, 2)[1], Sides(form), form.Number("belt")),
        "tube" => Shapes.Tube(
            Sides(form),
            [.. Points(form, 3, 2).Select(point => new Vector3(point))],
            form.List("r") ?? throw new FormatException("A tube needs radii."),
            form.Optional("flat") ?? 1),
        "plate" => Shapes.Plate(Outline(form, 3), form.Number("t"), form.Number("b"), form.Flag("sharp")),
        "ring" => ParseRing(form),
        "sheet" => ParseSheet(form),
        _ => throw new FormatException($"Unknown shape {kind}."),
    };

    private static Shape ParseRing(Words form)
    {
        float[] radii = form.Value(0, 2);
        float[] sides = Words.Exactly(2, form.List("n") ?? []);
        return Shapes.Ring(radii[0], radii[1], Count(sides[0], 3), Count(sides[1], 3), form.Optional("y") ?? 1);
    }

    private static Shape ParseSheet(Words form)
    {
        float[] size = form.Value(0, 3);
        float[] grid = form.Value(1, 2);
        var sheet = new SheetForm(
            size[0], size[1], size[2], form.Number("bow"), form.Number("out"), form.Number("jag"), Count(grid[0], 1), Count(grid[1], 1));
        return Shapes.Sheet(sheet with { Fold = form.Optional("fold") ?? sheet.Fold });
    }

    private static int Sides(Words form) => Count(form.Number("n"), 3);

    private static int Count(float number, int atLeast) => number >= atLeast && number <= MostDivisions && float.IsInteger(number)
        ? (int)number
        : throw new FormatException($"A whole number from {atLeast} to {MostDivisions} is needed, not {number}.");

    private static Vector2[] Outline(Words form, int atLeast) => [.. Points(form, 2, atLeast).Select(point => new Vector2(point))];

    private static IEnumerable<float[]> Points(Words form, int dimensions, int atLeast) =>
        Enumerable.Range(0, Math.Max(atLeast, form.Values.Count)).Select(index => form.Value(index, dimensions));
}
