// The shape of a figure where something hides it, in its own colours and that of its side.
// It is drawn after the scenery and before any figure, so only scenery counts.
#shader "Kelvo/Silhouette"
#queue 2190
#ztest Greater
#zwrite Off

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
