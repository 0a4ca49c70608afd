// The body of a figure: painted a little lighter than the world, with gloss, a strong rim, glowing parts, fading and status looks.
#shader "Kelvo/Unit"
#queue 2200
#include "hero_light.glsl"

#property vec4 _Color 1 1 1 1
#property vec4 _ObjectTint 1 1 1 1
#property float _Fade 1
#property float _Translucent 0
#property float _Forward 0
#property float _AmbientScale 1
#property float _SpecularScale 0.9
#property float _SpecularExponent 24
#property vec4 _SpecularColor 1 1 1 1
#property float _RimLightScale 1
#property vec4 _RimLightColor 1 1 1 1

// Status looks. Each of the "Full" values takes a property of the whole body toward its extreme.
#property float _SEOn 0
#property sampler3D _SEColorWarp
#property float _SEColorWarpAmt 0
#property sampler2D _SEDetail2 black
#property float _SEDetail2Mode 0
#property float _SEDetail2Factor 0
#property vec4 _SEDetail2Xform 1 0 0 1
#property float _SEMetalFull 0
#property float _SESelfIllumFull 0
#property float _SESpecFull 0
#property float _SETintFull 0
#property float _SESpecExpFull 0
#property float _SEDiffWarpFull 0

const float GlowLimit = 0.5;
const float OwnLightByNight = 0.95;

// What is left of the sun on a figure in the shade.
const float ShadowFloor = 0.3;

// The lowest quality shades each vertex, the others each pixel.
#ifdef _KELVO_LOW
#define shadingInput
varying vec3 vBodyColor;
#else
#define shadingInput varying
#endif

// These two also shape the edge of a fading figure, which is drawn for each pixel at every quality.
varying vec3 vWorld;
varying vec3 vNormal;

shadingInput vec3 vAlbedo;
shadingInput vec3 vSurface; // occlusion, glow, gloss
shadingInput vec2 vDetailUv;

// Works on display colours, as the lookup volumes and detail textures are painted.
vec3 statusLook(vec3 albedo, out vec3 selfLight)
{
    vec3 color = saturate(toDisplay(albedo));
    vec3 size = vec3(textureSize(_SEColorWarp, 0));
    color = mix(color, textureLod(_SEColorWarp, (color * (size - 1.0) + 0.5) / size, 0.0).rgb, _SEColorWarpAmt);

    vec3 detail = texture(_SEDetail2, vDetailUv).rgb;
    int mode = int(_SEDetail2Mode);
    vec3 combined = mode == 1 ? color + detail : mode == 3 ? color * detail * 2.0 : mode == 4 ? color * detail : mode == 5 ? detail : color;
    selfLight = mode == 2 ? toLinear(detail) * _SEDetail2Factor : vec3(0.0);
    return toLinear(saturate(mix(color, combined, _SEDetail2Factor)));
}

vec3 glossLight(vec3 albedo, vec3 normal, vec3 toEye, float shadow)
{
    vec3 highlight = heroHighlight(normal, toEye, _SpecularExponent * (1.0 + _SESpecExpFull));
    vec3 tint = toLinear(_SpecularColor.rgb) * mix(vec3(1.0), albedo, max(_SETintFull, _SEMetalFull));
    vec3 mirrored = mix(_AmbientGround * 0.4, _AmbientSky * 1.5, smoothstep(-0.3, 0.6, reflect(-toEye, normal).y));
    return highlight * tint * _SpecularScale * shadow + albedo * mirrored * 0.8 * vSurface.x;
}

// By night the figures stand in a light of their own, nearly as bright and as white as the day's, and so keep their colours.
vec3 nightLight(vec3 normal, float occlusion, float shadow)
{
    float sun = saturate(dot(normal, _SunDirection) * 0.88 + 0.12) * mix(0.55, 1.0, shadow) * mix(0.62, 1.0, occlusion);
    vec3 around = occludedAmbient(vec3(0.56, 0.57, 0.78) * (0.85 + 0.15 * normal.y), normal, occlusion);
    return (vec3(1.72, 1.58, 1.42) * sun + around) * 0.56 / exposure();
}

vec3 litColor(vec3 albedo, vec3 normal, vec3 toEye)
{
    float occlusion = vSurface.x;
    float shadow = mix(ShadowFloor, 1.0, sunShadow(vWorld, normal));
    vec3 direct = directLight(normalize(mix(normal, _SunDirection, 0.45 * _SEDiffWarpFull)), occlusion, shadow);
    vec3 light = direct + heroAmbient(normal, occlusion) * _AmbientScale;
    light = mix(light, nightLight(normal, occlusion, shadow), OwnLightByNight * _Grade.y);
    vec3 color = 1.24 * albedo * light * (1.0 - 0.4 * _SEMetalFull);
    color += glossLight(albedo, normal, toEye, shadow) * max(vSurface.z, max(_SESpecFull, _SEMetalFull));
    color += effectLight(albedo, vWorld, normal) * 0.25;
    color += heroRim(normal, toEye, occlusion) * _RimLightScale * toLinear(_RimLightColor.rgb);
    return color + albedo * max(vSurface.y, _SESelfIllumFull) * 1.2;
}

// Past the tone curve, which would turn every glow pastel.
vec3 glowColor(vec3 albedo, vec3 normal, vec3 toEye)
{
    float facing = pow(abs(dot(normal, toEye)), 3.0);
    float facet = 0.80 + 0.28 * saturate(0.6 * dot(normal, _SunDirection) + 0.45);
    vec3 color = albedo * facet * (0.76 + 0.28 * vSurface.y) * (0.86 + 0.22 * facing);
    return toDisplay(mix(color, vec3(1.0), clamp(0.18 * facing * (vSurface.y - 0.6), 0.0, 0.3)));
}

vec3 shade()
{
    vec3 normal = normalize(vNormal);
    vec3 toEye = normalize(_CameraPosition - vWorld);
    vec3 selfLight = vec3(0.0);
    vec3 albedo = _SEOn > 0.0 ? statusLook(vAlbedo, selfLight) : vAlbedo;
    vec3 display = vSurface.y > GlowLimit
        ? glowColor(albedo, normal, toEye)
        : toneMap(litColor(albedo, normal, toEye) + selfLight);
    return withHaze(applyFogOfWar(display, mix(0.85, 1.0, visibility(vWorld))), hazeAt(vWorld));
}

#vertex
#include "over_effects.glsl"

void placeVertex()
{
    mat4 toWorld = vertexToWorld();
    vWorld = (toWorld * vec4(aPosition, 1.0)).xyz;
    vNormal = mat3(toWorld) * aNormal;
    vAlbedo = aColor.rgb * toLinear(_Color.rgb * _ObjectTint.rgb);
    vSurface = aSurface.xyz;
    vDetailUv = mat2(_SEDetail2Xform) * vec2(aPosition.x + aPosition.z, aPosition.y) * 0.5;
#ifdef _KELVO_FADE
    gl_Position = worldToClip(setBack(vWorld, 0.4));
#else
    gl_Position = worldToClip(broughtForward(vWorld));
#endif
#ifdef _KELVO_LOW
    vBodyColor = shade();
#endif
}

#fragment
vec3 bodyColor()
{
#ifdef _KELVO_LOW
    return vBodyColor;
#else
    return shade();
#endif
}

#pass Forward
#vertex
void main() { placeVertex(); }
#fragment
void main() { fragColor = vec4(bodyColor(), 1.0); }

// A fading figure first lays down its depth, so that only its outer skin is blended and not every part inside.
#pass FadeDepth when _KELVO_FADE
#queue 2990
#colormask 0
#vertex
void main() { placeVertex(); }
#fragment
void main() { fragColor = vec4(0.0); }

#pass Fade when _KELVO_FADE
#blend One OneMinusSrcAlpha
#zwrite Off
#vertex
void main() { placeVertex(); }
#fragment
void main()
{
    float edge = 1.0 - abs(dot(normalize(vNormal), normalize(_CameraPosition - vWorld)));
    float paint = sqrt(_Fade); // thicker than the figure is opaque, or nobody could tell who it is
    fragColor = vec4(bodyColor(), 1.0) * mix(paint, sqrt(paint), edge) * (1.0 - 0.5 * _Translucent);
}

// A flame with a shadow looks solid, and so does a figure that has all but vanished.
#pass ShadowCaster
#vertex
void main()
{
    bool casts = aSurface.y <= GlowLimit && _Fade > 0.5;
    gl_Position = casts ? _ViewProjection * (vertexToWorld() * vec4(aPosition, 1.0)) : vec4(2.0, 2.0, 2.0, 1.0);
}
#fragment
void main() { }
