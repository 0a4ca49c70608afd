using System.Globalization;

namespace Kelvo.Platform;

public enum JsonKind
{
    Null,
    Bool,
    Number,
    String,
    Array,
    Object,
}

/// <summary>
/// A mutable JSON node whose members keep their order. Reading never allocates and never throws: asking a node for what it
/// does not hold gives null, nothing to walk, or the fallback.
/// </summary>
public sealed partial class Json
{
    private static readonly OrderedDictionary<string, Json> NoMembers = [];

    private readonly OrderedDictionary<string, Json>? members;
    private readonly List<Json>? items;
    private readonly double number;

    private Json(JsonKind kind, string? text = null, double number = 0)
    {
        Kind = kind;
        Text = text;
        this.number = number;
        members = kind == JsonKind.Object ? [] : null;
        items = kind == JsonKind.Array ? [] : null;
    }

    public JsonKind Kind { get; }

    /// <summary>The value of a string node; null for every other kind.</summary>
    public string? Text { get; }

    /// <summary>Where the node began in the parsed text, counted from 1; 0 for a node made in code.</summary>
    public int Line { get; private set; }

    /// <summary>The file name that was given to the parser, if any.</summary>
    public string? Source { get; private set; }

    public bool IsObject => Kind == JsonKind.Object;

    public bool IsArray => Kind == JsonKind.Array;

    public bool IsString => Kind == JsonKind.String;

    public bool IsNumber => Kind == JsonKind.Number;

    public bool IsNull => Kind == JsonKind.Null;

    public int Count => members?.Count ?? items?.Count ?? 0;

    public MemberList Members => new(members ?? NoMembers);

    public IReadOnlyList<Json> Items => items ?? (IReadOnlyList<Json>)[];

    public Json? this[string key] => members is not null && members.TryGetValue(key, out var value) ? value : null;

    public Json? this[int index] => items is not null && (uint)index < (uint)items.Count ? items[index] : null;

    public static implicit operator Json(string? text) => new(text is null ? JsonKind.Null : JsonKind.String, text);

    public static implicit operator Json(bool value) => new(JsonKind.Bool, number: value ? 1 : 0);

    public static implicit operator Json(int value) => (double)value;

    public static implicit operator Json(long value) => (double)value;

    public static implicit operator Json(double value) => new(JsonKind.Number, number: value);

    /// <summary>Goes through the float's shortest text, so that 0.1f is written as 0.1.</summary>
    public static implicit operator Json(float value) =>
        double.Parse(value.ToString(CultureInfo.InvariantCulture), CultureInfo.InvariantCulture);

    public static Json NewObject() => new(JsonKind.Object);

    public static Json NewArray(params IEnumerable<Json> items)
    {
        var array = new Json(JsonKind.Array);
        array.items!.AddRange(items);
        return array;
    }

    public bool Has(string key) => this[key] is not null;

    /// <summary>The value of a number, or of a string that spells one.</summary>
    public double AsDouble(double fallback = 0) => Kind switch
    {
        JsonKind.Number => number,
        JsonKind.String when double.TryParse(Text, NumberStyles.Float, CultureInfo.InvariantCulture, out double parsed) => parsed,
        _ => fallback,
    };

    public float AsFloat(float fallback = 0f) => (float)AsDouble(fallback);

    public int AsInt(int fallback = 0) => (int)AsDouble(fallback);

    public bool AsBool(bool fallback = false) => Kind is JsonKind.Bool or JsonKind.Number ? number != 0 : fallback;

    public string AsString(string fallback = "") => Text ?? fallback;

    [return: System.Diagnostics.CodeAnalysis.NotNullIfNotNull(nameof(fallback))]
    public string? Str(string key, string? fallback = null) => this[key]?.Text ?? fallback;

    public float Float(string key, float fallback = 0f) => this[key]?.AsFloat(fallback) ?? fallback;

    public int Int(string key, int fallback = 0) => this[key]?.AsInt(fallback) ?? fallback;

    public bool Bool(string key, bool fallback = false) => this[key]?.AsBool(fallback) ?? fallback;

    /// <summary>Replaces a member in its place, or appends it. Returns this object.</summary>
    public Json Set(string key, Json value)
    {
        (members ?? throw new InvalidOperationException($"A JSON {Kind} has no members."))[key] = value;
        return this;
    }

    /// <summary>Appends an item. Returns this array.</summary>
    public Json Add(Json item)
    {
        (items ?? throw new InvalidOperationException($"A JSON {Kind} has no items.")).Add(item);
        return this;
    }

    public bool Remove(string key) => members?.Remove(key) ?? false;

    public Json Clone()
    {
        if (!IsObject && !IsArray)
            return this;

        var copy = new Json(Kind) { Line = Line, Source = Source };
        foreach (var (key, value) in Members)
            copy.Set(key, value.Clone());
        foreach (var item in Items)
            copy.Add(item.Clone());
        return copy;
    }

    /// <summary>Lays a copy of another object over this one: objects merge key by key, arrays are appended, the rest is replaced.</summary>
    public Json Merge(Json other)
    {
        foreach (var (key, value) in other.Members)
        {
            var own = this[key];
            if (own is { IsObject: true } && value.IsObject)
                own.Merge(value);
            else if (own is { IsArray: true } && value.IsArray)
                own.items!.AddRange(value.Clone().Items);
            else
                Set(key, value.Clone());
        }
        return this;
    }

    /// <summary>The members of an object in their order; a foreach over them does not allocate.</summary>
    public readonly struct MemberList(OrderedDictionary<string, Json> members) : IReadOnlyList<KeyValuePair<string, Json>>
    {
        public int Count => members.Count;

        public KeyValuePair<string, Json> this[int index] => members.GetAt(index);

        public OrderedDictionary<string, Json>.Enumerator GetEnumerator() => members.GetEnumerator();

        IEnumerator<KeyValuePair<string, Json>> IEnumerable<KeyValuePair<string, Json>>.GetEnumerator() => GetEnumerator();

        System.Collections.IEnumerator System.Collections.IEnumerable.GetEnumerator() => GetEnumerator();
    }
}
