// Copies the scene to the screen. While the own hero is dead it warps the colours through a lookup volume and greys them.
#shader "Hidden/FinalPass"
#include "full_screen.glsl"

#property sampler2D _MainTex black
uniform vec4 _KelvoDeathFx; // on, share of the lookup, share of grey
uniform sampler3D _KelvoDeathLut;

#fragment
void main()
{
    vec3 color = texture(_MainTex, vUv).rgb;
#ifdef DEATH_LOOK
    vec3 size = vec3(textureSize(_KelvoDeathLut, 0));
    vec3 warped = texture(_KelvoDeathLut, (color * (size - 1.0) + 0.5) / size).rgb;
    color = mix(color, warped, _KelvoDeathFx.y);
    color = mix(color, vec3(luminance(color)), _KelvoDeathFx.z);
#endif
    fragColor = vec4(color, 1.0);
}
