// The landing pad on top of the tower: Ostrane waits there. Once he is beaten a lift comes down, and she can
// fly home. This file has the room's rules; the others beside it show what happens.
#include "stages/meridane/rooms/helicopter_landing_pad/helicopter_landing_pad.h"

#include "gameplay/collision/collision.h"
#include "gameplay/doors/leave_room.h"
#include "gameplay/heroine/game_actor.h"
#include "gameplay/scenes/room_quiet.h"
#include "gameplay/scenes/scene.h"
#include "main/memory/objectives.h"
#include "main/sound/sound.h"
#include "main/sound/stagemusic.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "main/tasks/task_banks.h"
#include "rooms/kit/room_captions.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/room_state.h"
#include "shared/scene/heroine.h"
#include "stages/meridane/meridane_areas.h"
#include "stages/meridane/meridane_rooms.h"

namespace {

using namespace landing_pad;

enum Action : u8 { ACTION_FIGHT = 0, ACTION_ENDING = 1 };
// Rows of the places where something happens
constexpr u32 PLACE_LIFT = 4, PLACE_FIGHT = 8;

// --- The fight

/// She has seen how far the pad reaches.
bool _gIsReady;

void _beginFight() {
    if (gPhase != WAITS || !_gIsReady) {
        return;
    }
    gGameSession->flowFlags = GAME_SESSION_FLOW_REEQUIP_WEAPON | GAME_SESSION_FLOW_KEEP_AREA_MUSIC;
    gStageCountdownMusicEntry = 1;
    playIntro();
    gPhase = FIGHT_IS_ON;
    roomSetPlaceOn(PLACE_LIFT, true);
    roomSetPlaceOn(PLACE_FIGHT, false);
}

/// Who isn't there is beaten, too.
bool _isOstraneBeaten() {
    Task* const ostrane = sceneFindPlacedActor(OSTRANE);
    return !ostrane || !taskMessageDispatch(ostrane, ACTOR_MESSAGE_IS_PRESENT, 0, 0);
}

/// Where the ending plays. Asked as the fight ends: the place itself acts only now and then.
bool _isInTheWay() {
    for (const WorldCollisionTrigger* place = gWorldCollisionActionTriggerListHead; place;
         place = place->next) {
        if (place->hit && (place->control & 0xFF) == DIRECTION_ACTION_ROOM &&
            place->parameter0 == ACTION_ENDING) {
            return true;
        }
    }
    return false;
}

// --- Messages

/// The stairs lead back down until the fight begins.
s32 _resolveDoor(const RoomEventMsg& request, RoomEventMsg& reply) {
    constexpr s32 CAPTION_STAY = 9, ALL_SOUNDS = -1, FADE = 30;
    reply = request;
    if (request.areaId != area::MeridaneFireEscape) {
        return ROOM_VARIANT_TRANSITION_DIRECT;
    }
    if (!request.queryOnly && gPhase == FIGHT_IS_OVER) {
        captionPlay(CAPTION_STAY, CAP_PLAYBACK_DISPLAY_TRANSITION);
    } else if (!request.queryOnly && gPhase == WAITS) {
        sndEvtRequestScriptStop(ALL_SOUNDS, FADE);
    }
    return gPhase == WAITS ? ROOM_VARIANT_TRANSITION_DIRECT : ROOM_VARIANT_TRANSITION_REFUSED;
}

s32 _act(const DirectionActionRequest& action) {
    if (action.actionId == ACTION_FIGHT) {
        _beginFight();
    }
    return 0;
}

s32 _obey(s32 command) {
    constexpr s32 COMMAND_LIFT = 4;
    if (command == COMMAND_LIFT && gPhase == FIGHT_IS_OVER) {
        askToLeave();
    }
    return 0;
}

// --- Its task

void _start(Task*) {
    _gIsReady = false;
    playAmbience();
    roomSetPlaceOn(PLACE_LIFT, false);
}

void _update(Task*) {
    constexpr u8 VIEW_OF_FIGHT = 5;
    if (gPhase == FIGHT_IS_ON && _isOstraneBeaten() && !gGameSession->eventState && roomIsQuiet()) {
        gPhase = FIGHT_IS_OVER;
        playEnding(_isInTheWay());
        objectiveSet(OBJECTIVE_MERIDANE_OSTRANE_DEFEATED);
    }
    if (gGameSession->location.view == VIEW_OF_FIGHT) {
        _gIsReady = true;
    }
}

constexpr RoomLogic _gRoom = {.doors = onMessage<_resolveDoor>,
                              .action = onMessage<_act>,
                              .command = onMessage<_obey>,
                              .start = _start,
                              .update = _update};

} // namespace

s32 landing_pad::gPhase;

ROOM_LOGIC(meridaneHelicopterLandingPadRoomTask, _gRoom);

// --- The stairs. They are no door: she turns to them and goes down, if the room lets her.

void meridaneHelicopterLandingPadStartExit(s32, s32) {
    taskSpawn(TASK_BANK_DEVICE, DEVICE_TASK_LANDING_PAD_EXIT, 0, 0);
}

void meridaneHelicopterLandingPadExitTask(Task* task) {
    enum : s32 { ASKS, TURNS, IS_TURNING, CLIMBS, IS_CLIMBING };
    constexpr s32 SURFACE_STAIRS = 2;
    constexpr GameActorStairClimb DOWN = {.descend = 1, .stepCount = 3};
    constexpr u8 WARP = 3;
    if (const Task* const player = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER)) {
        gameActorOf(player)->surfaceClass = SURFACE_STAIRS;
    }
    switch (task->state) {
    case ASKS: {
        RoomEventMsg passage = {
            .areaId = area::MeridaneFireEscape, .warp = WARP, .roomState = 1, .field_4 = 1};
        if (!taskMessageDispatch(gameGetTaskSlot(GAME_TASK_SLOT_ROOM), ROOM_EVENT_MESSAGE_RESOLVE,
                                 taskMessageWord(&passage), taskMessageWord(&passage))) {
            taskKill(task);
            return;
        }
        break;
    }
    case TURNS:
        turnHeroine(0);
        break;
    case CLIMBS:
        tellHeroine(GAME_ACTOR_MESSAGE_CLIMB_STAIRS, &DOWN);
        break;
    case IS_TURNING:
    case IS_CLIMBING:
        if (isHeroineOnHerWay()) {
            return;
        }
        if (task->state == IS_CLIMBING) {
            roomLeaveByDoor({.roomState = 1, .area = area::MeridaneFireEscape, .warp = WARP});
            taskKill(task);
            return;
        }
        break;
    }
    task->state++;
}
