// The light that the map's region or a portrait sets for figures. While it is off, they take the light of the scene.
#include "lighting.glsl"

uniform vec4 _KelvoAmbDir;  // toward the ambient light; w is 1 while the hero light is on
uniform vec4 _KelvoAmbColor;
uniform vec4 _KelvoRimColor;
uniform vec4 _KelvoShadowSky;
uniform vec4 _KelvoShadowGround;
uniform float _KelvoToneExposure; // undoes the exposure that the colours above carry
uniform vec4 _KelvoSpecDir; // the way the highlight's light travels; w is its power, or 0 for the sun's own highlight
uniform vec4 _KelvoSpecColor;

const float UsualSpecularPower = 28.0;

// What the tone curve, which undoes the world's exposure, leaves to be undone.
float heroExposure() { return _KelvoToneExposure / worldExposure(); }

vec3 heroAmbient(vec3 normal, float occlusion)
{
    if (_KelvoAmbDir.w <= 0.0)
        return ambientLight(normal, occlusion);

    vec3 shade = mix(_KelvoShadowSky.rgb, _KelvoShadowGround.rgb * 0.6, saturate(-normal.y));
    vec3 around = mix(shade, _KelvoAmbColor.rgb, saturate(dot(normal, _KelvoAmbDir.xyz)));
    return occludedAmbient(around * heroExposure(), normal, occlusion);
}

vec3 heroRim(vec3 normal, vec3 toEye, float occlusion)
{
    return mix(_RimColor, _KelvoRimColor.rgb * heroExposure(), 0.3 * _KelvoAmbDir.w) * rimShare(normal, toEye, occlusion);
}

vec3 heroHighlight(vec3 normal, vec3 toEye, float sharpness)
{
    bool own = _KelvoSpecDir.w > 0.0;
    vec3 toLight = own ? -_KelvoSpecDir.xyz : _SunDirection;
    vec3 color = own ? _KelvoSpecColor.rgb * luminance(_SunColor) : _SunColor;
    return color * pow(max(dot(normal, normalize(toLight + toEye)), 1e-4), sharpness * (own ? _KelvoSpecDir.w / UsualSpecularPower : 1.0));
}
