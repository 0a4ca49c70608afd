/*
 * Turns lighting values into global shader properties. SetMap and SetPortrait both pass their
 * colours through Set and write the world exposure themselves, while Clear zeroes the directions
 * and exposures. The properties are shared by the whole renderer, so the last call wins. The
 * parsers F, V3 and Rgb accept loosely written JSON and answer bad input with a fallback; the
 * map's lighting values are read with F and V3 too.
 */
namespace Kelvo.Client;

/// <summary>Publishes the light for hero materials: that of the map, or that of a hero's portrait.</summary>
public static class KelvoHeroLighting
{
    private const float DefaultSpecularPower = 28;
    private const float LeastExposure = 0.0001f;
    private const float LeastSunScale = 0.01f;

    private static readonly PropertyId AmbientDirectionId = "_KelvoAmbDir";
    private static readonly PropertyId AmbientColorId = "_KelvoAmbColor";
    private static readonly PropertyId RimColorId = "_KelvoRimColor";
    private static readonly PropertyId ShadowSkyId = "_KelvoShadowSky";
    private static readonly PropertyId ShadowGroundId = "_KelvoShadowGround";
    private static readonly PropertyId ToneExposureId = "_KelvoToneExposure";
    private static readonly PropertyId SpecularDirectionId = "_KelvoSpecDir";
    private static readonly PropertyId SpecularColorId = "_KelvoSpecColor";
    private static readonly PropertyId WorldExposureId = "_KelvoWorldExposure";

    /// <summary>Takes the light from <see cref="KelvoMapLight.Current"/>, given the intensity that the sun has now.</summary>
    public static void SetMap(float sunIntensity)
    {
        if (!KelvoMapLight.Ready)
        {
            Clear();
            return;
        }

        var light = KelvoMapLight.Current;
        // How bright the sun is now against the region's own scale: intensity 1.5 with a scale of
        // 3 gives 0.5. The floor prevents a division by zero.
        float exposure = sunIntensity / Math.Max(light.SunScale, LeastSunScale);
        Set(SourceForward(light.AmbientDir), light.Ambient, light.AmbientScale, light.Shadow, light.ShadowScale, light.ShadowGroundScale,
            exposure);
        Shader.Globals.SetFloat(WorldExposureId, 1 / Math.Max(exposure, LeastExposure));
        // All-zero angles count as no specular light. The zero vector is written so that the
        // direction of an earlier call does not linger.
        if (light.SpecularDir.LengthSquared() < 1e-10f)
        {
            Shader.Globals.SetVector(SpecularDirectionId, Vector4.Zero);
            return;
        }

        // The power is chosen in order: the blended value if above 0, the map's global one, then
        // 28.
        float power = light.SpecularPower > 0 ? light.SpecularPower : F(MapData.Light?["global_specular_power"], DefaultSpecularPower);
        Shader.Globals.SetVector(SpecularDirectionId, new Vector4(SourceForward(light.SpecularDir), power));
        Shader.Globals.SetColor(SpecularColorId, light.Specular.Linear);
    }

    /// <summary>Takes the light from a portrait's description; null switches hero lighting off.</summary>
    public static void SetPortrait(Json? portrait)
    {
        if (portrait is null)
        {
            Clear();
            return;
        }

        Shader.Globals.SetFloat(WorldExposureId, 0);
        // The direction is negated here, unlike the map's. The default angles (-30, 180, 0) give
        // (-0.87, 0.5, 0), so Set receives (0.87, -0.5, 0).
        Set(
            -SourceForward(V3(portrait["PortraitAmbientDirection"], new Vector3(-30, 180, 0))),
            Rgb(portrait["PortraitAmbientColor"], new Color(0.3f, 0.36f, 0.36f)),
            F(portrait["PortraitAmbientScale"], 1),
            Rgb(portrait["PortraitShadowColor"], new Color(0.29f, 0.29f, 0.29f)),
            F(portrait["PortraitShadowScale"], 1),
            F(portrait["PortraitGroundShadowScale"], 1),
            exposure: 1);
    }

    public static void Clear()
    {
        // The colours keep their last values; only directions and exposures are zeroed. Set writes
        // 1 into w of the ambient direction, so w tells the two states apart.
        foreach (var id in (ReadOnlySpan<PropertyId>)[AmbientDirectionId, SpecularDirectionId, ToneExposureId, WorldExposureId])
            Shader.Globals.SetVector(id, Vector4.Zero);
    }

    public static void Set(
        Vector3 toward, Color ambient, float ambientScale, Color shadow, float shadowScale, float groundScale, float exposure)
    {
        var globals = Shader.Globals;
        globals.SetVector(AmbientDirectionId, new Vector4(toward, 1));
        globals.SetColor(AmbientColorId, ambient.Linear * (ambientScale * exposure));
        // The rim takes the ambient colour without its scale, so a change of ambientScale does not
        // alter it.
        globals.SetColor(RimColorId, ambient.Linear * exposure);
        globals.SetColor(ShadowSkyId, shadow.Linear * (shadowScale * exposure));
        globals.SetColor(ShadowGroundId, shadow.Linear * (groundScale * exposure));
        // The reciprocal undoes the exposure multiplied in above: 0.5 gives 2. The floor limits it
        // to 10000 when the sun is out.
        globals.SetFloat(ToneExposureId, 1 / Math.Max(exposure, LeastExposure));
    }

    /// <summary>The world direction of pitch, yaw and roll as map data gives them: yaw counts anticlockwise from east.</summary>
    public static Vector3 SourceForward(Vector3 angles)
    {
        float pitch = angles.X * Maths.Deg2Rad;
        float yaw = angles.Y * Maths.Deg2Rad;
        // Roll has no effect on a forward direction. Pitch 90 gives (0, -1, 0), straight down;
        // pitch 0 with yaw 90 gives (0, 0, 1).
        return new Vector3(MathF.Cos(pitch) * MathF.Cos(yaw), -MathF.Sin(pitch), MathF.Cos(pitch) * MathF.Sin(yaw));
    }

    /// <summary>A number, written as one or as text.</summary>
    public static float F(Json? token, float fallback)
    {
        if (token is { IsNumber: true })
            return token.AsFloat();
        return float.TryParse(token?.Text, out float number) ? number : fallback;
    }

    /// <summary>Three numbers, written as a list or as text with spaces.</summary>
    public static Vector3 V3(Json? token, Vector3 fallback)
    {
        // In a list an unreadable element becomes 0, whereas in text one bad number among the
        // first three rejects the whole value. Anything after the third is ignored.
        if (token is { IsArray: true, Count: >= 3 })
            return new Vector3(F(token[0], 0), F(token[1], 0), F(token[2], 0));
        return token?.Text?.Split(' ', StringSplitOptions.RemoveEmptyEntries) is [var a, var b, var c, ..]
            && float.TryParse(a, out float x) && float.TryParse(b, out float y) && float.TryParse(c, out float z)
            ? new Vector3(x, y, z)
            : fallback;
    }

    /// <summary>Three numbers from 0 to 255.</summary>
    public static Color Rgb(Json? token, Color fallback) =>
        V3(token, -Vector3.UnitX) is { X: >= 0 } channels ? (Color)new Vector4(channels / 255, 1) : fallback;
}
