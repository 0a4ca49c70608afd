// The line round a figure: its back faces, swollen by a fixed number of pixels and set back so far that only large forms are outlined.
#shader "Kelvo/Contour"
#include "grading.glsl"
#queue 2210
#cull Front
#blend One OneMinusSrcAlpha
#ztest [_ZTest]
#zwrite [_ZWrite]

#property float _ZTest 2
#property float _ZWrite 1

// Mixed into the body's own colour by its alpha.
#property vec4 _Ink 0.07 0.045 0.13 0.86
// Pixels on a screen 1080 high.
#property float _Width 1.9
// Metres along the line of sight.
#property float _Setback 0.1
// The line is left out on a figure that is nearer to the camera than this, in metres.
#property float _Nearest 0
// Marks the material as one that follows a fading view; a translucent figure has no contour but the one over effects.
#property float _Fade 1
#property float _Forward 0

varying vec4 vColor;

#vertex
#include "over_effects.glsl"

const float ThinnestLine = 1.1;

// The mesher keeps the direction in which a corner swells in the place of texture coordinates, as two angles.
vec3 swelling() { return vec3(cos(aUv0.y) * sin(aUv0.x), sin(aUv0.y), cos(aUv0.y) * cos(aUv0.x)); }

void main()
{
#if defined(_KELVO_FADE) && !defined(_KELVO_OVER_EFFECTS)
    gl_Position = vec4(2.0, 2.0, 2.0, 1.0);
#else
    mat4 toWorld = vertexToWorld();
    vec3 world = (toWorld * vec4(aPosition, 1.0)).xyz;
#ifdef _KELVO_FADE
    gl_Position = worldToClip(setBack(world, 0.5));
#else
    gl_Position = worldToClip(broughtForward(world) + normalize(world - _CameraPosition) * _Setback);
#endif

    vec2 outward = (mat3(_View) * normalize(mat3(toWorld) * swelling())).xy;
    float pixels = max(_Width * _TargetSize.y / 1080.0, ThinnestLine);
    gl_Position.xy += outward / max(length(outward), 0.5) * pixels * 2.0 * _TargetSize.zw * gl_Position.w;

    vColor = vec4(withHaze(mix(toDisplay(aColor.rgb), _Ink.rgb, _Ink.a), hazeAt(world)), 1.0);
    vColor *= step(_Nearest, distance(world, _CameraPosition));
#ifdef _KELVO_OVER_EFFECTS
    vColor *= shineThrough(world);
#endif
#endif
}

#fragment
void main() { fragColor = vColor; }
