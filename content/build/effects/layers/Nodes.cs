namespace Kelvo.Content;

/// <summary>Pieces of particle definitions.</summary>
internal static class Nodes
{
    public static Json Of(params (string Key, Json Value)[] members) =>
        members.Aggregate(Json.NewObject(), (node, member) => node.Set(member.Key, member.Value));

    public static Json Vector(float x, float y, float z) => Json.NewArray(x, y, z);

    public static Json Components(Json x, Json y, Json z) =>
        Of(("m_nType", "PVEC_TYPE_FLOAT_COMPONENTS"), ("m_FloatComponentX", x), ("m_FloatComponentY", y), ("m_FloatComponentZ", z));

    public static Json CpValue(int cp) => Of(("m_nType", "PVEC_TYPE_CP_VALUE"), ("m_nControlPoint", cp));

    public static Json Frame(int cp, bool oriented) => Of(("m_nControlPoint", cp), ("m_bUseOrientation", oriented));

    /// <summary>A float input that looks its source up in a line through these points.</summary>
    public static Json Curve(string source, IEnumerable<Vector2> points)
    {
        var keys = Json.NewArray(points.Select(point => Of(("x", point.X), ("y", point.Y))));
        var straight = Of(("m_nIncomingTangent", "CURVE_TANGENT_LINEAR"), ("m_nOutgoingTangent", "CURVE_TANGENT_LINEAR"));
        var curve = Of(("m_spline", keys), ("m_tangents", Json.NewArray(Enumerable.Repeat(straight, keys.Count))));
        return Of(("m_nType", source), ("m_nMapType", "PF_MAP_TYPE_CURVE"), ("m_Curve", curve));
    }

    /// <summary>A float input that swings between two values with the particle's age.</summary>
    public static Json Swing(float from, float to, float perSecond) =>
        Curve("PF_TYPE_PARTICLE_AGE", [new(0, from), new(0.5f / perSecond, to), new(1 / perSecond, from)])
            .Set("m_nInputMode", "PF_INPUT_MODE_LOOPED");
}

/// <summary>The particle attributes that scripts write, by their numbers in the format.</summary>
internal enum ParticleField
{
    Position = 0,
    Life = 1,
    Radius = 3,
    Rotation = 4,
    Spin = 5,
    Alpha = 7,
    Fade = 16,
    Normal = 21,
}
