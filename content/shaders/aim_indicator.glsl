// The aim marker on the ground: mode 0 is a circle, 1 the line that leads to it, 2 a rectangle.
// It is drawn over everything, because a slope must not hide where a spell will land.
#shader "Kelvo/AimIndicator"
#material "UI/Mobile/AimIndicator"
#property vec4 _Color 1 1 1 1
#property vec4 _Size 1 1 0 0
#property float _Mode 0
#queue 3200
#blend One OneMinusSrcAlpha
#zwrite Off
#ztest Always
#cull Off

varying vec2 vMetres;

#vertex
void main()
{
    vMetres = (aUv0.xy - 0.5) * _Size.xy;
    gl_Position = worldToClip((objectToWorld() * vec4(aPosition, 1.0)).xyz);
}

#fragment
const float RIM = 0.2;
const float OUTLINE = 0.07; // dark, so that the marker stands out on sand as well

void main()
{
    vec2 room = _Size.xy * 0.5 - abs(vMetres);
    bool isLine = _Mode > 0.5 && _Mode < 1.5;
    float inside = _Mode < 0.5 ? _Size.x * 0.5 - length(vMetres) : isLine ? room.x : min(room.x, room.y);
    float pixel = fwidth(inside);
    float covered = smoothstep(0.0, pixel, inside);
    float rim = 1.0 - smoothstep(RIM, RIM + pixel, inside);
    float outline = 1.0 - smoothstep(OUTLINE, OUTLINE + pixel, inside);
    float alpha = mix(0.16 + 0.3 * exp(-inside * 1.6), 0.95, rim) * covered * _Color.a;
    if (isLine)
        alpha *= 0.85 * smoothstep(0.0, 1.5, vMetres.y + _Size.y * 0.5);
    fragColor = vec4(_Color.rgb * (1.0 - 0.8 * outline) * alpha, alpha);
}
