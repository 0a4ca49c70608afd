using System.Globalization;

namespace Kelvo.Client.Particles;

/// <summary>One immutable value of a particle file. Lookups never fail: what is missing or mistyped gives the caller's default.</summary>
public sealed partial class Kv
{
    public static readonly Kv Null = new(KvType.Null);

    private Kv(KvType type) => Type = type;

    public KvType Type { get; }
    public double Num { get; private init; }
    public string? Str { get; private init; }
    public Kv[] Items { get; private init; } = [];
    public string[] Keys { get; private init; } = [];
    public Kv[] Values { get; private init; } = [];
    public float[] Floats { get; private init; } = [];

    public bool IsNull => Type == KvType.Null;
    public bool IsObject => Type == KvType.Object;
    public bool IsArray => Type is KvType.Array or KvType.FloatArray;
    public bool IsNumber => Type is KvType.Int or KvType.Float;
    public int Count => Items.Length + Keys.Length + Floats.Length;

    public Kv this[string key] => Get(key);

    public Kv this[int index] => Type switch
    {
        KvType.Array => Items[index],
        KvType.FloatArray => new Kv(KvType.Float) { Num = Floats[index] },
        _ => Null,
    };

    public Kv Get(string key)
    {
        int index = Array.IndexOf(Keys, key);
        return index < 0 ? Null : Values[index];
    }

    public bool Has(string key) => !Get(key).IsNull;

    public IEnumerable<Kv> Elements()
    {
        for (int i = 0; IsArray && i < Count; i++)
            yield return this[i];
    }

    public float AsFloat(float def = 0) => Type switch
    {
        KvType.False => 0,
        KvType.True => 1,
        KvType.Int or KvType.Float => (float)Num,
        KvType.String when float.TryParse(Str, NumberStyles.Float, CultureInfo.InvariantCulture, out float parsed) => parsed,
        _ => def,
    };

    public int AsInt(int def = 0) => Type switch
    {
        KvType.False => 0,
        KvType.True => 1,
        KvType.Int or KvType.Float => (int)Num,
        KvType.String when int.TryParse(Str, out int parsed) => parsed,
        _ => def,
    };

    public bool AsBool(bool def = false) => Type switch
    {
        KvType.False => false,
        KvType.True => true,
        KvType.Int or KvType.Float => Num != 0,
        KvType.String => Str == "1" || string.Equals(Str, "true", StringComparison.OrdinalIgnoreCase),
        _ => def,
    };

    public string? AsString(string? def = null) => Type switch
    {
        KvType.Int => ((long)Num).ToString(),
        KvType.String => Str,
        _ => def,
    };

    public Vector3 AsVec3(Vector3 def = default)
    {
        var list = IsObject ? Get("m_vLiteralValue") : this;
        return list.IsArray && list.Count >= 3 ? new Vector3(list[0].AsFloat(), list[1].AsFloat(), list[2].AsFloat()) : def;
    }

    /// <summary>Unlike <see cref="AsVec3"/>, takes short arrays too: the missing components keep their default.</summary>
    public Vector4 AsVec4(Vector4 def = default)
    {
        for (int i = 0; IsArray && i < Math.Min(Count, 4); i++)
            def[i] = this[i].AsFloat(def[i]);
        return def;
    }

    public float Float(string key, float def = 0) => Get(key).AsFloat(def);

    public int Int(string key, int def = 0) => Get(key).AsInt(def);

    public bool Bool(string key, bool def = false) => Get(key).AsBool(def);

    public string? String(string key, string? def = null) => Get(key).AsString(def);

    public Vector3 Vec3(string key, Vector3 def = default) => Get(key).AsVec3(def);

    /// <summary>A colour written as numbers from 0 to 255, returned from 0 to 1.</summary>
    public Vector4 Color255(string key, Vector4 def) => Get(key).IsArray ? Get(key).AsVec4(def * 255) / 255 : def;

    /// <summary><see cref="Color255"/> without alpha; white when absent.</summary>
    public Vector3 Rgb(string key) => Color255(key, Vector4.One).AsVector3();

    /// <summary>A value given by number or by one of <paramref name="names"/>, of which the first is <paramref name="first"/>.</summary>
    public int Enum(string key, int def, string[] names, int first = 0)
    {
        var value = Get(key);
        int named = Array.IndexOf(names, value.Str);
        if (named >= 0)
            return first + named;
        return value.IsNumber || value.Type == KvType.String ? value.AsInt(def) : def;
    }
}
