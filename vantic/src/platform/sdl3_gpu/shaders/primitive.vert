#version 450
// Places a console primitive in video memory. The record of a vertex is BatchVertex, the uniforms are VertexUniforms.
layout(location = 0) in ivec2 position;
layout(location = 1) in uvec4 sampled; // u, v, palette, page
layout(location = 2) in vec4 colour;
layout(location = 3) in uvec4 window;
layout(location = 4) in vec2 steppedUv;
layout(location = 5) in vec3 steppedColour;
layout(location = 6) in vec3 exact;
layout(location = 7) in vec4 limits;
layout(location = 8) in vec3 atlas;

layout(set = 1, binding = 0) uniform Uniforms {
    ivec2 offset;
    float mode;
    float raised;
    float factor;
    float centre;
    vec2 field;
};

layout(location = 0) out vec2 outUv;
layout(location = 1) out vec3 outColour; // 0 to 255
layout(location = 2) out float outColumn; // before widescreen squeezes it
layout(location = 3) out vec2 outAtlasUv;
layout(location = 4) flat out uvec2 outPalettePage;
layout(location = 5) flat out uvec4 outWindow;
layout(location = 6) flat out vec4 outClamp;
layout(location = 7) flat out float outAlpha;
layout(location = 8) flat out int outAtlasMode;

const uint PAGE_POLYGON = 0x2000u;

void main() {
    bool isPolygon = (sampled.w & PAGE_POLYGON) != 0u;
    bool isPrecise = exact.z > 0.0 && (mode >= 2.0 || (mode >= 1.0 && isPolygon));
    vec2 place = isPrecise ? exact.xy : vec2(position);
    float depth = isPrecise ? exact.z : 1.0;
    // The console samples a polygon at the pixels' corners, the GPU at their centres.
    if (isPolygon && raised == 0.0) {
        place += 0.5;
    }
    place += field + vec2(offset);
    outColumn = place.x;
    place.x = (place.x - centre) * factor + centre;
    gl_Position = vec4(vec2(place.x / 512.0 - 1.0, 1.0 - place.y / 256.0) * depth, 0.0, depth);

    // Stepped coordinates are rounded to the nearest texel, which only suits native resolution.
    outUv = isPolygon ? steppedUv - (raised == 0.0 ? 0.0 : 0.5) : vec2(sampled.xy);
    outColour = isPolygon ? steppedColour : colour.rgb * 255.0;
    outAtlasUv = atlas.xy;
    outPalettePage = sampled.zw;
    outWindow = window;
    outClamp = limits;
    outAlpha = colour.a;
    outAtlasMode = int(atlas.z);
}
