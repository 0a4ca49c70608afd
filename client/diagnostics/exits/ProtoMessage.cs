using System.Text;

namespace Kelvo.Client;

/// <summary>
/// The numbered fields of one protocol-buffers message. A field that has another wire type than the one asked for is absent.
/// </summary>
internal sealed class ProtoMessage
{
    private const int LongestVarint = 10;

    private readonly List<(int Field, ulong Value)> numbers = [];
    private readonly List<(int Field, ReadOnlyMemory<byte> Bytes)> blocks = [];

    /// <exception cref="InvalidDataException">The bytes are no such message.</exception>
    public ProtoMessage(ReadOnlyMemory<byte> rest)
    {
        while (!rest.IsEmpty)
        {
            ulong key = Varint(ref rest);
            int field = (int)(key >> 3);
            switch ((WireType)(key & 7))
            {
                case WireType.Varint:
                    numbers.Add((field, Varint(ref rest)));
                    break;
                case WireType.Block:
                    ulong length = Varint(ref rest);
                    blocks.Add((field, Take(ref rest, length, "длина")));
                    break;
                case WireType.EightBytes:
                    Take(ref rest, 8);
                    break;
                case WireType.FourBytes:
                    Take(ref rest, 4);
                    break;
                default:
                    throw new InvalidDataException($"тип поля {key & 7}");
            }
        }
    }

    private enum WireType
    {
        Varint,
        EightBytes,
        Block,
        FourBytes = 5,
    }

    public ulong Number(int field) => numbers.FindLast(number => number.Field == field).Value;

    public string? Text(int field) => Texts(field).LastOrDefault();

    public IEnumerable<string> Texts(int field) => Blocks(field).Select(bytes => Encoding.UTF8.GetString(bytes.Span));

    public IEnumerable<ProtoMessage> Messages(int field) => Blocks(field).Select(bytes => new ProtoMessage(bytes));

    private static ReadOnlyMemory<byte> Take(ref ReadOnlyMemory<byte> rest, ulong count, string complaint = "конец данных")
    {
        if (count > (ulong)rest.Length)
            throw new InvalidDataException(complaint);

        var taken = rest[..(int)count];
        rest = rest[(int)count..];
        return taken;
    }

    private static ulong Varint(ref ReadOnlyMemory<byte> rest)
    {
        ulong value = 0;
        for (int i = 0; i < LongestVarint; i++)
        {
            byte next = Take(ref rest, 1).Span[0];
            value |= (ulong)(next & 0x7F) << (7 * i);
            if (next < 0x80)
                return value;
        }

        throw new InvalidDataException("varint");
    }

    private IEnumerable<ReadOnlyMemory<byte>> Blocks(int field) => blocks.Where(block => block.Field == field).Select(block => block.Bytes);
}
