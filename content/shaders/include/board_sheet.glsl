// What the two sheets that cover the board share: the ground and the water.
#include "board.glsl"

varying vec3 vWorld;
varying float vHaze;

vec4 surfacesAt(vec3 world) { return textureLod(_KelvoBoardSurfaces, boardPlace(world), 0.0); }

float stillShadow(vec3 world)
{
    vec2 still = groundShadows(world);
    return min(still.x, still.y);
}

// The lowest quality is meant for software rasterisers. It lights this grey for each vertex, and the pixels only have to colour it.
const vec3 MiddleGrey = vec3(0.3);

vec3 flatLight(vec3 litGrey) { return gradeNight(toneMap(litGrey)) / sqrt(MiddleGrey); }

#vertex
void placeVertex()
{
    vWorld = (objectToWorld() * vec4(aPosition, 1.0)).xyz;
    vHaze = hazeAt(vWorld);
    gl_Position = worldToClip(vWorld);
}

#common
