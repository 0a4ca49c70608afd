// The sun with its shadow, the ambient light and the rim light. All colours are linear.
#include "grading.glsl"
#include "map_shadows.glsl"

uniform vec3 _SunDirection; // toward the sun
uniform vec3 _SunColor;
uniform vec3 _AmbientSky;
uniform vec3 _AmbientEquator;
uniform vec3 _AmbientGround;
uniform vec3 _RimColor;

uniform sampler2DShadow _ShadowMap;
uniform mat4 _ShadowMatrix;
uniform vec4 _ShadowParams; // strength, texel size when soft, offset along the normal

// 1 in the sun, 0 in shadow. Four filtered taps give an edge about three texels wide.
float realtimeShadow(vec3 world, vec3 normal)
{
#ifdef _KELVO_LOW
    return 1.0;
#else
    float strength = _ShadowParams.x * _DrawData.z;
    if (strength <= 0.0)
        return 1.0;

    vec3 at = (_ShadowMatrix * vec4(world + normal * _ShadowParams.z, 1.0)).xyz - vec3(0.0, 0.0, 0.0003);
    vec3 spread = vec3(0.45, 1.05, 0.0) * _ShadowParams.y;
    vec3 turned = vec3(-spread.y, spread.x, 0.0);
    float lit = texture(_ShadowMap, at + spread) + texture(_ShadowMap, at - spread)
        + texture(_ShadowMap, at + turned) + texture(_ShadowMap, at - turned);
    vec3 fromCenter = abs(at - 0.5);
    float inside = 1.0 - smoothstep(0.47, 0.5, max(max(fromCenter.x, fromCenter.y), fromCenter.z));
    return mix(1.0, lit * 0.25, strength * inside);
#endif
}

// Everything that can stand between the sun and a figure. The shadows of trees are flat, so they only dim it.
float sunShadow(vec3 world, vec3 normal)
{
    float still = min(bakedShadow(world, normal), mix(1.0, groundShadows(world).y, 0.55));
    return min(realtimeShadow(world, normal), mix(1.0, still, _DrawData.z));
}

vec3 directLight(vec3 normal, float occlusion, float shadow)
{
    return _SunColor * saturate(dot(normal, _SunDirection) * 0.88 + 0.12) * shadow * mix(0.62, 1.0, occlusion);
}

uniform vec4 _KelvoPtLightPos[4];   // position, 1 / radius
uniform vec4 _KelvoPtLightColor[4];
uniform float _KelvoPtLightCount;

// What the lights of effects add. The surface is half greyed first, or fire would hardly show on grass.
vec3 effectLight(vec3 albedo, vec3 world, vec3 normal)
{
    vec3 sum = vec3(0.0);
    for (int i = 0; i < int(_KelvoPtLightCount); i++)
    {
        vec3 toLight = _KelvoPtLightPos[i].xyz - world;
        float nearness = saturate(1.0 - length(toLight) * _KelvoPtLightPos[i].w);
        sum += _KelvoPtLightColor[i].rgb * nearness * nearness * (0.45 + 0.55 * saturate(dot(normal, normalize(toLight))));
    }
    return mix(albedo, vec3(luminance(albedo)), 0.5) * sum * 3.2;
}

// Corners turn violet, never black.
vec3 occludedAmbient(vec3 around, vec3 normal, float occlusion)
{
    return around * mix(vec3(0.20, 0.15, 0.27), vec3(1.0), occlusion) + _AmbientGround * 0.35 * (1.0 - abs(normal.y)) * occlusion;
}

vec3 ambientLight(vec3 normal, float occlusion)
{
    return occludedAmbient(mix(_AmbientEquator, normal.y > 0.0 ? _AmbientSky : _AmbientGround, abs(normal.y)), normal, occlusion);
}

float rimShare(vec3 normal, vec3 toEye, float occlusion)
{
    float grazing = 1.0 - saturate(dot(normal, toEye));
    return grazing * grazing * grazing * (0.35 + 0.65 * saturate(normal.y + 0.4)) * occlusion;
}

vec3 rimLight(vec3 normal, vec3 toEye, float occlusion) { return _RimColor * rimShare(normal, toEye, occlusion); }

// Glowing parts keep some shading of their facets; a constant colour looks like a hole in the picture.
vec3 applyEmissive(vec3 lit, vec3 albedo, vec3 normal, float emissive)
{
    float facet = 0.45 + 0.65 * saturate(dot(normal, _SunDirection) * 0.6 + 0.45);
    return mix(lit, albedo * facet * (1.0 + 0.25 * _Grade.y) * 0.62 / exposure(), 0.9 * saturate(emissive));
}
