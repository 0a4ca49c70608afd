namespace Kelvo.Client.Particles;

/// <summary>A named cloud of points from the manifest, which may be skinned to the bones of a model.</summary>
public sealed class PSnapshot
{
    private static readonly Dictionary<string, PSnapshot?> cache = [];

    private PSnapshot(Kv kv)
    {
        Points = [.. kv["pts"].Elements().Select(point => point.AsVec3())];
        var skin = kv["skin"];
        if (skin.IsArray && skin.Count == Count && kv["bones"].IsArray)
        {
            Bones = [.. kv["bones"].Elements().Select(bone => bone.AsString())];
            Skin = [.. skin.Elements().Select(point => point.Elements().Select(ReadInfluence).ToArray())];
        }
    }

    public Vector3[] Points { get; }
    public string?[]? Bones { get; }

    /// <summary>For each point, the bones that move it.</summary>
    public Influence[][]? Skin { get; }

    public int Count => Points.Length;

    public static PSnapshot? Get(string? path)
    {
        if (string.IsNullOrEmpty(path))
            return null;

        if (!cache.TryGetValue(path, out var snapshot))
        {
            var kv = PTextures.Manifest["snapshots"][path];
            cache[path] = snapshot = kv["pts"].Count > 0 ? new PSnapshot(kv) : null;
        }
        return snapshot;
    }

    private static Influence ReadInfluence(Kv kv)
    {
        float Number(int index) => index < kv.Count ? kv[index].AsFloat() : 0;
        return new Influence((int)Number(0), Number(1), new Vector3(Number(2), Number(3), Number(4)));
    }

    /// <summary>One bone's share in a point, and where the point lies in that bone's frame.</summary>
    public readonly record struct Influence(int Bone, float Weight, Vector3 Local);
}
