// What the power plants show for their generators.
#pragma once

#include "vantic/types.h"

/// Hides the pictures of the broken life support with 1, shows them with 0, and else leaves them.
void verdancePowerPlant1SetLifeSupportSpritesHidden(u8 isHidden);
void verdancePowerPlant2SetView6SpritesHidden(u8 isHidden);
