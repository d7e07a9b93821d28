// Doors and stairs: the room is asked, the heroine turns to the door or climbs, then both leave for the next
// room, or the door stays shut.
#include "gameplay/areas/stage_records.h"
#include "gameplay/collision/collision.h"
#include "gameplay/combat/combat.h"
#include "gameplay/doors/direction.h"
#include "gameplay/doors/leave_room.h"
#include "gameplay/effects/effect_draw.h"
#include "gameplay/heroine/game_actor.h"
#include "gameplay/hud/hud_state.h"
#include "gameplay/scripts/cap_player.h"
#include "main/frame/screen_overlay.h"
#include "main/sound/sound.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "port/assets/locations.h"

#include <algorithm>

namespace {

constexpr u8 WARP_DARKENS = 0x2; // DirectionWarpEntry::flags
constexpr s16 DARKEN_STEP = 30;
constexpr s16 DARK = 255;
constexpr u16 STAIRS_LEAD_DOWN = 0x100; // of a trigger's control

constexpr DirectionStep OVER = {};

s32 _tellPlayer(s32 messageId, TaskMessageWord argument = 0) {
    return taskMessageDispatch(gameGetTaskSlot(GAME_TASK_SLOT_PLAYER), messageId, argument, 0);
}

/// This side of the door; null when the room has no such entry.
const DirectionWarpEntry* _entry(const DirectionAction& action) {
    return stageWarpEntry(gGameSession->location, action.trigger.parameter1 >> 4);
}

// Builds the passage anew from the trigger, so nothing of an earlier answer stays. The room gets
// the same struct as request and reply and may change the destination in it; what counts
// afterwards is action.passage, not the trigger. The halves of parameter1 differ: 0x32 means entry
// 3 on this side and warp 2 behind the door.
RoomVariantTransition _askRoom(DirectionAction& action, bool queryOnly) {
    const DirectionWarpEntry* const entry = _entry(action);
    action.passage = {
        .areaId = action.trigger.parameter0,
        .warp = static_cast<u8>(action.trigger.parameter1 & 15),
        .roomState = 1,
        .field_4 = 1,
        .queryOnly = queryOnly,
        .flagId = entry ? entry->mapFlagId : u16{0},
    };
    const TaskMessageWord passage = taskMessageWord(&action.passage);
    return static_cast<RoomVariantTransition>(taskMessageDispatch(
        gameGetTaskSlot(GAME_TASK_SLOT_ROOM), ROOM_EVENT_MESSAGE_RESOLVE, passage, passage));
}

/// The place behind the door exists. From an area without a room she comes back into this one.
bool _leadsSomewhere(const RoomEventMsg& passage) {
    CyLocationReport behind;
    return cyLocationIsKnown(gGameSession->location.stage, passage.areaId, static_cast<u8>(passage.roomState),
                             passage.warp, &behind) ||
           behind.status == LOCATION_UNUSED_AREA;
}

void _goThrough(const RoomEventMsg& passage) {
    roomLeaveByDoor({.roomState = static_cast<u8>(passage.roomState),
                     .area = static_cast<u8>(passage.areaId),
                     .warp = passage.warp});
}

// --- Doors

void _turnToDoor(const DirectionAction& action) {
    if (const DirectionWarpEntry* const entry = _entry(action)) {
        // Who comes in by this door has it behind him.
        ActorTransform facing = {};
        // A full turn is 4096, so flipping 0x800 turns the yaw by half: 1024 becomes 3072.
        facing.rot.vy = static_cast<s16>(entry->player.yaw ^ 0x800);
        _tellPlayer(GAME_ACTOR_MESSAGE_TURN_TO_YAW, taskMessageWord(&facing));
    }
}

bool _isPlayerMoving() {
    return _tellPlayer(GAME_ACTOR_MESSAGE_IS_SCRIPTED_MOTION_PENDING);
}

void _drawShade(s16 shade) {
    if (shade) {
        const u8 level = static_cast<u8>(shade), grey[3] = {level, level, level};
        effectDrawScreenTint(grey, BLEND_SUBTRACT);
    }
}

// Ends the action in this room. She is released from the scripted turn even where the door has no
// entry and thus no sound.
DirectionStep _stayShut(const DirectionAction& action) {
    if (const DirectionWarpEntry* const entry = _entry(action)) {
        sndEvtRequestScriptStart(entry->blockedSound);
    }
    _tellPlayer(GAME_ACTOR_MESSAGE_END_SCRIPTED);
    return OVER;
}

/// The picture stays dark until the room is gone, and nothing else begins.
DirectionStep _waitForNextRoom(DirectionAction& action) {
    _drawShade(action.shade);
    // Never over by itself: the step that stays set keeps _watchTriggers() from firing again.
    return {_waitForNextRoom};
}

DirectionStep _goThroughWarp(DirectionAction& action) {
    _goThrough(action.passage);
    const DirectionWarpEntry* const entry = _entry(action);
    if (entry && gPlayerStatus.hp > 0) {
        // Asked for after _goThrough(), which stops all sounds on the way out.
        sndEvtRequestScriptStart(entry->departureSound);
    }
    return _waitForNextRoom(action);
}

/// The room has something to say at the open door: she reads it first.
DirectionStep _readAtWarp(DirectionAction& action) {
    if (capIsBusy()) {
        _drawShade(action.shade);
        return {_readAtWarp};
    }
    return _goThroughWarp(action);
}

// Works through its gates in order, over several frames: the turn, a victory not yet told, the
// darkening, then the room's real answer. The shade goes 30, 60 and so on to 240 and 255, which
// takes nine frames, and the tenth goes on.
DirectionStep _directionLeaveWarp(DirectionAction& action) {
    if (_isPlayerMoving()) {
        return {_directionLeaveWarp};
    }
    if (hudHasVictoryToTell()) { // the battle was won while she turned
        _tellPlayer(GAME_ACTOR_MESSAGE_END_SCRIPTED);
        return OVER;
    }
    const DirectionWarpEntry* const entry = _entry(action);
    if (entry && entry->flags & WARP_DARKENS && action.shade < DARK) {
        action.shade = std::min<s16>(action.shade + DARKEN_STEP, DARK);
        _drawShade(action.shade);
        return {_directionLeaveWarp};
    }
    // Taken before the room is told, which may itself begin a caption. Only such a new one is
    // waited for; one that was already running doesn't hold her up.
    const bool wasTold = capIsBusy();
    _askRoom(action, false);
    // Checked again, since this second answer may name another place than the first.
    if (!_leadsSomewhere(action.passage)) {
        return _stayShut(action);
    }
    return wasTold ? _goThroughWarp(action) : _readAtWarp(action);
}

DirectionStep _refuseWarp(DirectionAction& action) {
    if (_isPlayerMoving()) {
        return {_refuseWarp};
    }
    _askRoom(action, false); // it tells why
    return _stayShut(action);
}

// The room had agreed but the place doesn't exist, so it isn't told to act: only the turn is
// waited out.
DirectionStep _closedWarp(DirectionAction& action) {
    return _isPlayerMoving() ? DirectionStep{_closedWarp} : _stayShut(action);
}

// --- Stairs

GameActor* _climber() {
    const Task* const player = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
    return player ? gameActorOf(player) : nullptr;
}

/// The door at the end of the stairs, which opens by itself.
const WorldCollisionTrigger* _touchedStairDoor() {
    constexpr u16 STAIR_DOOR = DIRECTION_ACTION_WARP | DIRECTION_CONTROL_WITHOUT_BUTTON;
    const WorldCollisionTrigger* trigger = gWorldCollisionActionTriggerListHead;
    // The mask drops the bits 0x7F00, such as the one for stairs that lead down, so they don't
    // keep a door from matching. The list is searched here because _watchTriggers() starts nothing
    // while a step runs.
    while (trigger && !(trigger->hit && (trigger->control & 0x80FF) == STAIR_DOOR)) {
        trigger = trigger->next;
    }
    return trigger;
}

// The room's answer is dropped: at the end of stairs only a place that doesn't exist keeps her
// here.
DirectionStep directionCommitStairWarp(DirectionAction& action) {
    _askRoom(action, false);
    if (!_leadsSomewhere(action.passage)) {
        return _stayShut(action);
    }
    _goThrough(action.passage);
    return _waitForNextRoom(action);
}

DirectionStep _directionUpdateStairAction(DirectionAction& action) {
    const DirectionTrigger& stairs = action.trigger;
    GameActor* const actor = _climber();
    if (actor) {
        // With 21 steps and 18 still in jumpSteps she is at step 3. A surface of 0 leaves the
        // actor's own.
        const s32 climbed = stairs.parameter0 - actor->scriptMotion.jumpSteps;
        const bool isDescent = stairs.control & STAIRS_LEAD_DOWN;
        if (const u8 surface = directionStairSurface(stairs.parameter1, isDescent, climbed)) {
            actor->surfaceClass = surface;
        }
    }
    if (const WorldCollisionTrigger* const door = _touchedStairDoor()) {
        // From here on the action is the door's: _askRoom() and _entry() read the trigger, and the
        // reference stairs now shows the door as well.
        action.trigger = {door->control, door->parameter0, door->parameter1};
        return directionCommitStairWarp(action);
    }
    // Looked at only after the door, so that a door touched in mid-climb wins. Stairs without one
    // just end.
    if (_isPlayerMoving()) {
        return {_directionUpdateStairAction};
    }
    _tellPlayer(GAME_ACTOR_MESSAGE_END_SCRIPTED);
    return OVER;
}

} // namespace

// Asks with queryOnly first and picks the step to follow. At an open door the room is told to act
// only when she has turned, in _directionLeaveWarp().
DirectionStep directionQueryWarp(DirectionAction& action) {
    const RoomVariantTransition answer = _askRoom(action, true);
    switch (answer) {
    case ROOM_VARIANT_TRANSITION_DIRECT: {
        const bool isOpen = _leadsSomewhere(action.passage);
        _turnToDoor(action);
        return {isOpen ? _directionLeaveWarp : _closedWarp};
    }
    case ROOM_VARIANT_TRANSITION_REFUSED:
        // In a battle she isn't turned, so there is no scripted motion to end and the refusal is
        // over in one frame.
        if (sceneIsBattleActive()) {
            _askRoom(action, false);
            if (const DirectionWarpEntry* const entry = _entry(action)) {
                sndEvtRequestScriptStart(entry->blockedSound);
            }
            return OVER;
        }
        _turnToDoor(action);
        return {_refuseWarp};
    case ROOM_VARIANT_TRANSITION_HANDLED:
        // The room does the rest itself: no turn, sound or departure is started here.
        _askRoom(action, false);
        return OVER;
    }
    return OVER;
}

DirectionStep directionStartStairs(DirectionAction& action) {
    GameActorStairClimb climb = {.descend = action.trigger.control & STAIRS_LEAD_DOWN ? 1 : 0,
                                 .stepCount = action.trigger.parameter0};
    _tellPlayer(GAME_ACTOR_MESSAGE_CLIMB_STAIRS, taskMessageWord(&climb));
    return {_directionUpdateStairAction};
}
