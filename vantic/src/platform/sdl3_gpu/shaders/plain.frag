#version 450
#extension GL_GOOGLE_include_directive : require
// Primitives as the console draws them, at any resolution.
const bool IS_REFINED = false;
#include "primitive.glsl"
