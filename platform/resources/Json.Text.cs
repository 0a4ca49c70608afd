using System.Buffers;
using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;

namespace Kelvo.Platform;

public sealed partial class Json
{
    private static readonly JsonReaderOptions ReaderOptions =
        new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true };

    /// <inheritdoc cref="Parse(ReadOnlySpan{byte}, string?, Action{string, Json}?)"/>
    public static Json Parse(string text, string? source = null) => Parse(Encoding.UTF8.GetBytes(text), source);

    /// <summary>Of members with the same name the last one wins, and <paramref name="repeated"/> hears of it.</summary>
    /// <exception cref="JsonException">The text is not JSON.</exception>
    public static Json Parse(ReadOnlySpan<byte> utf8, string? source = null, Action<string, Json>? repeated = null)
    {
        var mark = Encoding.UTF8.Preamble;
        var parser = new Parser(utf8.StartsWith(mark) ? utf8[mark.Length..] : utf8, source, repeated);
        try
        {
            return parser.ReadDocument();
        }
        catch (InvalidOperationException badText)
        {
            throw new JsonException(badText.Message, badText);
        }
    }

    public override string ToString() => ToString(indented: false);

    public string ToString(bool indented)
    {
        var buffer = new ArrayBufferWriter<byte>();
        var options = new JsonWriterOptions { Indented = indented, NewLine = "\n", Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };
        using (var writer = new Utf8JsonWriter(buffer, options))
            WriteTo(writer);
        return Encoding.UTF8.GetString(buffer.WrittenSpan);
    }

    private void WriteTo(Utf8JsonWriter writer)
    {
        switch (Kind)
        {
            case JsonKind.Object:
                writer.WriteStartObject();
                foreach (var (key, value) in Members)
                {
                    writer.WritePropertyName(key);
                    value.WriteTo(writer);
                }
                writer.WriteEndObject();
                break;
            case JsonKind.Array:
                writer.WriteStartArray();
                foreach (var item in Items)
                    item.WriteTo(writer);
                writer.WriteEndArray();
                break;
            case JsonKind.String:
                writer.WriteStringValue(Text);
                break;
            case JsonKind.Number when double.IsFinite(number):
                writer.WriteNumberValue(number);
                break;
            case JsonKind.Bool:
                writer.WriteBooleanValue(number != 0);
                break;
            default:
                writer.WriteNullValue();
                break;
        }
    }

    private ref struct Parser(ReadOnlySpan<byte> utf8, string? source, Action<string, Json>? repeated)
    {
        private readonly ReadOnlySpan<byte> text = utf8;
        private Utf8JsonReader reader = new(utf8, ReaderOptions);
        private int line = 1;
        private int countedUpTo;

        public Json ReadDocument()
        {
            reader.Read();
            var root = ReadValue();

            // Throws when anything but white space follows the document.
            reader.Read();
            return root;
        }

        private Json ReadValue()
        {
            var node = reader.TokenType switch
            {
                JsonTokenType.StartObject => NewObject(),
                JsonTokenType.StartArray => NewArray(),
                JsonTokenType.Number => (Json)reader.GetDouble(),
                JsonTokenType.True or JsonTokenType.False => (Json)reader.GetBoolean(),
                _ => (Json)reader.GetString(),
            };
            line += text[countedUpTo..(int)reader.TokenStartIndex].Count((byte)'\n');
            countedUpTo = (int)reader.TokenStartIndex;
            node.Line = line;
            node.Source = source;

            while (node.IsObject && reader.Read() && reader.TokenType != JsonTokenType.EndObject)
            {
                string key = reader.GetString()!;
                reader.Read();
                var value = ReadValue();
                if (node.Has(key))
                    repeated?.Invoke(key, value);
                node.Set(key, value);
            }
            while (node.IsArray && reader.Read() && reader.TokenType != JsonTokenType.EndArray)
                node.Add(ReadValue());
            return node;
        }
    }
}
