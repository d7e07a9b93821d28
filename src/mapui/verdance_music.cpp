// The park island's song swells in one area and sinks in another.
#include "main/sound/sound.h"
#include "main/sound/verdance_song.h"
#include "stages/verdance/verdance_areas.h"

#include <algorithm>

namespace {

constexpr s32 SWELL_AFTER = 240, SINK_AFTER = 120; // updates
constexpr s32 STEP = 768;

/// Stays at `from` until `wait` updates have passed, then nears `to`.
void _move(s32& updates, s32 wait, s32 from, s32 to) {
    if (updates == 0) {
        gSndVolumeVerdanceLevel = from;
    }
    if (updates < wait) {
        updates++;
    } else {
        gSndVolumeVerdanceLevel += std::clamp(to - gSndVolumeVerdanceLevel, -STEP, STEP);
    }
}

} // namespace

s32 mapVerdanceUpdateMusicVolume(s32 fullVolume, s32 area, const LinInterp* ramp) {
    s32 level = fullVolume;
    if (area == area::VerdancePowerPlant2) {
        _move(gSndVolumeVerdanceRestoreUpdates, SWELL_AFTER, fullVolume / 2, fullVolume);
        level = gSndVolumeVerdanceLevel;
    } else if (area == area::VerdanceSubstation) {
        _move(gSndVolumeVerdanceDuckUpdates, SINK_AFTER, fullVolume, fullVolume / 2);
        level = gSndVolumeVerdanceLevel;
    } else {
        gSndVolumeVerdanceDuckUpdates = gSndVolumeVerdanceRestoreUpdates = 0;
    }
    return linInterpApply(ramp, midiGetMasterVolume() * level / 127);
}
