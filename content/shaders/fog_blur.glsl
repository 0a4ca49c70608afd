// Softens the cells of the fog of war, along one axis in each pass. Three filtered reads make a five-cell binomial kernel.
#shader "KelvoFowBlur"
#include "full_screen.glsl"

#property sampler2D _MainTex black

#fragment
vec4 blurred(vec2 axis)
{
    vec2 reach = 1.2 * axis / vec2(textureSize(_MainTex, 0));
    return texture(_MainTex, vUv) * 0.375 + (texture(_MainTex, vUv - reach) + texture(_MainTex, vUv + reach)) * 0.3125;
}

#pass Across
#fragment
void main() { fragColor = blurred(vec2(1.0, 0.0)); }

#pass Along
#fragment
void main() { fragColor = blurred(vec2(0.0, 1.0)); }
