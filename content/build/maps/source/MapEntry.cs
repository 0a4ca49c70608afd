namespace Kelvo.Content;

/// <summary>One value of a map file. Reading what is missing or of the wrong kind fails with the file and the line.</summary>
public readonly struct MapEntry(Json json)
{
    private const int RoundCuts = 3;

    public Json Json { get; } = json;

    public string Name => Json.Str("name") ?? "";

    public double Number => Json.IsNumber ? Json.AsDouble() : throw Error("a number is expected here");

    public int Whole => (int)Number;

    public string Text => Json.Text ?? throw Error("a text is expected here");

    public MapPoint Point => new(this[0].Number, this[1].Number);

    public MapPoint At => this["at"].Point;

    public List<MapEntry> Items => Json.IsArray ? [.. Json.Items.Select(Child)] : throw Error("a list is expected here");

    public MapEntry this[string key] => Optional(key) ?? throw Error($"\"{key}\" is missing");

    public MapEntry this[int index] =>
        Json.IsArray && index < Json.Count ? Child(Json[index]!) : throw Error($"a list of at least {index + 1} values is expected here");

    public MapEntry? Optional(string key) => Json[key] is { } value ? Child(value) : null;

    public bool Flag(string key) => Json.Bool(key, false);

    public MapFault Error(string message) => new(Json, message);

    /// <summary>The value that this text stands for in a table of allowed words.</summary>
    public T OneOf<T>(params (string Word, T Value)[] choices)
    {
        foreach (var (word, value) in choices)
        {
            if (word == Text)
                return value;
        }

        throw Error($"\"{Text}\" is none of: {string.Join(", ", choices.Select(choice => choice.Word))}");
    }

    /// <summary>A list of [x, y] or [x, y, half width], as written.</summary>
    public LineNode[] Nodes() => [.. Items.Select(node => new LineNode(node.Point, node.Json.Count > 2 ? node[2].Number : 0))];

    /// <summary>The line under a key, with its corners cut as "edge" says.</summary>
    public BandShape Band(string key) => new(Rounded(key, closed: false));

    /// <summary>The area that this entry describes by "outline", "band", "disc" or "ring".</summary>
    public MapShape Shape()
    {
        if (Optional("disc") is { } disc)
            return new DiscShape(disc.Point, disc[2].Number);
        if (Optional("ring") is { } ring)
        {
            var mouths = (Optional("mouths")?.Items ?? []).Select(mouth => new LineNode(mouth.Point, mouth[2].Number / 2));
            return new RingShape(ring.Point, ring[2].Number, ring[3].Number, [.. mouths]);
        }

        return Optional("band") is null ? new OutlineShape(Rounded("outline", closed: true)) : Band("band");
    }

    private LineNode[] Rounded(string key, bool closed)
    {
        var nodes = this[key].Nodes();
        if (nodes.Length < (closed ? 3 : 2))
            throw this[key].Error($"\"{key}\" has too few corners");
        int cuts = Optional("edge")?.OneOf(("round", RoundCuts), ("faceted", 1), ("straight", 0)) ?? RoundCuts;
        return LineNode.CutCorners(nodes, cuts, closed);
    }

    private static MapEntry Child(Json value) => new(value);
}
