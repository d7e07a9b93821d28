// The plaza with the great fountain. Its doors lead into different states of the next rooms as the story goes
// on: the first time to the patio something outside calls her. Once she has looked at the rim, she can climb
// it.
#include "actors/beasts.h"
#include "gameplay/doors/direction.h"
#include "gameplay/doors/leave_room.h"
#include "gameplay/heroine/game_actor.h"
#include "gameplay/scripts/cap_player.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/task.h"
#include "main/tasks/task_banks.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/sounds.h"
#include "shared/scene/heroine.h"
#include "shared/scene/room_child.h"
#include "stages/meridane/meridane_areas.h"
#include "stages/meridane/meridane_rooms.h"

namespace {

constexpr s32 STORY_PATIO_OPENS = 5;
enum Lock : s32 { LEFT_LOCK = 1, RIGHT_LOCK = 2 }; // of the security room

enum Command : s32 { COMMAND_LOOK_AT_SHUTTER = 3, COMMAND_LOOK_AT_RIM = 4 };
constexpr s32 CAPTION_PATIO = 1, CAPTION_SHUTTER = 3, CAPTION_SHUTTER_OPEN = 6, CAPTION_RIM = 4;

constexpr RoomSound _gSounds[] = {
    {.cue = 3, .sound = 0x51080003}, {.cue = 4, .sound = 0x51080004}, {.cue = 9, .sound = 0x51080009}};

// --- What the disc fills; pointers stand in the code

ROOM_TABLE_OF("meridane_fountain", WorldCollisionTrigger, _gMeridaneFountainClimbTrigger);

AreaResource _gMeridaneFountainVariant2Resources[2] = {{.taskTable = gActor301100Tasks}};
AreaResource _gMeridaneFountainVariant7Resources[2] = {{.taskTable = gActor01100Tasks}};
ROOM_TABLE("meridane_fountain", _gMeridaneFountainVariant2Resources);
ROOM_TABLE("meridane_fountain", _gMeridaneFountainVariant7Resources);

// --- The rim

/// What she can look at there, until she knows that she can climb it.
constexpr s32 RIM_TRIGGER = 5;

bool _isClimbOpen() {
    const WorldCollisionTrigger* trigger = gWorldCollisionActionTriggerListHead;
    while (trigger && trigger != &_gMeridaneFountainClimbTrigger) {
        trigger = trigger->next;
    }
    return trigger;
}

void _openClimb() {
    if (!_isClimbOpen()) {
        worldCollisionUnlinkTrigger(WORLD_COLLISION_TRIGGERS_ACTION,
                                    &gMeridaneFountainRoomCollisionResources->actionTriggers[RIM_TRIGGER]);
        worldCollisionLinkRoomTrigger(WORLD_COLLISION_TRIGGERS_ACTION, &_gMeridaneFountainClimbTrigger);
    }
}

/// What she does, one after the other.
constexpr ActorTransform _gClimbFacing = {.rot = {.vy = 0x800}};
constexpr GameActorStairClimb _gClimbSteps = {.descend = 0, .stepCount = 1};
constexpr ActorTransform _gClimbEnd = {.pos = {2599, -200, -6054}};
struct ClimbMotion {
    s32 messageId;
    const void* request;
};
constexpr ClimbMotion _gClimbMotions[] = {
    {GAME_ACTOR_MESSAGE_TURN_TO_YAW, &_gClimbFacing},
    {GAME_ACTOR_MESSAGE_CLIMB_STAIRS, &_gClimbSteps},
    {GAME_ACTOR_MESSAGE_MOVE_TO, &_gClimbEnd},
};
constexpr s32 CLIMB_MOTIONS = sizeof _gClimbMotions / sizeof _gClimbMotions[0];

// --- The first time to the patio

constexpr u8 PATIO_LATER = 3;

/// She reads why, and is there. `spawnArg1` is the patio's way in.
void _patioDepartureTask(Task* task) {
    if (task->state == 0) {
        capRunCommandWithTransition(CAPTION_PATIO);
        task->state = 1;
    } else if (!capIsBusy()) {
        roomLeave({.roomState = PATIO_LATER,
                   .area = area::MeridanePatio,
                   .stage = STAGE_MERIDANE,
                   .warp = static_cast<u8>(task->spawnArg1.value)});
        gameFlagSetNibble(GAME_FLAG_MERIDANE_CAFETERIA_ROUTE_PROGRESS, STORY_PATIO_OPENS);
        taskKill(task);
    }
}
TaskDesc _gPatioDepartureTaskDesc = taskRow(TASK_PRIORITY_PROP, _patioDepartureTask);

// --- Messages

// A door asks first, then acts: a query changes nothing. Request and reply may be the same record.
s32 _resolveDoor(const RoomEventMsg& request, RoomEventMsg& reply) {
    reply = request;
    if (request.areaId == area::MeridaneForkedRoad) {
        if (gameFlagGetNibble(GAME_FLAG_MERIDANE_SECURITY_ROOM_PANEL_KEYS) & LEFT_LOCK) {
            reply.roomState = 2;
        }
        if (!request.queryOnly && !gameFlagGetNibble(GAME_FLAG_MERIDANE_FOUNTAIN_ROAD_PASSED)) {
            gameFlagSetNibble(GAME_FLAG_MERIDANE_FOUNTAIN_ROAD_PASSED, 1);
        }
    } else if (request.areaId == area::MeridanePatio) {
        const bool isFirstTime =
            gameFlagGetNibble(GAME_FLAG_MERIDANE_CAFETERIA_ROUTE_PROGRESS) < STORY_PATIO_OPENS;
        if (!request.queryOnly && isFirstTime) {
            roomChildSpawn(_gPatioDepartureTaskDesc, s32{request.warp}, 0);
        } else if (!request.queryOnly) {
            reply.roomState = PATIO_LATER;
        }
        return isFirstTime ? ROOM_VARIANT_TRANSITION_REFUSED : ROOM_VARIANT_TRANSITION_DIRECT;
    }
    return ROOM_VARIANT_TRANSITION_DIRECT;
}

s32 _obey(s32 command) {
    if (command == COMMAND_LOOK_AT_RIM) {
        capStartSequenceSlot(CAPTION_RIM, CAP_PLAYBACK_DISPLAY_TRANSITION, 0);
        _openClimb();
        gameFlagSetNibble(GAME_FLAG_MERIDANE_FOUNTAIN_CLIMB_OPEN, 1);
    } else if (command == COMMAND_LOOK_AT_SHUTTER) {
        const bool isOpen = gameFlagGetNibble(GAME_FLAG_MERIDANE_SECURITY_ROOM_PANEL_KEYS) & RIGHT_LOCK;
        capRunCommandWithTransition(isOpen ? CAPTION_SHUTTER_OPEN : CAPTION_SHUTTER);
    }
    return 0;
}

void _start(Task*) {
    if (gameFlagGetNibble(GAME_FLAG_MERIDANE_FOUNTAIN_CLIMB_OPEN)) {
        _openClimb();
    }
}

constexpr RoomLogic _gRoom = {.doors = onMessage<_resolveDoor>,
                              .command = onMessage<_obey>,
                              .sound = onMessage<playCue<_gSounds>>,
                              .start = _start};

} // namespace

// --- By which the stage finds them

AreaVariant gMeridaneFountainAreaVariants[11] = {
    {}, {}, {gMeridaneStageFountainVariant2Placements, _gMeridaneFountainVariant2Resources}, {}, {},
    {}, {}, {gMeridaneStageFountainVariant7Placements, _gMeridaneFountainVariant7Resources},
};
ROOM_TABLE("meridane_fountain", gMeridaneFountainAreaVariants);

ROOM_LOGIC(meridaneFountainRoomTask, _gRoom);

void meridaneFountainStartClimb(s32, s32) {
    taskSpawn(TASK_BANK_DEVICE, DEVICE_TASK_FOUNTAIN_CLIMB, 0, 0);
}

/// Even states begin a motion, odd ones wait for its end.
void meridaneFountainClimbTask(Task* task) {
    const ClimbMotion& motion = _gClimbMotions[task->state / 2];
    if (task->state % 2 == 0) {
        tellHeroine(motion.messageId, motion.request);
        task->state++;
    } else if (!isHeroineOnHerWay()) {
        if (++task->state == CLIMB_MOTIONS * 2) {
            tellHeroine(GAME_ACTOR_MESSAGE_END_SCRIPTED);
            taskKill(task);
        }
    }
}
