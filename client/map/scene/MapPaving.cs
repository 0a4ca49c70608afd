using System.Collections;

namespace Kelvo.Client;

/// <summary>Where the ground is paved, kept from the picture that the ground is painted by.</summary>
internal sealed class MapPaving
{
    private const int PavingChannel = 2;
    private const int Channels = 4;

    /// <summary>The picture holds the distance to the paving's edge, and this is distance 0.</summary>
    private const int Edge = ushort.MaxValue / 2;

    private readonly Rect area;
    private readonly int size;
    private readonly BitArray paved;

    public MapPaving(BakedScenery scenery)
    {
        area = scenery.Area;
        size = scenery.Surfaces.Size;
        paved = new BitArray(size * size);
        for (int texel = 0; texel < paved.Length; texel++)
            paved[texel] = scenery.Surfaces.Channels[texel * Channels + PavingChannel] < Edge;
    }

    /// <summary>That of the map that was built last.</summary>
    public static MapPaving? Current { get; set; }

    public bool Covers(Vector3 point)
    {
        int x = (int)((point.X - area.X) / area.Width * size);
        int y = (int)((point.Z - area.Y) / area.Height * size);
        return (uint)x < (uint)size && (uint)y < (uint)size && paved[x + y * size];
    }
}
