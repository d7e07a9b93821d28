// The sound that comes from the disc: playing it, its volume, and its end.
#include "main/disc/cdsync.h"
#include "main/disc/stream.h"
#include "vantic/libcd.h"

namespace {

constexpr u8 VOLUME_FULL = 128;
constexpr u8 FADE_STEP = VOLUME_FULL / 16; // a blank
constexpr u8 MODE_AUDIO_ONLY = CdlModeSpeed | CdlModeRT;

u8 _gVolume = VOLUME_FULL;
bool _gIsFading;
volatile bool _gHasEnded;

void _setVolume(u8 volume) {
    _gVolume = volume;
    const CdlATV mix = {.val0 = volume, .val1 = 0, .val2 = volume, .val3 = 0};
    CdMix(&mix);
}

void _audioReadyCallback(u8 interrupt, u8*) {
    if (interrupt == CdlDataEnd || interrupt == CdlDiskError) {
        _gHasEnded = true;
    }
}

} // namespace

void cdAudioInit() {
    cdVolReset();
}

void cdAudioPollDriver() {
    if (_gIsFading) {
        _setVolume(_gVolume > FADE_STEP ? _gVolume - FADE_STEP : 0);
        _gIsFading = _gVolume != 0;
    }
}

bool cdAudioPlay(s32 sector) {
    cdVolReset();
    _gHasEnded = false;
    CdControl(CdlSetmode, &MODE_AUDIO_ONLY, nullptr);
    CdReadyCallback(_audioReadyCallback);
    CdlLOC position = {};
    CdIntToPos(sector, &position);
    return CdControl(CdlReadS, &position.minute, nullptr);
}

bool cdAudioIsPlaying() {
    return !_gHasEnded;
}

s32 cdAudioGetSector() {
    u8 place[8] = {};
    CdControl(CdlGetlocL, nullptr, place);
    return CdPosToInt(reinterpret_cast<const CdlLOC*>(place));
}

// The drive stops within the call, so nobody has to wait.
void cdAudioCancel() {
    CdReadyCallback(nullptr);
    CdControl(CdlPause, nullptr, nullptr);
    cdSyncSetFileMode();
}

void cdAudioCancelAndWait() {
    cdAudioCancel();
}

// A scene's sound needs none of the sound memory: the waves that it would have displaced are still there.
s32 cdAudioLoadWaves(s32) {
    return CD_WAVES_LOADED;
}

void cdVolBeginFadeOut() {
    _gIsFading = true;
}

s32 cdVolStepFadeOut() {
    return _gIsFading;
}

void cdVolReset() {
    _gIsFading = false;
    _setVolume(VOLUME_FULL);
}
