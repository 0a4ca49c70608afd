namespace Kelvo.Client;

/// <summary>The ground's colour as one picture of the whole board.</summary>
/// <param name="Rect">The corner of what it covers, and the reciprocal of its size.</param>
/// <param name="Decals">The flat models that are painted into it, as paths below the map's root.</param>
/// <param name="PaintLod">For each terrain material, the mipmap that it reads as x.</param>
public sealed record KelvoPaintedGroundData(
    Texture Map, Vector4 Rect, float TexelMeters, IReadOnlyList<string> Decals, IReadOnlyList<(Material Material, Vector4 Lod)> PaintLod);
