// What ground, water and scenery share: the pictures that cover the board, and the light of its lamps.
#include "lighting.glsl"

uniform sampler2D _KelvoBoardSurfaces; // distances to road, waterline and paving; occlusion
uniform sampler2D _KelvoBoardDetail;   // tiles: noise, distance to joints, brush dabs, a value for each stone
uniform sampler2D _KelvoBoardNoise;    // the noise alone, which is cheaper to read
uniform sampler2D _KelvoGlowMap;       // half the summed light of all lamps

vec2 boardPlace(vec3 world) { return (world.xz - _KelvoBoardRect.xy) * _KelvoBoardRect.zw; }
float noiseAt(vec2 at) { return textureLod(_KelvoBoardNoise, at, 0.0).r; }
vec4 toMetres(vec4 encoded) { return (encoded - 0.5) * 16.0; }

// A colour written as 0xRRGGBB.
vec3 paint(int rgb) { return toLinear(vec3(rgb >> 16, rgb >> 8 & 255, rgb & 255) / 255.0); }

// Lamps light a half-greyed surface: turquoise on plain grass would turn green.
vec3 lampLight(vec3 albedo, vec3 glow, float occlusion)
{
    return mix(albedo, vec3(luminance(albedo)), 0.45) * glow * (0.5 + 0.5 * _Grade.y) * mix(0.5, 1.0, occlusion) * 3.4;
}

// A cheap stand-in for the tone curve, which flattens toward white.
vec3 flatTone(vec3 albedo) { return sqrt(albedo) * (1.0 - 0.4 * max(albedo - 0.3, 0.0)); }

// Without a board the picture is unset, and its rectangle zero.
vec3 glowAt(vec3 world) { return textureLod(_KelvoGlowMap, boardPlace(world), 0.0).rgb * sign(_KelvoBoardRect.z); }

// Very soft shade that drifts over the board; cheap enough for the vertex stage.
float cloudShade(vec3 world)
{
    vec2 p = (world.xz + _Time.x * vec2(0.5, 0.2)) * 0.045;
    return mix(0.78, 1.0, smoothstep(-0.7, 0.3, sin(p.x + 1.3 * sin(p.y * 0.8)) * 0.6 + sin(p.y * 1.2 + 1.7) * 0.4));
}

#fragment
// 0 below a threshold and 1 above it, with an edge one pixel wide.
float cut(float threshold, float value)
{
#ifdef _KELVO_LOW
    return step(threshold, value);
#else
    return saturate((value - threshold) / max(fwidth(value), 1e-5) + 0.5);
#endif
}

#common
