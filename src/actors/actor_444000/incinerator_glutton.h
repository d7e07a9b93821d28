// What the files of the incinerator's glutton share.
#pragma once

#include "shared/creatures/glutton/glutton.h"

namespace actor_444000 {

constexpr glutton::WallPlace WALL = {.firstNormal = 6, .firstVertex = 24, .firstFace = 6, .surface = 2};

// melting.cpp: it is dead

glutton::Step fallApart, lieMelted;
constexpr auto SOUND_MELTS = static_cast<glutton::Sound>(0x54280007);

} // namespace actor_444000
