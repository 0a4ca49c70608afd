// A soft disc, or with RING a ring with dark edges, of radius 1 in the mesh's x-y plane.
#shader "Kelvo/GroundMark"
#queue 2150
#blend One OneMinusSrcAlpha
#zwrite Off
#cull Off

#instance vec4 _Color 1 1 1 1

varying vec2 vPlace;
varying vec4 vColor;

#vertex
// The drawn ground is rougher than the height field. Along the line of sight the mark gets clear of it and stays put on the screen.
const float Clearance = 0.3;
// On a ramp it must also clear the steps that stand out of the slope.
const float ClearancePerSlope = 1.2;

void main()
{
    vPlace = aPosition.xy * 1.15;
    vColor = _Color;
    vec3 world = (objectToWorld() * vec4(vPlace, 0.0, 1.0)).xyz;
    float slope = length(normalize(cross(objectToWorld()[0].xyz, objectToWorld()[1].xyz)).xz);
    gl_Position = worldToClip(world + normalize(_CameraPosition - world) * (Clearance + ClearancePerSlope * slope));
}

#fragment
void main()
{
    float radius = length(vPlace);
    vec3 color = vColor.rgb;
#ifdef RING
    float cover = saturate((0.095 - abs(radius - 1.0)) / fwidth(radius) + 0.5);
    color *= mix(0.25, 1.0, saturate((0.06 - abs(radius - 1.0)) / fwidth(radius) + 0.5));
#else
    float cover = 1.0 - smoothstep(0.55, 1.0, radius);
#endif
    fragColor = vec4(color, 1.0) * vColor.a * cover;
}
