namespace Kelvo.Content;

/// <summary>Packs a JSON tree into the binary key-value format that the particle system reads.</summary>
public sealed class KvWriter
{
    private const byte Version = 1;

    private readonly OrderedDictionary<string, int> strings = [];

    private KvWriter()
    {
    }

    public static byte[] Pack(Json root)
    {
        var packer = new KvWriter();
        using var body = new MemoryStream();
        packer.Write(new BinaryWriter(body), root);

        using var file = new MemoryStream();
        using var writer = new BinaryWriter(file);
        writer.Write("KPK2"u8);
        writer.Write(Version);
        writer.Write7BitEncodedInt(packer.strings.Count);
        foreach (string text in packer.strings.Keys)
            writer.Write(text);
        body.WriteTo(file);
        return file.ToArray();
    }

    private static KvType TagOf(Json value) => value.Kind switch
    {
        JsonKind.Bool => value.AsBool() ? KvType.True : KvType.False,
        JsonKind.Number => double.IsInteger(value.AsDouble()) ? KvType.Int : KvType.Float,
        JsonKind.String => KvType.String,
        JsonKind.Array => KvType.Array,
        JsonKind.Object => KvType.Object,
        _ => KvType.Null,
    };

    private void Write(BinaryWriter writer, Json value)
    {
        var tag = TagOf(value);
        writer.Write((byte)tag);
        switch (tag)
        {
            case KvType.Int:
                long number = (long)value.AsDouble();
                writer.Write7BitEncodedInt64(number << 1 ^ number >> 63);
                break;
            case KvType.Float:
                writer.Write(value.AsFloat());
                break;
            case KvType.String:
                WriteText(writer, value.AsString());
                break;
            case KvType.Array or KvType.Object:
                WriteContents(writer, value);
                break;
        }
    }

    private void WriteContents(BinaryWriter writer, Json container)
    {
        writer.Write7BitEncodedInt(container.Count);
        foreach (var item in container.Items)
            Write(writer, item);
        foreach (var (key, member) in container.Members)
        {
            WriteText(writer, key);
            Write(writer, member);
        }
    }

    private void WriteText(BinaryWriter writer, string text)
    {
        strings.TryAdd(text, strings.Count);
        writer.Write7BitEncodedInt(strings[text]);
    }
}
