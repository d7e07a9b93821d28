// The sanctuary between promenade and roof garden: Ostrane strikes Orsk down here, who then lies in her way.
// This file has the room's rules; the others beside it show what happens.
#include "stages/meridane/rooms/sanctuary/sanctuary.h"

#include "gameplay/areas/area.h"
#include "gameplay/collision/collision.h"
#include "gameplay/collision/grid_patch.h"
#include "gameplay/items/placed_objects.h"
#include "gameplay/scenes/scene.h"
#include "main/memory/gameflags.h"
#include "main/memory/objectives.h"
#include "main/memory/story_flags.h"
#include "main/saves/mcsave.h"
#include "main/tasks/session.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/room_state.h"
#include "rooms/kit/things/placed_thing.h"
#include "rooms/kit/views.h"
#include "shared/kit/creature_messages.h"
#include "stages/meridane/meridane_areas.h"
#include "stages/meridane/meridane_rooms.h"

namespace {

using namespace sanctuary;

constexpr u8 WARP_FIRST_VISIT = 3;

enum Bridge : s32 { BRIDGE_CLOSED = 0, BRIDGE_IS_NEXT = 2 }; // the second once she has met Orsk here
// Kept in the bomb scene's flag. Here it leaves RADIO_SILENT once, for one of the other two, and
// both writers check for silence first, so a call that was heard cannot become missed.
enum Radio : s32 { RADIO_SILENT = 0, RADIO_HEARD = 1, RADIO_MISSED = 2 };

enum Thing : s32 { CARD_KEY = 19, RED_KEY = 28 };

// --- Who lies here, lies in her way

WorldCollisionGrid _gMeridaneSanctuaryBlockerCollisionGrid;
ROOM_TABLE("meridane_sanctuary", _gMeridaneSanctuaryBlockerCollisionGrid);
CY_COLLISION("meridane_sanctuary_collision_04D2C", _gMeridaneSanctuaryBlockerCollisionGrid);

// Puts the collision box round Orsk, or far off to the side once he has left. Only _start calls
// this, so a change of the flag moves the box when the room next starts, not at once.
void _placeBlocker() {
    constexpr s32 FACES = 4;
    constexpr s16 SURFACE = 1;
    constexpr SVECTOR ROUND_ORSK = {200, 0, 380, 0}, OUT_OF_THE_WAY = {3000, 0, 0, 0};
    const bool isThere = !gameFlagGetNibble(GAME_FLAG_MERIDANE_SANCTUARY_ORSK_LEFT);
    // The surface class is written through the active grid, and only after the box was applied to
    // it.
    if (gridPatchApplyBox(_gMeridaneSanctuaryBlockerCollisionGrid, isThere ? ROUND_ORSK : OUT_OF_THE_WAY)) {
        for (s32 face = 0; face != FACES; face++) {
            gWorldCollisionActiveGrid->faces[face].surfaceClass = SURFACE;
        }
    }
}

void _start(Task*) {
    if (gameFlagGetNibble(GAME_FLAG_MERIDANE_SANCTUARY_ORSK_LEFT) != 1) {
        sceneSetPlacedActorDrawMode(ORSK, ACTOR_DRAW_SHOW);
        // On a first visit the progress is still 0: he is shown, but the arrival scene has yet to
        // lay him down. Later visits skip that scene, so he is put there at once.
        if (gameFlagGetNibble(GAME_FLAG_MERIDANE_BRIDGE_PROGRESS)) {
            layDownOrsk();
        }
    }
    _placeBlocker();
}

// --- The story

/// Who comes back finds them where the story has left them.
AreaApplyRec _gMeridaneSanctuaryArrivalAreaUpdates[11];
ROOM_TABLE("meridane_sanctuary", _gMeridaneSanctuaryArrivalAreaUpdates);

void _arrive() {
    constexpr s8 EVENT = 6;
    constexpr s32 ROUTE_IS_BEHIND_HER = 5, DIALOGUE = 5;
    // _update comes here only while this flag is BRIDGE_CLOSED, so this write is what keeps the
    // next update from playing the arrival again.
    gameFlagSetNibble(GAME_FLAG_MERIDANE_BRIDGE_PROGRESS, BRIDGE_IS_NEXT);
    playArrival();
    areaApplySavedUpdates(_gMeridaneSanctuaryArrivalAreaUpdates);
    gMcSaveData[0].state.sceneEvent = EVENT;
    gameFlagSetNibble(GAME_FLAG_MERIDANE_SANCTUARY_ROUTE_PROGRESS, ROUTE_IS_BEHIND_HER);
    gameFlagSetNibble(GAME_FLAG_MERIDANE_OBSERVATORY_FORKED_ROAD_RIDE_SEEN, 1);
    objectiveSet(OBJECTIVE_MERIDANE_SANCTUARY_ENTERED);
    gameFlagSetNibble(GAME_FLAG_TELEPHONE_DIALOGUE_COUNTER, 0);
    gameFlagSetNibble(GAME_FLAG_STORY_DIALOGUE_INDEX, DIALOGUE);
}

/// Places round the red key, where nothing is left to be said or done once she has it.
void _leaveKeyAlone() {
    // 7 and 8 are left out on purpose of the list: those places keep whatever state they have.
    constexpr u8 PLACES[] = {6, 9, 10, 11, 12, 13, 14, 15, 16};
    for (const u8 place : PLACES) {
        roomSetPlaceOn(place, false);
    }
}

// The arrival happens once, but the key is looked at in every update, so its places go off both
// when she takes it and when she comes back with it.
void _update(Task*) {
    // Both must hold: with the flag still closed, entering by another warp plays nothing.
    if (gameFlagGetNibble(GAME_FLAG_MERIDANE_BRIDGE_PROGRESS) == BRIDGE_CLOSED &&
        gGameSession->location.warp == WARP_FIRST_VISIT) {
        _arrive();
    }
    if (areaGetCurrentObjectState(RED_KEY) == AREA_OBJECT_TAKEN) {
        _leaveKeyAlone();
    }
}

// --- Messages

s32 _resolveDoor(const RoomEventMsg& request, RoomEventMsg& reply) {
    reply = request;
    // A request that only asks must not change the story, so it gets its own copy back with
    // nothing touched.
    if (request.areaId == area::MeridanePromenade && !request.queryOnly) {
        missRadioCall();
        // After the arrival the progress is no longer BRIDGE_CLOSED, so the promenade is entered
        // in state 2; before it, in state 1.
        reply.roomState = gameFlagGetNibble(GAME_FLAG_MERIDANE_BRIDGE_PROGRESS) == BRIDGE_CLOSED ? 1 : 2;
    }
    return ROOM_VARIANT_TRANSITION_DIRECT;
}

s32 _act(const DirectionActionRequest& action) {
    constexpr u8 ACTION_RADIO = 1;
    if (action.actionId == ACTION_RADIO &&
        gameFlagGetNibble(GAME_FLAG_MERIDANE_SANCTUARY_BOMB_SCENE_STATE) == RADIO_SILENT) {
        // Set before the call starts, so that a second action at the radio does not start it again
        // and a later missRadioCall finds nothing to miss.
        gameFlagSetNibble(GAME_FLAG_MERIDANE_SANCTUARY_BOMB_SCENE_STATE, RADIO_HEARD);
        startRadioCall();
    }
    return 0;
}

s32 _obey(s32 command) {
    constexpr s32 COMMAND_ORSK = 0;
    if (command == COMMAND_ORSK && !gameFlagGetNibble(GAME_FLAG_MERIDANE_SANCTUARY_ORSK_LEFT)) {
        playOrskBlocksHer();
    }
    return 0;
}

constexpr RoomLogic _gRoom = {.doors = onMessage<_resolveDoor>,
                              .action = onMessage<_act>,
                              .command = onMessage<_obey>,
                              .start = _start,
                              .update = _update};

} // namespace

// Names the sanctuary by its full key, so it can be called from another room. The flag takes away
// the box and his drawing in _start, the placement variant takes away his place; one without the
// other would leave half of him.
void sanctuary::sendOrskAway() {
    constexpr GameLocationKey SANCTUARY = {.area = area::MeridaneSanctuary, .stage = STAGE_MERIDANE};
    constexpr s32 VARIANT_EMPTY = 3, RESET_ALWAYS = 1;
    gameFlagSetNibble(GAME_FLAG_MERIDANE_SANCTUARY_ORSK_LEFT, 1);
    areaSetPlacementVariant(&SANCTUARY, VARIANT_EMPTY, RESET_ALWAYS);
}

// Safe to repeat, for it acts only while the radio is silent. The card key is marked as taken
// although she does not have it, and that is how it is lost to her.
void sanctuary::missRadioCall() {
    if (gameFlagGetNibble(GAME_FLAG_MERIDANE_SANCTUARY_BOMB_SCENE_STATE) == RADIO_SILENT) {
        gameFlagSetNibble(GAME_FLAG_MERIDANE_SANCTUARY_BOMB_SCENE_STATE, RADIO_MISSED);
        areaSetCurrentObjectState(CARD_KEY, AREA_OBJECT_TAKEN);
    }
}

ROOM_LOGIC(meridaneSanctuaryRoomTask, _gRoom);

/// The red key, from where nothing stands before it.
void meridaneSanctuaryItemVisibilityTask(Task* task) {
    constexpr ViewSet HIDDEN = viewSet(11, 13);
    // Worked out afresh on each run, so the key comes back when the view changes, unless it has
    // been taken.
    showThing(task, !isViewIn(HIDDEN) && !isThingTaken(task));
}
