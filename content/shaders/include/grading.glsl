// From linear light to the colour on the screen.

uniform vec4 _Grade; // exposure, night, vignette
uniform sampler2D _KelvoFogMap;
uniform vec4 _KelvoFogRect;   // corner, reciprocal size
uniform vec4 _KelvoFogParams; // on, brightness of hidden ground
uniform float _KelvoWorldExposure; // undoes a sun that is stronger or weaker than the map's light asks for; 0 without a map

float worldExposure() { return _KelvoWorldExposure > 0.0 ? _KelvoWorldExposure : 1.0; }
float exposure() { return _Grade.x * worldExposure(); }

vec3 filmic(vec3 v) { return v * (2.51 * v + 0.03) / (v * (2.43 * v + 0.59) + 0.14); }

// A share of the curve works on luminance alone, which keeps hues rich without turning them neon.
vec3 toneMap(vec3 linear)
{
    vec3 exposed = max(linear * exposure(), 0.0);
    float light = max(luminance(exposed), 1e-4);
    vec3 color = toDisplay(mix(saturate(filmic(exposed)), saturate(exposed * filmic(vec3(light)) / light), 0.35));
    return color + mix(vec3(0.002, -0.006, 0.026), vec3(0.016, 0.006, -0.016), smoothstep(0.1, 0.8, luminance(color)));
}

// Cooler, and with lifted darks: half of a match is played by night, and the burnt side has to stay readable.
vec3 gradeNight(vec3 display)
{
    vec3 cool = mix(vec3(luminance(display)), display, 0.94) * vec3(0.9, 0.99, 1.08);
    return mix(display, cool * 1.36 / (1.0 + 0.36 * cool), _Grade.y);
}

// 1 where the own team sees, 0 in the fog of war.
float visibility(vec3 world)
{
    float seen = textureLod(_KelvoFogMap, (world.xz - _KelvoFogRect.xy) * _KelvoFogRect.zw, 0.0).r;
    return mix(1.0, smoothstep(0.0, 1.0, seen), _KelvoFogParams.x);
}

vec3 applyFogOfWar(vec3 display, float seen)
{
    float brightness = _KelvoFogParams.y * 1.1;
    vec3 hidden = mix(vec3(luminance(display)), display, 0.52) * vec3(1.05, 1.12, 1.36) * brightness + vec3(0.012, 0.014, 0.035);
    return mix(hidden, display, seen);
}

uniform vec4 _KelvoBoardRect; // corner, reciprocal size of the ground that the board covers

// Beyond the woods that close the board the land sinks into mist.
float mistAt(vec3 world)
{
    vec2 fromMiddle = abs((world.xz - _KelvoBoardRect.xy) * _KelvoBoardRect.zw - 0.5);
    float beyondBoard = (max(fromMiddle.x, fromMiddle.y) - 0.5) / max(_KelvoBoardRect.z, 1e-6);
    return 0.85 * smoothstep(-12.0, 34.0, beyondBoard) * sign(_KelvoBoardRect.z);
}

uniform vec4 _KelvoCamFog; // slope and offset over the distance, exponent, greatest density
uniform vec4 _KelvoCamFogColor;

// How much of a place the distance takes away. It changes slowly, so the vertex stage works it out.
float hazeAt(vec3 world)
{
    float far = saturate(distance(world, _CameraPosition) * _KelvoCamFog.x + _KelvoCamFog.y);
    return max(pow(far, max(_KelvoCamFog.z, 1e-3)), mistAt(world)) * _KelvoCamFog.w;
}

vec3 withHaze(vec3 display, float haze) { return mix(display, _KelvoCamFogColor.rgb, haze); }

#fragment
float vignette()
{
    vec2 fromCenter = gl_FragCoord.xy * _TargetSize.zw - 0.5;
    return 1.0 - _Grade.z * dot(fromCenter, fromCenter);
}

vec3 finish(vec3 linear, float seen) { return applyFogOfWar(gradeNight(toneMap(linear)), seen) * vignette(); }
vec3 finish(vec3 linear, vec3 world) { return finish(linear, visibility(world)); }

#common
