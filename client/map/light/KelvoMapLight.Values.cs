/*
 * Holds one set of lighting values, read from a light region's JSON or mixed from several sets.
 * Read is called once per region for day and once for night, with a suffix that picks the keys.
 * The blend starts from an all-zero set and calls Add for each region's day and night; the shares
 * sum to 1, so the result is a weighted mean. A new field therefore needs a line in both Read and
 * Add, or it stays 0 in the blend.
 */
namespace Kelvo.Client;

public static partial class KelvoMapLight
{
    /// <summary>One set of lighting values. Colours are sRGB; directions are pitch, yaw and roll in degrees.</summary>
    public struct Values
    {
        public Color Sun;
        public Color Ambient;
        public Color Shadow;
        public Color Specular;
        public Color Fog;
        public Color SkyTint;
        public Color InspectorFog;
        public float SunScale;
        public float AmbientScale;
        public float ShadowScale;
        public float ShadowGroundScale;

        /// <summary>0 or less stands for the map's global value.</summary>
        public float SpecularPower;

        public float FogStart;
        public float FogEnd;
        public Vector3 SunDir;
        public Vector3 AmbientDir;
        public Vector3 SpecularDir;
        public float FowDarkness;
        /// <summary>
        /// Three separate numbers taken as they are, not divided by 255 as the colours are; a
        /// missing one is 0.
        /// </summary>
        public Vector3 FowColor;

        /// <summary>
        /// The suffix is appended to each key, so "_day" turns "color" into "color_day".
        /// </summary>
        internal static Values Read(Json light, string suffix)
        {
            float Number(string key, float fallback = 0) => KelvoHeroLighting.F(light[key + suffix], fallback);
            // Only a list is accepted here: a value written as text gives the fallback, although
            // V3 itself could parse it.
            Vector3 Triple(string key, Vector3 fallback = default) =>
                light[key + suffix] is { IsArray: true } list ? KelvoHeroLighting.V3(list, fallback) : fallback;
            // A missing colour becomes 255 / 255 in each channel, which is opaque white, so its
            // scale alone decides the brightness.
            Color Rgb(string key) => (Color)new Vector4(Triple(key, new Vector3(255)) / 255, 1);

            return new Values
            {
                Sun = Rgb("color"),
                SunScale = Number("light_scale", 1),
                SunDir = Triple("light_direction"),
                Ambient = Rgb("ambient_color"),
                AmbientScale = Number("ambient_scale", 1),
                AmbientDir = Triple("ambient_direction"),
                Shadow = Rgb("shadow_color"),
                ShadowScale = Number("shadow_scale", 1),
                ShadowGroundScale = Number("shadow_ground_scale", 1),
                Specular = Rgb("specular_color"),
                SpecularPower = Number("specular_power", -1),
                SpecularDir = Triple("specular_direction"),
                Fog = Rgb("fog_color"),
                FogStart = Number("fog_start"),
                FogEnd = Number("fog_end"),
                SkyTint = Rgb("skybox_tint_color"),
                InspectorFog = Rgb("inspector_view_fog_color"),
                FowDarkness = Number("fow_darkess"),
                FowColor = new Vector3(Number("fow_color_r"), Number("fow_color_g"), Number("fow_color_b")),
            };
        }

        /// <summary>Adds a share of another set; the fog-of-war values, which change more slowly, have their own.</summary>
        internal void Add(in Values other, float share, float fowShare)
        {
            Sun += other.Sun * share;
            Ambient += other.Ambient * share;
            Shadow += other.Shadow * share;
            Specular += other.Specular * share;
            Fog += other.Fog * share;
            SkyTint += other.SkyTint * share;
            InspectorFog += other.InspectorFog * share;
            SunScale += other.SunScale * share;
            AmbientScale += other.AmbientScale * share;
            ShadowScale += other.ShadowScale * share;
            ShadowGroundScale += other.ShadowGroundScale * share;
            // The -1 of a set without a power is mixed in like any number: half of -1 and half of
            // 21 give 10.
            SpecularPower += other.SpecularPower * share;
            FogStart += other.FogStart * share;
            FogEnd += other.FogEnd * share;
            // Angles are mixed as plain numbers, component by component: half of 40 and half of 60
            // degrees give 50.
            SunDir += other.SunDir * share;
            AmbientDir += other.AmbientDir * share;
            SpecularDir += other.SpecularDir * share;
            FowDarkness += other.FowDarkness * fowShare;
            FowColor += other.FowColor * fowShare;
        }
    }
}
