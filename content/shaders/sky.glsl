// A cube map behind the scene, which melts into the distance fog toward the horizon.
#shader "Kelvo/Sky"
#include "full_screen.glsl"

#property samplerCube _SkyCube
#property vec4 _SkyTint 1 1 1 1
// Alpha: whether the fog covers the horizon.
#property vec4 _SkyFogColor 0 0 0 0
// Above the horizon and below it: the sine at which the fog begins to lift, and how fast it does.
#property vec4 _SkyAngular 0 1 0 -1
// Cosine and sine of the yaw.
#property vec4 _SkyRot 1 0 0 0

#fragment
void main()
{
    vec2 onScreen = (vUv * 2.0 - 1.0) / vec2(_Projection[0][0], _Projection[1][1]);
    vec3 ray = normalize(vec3(onScreen, -1.0) * mat3(_View));
    vec3 turned = vec3(ray.x * _SkyRot.x - ray.z * _SkyRot.y, ray.y, ray.x * _SkyRot.y + ray.z * _SkyRot.x);
    float clear = smoothstep(0.0, 1.0, max((ray.y - _SkyAngular.x) * _SkyAngular.y, (ray.y - _SkyAngular.z) * _SkyAngular.w));
    fragColor = vec4(mix(texture(_SkyCube, turned).rgb * _SkyTint.rgb, _SkyFogColor.rgb, (1.0 - clear) * _SkyFogColor.a), 1.0);
}
