// What the shaders of the interface share. Vertices arrive in screen pixels and name one of the textures of their draw.

#blend One OneMinusSrcAlpha
#ztest [_ZTest]
#zwrite Off
#cull Off

varying vec4 vUvs; // picture, mask
flat varying vec2 vGlyph; // distance range and growth in pixels; zero for pictures
flat varying ivec4 vKind; // texture number, is premultiplied, is masked, is highlighted
varying vec4 vColor;

#vertex
void main()
{
    gl_Position = worldToClip(vec3(aPosition.xy, 0.0));
    vUvs = vec4(aUv0.xy, aUv1.xy);
    // Strokes of small text get a little fatter, or they would look grey; no growth may reach the edge of the glyph's quad.
    vGlyph = vec2(aUv2.x, min(aUv2.y + 0.08, aUv2.x * 0.5 - 0.5));
    vKind = ivec4(aSurface * 255.0 + 0.5);
    vColor = aColor;
}

#fragment
uniform sampler2D _Picture0;
uniform sampler2D _Picture1;
uniform sampler2D _Picture2;
uniform sampler2D _Picture3;
uniform sampler2D _Picture4;
uniform sampler2D _Picture5;
uniform sampler2D _Picture6;
uniform sampler2D _Picture7;
uniform sampler2D _MaskTex;

// Leans towards the larger mipmap: icons are nearly always shrunk, and would look soft otherwise.
const float sharpness = -0.6;

// Light added under the mouse.
const vec4 highlight = vec4(0.07, 0.065, 0.05, 0.0);

// The number is the same all over a triangle, so the branches do not disturb the derivatives.
// A draw has two textures and a mask unless a keyword says otherwise.
vec4 interfaceTexel()
{
    switch (vKind.x)
    {
        case 1: return texture(_Picture0, vUvs.xy, sharpness);
#ifndef PICTURES_1
        case 2: return texture(_Picture1, vUvs.xy, sharpness);
#endif
#if defined(PICTURES_4) || defined(PICTURES_8)
        case 3: return texture(_Picture2, vUvs.xy, sharpness);
        case 4: return texture(_Picture3, vUvs.xy, sharpness);
#endif
#ifdef PICTURES_8
        case 5: return texture(_Picture4, vUvs.xy, sharpness);
        case 6: return texture(_Picture5, vUvs.xy, sharpness);
        case 7: return texture(_Picture6, vUvs.xy, sharpness);
        case 8: return texture(_Picture7, vUvs.xy, sharpness);
#endif
        default: return vec4(1.0);
    }
}

// The graphic's colour at this pixel, premultiplied.
vec4 interfaceColor()
{
    vec4 texel = interfaceTexel();
    if (vGlyph.x > 0.0)
        texel = vec4(saturate((texel.r - 0.5) * vGlyph.x + vGlyph.y + 0.5));
    else if (vKind.y == 0)
        texel.rgb *= texel.a;
#ifndef PICTURES_1
    if (vKind.z != 0)
        texel *= texture(_MaskTex, vUvs.zw).a * float(vUvs.zw == clamp(vUvs.zw, 0.0, 1.0));
#endif
    vec4 color = texel * vec4(vColor.rgb, 1.0) * vColor.a;
    return color + highlight * float(vKind.w != 0) * min(color.a * 8.0, 1.0);
}

#common
