// Draws the ground from above, with the shadow that the baked depth map throws on it in the red channel.
#shader "Hidden/Kelvo/GroundShadowBake"
#include "map_shadows.glsl"
#cull Off

varying vec3 vShadowPlace;

#vertex
void main()
{
    vec3 world = (objectToWorld() * vec4(aPosition, 1.0)).xyz;
    vShadowPlace = bakedShadowPlace(world, vec3(0.0));
    gl_Position = worldToClip(world);
}

#fragment
void main()
{
    vec3 spread = vec3(_KelvoBakedShadowParams.zw * 0.8, 0.0);
    fragColor = vec4((bakedShadowAt(vShadowPlace + spread) + bakedShadowAt(vShadowPlace - spread)) * 0.5, 1.0, 1.0, 1.0);
}
