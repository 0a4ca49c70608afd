// The shadows that are baked when a match starts. 1 is in the sun.

uniform sampler2DShadow _KelvoBakedShadowMap;
uniform mat4 _KelvoBakedShadowMatrix;
uniform vec4 _KelvoBakedShadowParams; // on, strength, half a texel

uniform sampler2D _KelvoGroundShadowMap; // red: what stands still, green: trees
uniform vec4 _KelvoGroundShadowParams;   // on
uniform vec4 _KelvoTreeShadowRect;       // corner, reciprocal size
uniform vec4 _KelvoTreeShadowParams;     // on, strength

// The depth map spans the whole board, so its texels are large and the lookup has to keep well off the surface.
vec3 bakedShadowPlace(vec3 world, vec3 normal)
{
    vec3 at = (_KelvoBakedShadowMatrix * vec4(world + normal * 1700.0 * _KelvoBakedShadowParams.z, 1.0)).xyz;
    return vec3(at.xy, min(at.z - 0.0004, 0.9999));
}

float bakedShadowAt(vec3 at)
{
    return mix(1.0, textureLod(_KelvoBakedShadowMap, at, 0.0), _KelvoBakedShadowParams.x * _KelvoBakedShadowParams.y);
}

float bakedShadow(vec3 world, vec3 normal) { return bakedShadowAt(bakedShadowPlace(world, normal)); }

// The shadows that fall on the ground below a place: of what stands still, and of trees.
vec2 groundShadows(vec3 world)
{
    vec2 lit = textureLod(_KelvoGroundShadowMap, (world.xz - _KelvoTreeShadowRect.xy) * _KelvoTreeShadowRect.zw, 0.0).rg;
    return mix(
        vec2(1.0), smoothstep(0.08, 0.92, lit), vec2(_KelvoGroundShadowParams.x, _KelvoTreeShadowParams.x * _KelvoTreeShadowParams.y));
}
