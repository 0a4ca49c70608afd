// The shape of a figure where scenery hides it, in its own colours and that of its side. It replaces the scenery in depth too, so that
// the figure, which is drawn later, shows there as if nothing stood before it. A translucent one lets the shape through.
#shader "Kelvo/Silhouette"
#queue 2190
#ztest Greater

#property vec4 _Color 1 1 1 1

varying vec3 vColor;

#vertex
// Grass and rough ground around the feet do not count as cover.
const float Clearance = 0.9;

const float SideShare = 0.1;

void main()
{
    mat4 toWorld = vertexToWorld();
    vec3 world = (toWorld * vec4(aPosition, 1.0)).xyz;
    vec3 toEye = normalize(_CameraPosition - world);
    float facing = saturate(dot(normalize(mat3(toWorld) * aNormal), toEye));
    vColor = mix(toDisplay(aColor.rgb), _Color.rgb, SideShare) * mix(1.0, 0.8, facing);
    gl_Position = worldToClip(world + toEye * Clearance);
}

#fragment
void main() { fragColor = vec4(vColor, 1.0); }
