// What glows on Oskvar's body as long as it can attack. The game paints its picture over when it dies.
#pragma once

#include "discmake/content/figures/kit/face_pictures.h"

enum OskvarOrgan : u32 { ORGAN_RIGHT_SHOULDER = 1, ORGAN_LEFT_SHOULDER, ORGAN_MAW, ORGAN_EYE };

/// For the faces of one.
constexpr u32 glowing(OskvarOrgan organ, u32 color) {
    return ownPicture(organ) | (color & 0xFFFFFF);
}
