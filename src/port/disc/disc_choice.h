// Tells which disc an image is.
#pragma once

#include "port/disc/disc.h"

#include <memory>

namespace host {

struct DiscCloser {
    void operator()(CyDisc* disc) const { cyDiscClose(disc); }
};
using OpenDisc = std::unique_ptr<CyDisc, DiscCloser>;

/// 1 or 2, or 0 with the reason in cyDiscError().
s32 identifyDisc(const char* path);

/// Puts an image into the console's drive. The drive keeps the disc it had when that fails.
[[nodiscard]] bool mountDisc(const char* path);

} // namespace host
