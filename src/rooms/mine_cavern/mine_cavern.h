// What the mine cavern's files share.
#pragma once

#include "vantic/types.h"

namespace mine_cavern {

/// The blizzard chaser is here: first as a pale beast, then burnt.
constexpr u8 VARIANT_FIGHT = 1, VARIANT_SECOND_FIGHT = 4;
bool isFightsVariant();

// --- Its scenes: scenes.cpp

/// Something waits in the dark. The fight begins with its end.
void playIntro();
/// The beast burns, and rises again.
void playFirstDefeat();
void playSecondDefeat();

// --- Four drums of fuel: drums.cpp

bool isDrumBurst(s32 drum);
/// When the room starts.
void placeDrums();
/// In each later frame: the darkness, the lamps in it, and what burns.
void lightDrums();

} // namespace mine_cavern
