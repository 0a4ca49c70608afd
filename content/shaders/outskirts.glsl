// The floor of the woods beyond the board, which the pictures of the board don't cover. Little of it shows between the trees.
#shader "Kelvo/Outskirts"
#include "ground_colour.glsl"

varying vec4 vLight; // w: visibility
varying float vLevel;

#vertex
void main()
{
    placeVertex();
    vLight = vec4(flatLight(groundLight(MiddleGrey, aNormal, 0.55, 0.4, vec3(0.0))), visibility(vWorld));
    vLevel = step(0.5, aNormal.y);
}

#fragment
void main()
{
    const float FarAway = 9.0;
    float glowing;
    vec3 albedo = albedoOf(survey(vec3(FarAway), vec4(1.6, vec3(FarAway))), vLevel, glowing);
    fragColor = vec4(withHaze(applyFogOfWar(flatTone(subdued(albedo)) * vLight.rgb, vLight.w), vHaze), 1.0);
}
