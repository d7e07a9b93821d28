// What the sanctuary's files share.
#pragma once

#include "main/tasks/task_types.h"

namespace sanctuary {

/// The numbers of their placements. Orsk keeps his when he is alone.
enum Figure : s32 { OSTRANE = 0, ORSK = 1 };

// --- Its scenes: sanctuary_scenes.cpp

/// Orsk lies where the first scene has left him.
void layDownOrsk();
void playArrival();
/// He is in her way, and says so.
void playOrskBlocksHer();
/// What a radio brings about: sanctuary_radio.cpp. Afterwards she is on the roof.
void startRadioCall();

// --- The mosaic: sanctuary_mosaic.cpp

/// Message 3101 to the room's effects.
s32 burstMosaic(Task* effects);
/// Whether its pieces go as soon as nobody looks at them any more.
extern bool gMosaicIsCleared;

} // namespace sanctuary
