// What the mine cavern's files share.
#pragma once

#include "vantic/types.h"

namespace mine_cavern {

enum Caption : u8 {
    CAPTION_INTRO = 1,
    CAPTION_FIRST_DEFEAT,
    CAPTION_SECOND_DEFEAT,
    CAPTION_SWITCH = 5,
    CAPTION_FUSE,
    CAPTION_DRUM_0 = 8,
    CAPTION_FAR_DOOR_IN_FIGHT,
    CAPTION_SWITCH_IN_FIGHT,
    CAPTION_GORGE_IN_FIGHT,
    CAPTION_CLAWS,
    CAPTION_FAR_DOOR,
    CAPTION_DRUM_1,
    CAPTION_DRUM_2,
    CAPTION_DRUM_3,
    CAPTION_DOOR_IS_OPEN,
    CAPTION_SWITCH_WITH_POWER,
    CAPTIONS,
};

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
/// Call it when the room starts.
void placeDrums();
/// Draws the darkness, the lamps in it and what burns. Call it in each later frame.
void lightDrums();

} // namespace mine_cavern
