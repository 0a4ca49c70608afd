// Trees, cliffs, buildings and everything else that the content build has modelled.
#shader "Kelvo/Scenery"
#include "board.glsl"

#property vec4 _Color 1 1 1 1
#property vec4 _ObjectTint 1 1 1 1
#property float _ReceiveTreeShadow 1
// How far the wind bends the model, in metres for each square metre of height.
#property float _Sway 0
// One texel: the colour of the parts that glow.
#property sampler2D _ColorTex white
#instance vec4 _InstanceTintInv 0 0 0 0

#pass Forward
varying vec3 vWorld;
varying vec4 vSunlit;  // the light that shadows can take away; w: what the shadows of trees leave of it
varying vec3 vShaded;  // the rest
varying vec3 vShadowPlace;
varying vec3 vNormal;

#vertex
void main()
{
    mat4 toWorld = objectToWorld();
    vec3 foot = toWorld[3].xyz;
    vWorld = (toWorld * vec4(aPosition, 1.0)).xyz;
    vWorld.xz += _Sway * aPosition.y * aPosition.y * sin(_Time.x * vec2(1.3, 0.9) + foot.xz * 0.35 + foot.zx * 0.11);
    vNormal = normalize(mat3(toWorld) * (aNormal / vec3(dot(toWorld[0], toWorld[0]), dot(toWorld[1], toWorld[1]), dot(toWorld[2], toWorld[2]))));
    vShadowPlace = bakedShadowPlace(vWorld, vNormal);
    gl_Position = worldToClip(vWorld);

    float occlusion = aColor.a;
    float emissive = aSurface.x;
    vec3 albedo = toLinear(aColor.rgb * _Color.rgb * _ObjectTint.rgb) * (1.0 - _InstanceTintInv.rgb);
    if (emissive > 0.0)
        albedo *= toLinear(textureLod(_ColorTex, vec2(0.5), 0.0).rgb);
    vec3 shaded = albedo * ambientLight(vNormal, occlusion) + lampLight(albedo, glowAt(vWorld) * mix(0.2, 0.5, _Grade.y), occlusion);
    shaded += rimLight(vNormal, normalize(_CameraPosition - vWorld), occlusion) * 0.22;
    vShaded = applyEmissive(shaded, albedo, vNormal, emissive);

    float nearGround = _ReceiveTreeShadow * smoothstep(2.5, 0.5, vWorld.y - foot.y);
    vSunlit.rgb = albedo * directLight(vNormal, occlusion, cloudShade(vWorld)) * (1.0 - 0.9 * emissive);
    vSunlit.w = mix(1.0, groundShadows(vWorld).y, nearGround);
}

#fragment
void main()
{
    float shadow = min(min(realtimeShadow(vWorld, vNormal), bakedShadowAt(vShadowPlace)), vSunlit.w);
    fragColor = vec4(finish(vShaded + vSunlit.rgb * shadow, vWorld), 1.0);
}

#include "shadow_caster.glsl"
