// The shelter's lift, which serves three halls. Each of them keeps the door to the car shut and asks for the
// floor instead:
//
//     constexpr ShelterLift _gLift = {.caption = 4, .sound = 0x54090008};
//
// Whoever chooses none stays in the hall. The car itself is left by a choice alone.
#pragma once

#include "vantic/types.h"

struct ShelterLift {
    s32 caption; // offers the floors
    s32 sound;   // of the ride; the caption's cue starts it. 0 for none
    bool isCar;  // asks until she has chosen
};
void shelterLiftAsk(const ShelterLift& lift);
