// The ground in its light. The lowest quality takes its colour from a picture of the whole board, as long as that is true.
#shader "Kelvo/Multiblend"
#include "ground_colour.glsl"

// The first layer's scale over that of each layer.
#property vec4 _PaintGrad 1 1 1 1
// x: the mipmap of the painted map.
#property vec4 _PaintLod 0 0 0 0

uniform sampler2D _KelvoPaintedMap;
uniform vec4 _KelvoPaintedRect;   // corner, reciprocal size
uniform vec4 _KelvoPaintedParams; // weight, detail

// The mesh is nearly as fine as the board's pictures, so the lowest quality reads them once for each vertex.
#ifdef _KELVO_LOW
varying vec3 vSurfaces;
varying vec4 vSurroundings;
varying vec4 vInSun;   // w: 1 on level ground, 0 on a wall
varying vec4 vInShade; // w: visibility
#else
varying vec4 vNormalCloud;
varying vec3 vGlow;
#endif

#vertex
void main()
{
    placeVertex();
#ifdef _KELVO_LOW
    vec4 surfaces = surfacesAt(vWorld);
    vec3 glow = glowAt(vWorld);
    vSurfaces = toMetres(surfaces).rgb;
    vSurroundings = toMetres(surroundingsAt(vWorld));
    vInSun = vec4(flatLight(groundLight(MiddleGrey, aNormal, surfaces.a, 0.75, glow)), step(0.5, aNormal.y));
    vInShade = vec4(flatLight(groundLight(MiddleGrey, aNormal, surfaces.a, 0.0, glow)), visibility(vWorld));
#else
    vNormalCloud = vec4(aNormal, cloudShade(vWorld));
    vGlow = glowAt(vWorld);
#endif
}

#fragment
#ifdef _KELVO_LOW
// The painted map holds the roots of the colours, and in alpha how much they glow. The detail sharpens the joints of the paving.
vec3 paintedAlbedo(out float glowing)
{
    vec4 painted = textureLod(_KelvoPaintedMap, (vWorld.xz - _KelvoPaintedRect.xy) * _KelvoPaintedRect.zw, _PaintLod.x);
    glowing = painted.a;
    if (_KelvoPaintedParams.y > 0.0 && vSurfaces.b < -0.8)
        painted.rgb *= mix(0.82, 1.02, step(0.085, textureLod(_KelvoBoardDetail, vWorld.xz * _UV0.x / _PaintGrad.w, 0.0).g));
    return painted.rgb * painted.rgb;
}
#endif

void main()
{
    float shadow = stillShadow(vWorld);
    float glowing = 0.0;
#ifdef _KELVO_LOW
    float weight = _KelvoPaintedParams.x;
    vec3 albedo = vec3(0.0);
    if (weight < 1.0)
        albedo = albedoOf(survey(vSurfaces, vSurroundings), vInSun.w, glowing);
    if (weight > 0.0)
    {
        float paintedGlow;
        albedo = mix(albedo, paintedAlbedo(paintedGlow), weight);
        glowing = mix(glowing, paintedGlow, weight);
    }

    vec3 color = mix(flatTone(subdued(albedo)) * mix(vInShade.rgb, vInSun.rgb, shadow), vec3(1.0, 0.46, 0.14), glowing);
    fragColor = vec4(withHaze(applyFogOfWar(color, vInShade.w), vHaze), 1.0);
#else
    vec3 normal = vNormalCloud.xyz;
    vec4 surfaces = surfacesAt(vWorld);
    vec3 albedo = albedoOf(survey(toMetres(surfaces).rgb, toMetres(surroundingsAt(vWorld))), step(0.5, normal.y), glowing);
    albedo = subdued(albedo);
    shadow = min(shadow, realtimeShadow(vWorld, normal)) * vNormalCloud.w;
    vec3 color = groundLight(albedo, normal, surfaces.a, shadow, vGlow) + effectLight(albedo, vWorld, normal);
    fragColor = vec4(withHaze(finish(applyEmissive(color, paint(0xFF6A22), normal, glowing), vWorld), vHaze), 1.0);
#endif
}
