// The view that a capture waits for.
#pragma once

#include "port/hd/hd_internal.h"

namespace host {

struct CaptureTarget {
    HdLocation location; // without warp and variant
    u64 key;
};

/// Reads "stage,area,view,room state:key", the key in hexadecimal digits; false for any other text.
bool cyBackgroundParseCaptureTarget(const char* text, CaptureTarget* target);

/// The environment tells at the next frame what is to be captured.
void beginCapture();

} // namespace host
