// Which widescreen pictures show figures beside the console's own picture, too.
#pragma once

#include "port/hd/hd_internal.h"

namespace host {

bool figuresReachMargins(u64 key, const HdLocation& location);

} // namespace host
