// What the sanctuary's files share, and what other rooms change here.
#pragma once

#include "main/tasks/task_types.h"

namespace sanctuary {

constexpr s32 ORSK = 1; // his placement, also when he is alone

// --- The story: sanctuary.cpp

/// When she comes back, nobody is here.
void sendOrskAway();
/// Whoever goes back before the radio has called never gets the card key.
void missRadioCall();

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
