// The song of the park island, which swells and sinks with the areas.
#pragma once

#include "main/sound/sound_events.h"

/// The level of sequence 79 in an area of Verdance.
s32 mapVerdanceUpdateMusicVolume(s32 fullVolume, s32 area, const LinInterp* ramp);
extern s32 gSndVolumeVerdanceLevel;
extern s32 gSndVolumeVerdanceDuckUpdates;
extern s32 gSndVolumeVerdanceRestoreUpdates;
