// The glow round a crystal or an ember: a quad that faces the camera, as large as its object's scale.
#shader "Kelvo/Halo"
#include "grading.glsl"
#queue 2900
#blend One One Zero One
#zwrite Off
#cull Off

#property vec4 _Color 1 1 1 1

varying vec2 vFromCenter;
varying vec3 vColor;

#vertex
void main()
{
    mat4 toWorld = objectToWorld();
    vec3 center = toWorld[3].xyz;
    float radius = length(toWorld[0].xyz);
    vec4 inView = _View * vec4(center, 1.0);
    // Drawn a little nearer than the light, so that its own holder does not cut it.
    inView.xyz += vec3(aPosition.xy * radius, 0.0) - normalize(inView.xyz) * radius * 0.45;
    gl_Position = _Projection * inView;
    vFromCenter = aPosition.xy;
    vColor = _Color.rgb * mix(0.28, 0.7, _Grade.y) * mix(0.3, 1.0, visibility(center)) * (1.0 - hazeAt(center));
}

#fragment
void main()
{
    float strength = saturate(1.0 - length(vFromCenter));
    fragColor = vec4(vColor * strength * strength * strength, 0.0);
}
