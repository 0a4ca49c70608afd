// A pass that covers its whole target with the full-screen quad.
#ztest Always
#zwrite Off
#cull Off

varying vec2 vUv;

#vertex
void main()
{
    vUv = aPosition.xy * 0.5 + 0.5;
    gl_Position = vec4(aPosition.xy, 0.0, 1.0);
}

#common
