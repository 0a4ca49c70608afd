// The ground: layers of cut felt, each throwing a thin shadow on the one below, with roads, paving and beaches sunk into them.
#include "board_sheet.glsl"

// Tiles to a metre of the four layers of detail: broad noise, fine noise, brush dabs, paving stones.
#property vec4 _UV0 0.01282 0 0 0
#property vec4 _UV1 0.10417 0 0 0
#property vec4 _UV2 0.32258 0 0 0
#property vec4 _UV3 0.08696 0 0 0

uniform sampler2D _KelvoBoardSurroundings; // distances to a trunk, a camp floor, a cliff and a trail

// By day the ground is darker, greyer and cooler than it is painted, so that figures stand out from it.
vec3 subdued(vec3 albedo)
{
    float light = luminance(albedo);
    return mix(mix(light * vec3(0.85, 1.0, 1.2), albedo, 0.93) * max(0.69, 0.98 - 1.1 * light), albedo, _Grade.y);
}

vec3 groundLight(vec3 albedo, vec3 normal, float occlusion, float shadow, vec3 glow)
{
    return albedo * (directLight(normal, occlusion, shadow) + ambientLight(normal, occlusion)) + lampLight(albedo, glow, occlusion);
}

vec4 surroundingsAt(vec3 world) { return textureLod(_KelvoBoardSurroundings, boardPlace(world), 0.0); }

#fragment
const vec2 TowardSun = vec2(-0.30, -0.13);
const mat2 BroadTurn = mat2(0.799, 0.602, -0.602, 0.799);
const vec2 FeltLevels = vec2(0.424, 0.604);

// Everything that is known about one place. Distances are metres, negative inside.
struct Place
{
    vec2 at;
    float height;
    float broad;        // noise with features of some metres
    float broadSunward; // the same a little toward the sun
    float fine;
    float burnt;        // 0 in the south-west, 1 in the north-east
    float road;
    float roadSunward;
    float waterline;
    float paving;
    float trunk;
    float camp;
    float cliff;
    float trail;
};

vec3 bySide(Place place, int living, int burnt) { return mix(paint(living), paint(burnt), place.burnt); }

Place survey(vec3 surfaces, vec4 surroundings)
{
    Place place;
    place.at = vWorld.xz;
    place.height = vWorld.y;
    place.broad = noiseAt(BroadTurn * place.at * _UV0.x);
#ifdef _KELVO_LOW
    place.fine = 0.5;
    place.broadSunward = place.broad + 0.008;
    float roadStep = 0.18;
#else
    place.fine = noiseAt(place.at * _UV1.x);
    place.broadSunward = noiseAt(BroadTurn * (place.at + TowardSun) * _UV0.x);
    float roadStep = toMetres(surfacesAt(vWorld + vec3(TowardSun.x, 0.0, TowardSun.y))).r - surfaces.r;
#endif
    float wobble = place.broad - 0.5;
    float grain = place.fine - 0.5;
    place.burnt = cut(0.0, place.at.x + place.at.y + wobble * 14.0 + grain * 2.5);
    place.road = surfaces.r + wobble * 1.1 + grain * 0.15;
    place.roadSunward = place.road + roadStep;
    place.waterline = surfaces.g;
    place.paving = surfaces.b;
    place.trunk = surroundings.r + grain * 2.0;
    place.camp = surroundings.g + wobble * 2.0 + grain * 0.5;
    place.cliff = surroundings.b;
    place.trail = surroundings.a + wobble * 2.2 + grain * 1.3;
    return place;
}

vec3 felt(Place place)
{
    vec2 layer = vec2(cut(FeltLevels.x, place.broad), cut(FeltLevels.y, place.broad));
    vec2 beside = smoothstep(FeltLevels - 0.0055, FeltLevels + 0.0055, vec2(place.broadSunward));
    vec3 color = mix(bySide(place, 0x6C8A4E, 0x6A605A), bySide(place, 0x819C55, 0x7E7268), layer.x);
    color = mix(color, bySide(place, 0x9CAE62, 0x947A62), layer.y) * mix(0.96, 1.04, place.fine);
#ifndef _KELVO_LOW
    color *= mix(0.97, 1.07 - 0.05 * place.burnt, texture(_KelvoBoardDetail, place.at * _UV2.x).b);
#endif
    color *= 1.0 - 0.2 * dot(1.0 - layer, beside) + 0.12 * dot(layer, 1.0 - beside);
    color = mix(color, bySide(place, 0xB0AC6E, 0x9A8C7C), 0.3 * (1.0 - cut(0.9, place.trail)));
    color = mix(color, bySide(place, 0x4C6440, 0x403430), 0.8 * smoothstep(2.5, 1.5, place.trunk));
    return color * (1.0 + 0.2 * (1.0 - cut(0.8 + place.fine * 0.9, place.cliff)) * step(3.0, place.height));
}

vec3 withCampFloor(vec3 color, Place place)
{
    color *= 1.0 - 0.25 * smoothstep(0.3, 0.1, place.camp);
    vec3 earth = bySide(place, 0xA8936A, 0x968068) * mix(1.08, 1.0, cut(-1.3, place.camp));
    earth *= 0.94 + 0.06 * place.fine + 0.06 * cut(0.56, place.fine);
    return mix(earth, color, cut(0.0, place.camp));
}

// The road lies below the felt: shaded on its sunny side, while the turf across it catches the light.
vec3 withRoad(vec3 color, Place place)
{
    float turf = cut(0.0, place.road);
    float turfSunward = smoothstep(-0.07, 0.07, place.roadSunward);
    vec3 road = mix(bySide(place, 0xCDB68C, 0xB4AA9A), bySide(place, 0xBFA57C, 0x988C80), cut(-1.3, place.road + (place.fine - 0.5) * 1.3));
    road *= mix(0.965, 1.035, place.fine) * (1.0 - 0.32 * turfSunward);
    road *= 1.0 + 0.045 * cut(0.6, place.broad + (place.fine - 0.5) * 0.25);
    return mix(road, color * (1.2 - 0.2 * turfSunward), turf);
}

vec3 withBeach(vec3 color, Place place)
{
    float shore = place.height + (place.broad - 0.5) * 0.9 + (place.fine - 0.5) * 0.5;
    vec3 sand = mix(bySide(place, 0x93B09A, 0x86A29A), bySide(place, 0xCDBB94, 0xA49886), smoothstep(-1.2, 0.0, place.waterline));
    sand *= mix(0.94, 1.06, place.fine) * (1.0 - 0.24 * smoothstep(0.55, 0.2, abs(place.waterline)));
    return mix(sand, color, cut(1.13, shore));
}

#ifdef _KELVO_TERRAIN_PARALLAX
const float JointDepth = 0.14;

// Into a joint one sees at a slant: where the sight ends below a stone, it meets that stone's side.
float sideOfStone(vec2 at)
{
    vec3 toEye = _CameraPosition - vWorld;
    vec2 floorSeen = at - toEye.xz * (JointDepth / max(toEye.y, JointDepth));
    return smoothstep(0.05, 0.13, textureLod(_KelvoBoardDetail, floorSeen * _UV3.x, 0.0).g);
}
#endif

// Whole stones drop out at the rim. Some joints of the burnt side glow.
vec3 withPaving(vec3 color, Place place, inout float glowing)
{
    vec4 stones = textureLod(_KelvoBoardDetail, place.at * _UV3.x, 0.0);
    float joint = 1.0 - smoothstep(0.05, 0.13, stones.g);
    float paved = step(place.paving + (stones.a - 0.5) * 1.6, 0.0);
    vec3 stone = mix(bySide(place, 0xB5A282, 0x4C4444), bySide(place, 0xD0BF9C, 0x6C625E), stones.a);
    float embers = place.burnt * smoothstep(0.36, 0.56, place.broad) * smoothstep(0.08, 0.035, stones.g) * paved * 0.85;
    glowing = max(glowing, embers);
    vec3 seam = mix(color * 0.85, bySide(place, 0x76854C, 0x2A2026), step(place.paving, -0.8));
#ifdef _KELVO_TERRAIN_PARALLAX
    seam = mix(seam, stone * 0.5, sideOfStone(place.at));
#endif
    return mix(color, mix(stone, seam, joint), paved);
}

// How far the ash has split: along the verges of roads and round buildings, and rarely in the open. More would look like floor tiles.
float cracking(Place place)
{
    float verge = smoothstep(3.4, 1.2, place.road) * smoothstep(0.3, 0.44, place.broad);
    float yard = smoothstep(3.4, 1.0, place.paving) * smoothstep(0.3, 0.5, place.broad);
    float plain = smoothstep(-0.5, 0.3, min(min(place.road, place.camp), place.height - 2.0));
    return max(max(verge, yard), smoothstep(0.72, 0.84, place.broad) * 0.8) * plain * place.burnt;
}

vec3 withCracks(vec3 color, Place place, float open, inout float glowing)
{
    float joint = textureLod(_KelvoBoardDetail, place.at / 21.0, 0.0).g + (1.0 - open * (0.35 + 1.2 * place.fine)) * 0.075;
    glowing = smoothstep(0.06, 0.03, joint);
    return mix(color, paint(0x4A2418), smoothstep(0.24, 0.06, joint) * open * 0.8);
}

vec3 albedoOf(Place place, float level, out float glowing)
{
    glowing = 0.0;
    vec3 albedo = withBeach(withRoad(withCampFloor(felt(place), place), place), place);
    float open = cracking(place);
    if (open > 0.01)
        albedo = withCracks(albedo, place, open, glowing);
    if (place.paving < 0.8)
        albedo = withPaving(albedo, place, glowing);
    return mix(bySide(place, 0x7A6852, 0x38313C), albedo, level);
}

#common
