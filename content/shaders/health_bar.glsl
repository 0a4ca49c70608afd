// A health bar: a dark rounded plate, the fill with its trails, and a tick for every so much health. Edges are measured in pixels.
#shader "Kelvo/HealthBar"
#material "UI/Mobile/HealthBar"
// Over the effects, but under the moment of a hit.
#queue 3004
#blend One OneMinusSrcAlpha
#ztest Always
#zwrite Off
#cull Off

#property vec4 _Border 0.12 0.125 2 0
#instance float _Fill 1
#instance vec4 _BarColor 1 1 1 1
#instance vec4 _Trail 0 2 0 0
#instance vec4 _HealColor 1 1 1 1
#instance float _MinorAlpha 0

varying vec2 vUv;
flat varying vec4 vColorAndFill;
flat varying vec4 vTrail; // end of the hurt trail, start of the heal trail, marker spacing, marker count
flat varying vec3 vHealColor;
flat varying vec2 vMarkerAlpha; // minor, major

#vertex
void main()
{
    vUv = aUv0.xy;
    vColorAndFill = vec4(_BarColor.rgb, _Fill);
    vTrail = _Trail;
    vHealColor = _HealColor.rgb;
    vMarkerAlpha = vec2(_MinorAlpha, _HealColor.a);
    gl_Position = worldToClip((objectToWorld() * vec4(aPosition, 1.0)).xyz);
}

#fragment
const vec3 Plate = vec3(0.04, 0.035, 0.06);
const vec3 Empty = vec3(0.15, 0.13, 0.18);
const vec3 Hurt = vec3(1.0, 0.93, 0.78);
const float MajorEvery = 4.0;

float boxCoverage(vec2 fromCenter, vec2 halfSize, float radius)
{
    vec2 corner = abs(fromCenter) - halfSize + radius;
    return saturate(0.5 + radius - length(max(corner, 0.0)) - min(max(corner.x, corner.y), 0.0));
}

float before(float edge, float along, float pixels) { return saturate((edge - along) * pixels + 0.5); }

float marker(float along, float pixels)
{
    float index = floor(along / max(vTrail.z, 1e-4) + 0.5);
    float line = saturate(max(_Border.z, 1.0) * 0.5 + 0.5 - abs(along - index * vTrail.z) * pixels);
    float alpha = mod(index, MajorEvery) < 0.5 ? vMarkerAlpha.y : vMarkerAlpha.x;
    return index >= 1.0 && index <= vTrail.w ? line * alpha : 0.0;
}

void main()
{
    vec2 size = 1.0 / vec2(abs(dFdx(vUv.x)), abs(dFdy(vUv.y)));
    vec2 fromCenter = (vUv - 0.5) * size;
    float border = max(_Border.x * size.y, 1.0);
    vec2 inner = size - 2.0 * border;
    float along = fromCenter.x / inner.x + 0.5;

    vec3 fill = mix(vHealColor, vColorAndFill.rgb, before(vTrail.y, along, inner.x)) * mix(0.8, 1.2, vUv.y);
    vec3 color = mix(Empty, Hurt, vTrail.x > 0.0 ? before(vTrail.x, along, inner.x) : 0.0);
    color = mix(color, mix(fill, Plate, marker(along, inner.x)), before(vColorAndFill.a, along, inner.x));
    color = mix(Plate, color, boxCoverage(fromCenter, inner * 0.5, border * 0.5));
    fragColor = vec4(color, 1.0) * boxCoverage(fromCenter, size * 0.5, border * 1.5);
}
