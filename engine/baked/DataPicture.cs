namespace Kelvo.Engine;

/// <summary>A square picture of four 16-bit channels, rows from the bottom up.</summary>
public sealed record DataPicture(int Size, ushort[] Channels)
{
    private const int ChannelCount = 4;

    /// <summary>Computes every texel, rows in parallel. The values run from 0 to 1.</summary>
    public static DataPicture Paint(int size, Func<int, int, Vector4> valueAt)
    {
        ushort[] channels = new ushort[size * size * ChannelCount];
        Parallel.For(0, size, y =>
        {
            for (int x = 0; x < size; x++)
            {
                var value = Vector4.Round(Vector4.Clamp(valueAt(x, y), Vector4.Zero, Vector4.One) * ushort.MaxValue);
                for (int channel = 0; channel < ChannelCount; channel++)
                    channels[(x + y * size) * ChannelCount + channel] = (ushort)value[channel];
            }
        });
        return new DataPicture(size, channels);
    }

    public static DataPicture Read(BinaryReader reader) => new(reader.ReadInt32(), reader.ReadArray<ushort>());

    public Texture ToTexture(string name, bool tiling = false)
    {
        var texture = new Texture(Size, Size, TextureFormat.Rgba16, mipmaps: tiling)
        {
            Name = name,
            Wrap = tiling ? TextureWrap.Repeat : TextureWrap.Clamp,
        };
        texture.SetFinalPixels<ushort>(Channels);
        return texture;
    }

    public Texture FirstChannelAsTile(string name)
    {
        var texture = new Texture(Size, Size, TextureFormat.RFloat) { Name = name, Wrap = TextureWrap.Repeat };
        texture.SetFinalPixels<float>(
            [.. Enumerable.Range(0, Size * Size).Select(texel => (float)Channels[texel * ChannelCount] / ushort.MaxValue)]);
        return texture;
    }

    public void Write(BinaryWriter writer)
    {
        writer.Write(Size);
        writer.WriteArray<ushort>(Channels);
    }
}
