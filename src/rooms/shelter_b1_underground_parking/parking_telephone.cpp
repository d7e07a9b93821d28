// The telephone of the underground parking: she calls and saves there. In the last chapter it
// rings once, until she answers.
#include "rooms/shelter_b1_underground_parking/underground_parking.h"

#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/sound/sound.h"
#include "rooms/kit/services/call.h"
#include "rooms/kit/services/room_ambience.h"

#include <iterator>

namespace {

constexpr s32 SOUND_RINGING = 0x5414000F;
bool _gIsRinging; // for her, until she answers
// The level as it is heard now, kept from one run to the next; startRinging clears it.
AmbienceLevel _gHeard;

/// By view, up to the farthest one.
constexpr AmbienceLevel _heard(s16 pan, s32 attenuation) {
    // Twice the attenuation costs one step of loudness: 102 gives 127 - 51 = 76, and 0 gives the
    // full 127.
    return {static_cast<s16>(127 - attenuation / 2), pan};
}
// Indexed by the view's number, 0 to 8. Later views fall back to entry 0, the full level in the
// middle.
constexpr AmbienceLevel _gRingingByView[] = {_heard(0, 0),   _heard(0, 0),  _heard(1, 38),
                                             _heard(1, 76),  _heard(8, 76), _heard(8, 102),
                                             _heard(15, 64), _heard(8, 76), _heard(8, 76)};

RoomCutsceneRec _gCall;

} // namespace

void underground_parking::hearRinging() {
    const u8 view = gGameSession->location.view;
    if (_gIsRinging) {
        ambienceHear(SOUND_RINGING, _gHeard, _gRingingByView[view < std::size(_gRingingByView) ? view : 0]);
    }
}

// Called whenever the room starts. The flag is set as the ringing begins, not when she answers, so
// a later start finds it set and stays silent.
void underground_parking::startRinging() {
    _gHeard = {};
    _gIsRinging = false;
    if (gameFlagGetNibble(GAME_FLAG_STORY_CHAPTER) >= CHAPTER_WAY_OUT &&
        !gameFlagGetNibble(GAME_FLAG_UNDERGROUND_PARKING_TELEPHONE_RANG)) {
        gameFlagSetNibble(GAME_FLAG_UNDERGROUND_PARKING_TELEPHONE_RANG, 1);
        _gIsRinging = true;
    }
}

void underground_parking::useTelephone() {
    constexpr s32 CAPTION_FIRST_LOOK = 1, CAPTION_CALL_SAVES = 9; // of other files
    // The record lives outside the function and is filled anew on each use, so changes made for
    // the ringing call don't leak into the next one.
    RoomCutsceneRec& call = _gCall = {.view = VIEW_CALL,
                                      .capSlot = ROOM_CALL_OF_THE_STORY,
                                      .capFile = 1,
                                      .startSound = 0x5414000B,
                                      .endSound = 0x5414000E,
                                      .afterSceneSound = 0x5414000D,
                                      .sceneSound = 0x5414000C};
    // A ringing telephone goes before all else. It is silenced first, which also frees the door
    // and the car, and the call then takes its text from this room instead of the story's.
    if (_gIsRinging) {
        _gIsRinging = false;
        sndEvtRequestScriptStop(SOUND_RINGING, 1);
        call.capSlot = CAPTION_CALL;
        call.capFile = 0;
        call.skipScene = 1;
        roomCall(call, CAPTION_SAVES);
    } else if (gameFlagGetNibble(GAME_FLAG_UNDERGROUND_PARKING_TELEPHONE_USED)) {
        roomCall(call, CAPTION_CALL_SAVES);
    } else {
        // The first use only shows a text and sets the flag; from the second on she can call.
        gameFlagSetNibble(GAME_FLAG_UNDERGROUND_PARKING_TELEPHONE_USED, 1);
        captionSayFrom(OTHER_TEXTS, CAPTION_FIRST_LOOK);
    }
}

bool underground_parking::isRinging() {
    return _gIsRinging;
}
