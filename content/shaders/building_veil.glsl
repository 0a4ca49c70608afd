// A building drawn thinly over the heroes behind it, who were drawn as if it were not there. Where nobody is, it changes nothing.
#shader "Kelvo/BuildingVeil"
#include "board.glsl"
#queue 2230
#blend One OneMinusSrcAlpha
#offset 1 1

const float Opacity = 0.38;

varying vec4 vColor;

#vertex
vec3 place() { return (objectToWorld() * vec4(aPosition, 1.0)).xyz; }

// The depth comes first, so that only the outer skin is blended.
#pass Depth when VEIL
#colormask 0
#vertex
void main()
{
    gl_Position = worldToClip(place());
    vColor = vec4(0.0);
}
#fragment
void main() { fragColor = vec4(0.0); }

#pass Paint when VEIL
#queue 2231
#zwrite Off
#vertex
void main()
{
    vec3 world = place();
    vec3 normal = normalize(mat3(objectToWorld()) * aNormal);
    vec3 albedo = toLinear(aColor.rgb);
    vec3 lit = albedo * (directLight(normal, aColor.a, 1.0) + ambientLight(normal, aColor.a));
    vec3 color = gradeNight(toneMap(applyEmissive(lit, albedo, normal, aSurface.x)));
    gl_Position = worldToClip(world);
    vColor = vec4(withHaze(applyFogOfWar(color, visibility(world)), hazeAt(world)), 1.0) * Opacity;
}
#fragment
void main() { fragColor = vColor; }
