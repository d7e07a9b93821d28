// A plain that reaches the horizon.
#pragma once

#include "discmake/content/pictures/finish.h"

/// Sand, for the top of a slab as long as FAR_GROUND. It is lit as if nothing stood on it.
constexpr Pattern PATTERN_PLAIN = static_cast<Pattern>(65);
constexpr float FAR_GROUND = 1'500'000;

/// The dust before whatever is far away.
Light hazeLight(Sky sky, Point way);
