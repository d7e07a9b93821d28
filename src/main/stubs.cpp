// Stands in for the engine's modules that are not built yet: each function does the least its callers can
// live with. A module's own definition takes the place of the weak one here, whose lines can then go.
#include "main/flow/loadscreen.h"
#include "main/flow/room_hooks.h"
#include "main/sound/midi.h"
#include "main/sound/sound.h"

#define STUB [[gnu::weak]]

// clang-format off

// Sound
STUB s32 mapVerdanceUpdateMusicVolume(s32 fullVolume, s32, const LinInterp* ramp) {
    return linInterpApply(ramp, fullVolume * midiGetMasterVolume() / 127);
}
