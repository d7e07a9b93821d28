// The burner's skin. Once it has grown weak the fire within breaks through: the game paints over it.
#pragma once

#include "discmake/content/figures/kit/face_pictures.h"
#include "discmake/content/figures/kit/shapes.h"

constexpr u32 BURNER_BODY_PICTURE = 5, BURNER_LIMB_PICTURE = 6;

/// The picture has the colours; this is only their light.
constexpr u32 BURNER_BODY = ownPicture(BURNER_BODY_PICTURE) | color(208, 208, 208),
              BURNER_LIMB = ownPicture(BURNER_LIMB_PICTURE) | color(208, 208, 208);
