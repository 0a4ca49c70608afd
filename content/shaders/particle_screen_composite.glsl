// Lays the low-resolution target of the screen effects, which is already premultiplied, over the frame.
#shader "KelvoParticleScreenComposite"
#queue 3100
#blend One OneMinusSrcAlpha
#ztest Always
#zwrite Off
#cull Off

#property sampler2D _MainTex transparent

varying vec2 vUv;

#vertex
void main()
{
    vUv = aPosition.xy * 0.5 + 0.5;
    gl_Position = vec4(aPosition.xy, 0.0, 1.0);
}

#fragment
void main()
{
    fragColor = texture(_MainTex, vUv);
}
