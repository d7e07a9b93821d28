// The sounds that a room starts at its captions' cues:
//
//     constexpr RoomSound _gSounds[] = {{.cue = 7, .sound = 0x541E0007}};
//
//     constexpr RoomLogic _gRoom = {.sound = onMessage<playCue<_gSounds>>};
//
// A room whose sound depends on more has a handler of its own.
#pragma once

#include "main/sound/sound.h"

#include <initializer_list>

struct RoomSound {
    s16 cue;
    s32 sound; // of the room, by day as by night
};

/// 0 for none.
inline void startRoomSound(s32 sound) {
    if (sound) {
        sndEvtRequestStageScriptStart(sound, 0, 0);
    }
}

/// All at once, such as those that are always heard in a room.
inline void startSounds(std::initializer_list<s32> sounds) {
    for (const s32 sound : sounds) {
        sndEvtRequestScriptStart(sound);
    }
}

template <const auto& SOUNDS> s32 playCue(s32 cue) {
    for (const RoomSound& row : SOUNDS) {
        if (row.cue == cue) {
            sndEvtRequestStageScriptStart(row.sound, 0, 0);
        }
    }
    return 0;
}
