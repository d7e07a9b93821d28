// Open water through which one sees its bed, and the sky over the island's park.
#pragma once

#include "discmake/content/pictures/finish.h"

/// For a thin slab. The longer the way to the bed, the less is left of it: a third after `size`.
constexpr Pattern PATTERN_LAKE = static_cast<Pattern>(64);

/// White clouds over wooded hills.
constexpr Sky SKY_OVER_PARK = static_cast<Sky>(64);
