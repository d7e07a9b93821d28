#version 450
// The settings overlay's picture, whose colours are premultiplied.
layout(location = 0) in vec4 vColour;
layout(location = 1) in vec2 vUv;

layout(set = 2, binding = 0) uniform sampler2D picture;

layout(set = 3, binding = 0) uniform Uniforms {
    float color_scale;
};

layout(location = 0) out vec4 oColour;

void main() {
    vec4 texel = texture(picture, vUv);
    oColour = vec4(texel.rgb * color_scale, texel.a) * vColour;
}
