// Every particle quad. Unlit, so effects glow by night; the colour is texture * vertex colour * overbright, premultiplied.
#shader "KelvoParticleV2"
#queue 3000
#blend [_SrcBlend] [_DstBlend]
#blendop [_BlendOp]
#ztest [_ZTest]
#zwrite Off
#cull Off

varying vec4 vColor;
varying vec4 vFrames;
varying vec4 vExtra;

#vertex
#property float _ScreenSpace 0
uniform mat4 _KelvoScreenSpaceMatrix;

void main()
{
    vColor = aColor;
    vFrames = aUv0;
    vExtra = aUv1;
    gl_Position = _ScreenSpace > 0.5 ? _KelvoScreenSpaceMatrix * vec4(aPosition, 1.0) : worldToClip(aPosition);
}

#fragment
#property sampler2D _MainTex white
#property sampler2D _Tex1 white
#property float _Layer0Channels 0
#property float _Layer1Channels 0
#property float _Layer1Blend 0
#property float _Layer1Amount 1
#property float _AddSelf 0
#property float _Saturate 1
#property float _AlphaZero 0
#property float _AlphaOne 1
#property float _Desaturate 0
#property float _BlendMode 0

const int BlendAlpha = 0;
const int BlendBlendAdd = 2;
const int BlendHalfBlendAdd = 3;
const int BlendNegHalfBlendAdd = 4;
const int BlendMod2x = 5;

// The cases follow the channel names of PTexLayer.
vec4 mixChannels(vec4 texel, int channels)
{
    if (channels == 0 || channels == 3) return texel;
    if (channels == 1) return vec4(texel.rgb, 1.0);
    if (channels == 2) return vec4(1.0, 1.0, 1.0, texel.a);
    if (channels == 4) return vec4(mix(vec3(1.0), texel.rgb, texel.a), 1.0);
    if (channels == 5) return vec4(mix(vec3(1.0), texel.rgb, luminance(texel.rgb)), 1.0);
    if (channels == 7) return vec4(1.0, 1.0, 1.0, luminance(texel.rgb));
    if (channels <= 8) return vec4(texel.rgb, luminance(texel.rgb));
    return channels <= 11 ? vec4(texel[channels - 9]) : vec4(1.0, 1.0, 1.0, texel[channels - 12]);
}

// The cases follow the blend names of PTexLayer.
vec4 blendLayer(vec4 below, vec4 above, int mode)
{
    if (mode == 1) return 2.0 * below * above;
    if (mode == 2) return above;
    if (mode == 3) return below + above;
    if (mode == 4) return max(below - above, 0.0);
    if (mode == 5) return 0.5 * (below + above);
    return mode == 6 ? vec4(mix(below.rgb, above.rgb, luminance(above.rgb)), below.a) : below * above;
}

vec4 picture()
{
#ifdef UNTEXTURED
    float disc = max(1.0 - length(vFrames.xy * 2.0 - 1.0), 0.0);
    vec4 texel = vec4(1.0, 1.0, 1.0, disc * disc);
#else
    vec4 texel = texture(_MainTex, vFrames.xy);
    if (vExtra.z > 0.0) texel = mix(texel, texture(_MainTex, vFrames.zw), vExtra.z);
    texel = mixChannels(texel, int(_Layer0Channels));
#endif
#ifdef SECOND_LAYER
    vec4 above = mixChannels(texture(_Tex1, vExtra.xy), int(_Layer1Channels));
    texel = mix(texel, blendLayer(texel, above, int(_Layer1Blend)), _Layer1Amount);
#endif
    return texel;
}

// What a channel has above 1 flows into its neighbours, so one tint gives a hot core, a body and a dark rim.
vec3 burnOut(vec3 color)
{
    vec3 over = max(color - 1.0, 0.0);
    return min(color + over.r * vec3(0.0, 0.35, 0.12) + over.g * vec3(0.30, 0.0, 0.22) + over.b * vec3(0.30, 0.22, 0.0), 1.0);
}

void main()
{
    vec4 texel = picture();
    float alpha = min(clamp((texel.a - _AlphaZero) / (_AlphaOne - _AlphaZero), 0.0, 1.0) * vColor.a, 1.0);
#ifdef LINEAR_COLORS
    vec3 color = texel.rgb * toDisplay(vColor.rgb * vExtra.w);
#else
    vec3 color = texel.rgb * vColor.rgb * vExtra.w;
#endif
    color = mix(color, vec3(luminance(color)), _Desaturate);
    color = (_Saturate > 0.5 ? burnOut(color) : color) * (1.0 + _AddSelf);

    int mode = int(_BlendMode);
    float cover = mode == BlendAlpha ? 1.0
        : mode == BlendBlendAdd ? luminance(min(color, 1.0))
        : mode == BlendHalfBlendAdd || mode == BlendNegHalfBlendAdd ? 0.5 * luminance(min(color, 1.0))
        : 0.0;
    fragColor = mode == BlendMod2x ? vec4(mix(vec3(0.5), color, alpha), 0.5) : vec4(color, cover) * alpha;
}
