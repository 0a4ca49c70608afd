// The shape of a figure where scenery hides it, in its own colours and that of its side. It replaces the scenery in depth too, so that
// the figure, which is drawn later, shows there as if nothing stood before it. A translucent one lets the shape through.
#shader "Kelvo/Silhouette"
#queue 2190
#ztest Greater

#property vec4 _Color 1 1 1 1
// Marks the material as one that follows a fading view.
#property float _Fade 1
#property float _Forward 0

varying vec3 vColor;

#vertex
#include "over_effects.glsl"

// Grass and rough ground around the feet do not count as cover.
const float Clearance = 0.9;

// Nor does the hem of a translucent skirt.
const float HemClearance = 0.2;

const float SideShare = 0.1;

void main()
{
    mat4 toWorld = vertexToWorld();
    vec3 world = (toWorld * vec4(aPosition, 1.0)).xyz;
    vec3 toEye = normalize(_CameraPosition - world);
    float facing = saturate(dot(normalize(mat3(toWorld) * aNormal), toEye));
    vColor = mix(toDisplay(aColor.rgb), _Color.rgb, SideShare) * mix(1.0, 0.8, facing);
#ifdef _KELVO_FADE
    // Drawn wherever the hidden line is, so that only that line's rim stays visible. A figure that has faded out leaves nothing.
    gl_Position = _Fade > 0.0 ? worldToClip(setBack(world, 0.5) + toEye * HemClearance) : vec4(2.0, 2.0, 2.0, 1.0);
#else
    gl_Position = worldToClip(world + toEye * Clearance);
#endif
}

#fragment
void main() { fragColor = vec4(vColor, 1.0); }
