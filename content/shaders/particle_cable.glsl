// The tube of a cable. It keeps much of its colour in the dark, as other effects do.
#shader "KelvoParticleCable"
#include "lighting.glsl"
#queue 3000
#blend One OneMinusSrcAlpha
#cull Off

varying vec4 vColor;
varying vec2 vUv;
varying vec3 vNormal;
varying vec3 vAround;
varying vec3 vToEye;

#vertex
void main()
{
    vColor = aColor;
    vUv = aUv0.xy;
    vNormal = aUv1.xyz;
    vAround = vec3(aUv0.zw, aUv1.w);
    vToEye = _CameraPosition - aPosition;
    gl_Position = worldToClip(aPosition);
}

#fragment
#property sampler2D _MainTex white
#property sampler2D _NormalTex white
#property sampler2D _SpecTex white
// The vertices carry the tint already; here it colours the highlight.
#property vec4 _Tint 1 1 1 1
#property float _BumpStrength 1
#property float _SpecIntensity 1
#property float _SpecBloom 0
#property float _HasNormal 0
#property float _HasSpec 0

void main()
{
    vec3 bump = (texture(_NormalTex, vUv).xyz * 2.0 - 1.0) * _BumpStrength * _HasNormal;
    vec3 normal = normalize(vNormal + vAround * bump.x + cross(vNormal, vAround) * bump.y);
    float sun = saturate(dot(normal, _SunDirection) * 0.5 + 0.5);
    float highlight = pow(saturate(dot(normal, normalize(_SunDirection + normalize(vToEye)))), 24.0 / (1.0 + _SpecBloom));
    float gloss = mix(1.0, texture(_SpecTex, vUv).r, _HasSpec) * _SpecIntensity;
    vec3 color = toLinear(texture(_MainTex, vUv).rgb) * vColor.rgb * (0.3 + 1.1 * sun * sun) + _Tint.rgb * highlight * gloss;
    fragColor = vec4(toDisplay(color), 1.0) * min(vColor.a, 1.0);
}
