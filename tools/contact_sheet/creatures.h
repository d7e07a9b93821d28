// Creatures with pages of their own, a row each: all clips, pose by pose, and a fight.
#pragma once

#include "gameplay/areas/area.h"

#include <span>

struct PosedCreature {
    const char* name; // of its page
    TaskDesc* task;
    AreaPlacement placement; // what it reads of it
};
std::span<const PosedCreature> posedCreatures();
