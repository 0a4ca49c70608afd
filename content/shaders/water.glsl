// The river: four cut layers like those of the land, a ribbon of foam, and a few long strokes along the current.
#shader "Kelvo/Water"
#include "board_sheet.glsl"
#queue 2450
#blend SrcAlpha OneMinusSrcAlpha Zero One
#zwrite Off

const vec3 Up = vec3(0.0, 1.0, 0.0);

vec3 waterLight(vec3 albedo, float shadow)
{
    float grazing = 1.0 - normalize(_CameraPosition - vWorld).y;
    vec3 color = albedo * (directLight(Up, 1.0, shadow) + _AmbientSky) + _AmbientSky * 0.5 * grazing * grazing * grazing;
    return color + lampLight(albedo, glowAt(vWorld), 1.0);
}

// The mesh is too coarse to carry shadows on the lowest quality; those on the bed show through the water.
#ifdef _KELVO_LOW
varying vec4 vLight; // w: visibility
#endif

#vertex
void main()
{
    placeVertex();
#ifdef _KELVO_LOW
    vLight = vec4(flatLight(waterLight(MiddleGrey, 0.85)), visibility(vWorld));
#endif
}

#fragment
const vec3 Foam = vec3(0.80, 0.90, 0.86);

// The river runs from the middle of the board to both corners.
float strokes(vec2 at, float mask, float time)
{
    vec2 river = vec2(abs(at.x - at.y), at.x + at.y) * 0.7071;
    float wave = sin(0.95 * river.y + 1.9 * sin(0.13 * river.x - 0.12 * time) + 0.9 * sin(0.31 * river.x - 0.22 * river.y - 0.2 * time));
    return cut(1.0, wave + (mask - 0.55) * 0.06);
}

void main()
{
    float time = _Time.x;
    float drift = noiseAt(vWorld.xz / 41.0 + time * vec2(0.005, -0.004));
    float ripple = noiseAt(vWorld.xz / 8.3 + time * vec2(-0.022, 0.017));
    vec4 surfaces = toMetres(surfacesAt(vWorld));
    float offshore = -surfaces.g;
    float depth = offshore + (drift - 0.5) * 1.8 + (ripple - 0.5) * 0.6;

    // A road that crosses keeps the river shallow; beside it runs a darker channel.
    float bed = min(depth, 3.2 + 0.7 * surfaces.r + (drift - 0.5) * 3.0 + (ripple - 0.5) * 0.8);
    vec2 layer = vec2(cut(1.5, depth), cut(3.4, bed));
    vec3 albedo = mix(mix(paint(0x87C7B5), paint(0x4AA1A3), layer.x), paint(0x2B808F), layer.y);
    albedo = mix(albedo, paint(0x1C667E), cut(6.4, bed)) * mix(0.96, 1.04, ripple);
    float opacity = 0.45 + 0.17 * layer.x + 0.12 * layer.y;

    float lapping = 0.55 + (ripple - 0.5) * 0.6 + 0.07 * sin(time * 1.3 + drift * 14.0);
    float foam = 1.0 - cut(lapping, offshore);
    foam = max(foam, 0.6 * layer.x * (1.0 - cut(1.6, depth)) * cut(0.52, ripple));
    foam = max(foam, 0.4 * layer.y * strokes(vWorld.xz, drift, time));
    albedo = mix(albedo, Foam, foam);

#ifdef _KELVO_LOW
    vec3 color = applyFogOfWar(flatTone(albedo) * vLight.rgb, vLight.w);
#else
    vec3 color = finish(waterLight(albedo, min(realtimeShadow(vWorld, Up), stillShadow(vWorld))), vWorld);
#endif
    fragColor = vec4(withHaze(color, vHaze), mix(opacity, 0.9, foam) * smoothstep(-0.05, 0.1, offshore));
}
