// Sounds of creatures that no file of their room brings, and silence as long as the scene stops them.
#pragma once

#include "gameplay/combat/combat.h"
#include "main/disc/cdqueue.h"
#include "main/sound/sound.h"

/// Loads a bank of sounds from a file of this group. Once in a room is enough: later calls do nothing.
inline void loadOwnSounds(u8 group, s32 file, u8 bank) {
    if (gSceneCombatState.enemySoundBankQueued) {
        return;
    }
    const FsFileLoadKey key = {.fileIndex = static_cast<u8>(file), .fileGroup = group};
    const CdCmdFileLoadArgs args = {.fileIdHundreds = bank};
    cdCmdEnqueue(CD_CMD_LOAD_FILE, &key, &args);
    gSceneCombatState.enemySoundBankQueued = 1;
}

constexpr s32 SOUNDS_OF_CREATURES = 0x40000000;
/// Silences these sounds, or lets them go on. `isMuted` remembers which.
inline void muteSounds(s32 sounds, bool& isMuted, bool isToBeMuted) {
    if (isMuted != isToBeMuted) {
        isMuted = isToBeMuted;
        isMuted ? sndEvtRequestScriptMute(sounds) : sndEvtRequestScriptUnmute(sounds);
    }
}
