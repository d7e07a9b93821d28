// The sounds that a room starts at its captions' cues:
//
//     constexpr RoomSound _gSounds[] = {{.cue = 7, .sound = 0x541E0007}};
//
//     {ROOM_MESSAGE_SOUND, onMessage<playCue<_gSounds>>},
//
// A room whose sound depends on more has a handler of its own.
#pragma once

#include "main/sound/sound.h"

struct RoomSound {
    s16 cue;
    s32 sound; // of the room, by day as by night
};

template <const auto& SOUNDS> s32 playCue(s32 cue) {
    for (const RoomSound& row : SOUNDS) {
        if (row.cue == cue) {
            sndEvtRequestStageScriptStart(row.sound, 0, 0);
        }
    }
    return 0;
}
