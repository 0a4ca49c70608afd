// A plain solid: vertex colours and a texture under the light of the world.
#shader "Kelvo/Lit"
#include "lighting.glsl"

#property vec4 _Color 1 1 1 1
#property vec4 _ObjectTint 1 1 1 1
#property sampler2D _MainTex white
#property float _Rim 0.22

#pass Forward
varying vec3 vWorld;
varying vec3 vNormal;
varying vec3 vAlbedo;
varying vec4 vUvSurface; // texture coordinates, occlusion, emissive

#vertex
void main()
{
    mat4 toWorld = vertexToWorld();
    vWorld = (toWorld * vec4(aPosition, 1.0)).xyz;
    vNormal = mat3(toWorld) * aNormal;
    vAlbedo = aColor.rgb * toLinear(_Color.rgb * _ObjectTint.rgb);
    vUvSurface = vec4(aUv0.xy, aSurface.xy);
    gl_Position = worldToClip(vWorld);
}

#fragment
void main()
{
    vec3 normal = normalize(vNormal);
    vec3 albedo = vAlbedo * toLinear(texture(_MainTex, vUvSurface.xy).rgb);
    float occlusion = vUvSurface.z;
    vec3 color = albedo * (directLight(normal, occlusion, sunShadow(vWorld, normal)) + ambientLight(normal, occlusion));
    color += rimLight(normal, normalize(_CameraPosition - vWorld), occlusion) * _Rim;
    fragColor = vec4(finish(applyEmissive(color, albedo, normal, vUvSurface.w), vWorld), 1.0);
}

#include "shadow_caster.glsl"
