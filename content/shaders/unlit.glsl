// Display colours as they are, blended by their alpha: colour times vertex colour times texture.
#shader "Kelvo/Unlit"
#queue 3000
#blend One OneMinusSrcAlpha
#zwrite Off
#cull Off

#instance vec4 _Color 1 1 1 1
#property sampler2D _MainTex white

varying vec4 vColor;
varying vec2 vUv;

#vertex
void main()
{
    vColor = aColor * _Color;
    vUv = aUv0.xy;
    gl_Position = _ViewProjection * (vertexToWorld() * vec4(aPosition, 1.0));
}

#fragment
void main()
{
    vec4 color = vColor * texture(_MainTex, vUv);
    fragColor = vec4(color.rgb * color.a, color.a);
}
