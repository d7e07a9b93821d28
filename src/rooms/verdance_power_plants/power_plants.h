// What the power plants show for their generators.
#pragma once

#include "vantic/types.h"

/// The pictures of the broken life support: hidden with 1, shown with 0, else as they were.
void verdancePowerPlant1SetLifeSupportSpritesHidden(u8 isHidden);
void verdancePowerPlant2SetView6SpritesHidden(u8 isHidden);
