using System.Text;

namespace Kelvo.Server;

/// <summary>
/// Writes the compact JSON of the files that operators and the online service read: keys in the order given, 64-bit account ids
/// exact, numbers in the format asked for.
/// </summary>
public sealed class JsonBuilder
{
    private readonly StringBuilder text = new();

    /// <summary>Names the value that follows.</summary>
    public JsonBuilder Key(string key)
    {
        Text(key).text.Append(':');
        return this;
    }

    public JsonBuilder BeginObject() => Raw("{");

    public JsonBuilder EndObject() => Close('}');

    public JsonBuilder BeginArray() => Raw("[");

    public JsonBuilder EndArray() => Close(']');

    /// <summary>Ends a line of a file that holds one value to a line.</summary>
    public JsonBuilder EndLine() => Close('\n');

    public JsonBuilder Bool(bool value) => Raw(value ? "true" : "false");

    public JsonBuilder Number(long value) => Raw(value.ToString());

    public JsonBuilder Number(double value, string format) => Raw(value.ToString(format));

    public JsonBuilder Text(string? value)
    {
        if (value is null)
            return Raw("null");

        Raw("\"");
        foreach (char unit in value)
        {
            if (unit < ' ')
                text.Append($"\\u{(int)unit:x4}");
            else
                text.Append(unit is '"' or '\\' ? "\\" : "").Append(unit);
        }
        return Close('"');
    }

    public JsonBuilder Summary(string key, LatencyWindow window)
    {
        window.Summary().Json(Raw("").text, key);
        return this;
    }

    /// <summary>A value that is JSON already.</summary>
    public JsonBuilder Raw(string json)
    {
        if (text.Length > 0 && text[^1] is not ('{' or '[' or ':' or '\n'))
            text.Append(',');
        text.Append(json);
        return this;
    }

    public override string ToString() => text.ToString();

    private JsonBuilder Close(char mark)
    {
        text.Append(mark);
        return this;
    }
}
