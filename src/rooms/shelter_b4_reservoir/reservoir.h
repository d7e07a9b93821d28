// What the reservoir's files share: its water, and how it is let out.
#pragma once

#include "vantic/types.h"

namespace reservoir {

enum View : u8 { VIEW_OF_CONTROLS = 5, VIEW_AT_CONTROLS, VIEW_OF_GATE = 8, VIEW_OF_SEWER = 10 };
enum Caption : s32 { CAPTION_IS_EMPTY = 2, CAPTION_CONTROLS, CAPTION_WATER_GOES, CAPTION_SWIM = 11 };

// Heights of the surface
constexpr s16 BASIN_FULL = -2000, BASIN_DRAINED = -500;
constexpr s16 SEWER_DRY = 0, SEWER_FLOODED = -1800;
/// In the last view: the water runs off into the sewer.
extern s16 gSewerWaterY;

// --- water.cpp

/// Sets the water as high as the story has it.
void fillBasin();
/// Lets her walk down into it, or keeps her on the ledges.
void openBasin(bool isOpen);

// --- event.cpp

/// Spawns the gate that sinks as the water leaves.
void hangGate();
/// Asks her at the controls whether she lets the water out.
void askAtControls();
/// The scene after her yes. Start skips it.
void letWaterOut();

// --- effects.cpp

/// How often water bursts out of the wall, in percent; 0 ends it.
void setBurstChance(s32 percent);

} // namespace reservoir
