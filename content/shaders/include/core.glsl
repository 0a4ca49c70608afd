// Part of every shader: the camera, the vertex inputs and the data of the instance that is being drawn.

uniform mat4 _View;
uniform mat4 _Projection;
uniform mat4 _ViewProjection;
uniform vec3 _CameraPosition;
uniform vec4 _TargetSize; // width, height and their reciprocals
uniform vec4 _Time;       // scaled clock, unscaled clock, scaled frame time
uniform vec4 _DrawData;   // first texel of the instance data, texels per instance, receives shadows

float saturate(float value) { return clamp(value, 0.0, 1.0); }
vec3 saturate(vec3 value) { return clamp(value, 0.0, 1.0); }
float luminance(vec3 color) { return dot(color, vec3(0.2126, 0.7152, 0.0722)); }
vec3 toLinear(vec3 srgb) { return srgb * (srgb * (srgb * 0.305306011 + 0.682171111) + 0.012522878); }
vec3 toDisplay(vec3 linear) { return pow(max(linear, 0.0), vec3(1.0 / 2.2)); }

#vertex
#define varying out

layout(location = 0) in vec3 aPosition;
layout(location = 1) in vec3 aNormal;
layout(location = 2) in vec4 aColor;
layout(location = 3) in vec4 aUv0;
layout(location = 4) in vec4 aUv1;
layout(location = 5) in vec4 aUv2;
layout(location = 6) in vec4 aSurface; // occlusion, emissive, gloss
layout(location = 7) in vec3 aSkin;    // bone, second bone, weight of the second

// Passes that draw the same mesh twice must arrive at the same depth.
invariant gl_Position;

// For each instance: three rows of its matrix, its instance values, three rows for each bone.
uniform samplerBuffer _InstanceData;

vec4 instanceTexel(int index) { return texelFetch(_InstanceData, int(_DrawData.x) + gl_InstanceID * int(_DrawData.y) + index); }
vec4 instanceValue(int index) { return instanceTexel(3 + index); }

mat4 instanceMatrix(int index)
{
    return transpose(mat4(instanceTexel(index), instanceTexel(index + 1), instanceTexel(index + 2), vec4(0.0, 0.0, 0.0, 1.0)));
}

mat4 objectToWorld() { return instanceMatrix(0); }
mat4 boneToWorld(float bone) { return instanceMatrix(3 + INSTANCE_VALUES + 3 * int(bone)); }

// Like objectToWorld, but follows the bones of a skinned mesh.
mat4 vertexToWorld()
{
#ifdef SKINNED
    return boneToWorld(aSkin.x) * (1.0 - aSkin.z) + boneToWorld(aSkin.y) * aSkin.z;
#else
    return objectToWorld();
#endif
}

vec4 worldToClip(vec3 world) { return _ViewProjection * vec4(world, 1.0); }

#fragment
#define varying in

out vec4 fragColor;

#common
