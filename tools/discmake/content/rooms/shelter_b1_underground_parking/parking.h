// Which keys call the car that still goes. The note in the sleeping quarters says so, and the panel repeats
// it.
#pragma once

#include "vantic/types.h"

#include <string_view>

namespace parking_plan {

/// The bits that the panel's keys have.
constexpr u32 RIGHT_PATTERN = 8 | 2 | 1;
constexpr std::string_view NOTE = "\"The one with a full set of wheels: red, blue,\nyellow, then enter.\"";

} // namespace parking_plan
