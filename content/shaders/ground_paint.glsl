// Paints the ground's colour from above, with all the detail of the higher qualities; with DECAL, a flat model that lies on it.
#shader "Hidden/Kelvo/GroundPaint"
#undef _KELVO_LOW
#include "ground_colour.glsl"
#cull Off

varying vec3 vDecal;

#vertex
void main()
{
    placeVertex();
    vDecal = toLinear(aColor.rgb);
}

#fragment
void main()
{
    float glowing = 0.0;
#ifdef DECAL
    vec3 albedo = vDecal;
#else
    vec3 albedo = albedoOf(survey(toMetres(surfacesAt(vWorld)).rgb, toMetres(surroundingsAt(vWorld))), 1.0, glowing);
#endif
    fragColor = vec4(sqrt(albedo), glowing);
}
