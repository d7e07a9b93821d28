// Triangles of the software rasterizer, for polygons and lines.
#pragma once

#include "brush.h"

namespace software {

/// A corner in video memory, the drawing offset included.
struct Vertex {
    s32 x, y;
    u8 red, green, blue;
    u8 u, v;
};

/// Polygons take each pixel's corner as its sample point, lines its centre.
void RasterTriangle(const Vertex& v0, const Vertex& v1, const Vertex& v2, const Brush& brush, bool lineMode);

} // namespace software
