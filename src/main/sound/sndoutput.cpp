// What the player chose for the sound: stereo or mono, and how loud the music plays.
#include "main/saves/savedata.h"
#include "main/sound/midi.h"
#include "main/sound/sound.h"

#include <algorithm>
#include <iterator>

u8 gMidiMusicVolume;

namespace {

bool _gIsMono;

/// By the save record's choice: normal, low, off.
constexpr u8 _gMusicVolumes[] = {96, 48, 0};

} // namespace

void sndOutputSetStereo(s32 on) {
    _gIsMono = !on;
    midiSetMasterVolume(midiGetMasterVolume()); // notes that sound are moved as well
}

s32 sndOutputIsStereo() {
    return !_gIsMono;
}

void midiSetMusicVolume(s32 level) {
    sndEvtRequestMidiVolume(0, std::clamp(level, 0, 127));
}

u8 midiChosenMusicVolume() {
    const u8 choice = static_cast<u8>(gMcSaveData[0].state.musicVolume);
    return _gMusicVolumes[choice % std::size(_gMusicVolumes)];
}

void midiApplyMusicVolume(s32 level) {
    midiSetMusicVolume(level ? level : midiChosenMusicVolume());
}
