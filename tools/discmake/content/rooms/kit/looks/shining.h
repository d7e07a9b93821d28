// What shines by itself: lamps, signs and screens.
#pragma once

#include "discmake/content/pictures/finish.h"

constexpr Finish shining(u32 light) {
    return {.pattern = Pattern::GLOW, .color = light};
}
