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

// The colour of its side stays at the edges, in place of the line round a hero in plain sight.
const float SideShare = 0.1;
const float SideShareOfEdges = 0.9;

void main()
{
    mat4 toWorld = vertexToWorld();
    vec3 world = (toWorld * vec4(aPosition, 1.0)).xyz;
    vec3 toEye = normalize(_CameraPosition - world);
    float facing = saturate(dot(normalize(mat3(toWorld) * aNormal), toEye));
    float edge = smoothstep(0.5, 0.2, facing);
    vColor = mix(toDisplay(aColor.rgb), _Color.rgb, mix(SideShare, SideShareOfEdges, edge)) * mix(0.8, 1.0, max(facing, edge));
    gl_Position = worldToClip(world + toEye * Clearance);
}

#fragment
void main() { fragColor = vec4(vColor, 1.0); }
