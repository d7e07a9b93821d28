// The gluttons' figure, for their clips.
#pragma once

#include "discmake/content/figures/kit/figure_kit.h"
#include "discmake/content/sounds/sound_banks.h"

namespace gluttons {

enum BodyPart : u32 { ROOT, TRUNK, BELLY, NECK, MOUTH, LID, JAW, HUMP };

Figure body();
Figure leg(bool isLeft);

} // namespace gluttons
