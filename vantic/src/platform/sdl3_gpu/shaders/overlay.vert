#version 450
// A corner of one of the settings overlay's two quads.
layout(location = 0) in vec2 aPosition;
layout(location = 1) in vec4 aColour;
layout(location = 2) in vec2 aUv;

layout(set = 1, binding = 0) uniform Uniforms {
    mat4 matrix;
};

layout(location = 0) out vec4 vColour;
layout(location = 1) out vec2 vUv;

void main() {
    gl_Position = matrix * vec4(aPosition, 0.0, 1.0);
    vColour = aColour;
    vUv = aUv;
}
