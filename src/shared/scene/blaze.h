// Kesra burns, since the room's time is over: a scene that nobody survives. The room's task brings what is
// its own:
//
//     constexpr Blaze _gBlaze = {.clips = &_gHers, .sound = 0x54270005, .catches = _stopFight};
//
//     if (!blazeIsHeld()) {
//         blazeRun(task, workOf<BlazeWork>(task), _gBlaze); // each frame, once the clock runs
//     }
#pragma once

#include "main/models/coord.h"
#include "shared/scene/screen_wave.h"

struct AnimationBankCopyRequest;

/// Lies in the task's memory, zeroed at first.
struct BlazeWork {
    ScreenWave haze;
    bool burns;
};
struct Blaze {
    const AnimationBankCopyRequest* clips; // of hers, from 47 on: she stands, writhes, falls
    s32 sound;
    void (*catches)();             // what else happens when she catches fire; null for nothing
    void (*spreads)() = nullptr;   // and when she writhes
    bool (*isDelayed)() = nullptr; // as long as something else is seen
};
/// A menu, a scene or a door has everybody.
bool blazeIsHeld();
/// She burns once gGameSession->sceneClock has run out, unless she is dead.
void blazeRun(Task* task, BlazeWork& work, const Blaze& blaze);

/// Fires of the room burn at these places.
void blazeBurnAt(const VECTOR3& place);
