namespace Kelvo.Client;

/// <summary>A map's sky: its shader, and what it shows in each light region.</summary>
public sealed record KelvoSkyDef(Shader? Shader, KelvoSkyDef.LightInfo[] LightInfos, float FogExponent, float FogMaxDensity)
{
    public const float DefaultFogExponent = 2;
    public const float DefaultFogMaxDensity = 1;

    /// <summary>The sky of the selected map; null when it has none.</summary>
    public static KelvoSkyDef? Load() => Resources.Json(MapData.Res("KelvoSky")) is not { } sky ? null : new(
        Shader.Find(sky.Str("shader") ?? ""),
        [.. (sky["lightInfos"]?.Items ?? []).Select(LightInfo.Read)],
        KelvoHeroLighting.F(sky["fogExponent"], DefaultFogExponent),
        KelvoHeroLighting.F(sky["fogMaxDensity"], DefaultFogMaxDensity));

    /// <summary>A region that is not listed gets the first one's.</summary>
    public LightInfo InfoOf(string region)
    {
        foreach (var info in LightInfos)
        {
            if (info.Name == region)
                return info;
        }

        return LightInfos[0];
    }

    /// <param name="SkyDay">The path of a cube map, like <paramref name="SkyNight"/>. Each is large, and read when first shown.</param>
    /// <param name="AngularFog">Sines of elevation: the fog is gone below x, whole from y to z, and gone above w.</param>
    public sealed record LightInfo(
        string? Name, string SkyDay, string? SkyNight, float YawDay, float YawNight, int SkyFogType, Vector4 AngularFog)
    {
        internal static LightInfo Read(Json info)
        {
            float Number(string key) => KelvoHeroLighting.F(info[key], 0);
            float Angle(int index) => KelvoHeroLighting.F(info["angularFog"]?[index], 0);
            return new LightInfo(
                info.Str("name"), info.Str("skyDay") ?? "", info.Str("skyNight"), Number("yawDay"), Number("yawNight"),
                (int)Number("skyFogType"), new Vector4(Angle(0), Angle(1), Angle(2), Angle(3)));
        }
    }
}
