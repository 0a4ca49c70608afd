// An interface graphic greyed out, dimmed or washed with a colour, whose alpha is the strength of the wash.
#shader "Kelvo/LumaroUI"
#include "interface.glsl"
#property float _Saturation 1
#property float _Brightness 1
#property float _Contrast 1
#property vec4 _Wash 1 1 1 1

#fragment
void main()
{
    vec4 color = interfaceColor();
    vec3 saturated = mix(vec3(luminance(color.rgb)), color.rgb, _Saturation);
    vec3 contrasted = mix(vec3(0.5 * color.a), saturated, _Contrast);
    fragColor = vec4(contrasted * _Brightness * mix(vec3(1.0), _Wash.rgb, _Wash.a), color.a);
}
