// The background of a portrait: felt of one colour, lighter toward the upper left, with a disc cut out of a second layer.
#shader "Hidden/Felt"
#ztest Always
#zwrite Off
#cull Off

#property vec4 _Color 1 1 1 1

varying vec2 vPlace;

#vertex
void main()
{
    vPlace = aPosition.xy * _TargetSize.xy / min(_TargetSize.x, _TargetSize.y);
    gl_Position = vec4(aPosition.xy, 0.0, 1.0);
}

#fragment
float disc(vec2 center, float softness) { return 1.0 - smoothstep(1.08 - softness, 1.08 + softness, distance(vPlace, center)); }

void main()
{
    float inside = disc(vec2(0.0, -0.05), 0.012);
    float lit = disc(vec2(0.05, -0.11), 0.04);
    float tone = mix(0.86, mix(0.92, 1.16, lit), inside) + 0.07 * (vPlace.y - 0.5 * vPlace.x);
    fragColor = vec4(_Color.rgb * tone, 1.0);
}
