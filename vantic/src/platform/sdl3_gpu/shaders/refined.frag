#version 450
#extension GL_GOOGLE_include_directive : require
// Primitives with pictures from an atlas and filtered models.
const bool IS_REFINED = true;
#include "primitive.glsl"
