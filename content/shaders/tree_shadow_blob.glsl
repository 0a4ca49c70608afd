// The shadow of one tree in the green channel of the ground's shadow picture. The quad's x runs from the trunk along the light.
#shader "Hidden/Kelvo/TreeShadowBlob"
#material "TreeShadowBlob"
#ztest Always
#zwrite Off
#cull Off
#colormask G

#property float _Density 0.9

varying vec2 vPlace;

#vertex
void main()
{
    vPlace = aPosition.xy;
    gl_Position = worldToClip((objectToWorld() * vec4(aPosition, 1.0)).xyz);
}

#pass Blob
#blend One One
#blendop Min
#fragment
// The distance from the middle of one of the crown's cushions, 1 at its lobed edge.
float cushion(float along, vec2 radius)
{
    vec2 offset = (vPlace - vec2(along, 0.0)) / radius;
    return length(offset) * (1.0 + 0.06 * sin(6.0 * atan(offset.y, offset.x) + along * 9.0));
}

void main()
{
    float crown = min(cushion(-0.14, vec2(0.6, 0.84)), min(cushion(0.26, vec2(0.44, 0.6)), cushion(0.64, vec2(0.27, 0.34))));
    fragColor = vec4(1.0 - _Density * smoothstep(1.08, 0.88, crown));
}

#pass Wipe
#fragment
void main() { fragColor = vec4(1.0); }
