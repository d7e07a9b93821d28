// Colours a pixel as the console does, in channels of 5 bits. The uniforms are FragmentUniforms. The shader that
// includes this says whether it IS_REFINED: branches that are never taken still cost time on some devices.
layout(location = 0) in vec2 uv;
layout(location = 1) in vec3 colour;
layout(location = 2) in float column;
layout(location = 3) in vec2 atlasUv;
layout(location = 4) flat in uvec2 palettePage;
layout(location = 5) flat in uvec4 window; // AND masks, then OR values
layout(location = 6) flat in vec4 clampUv;
layout(location = 7) flat in float alpha;
layout(location = 8) flat in int atlasMode;

layout(set = 2, binding = 0) uniform sampler2D vram;
layout(set = 2, binding = 1) uniform sampler2D beneath;
layout(set = 2, binding = 2) uniform sampler2D atlas;

layout(set = 3, binding = 0) uniform Uniforms {
    int scale;
    int flags;
};

layout(location = 0) out vec4 pixel; // alpha is the mask bit

const uint PAGE_MODEL = 0x1000u, PAGE_DITHERED = 0x4000u, PAGE_UNTEXTURED = 0x8000u;
const int FILTER_MODELS = 1, DITHERING_OFF = 2, SET_MASK_BIT = 4;
const int ATLAS_NONE = 0, ATLAS_CUTOUT = 1, ATLAS_BACKGROUND = 2, ATLAS_MISSING_BACKGROUND = 3, ATLAS_MOVIE = 4;
const float NATIVE_COLUMNS = 320.0;

// Interpolated values that should be whole may lie just below.
const float ROUNDING = 1.0 / 8192.0;

const int DITHER[16] = int[](-4, 0, -3, 1, 2, -2, 3, -1, -3, 1, -4, 0, 3, -1, 2, -2);

uint page() {
    return palettePage.y;
}

// Red, green, blue of 5 bits, and the mask bit.
uvec4 vramPixel(uint x, uint y) {
    uvec4 bytes = uvec4(texelFetch(vram, ivec2(x & 1023u, y & 511u), 0) * 255.0 + 0.5);
    return bytes >> uvec4(3, 3, 3, 7);
}

uvec4 texelAt(vec2 at) {
    uvec2 place = uvec2(ivec2(clamp(at, clampUv.xy, clampUv.zw)) & 255) & window.xy | window.zw;
    uint depth = min(page() >> 7 & 3u, 2u); // 4, 8 or 16 bits
    uint shift = 2u - depth;
    uvec4 texel = vramPixel((page() & 15u) * 64u + (place.x >> shift), (page() >> 4 & 1u) * 256u + place.y);
    if (depth < 2u) {
        uvec4 bits = texel << uvec4(0, 5, 10, 15);
        uint word = bits.r | bits.g | bits.b | bits.a;
        uint width = 4u << depth;
        uint index = word >> (place.x & (1u << shift) - 1u) * width & (1u << width) - 1u;
        texel = vramPixel((palettePage.x & 63u) * 16u + index, palettePage.x >> 6);
    }
    return texel;
}

// The four nearest texels, mixed; transparent ones don't count. Channels of 8 bits, as the console modulates them.
vec3 filteredTexel(vec2 at) {
    vec2 corner = floor(at - 0.5), part = at - 0.5 - corner;
    vec4 sum = vec4(0.0);
    for (int i = 0; i < 4; i++) {
        vec2 next = vec2(i & 1, i >> 1);
        uvec4 texel = texelAt(corner + next);
        vec2 share = mix(1.0 - part, part, next);
        if (texel != uvec4(0u)) {
            sum += vec4(texel.rgb, 1.0) * share.x * share.y;
        }
    }
    return sum.rgb / sum.a;
}

// The four ways of blending, for channels up to `most`.
vec3 blend(vec3 under, vec3 over, float most) {
    switch (page() >> 5 & 3u) {
    case 0u:
        return (under + over) * 0.5;
    case 1u:
        return min(under + over, most);
    case 2u:
        return max(under - over, 0.0);
    default:
        return min(under + over * 0.25, most);
    }
}

// In 5 bits, rounded as the console does.
ivec3 blendExactly(ivec3 under, ivec3 over) {
    if ((page() >> 5 & 3u) == 3u) {
        over &= ~3;
    }
    return ivec3(blend(vec3(under), vec3(over), 31.0));
}

// Writes channels from 0 to 1 with all their precision.
void writeFine(vec3 over, float opacity, bool isBlended, float mask) {
    if (isBlended || opacity < 1.0) {
        vec3 under = texelFetch(beneath, ivec2(gl_FragCoord.xy), 0).rgb;
        over = mix(under, isBlended ? blend(under, over, 1.0) : over, opacity);
    }
    pixel = vec4(over, mask);
}

// A picture from the atlas stands for the texels that it was made from: where they have changed, they are drawn.
bool matchesReference(uvec4 texel) {
    ivec2 size = textureSize(atlas, 0);
    ivec2 place = ivec2(atlasUv * vec2(size)) + ivec2(0, size.y / 2);
    return uvec3(texelFetch(atlas, place, 0).rgb * 255.0 + 0.5) >> 3 == texel.rgb;
}

void main() {
    ivec3 shade = ivec3(floor(colour + ROUNDING)) & 255;
    bool isDithered = (page() & PAGE_DITHERED) != 0u && (flags & DITHERING_OFF) == 0;
    ivec2 cell = ivec2(gl_FragCoord.xy / float(scale)) & 3;
    int dither = isDithered ? DITHER[cell.y * 4 + cell.x] : 0;
    bool isBlended = alpha < 0.75;
    float mask = (flags & SET_MASK_BIT) != 0 ? 1.0 : 0.0;
    ivec3 result;

    if ((page() & PAGE_UNTEXTURED) != 0u) {
        result = clamp(shade + dither, 0, 255) >> 3;
    } else {
        bool hasPicture =
            IS_REFINED && scale > 1 && atlasMode != ATLAS_NONE && atlasMode != ATLAS_MISSING_BACKGROUND;
        bool isBackground = atlasMode == ATLAS_BACKGROUND; // its texture coordinates may mean nothing
        bool isBeside = column < 0.0 || column >= NATIVE_COLUMNS; // where the console has no background
        if (!hasPicture && (isBackground || (atlasMode > ATLAS_CUTOUT && isBeside))) {
            discard;
        }
        uvec4 texel = isBackground ? uvec4(0u) : texelAt(floor(uv + ROUNDING));
        if (texel == uvec4(0u) && (!hasPicture || atlasMode == ATLAS_CUTOUT)) {
            discard;
        }
        isBlended = isBlended && (texel.a != 0u || isBackground);
        mask = max(mask, float(texel.a));

        if (hasPicture && (atlasMode != ATLAS_CUTOUT || matchesReference(texel))) {
            vec4 picture = textureLod(atlas, atlasUv, 0.0);
            // A movie's frame was uploaded, and so lies where widescreen would not have drawn it.
            if (atlasMode == ATLAS_MOVIE && !isBeside) {
                picture = vec4(mix(vec3(texel.rgb) / 31.0, picture.rgb, picture.a), 1.0);
            }
            if (picture.a == 0.0) {
                discard;
            }
            writeFine(min(picture.rgb * vec3(shade) / 128.0, 1.0), picture.a, isBlended, mask);
            return;
        }

        ivec3 product = ivec3(texel.rgb) * shade;
        if (IS_REFINED && (flags & FILTER_MODELS) != 0 && (page() & PAGE_MODEL) != 0u) {
            product = ivec3(filteredTexel(uv) * vec3(shade));
        }
        result = isDithered ? clamp((product >> 4) + dither, 0, 255) >> 3 : min(product >> 7, 31);
    }

    if (isBlended) {
        uvec3 under = uvec3(texelFetch(beneath, ivec2(gl_FragCoord.xy), 0).rgb * 255.0 + 0.5);
        uvec3 under5 = under >> 3;
        // A high-definition picture has channels between the console's steps: it keeps them.
        if (IS_REFINED && under != (under5 * 255u + 15u) / 31u) {
            writeFine(vec3(result) / 31.0, 1.0, true, mask);
            return;
        }
        result = blendExactly(ivec3(under5), result);
    }
    pixel = vec4(vec3(result) / 31.0, mask);
}
