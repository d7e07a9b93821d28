// The bridge between the promenade and the fire escape. It lies in the water until she has found the keypad's
// code, and the last door answers with a blast when she first tries it. This file has the room's rules and
// that scene; bridge_rises.cpp has the keypad, bridge_tables.cpp how the room looks.
#include "stages/meridane/rooms/bridge/bridge.h"

#include "gameplay/scripts/script_rows.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/scenes/disc_script.h"
#include "rooms/kit/scenes/script_scene.h"
#include "stages/meridane/meridane_areas.h"
#include "stages/meridane/meridane_rooms.h"
#include "stages/meridane/riverside.h"
#include "stages/meridane/rooms/sanctuary/sanctuary.h"

/// What she steps on, by the steps of the stairs: up, then down.
u8 gMeridaneBridgeStairSurfaceRows[2][12] = {{2, 2, 2, 2, 4, 4, 4, 4, 4, 4, 4, 4},
                                             {2, 2, 2, 2, 2, 2, 2, 2, 2, 2, 2, 2}};

namespace {

using namespace bridge;

// --- The last door. Three pictures of it follow each other: whole, bent, gone.

enum DoorPicture : s32 { DOOR_PICTURES = 3 };

/// Any other number shows none of them.
void _selectArrivalSpriteFrame(s32 picture) {
    for (s32 i = 0; i != DOOR_PICTURES; i++) {
        sceneHideSprite(VIEW_ARRIVAL, 1 + i, i != (picture & 0xFF));
    }
}

void _setArrivalSpritesHidden(s32 areHidden) {
    sceneHideSprite(2, 11, areHidden);
    sceneHideSprite(5, 16, areHidden);
}

AnimationPlayRequest _gMeridaneBridgeArrivalWeaponAnimationRequest;
EvsSceneKey _gMeridaneBridgeArrivalSceneKey;
PadScriptCmd _gMeridaneBridgeArrivalVibrationCommands[6];
PadScriptVibrationSegment _gMeridaneBridgeArrivalVibrationSegments[5];
ROOM_TABLE("meridane_bridge", _gMeridaneBridgeArrivalWeaponAnimationRequest);
ROOM_TABLE("meridane_bridge", _gMeridaneBridgeArrivalSceneKey);
ROOM_TABLE("meridane_bridge", _gMeridaneBridgeArrivalVibrationCommands);
ROOM_TABLE("meridane_bridge", _gMeridaneBridgeArrivalVibrationSegments);

ROOM_SCRIPT("meridane_bridge", _gMeridaneBridgeArrivalScript, 26, //
            {0, scriptEndEffects}, {1, _selectArrivalSpriteFrame},
            {3, &_gMeridaneBridgeArrivalWeaponAnimationRequest}, {5, &_gMeridaneBridgeArrivalSceneKey},
            {12, _gMeridaneBridgeArrivalVibrationCommands, _gMeridaneBridgeArrivalVibrationSegments},
            {14, _selectArrivalSpriteFrame}, {16, _selectArrivalSpriteFrame}, {21, _setArrivalSpritesHidden});
ROOM_SCRIPT("meridane_bridge", _gMeridaneBridgeArrivalSkipScript, 11, //
            {4, _selectArrivalSpriteFrame}, {5, _setArrivalSpritesHidden});

/// Who waited for her in the sanctuary has gone by now.
void _blowUpDoor() {
    gameFlagSetNibble(GAME_FLAG_MERIDANE_BRIDGE_FIRE_ESCAPE_DOOR_SCENE_SEEN, 1);
    evsStartScriptWithSkip(_gMeridaneBridgeArrivalScript, EVENT_SCRIPT_HUD_HIDE_RESTORE,
                           _gMeridaneBridgeArrivalSkipScript);
    sanctuary::sendOrskAway();
}

// --- Messages

s32 _resolveDoor(const RoomEventMsg& request, RoomEventMsg& reply) {
    reply = request;
    const bool acts = !request.queryOnly;
    if (request.areaId == area::MeridaneFireEscape &&
        !gameFlagGetNibble(GAME_FLAG_MERIDANE_BRIDGE_FIRE_ESCAPE_DOOR_SCENE_SEEN)) {
        if (acts) {
            _blowUpDoor();
        }
        return ROOM_VARIANT_TRANSITION_HANDLED;
    }
    if (request.areaId == area::MeridanePromenade && acts) {
        reply.roomState = 2;
    }
    return ROOM_VARIANT_TRANSITION_DIRECT;
}

s32 _obey(s32 command) {
    constexpr s32 COMMAND_KEYPAD = 7;
    if (command == COMMAND_KEYPAD) {
        useKeypad();
    }
    return 0;
}

void _start(Task*) {
    static constexpr RoomScenery WATER = riverSurface(viewSet(VIEW_KEYPAD, VIEW_MOVIE, VIEW_ARRIVAL));
    riverBegin(WATER);
    showDoorAsItIs();
}

constexpr RoomLogic _gRoom = {.doors = onMessage<_resolveDoor>, .command = onMessage<_obey>, .start = _start};

} // namespace

void bridge::showDoorAsItIs() {
    _setArrivalSpritesHidden(gameFlagGetNibble(GAME_FLAG_MERIDANE_BRIDGE_FIRE_ESCAPE_DOOR_SCENE_SEEN));
}

ROOM_LOGIC(meridaneBridgeRoomTask, _gRoom);
