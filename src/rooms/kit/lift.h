// The shelter's lift, which serves three halls. Each of them keeps the door to the car shut and asks for the
// floor instead:
//
//     constexpr ShelterLift _gLift = {.caption = 4, .sound = 0x54090008};
#pragma once

#include "vantic/types.h"

struct ShelterLift {
    s32 caption; // offers the floors
    s32 sound;   // of the ride; the caption's cue starts it
};
void shelterLiftAsk(const ShelterLift& lift);
