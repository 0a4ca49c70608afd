// Darkens what the team does not see on a map. Its texture is the team's vision.
#shader "KelvoMinimapFog"
#include "interface.glsl"
#property vec4 _Hidden 0.02 0.02 0.07 0.4

#fragment
void main()
{
    float hidden = 1.0 - smoothstep(0.0, 1.0, interfaceTexel().r);
    fragColor = vec4(_Hidden.rgb, 1.0) * _Hidden.a * hidden * vColor.a;
}
