// The boxes and arrows of the camp hints: flat vertex colours, drawn over slopes and trees so that a box is always seen whole.
#shader "Kelvo/CampHint"
#queue 3150
#blend One OneMinusSrcAlpha
#zwrite Off
#ztest Always
#cull Off

varying vec4 vColor;

#vertex
void main()
{
    vColor = aColor;
    gl_Position = worldToClip(aPosition);
}

#fragment
void main()
{
    fragColor = vec4(vColor.rgb * vColor.a, vColor.a);
}
