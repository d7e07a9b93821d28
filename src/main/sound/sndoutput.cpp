// Stereo or mono.
#include "main/sound/sound.h"

namespace {

bool _gIsMono;

} // namespace

void sndOutputSetStereo(s32 on) {
    _gIsMono = !on;
    midiSetMasterVolume(midiGetMasterVolume()); // notes that sound are moved as well
}

s32 sndOutputIsStereo() {
    return !_gIsMono;
}
