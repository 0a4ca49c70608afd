// Trees, cliffs, buildings and everything else that the content build has modelled.
#shader "Kelvo/Scenery"
#include "board.glsl"

#property vec4 _Color 1 1 1 1
// At 1 the colour takes the place of the model's own hues; multiplied, gold and violet would give mud.
#property float _Dye 0
#property vec4 _ObjectTint 1 1 1 1
#property float _ReceiveTreeShadow 1
// How far the wind bends the model, in metres for each square metre of height.
#property float _Sway 0
// One texel: the colour of the parts that glow.
#property sampler2D _ColorTex white
#instance vec4 _InstanceTintInv 0 0 0 0

#pass Forward
// The light is worked out for each vertex. The lowest quality finishes the colour there too; the others look up shadows for each pixel.
#ifdef _KELVO_LOW
varying vec3 vColor;
#else
varying vec3 vWorld;
varying vec3 vNormal;
varying vec4 vSunlit; // the light that shadows can take away; w: what the shadows of trees leave of it
varying vec4 vShaded; // the rest; w: how much of it shines through the fog of war
varying vec3 vShadowPlace;
varying float vHaze;
#endif

#vertex
void main()
{
    mat4 toWorld = objectToWorld();
    vec3 foot = toWorld[3].xyz;
    vec3 world = (toWorld * vec4(aPosition, 1.0)).xyz;
    world.xz += _Sway * aPosition.y * aPosition.y * sin(_Time.x * vec2(1.3, 0.9) + foot.xz * 0.35 + foot.zx * 0.11);
    vec3 squaredScale = vec3(dot(toWorld[0], toWorld[0]), dot(toWorld[1], toWorld[1]), dot(toWorld[2], toWorld[2]));
    vec3 normal = normalize(mat3(toWorld) * (aNormal / squaredScale));
    gl_Position = worldToClip(world);

    float occlusion = aColor.a;
    float emissive = aSurface.x;
    vec3 skin = emissive > 0.0 ? texelFetch(_ColorTex, ivec2(0), 0).rgb : vec3(1.0);
    vec3 paint = mix(aColor.rgb, vec3(dot(aColor.rgb, vec3(0.3, 0.3, 0.6))), _Dye);
    vec3 albedo = toLinear(paint * skin * _Color.rgb * _ObjectTint.rgb) * (1.0 - _InstanceTintInv.rgb);
    vec3 shaded = albedo * ambientLight(normal, occlusion) + lampLight(albedo, glowAt(world) * mix(0.2, 0.5, _Grade.y), occlusion);
    shaded += rimLight(normal, normalize(_CameraPosition - world), occlusion) * 0.22;
    shaded = applyEmissive(shaded, albedo, normal, emissive);
    vec3 sunlit = albedo * directLight(normal, occlusion, cloudShade(world)) * (1.0 - 0.9 * emissive);
    float throughFog = 0.55 * emissive;

#ifdef _KELVO_LOW
    vColor = withHaze(applyFogOfWar(gradeNight(toneMap(shaded + sunlit * 0.9)), max(visibility(world), throughFog)), hazeAt(world));
#else
    float nearGround = _ReceiveTreeShadow * smoothstep(2.5, 0.5, world.y - foot.y);
    vWorld = world;
    vHaze = hazeAt(world);
    vNormal = normal;
    vSunlit = vec4(sunlit, mix(1.0, groundShadows(world).y, nearGround));
    vShaded = vec4(shaded, throughFog);
    vShadowPlace = bakedShadowPlace(world, normal);
#endif
}

#fragment
void main()
{
#ifdef _KELVO_LOW
    fragColor = vec4(vColor, 1.0);
#else
    float shadow = min(min(realtimeShadow(vWorld, vNormal), bakedShadowAt(vShadowPlace)), vSunlit.w);
    fragColor = vec4(withHaze(finish(vShaded.rgb + vSunlit.rgb * shadow, max(visibility(vWorld), vShaded.w)), vHaze), 1.0);
#endif
}

#include "shadow_caster.glsl"
