// The cafeteria between patio and hallway: a woman waits there, and not for help.
// This file has the room's rules; cafeteria_fight.cpp leads through what happens, cafeteria_scenes.cpp shows
// it, cafeteria_tables.cpp has how the room looks.
#include "stages/meridane/rooms/cafeteria/cafeteria.h"

#include "gameplay/items/placed_objects.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/sounds.h"
#include "stages/meridane/meridane_areas.h"
#include "stages/meridane/meridane_rooms.h"

namespace {

using namespace cafeteria;

constexpr u8 WARP_HALLWAY = 4; // by the door that opens later
enum Story : s32 { STORY_KEY_GIVEN = 1, STORY_AFTER_CAFETERIA = 2 };

constexpr s32 CAPTION_HALLWAY_SHUT = 5, CAPTION_STAY = 6, CAPTION_LOOK = 7, CAPTION_JOURNAL = 9;

constexpr RoomSound _gSounds[] = {{.cue = 10, .sound = 0x5104000A}, {.cue = 11, .sound = 0x5104000B}};

// --- Its doors

/// She stays until the fight is won and the journal taken.
s32 _passPatio(RoomEventMsg& reply) {
    const bool isAfterwards =
                   gameFlagGetNibble(GAME_FLAG_MERIDANE_CAFETERIA_ROUTE_PROGRESS) >= STORY_AFTER_CAFETERIA,
               acts = !reply.queryOnly;
    if (!isAfterwards && gProgress != BEFORE_FIGHT) {
        if (acts && gProgress == FIGHT_WON) {
            captionPlay(CAPTION_STAY, CAP_PLAYBACK_DISPLAY_TRANSITION);
        }
        return ROOM_VARIANT_TRANSITION_REFUSED;
    }
    if (acts) {
        if (isAfterwards && gameFlagGetNibble(GAME_FLAG_MERIDANE_CAFETERIA_CALL_STATE) == 3) {
            gameFlagSetNibble(GAME_FLAG_MERIDANE_CAFETERIA_CALL_STATE, 2);
        }
        reply.roomState = isAfterwards                                                        ? 3
                          : gameFlagGetNibble(GAME_FLAG_MERIDANE_PATIO_CUTSCENE_PROGRESS) > 1 ? 2
                                                                                              : 1;
    }
    return ROOM_VARIANT_TRANSITION_DIRECT;
}

s32 _resolveDoor(const RoomEventMsg& request, RoomEventMsg& reply) {
    reply = request;
    if (request.areaId == area::MeridanePatio) {
        return _passPatio(reply);
    }
    const bool isShut =
        request.areaId == area::MeridaneHallway && request.warp == WARP_HALLWAY &&
        gameFlagGetNibble(GAME_FLAG_MERIDANE_CAFETERIA_ROUTE_PROGRESS) <= STORY_AFTER_CAFETERIA;
    return isShut ? refuseDoor(CAPTION_HALLWAY_SHUT, reply) : ROOM_VARIANT_TRANSITION_DIRECT;
}

// --- Its places

bool _isFightOver() {
    return gProgress == FIGHT_WON ||
           gameFlagGetNibble(GAME_FLAG_MERIDANE_CAFETERIA_ROUTE_PROGRESS) >= STORY_AFTER_CAFETERIA;
}

s32 _act(const DirectionActionRequest& action) {
    enum Action : u8 { ACTION_JOURNAL = 0, ACTION_LOOK = 2, ACTION_FIGHT = 3 };
    switch (action.actionId) {
    case ACTION_JOURNAL:
        if (_isFightOver()) {
            startFollowUp();
        }
        break;
    case ACTION_LOOK:
        capRunCommandWithTransition(CAPTION_JOURNAL);
        break;
    case ACTION_FIGHT:
        if (gProgress == BEFORE_FIGHT &&
            gameFlagGetNibble(GAME_FLAG_MERIDANE_CAFETERIA_ROUTE_PROGRESS) == STORY_KEY_GIVEN) {
            gProgress = FIGHT_RUNS;
            startFight();
        }
        break;
    }
    return 0;
}

/// Not once the thing that lay there is taken.
s32 _obey(s32 command) {
    constexpr s32 THING = 4;
    if (command == CAPTION_LOOK && _isFightOver() &&
        areaGetCurrentObjectState(THING) <= AREA_OBJECT_PRESENT) {
        captionPlay(CAPTION_LOOK, CAP_PLAYBACK_DISPLAY_TRANSITION);
    }
    return 0;
}

/// She can't leave before all is over, which the story's flag then tells.
void _start(Task*) {
    gProgress = BEFORE_FIGHT;
    placeFigures();
}
constexpr RoomLogic _gRoom = {.doors = onMessage<_resolveDoor>,
                              .action = onMessage<_act>,
                              .command = onMessage<_obey>,
                              .sound = onMessage<playCue<_gSounds>>,
                              .start = _start};

} // namespace

s32 cafeteria::gProgress;

ROOM_LOGIC(meridaneCafeteriaRoomTask, _gRoom);
