// Lays the low-resolution target of the screen effects, which is already premultiplied, over the frame.
#shader "KelvoParticleScreenComposite"
#queue 3100
#blend One OneMinusSrcAlpha
#include "full_screen.glsl"

#property sampler2D _MainTex transparent

#fragment
void main()
{
    fragColor = texture(_MainTex, vUv);
}
