#version 450
// A rectangle of video memory in one colour, which carries the mask bit as its alpha.
layout(location = 0) in ivec2 position;
layout(location = 1) in vec4 colour;
layout(location = 0) out vec4 filled;

void main() {
    gl_Position = vec4(position.x / 512.0 - 1.0, 1.0 - position.y / 256.0, 0.0, 1.0);
    filled = colour;
}
