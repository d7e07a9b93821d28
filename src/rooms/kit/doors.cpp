/*
 * Answers whether a door lets her through, and plays the scenes that come before some passages.
 * Each passDoor reads the story's flags; a query gets its answer without a change to them, a
 * caption or a scene. Where a scene is needed, the passage is stored in _gBehindDoor and a task on
 * the default list goes through its states until _goThrough leaves the room. roomDepart works the
 * same way, but from its own record and with a stage of its own.
 */
#include "rooms/kit/doors.h"

#include "gameplay/doors/leave_room.h"
#include "gameplay/items/item_catalog.h"
#include "gameplay/items/item_inventory.h"
#include "main/memory/gameflags.h"
#include "main/sound/sound.h"
#include "main/tasks/task.h"
#include "main/tasks/task_rows.h"
#include "mapui/room_variants.h"
#include "rooms/kit/question.h"
#include "rooms/kit/sounds.h"
#include "shared/scene/heroine.h"
#include "shared/scene/room_child.h"

void resolveInSaltreach(const RoomEventMsg& request, RoomEventMsg& reply) {
    reply = request;
    // The order counts: both write to the same reply, so the second has the last word where both
    // choose a state.
    mapSaltreachResolveRoomVariant(&request, &reply);
    mapSaltreachFullResolveRoomVariant(&request, &reply);
}

void resolveInShelter(const RoomEventMsg& request, RoomEventMsg& reply) {
    reply = request;
    mapShelterRoomVariantResolve(&request, &reply);
}

void resolveInVerdance(const RoomEventMsg& request, RoomEventMsg& reply) {
    reply = request;
    mapVerdanceResolveRoomVariant(&request, &reply);
}

void resolveNothing(const RoomEventMsg& request, RoomEventMsg& reply) {
    reply = request;
}

namespace {

// She is held while a door's scene plays, so that there is one at a time.
GameLocationKey _gBehindDoor;

// The passage is copied, as its message may be gone before the scene ends. The door is kept by
// pointer and has to outlive the scene. On the default list the task survives a menu that resets
// its own list.
void _playScene(TaskDesc& scene, const void* door, const RoomEventMsg& passage) {
    _gBehindDoor = {.roomState = static_cast<u8>(passage.roomState),
                    .area = static_cast<u8>(passage.areaId),
                    .warp = passage.warp};
    taskSpawnFromTableOnDefaultList(&scene, 0, door, 0);
}

void _goThrough(Task* scene) {
    roomLeave(_gBehindDoor);
    taskKill(scene);
}

// A door's sounds are those of the stage where it is: many rooms are the same by day and by night.
bool _isHeard(s32 sound) {
    // Sound 0 is never heard, so a state that waits for it goes on at once.
    return sound && sndScriptHasActiveId(sndScriptResolveStageId(sound));
}

} // namespace

s32 sayWhyNot(s32 caption, const RoomEventMsg& passage, s32 answer) {
    // A query learns the same answer as a real try, only without the caption.
    if (!passage.queryOnly) {
        capRunCommandWithTransition(caption);
    }
    return answer;
}

s32 refuseDoor(s32 caption, const RoomEventMsg& passage, CaptionWay way) {
    if (!passage.queryOnly) {
        gameFlagSetNibbleIfPresent(passage.flagId, MAP_MARK_SHUT);
        captionSay(caption, way);
    }
    return ROOM_VARIANT_TRANSITION_REFUSED;
}

s32 openDoor(const RoomEventMsg& passage) {
    if (!passage.queryOnly) {
        gameFlagSetNibbleIfPresent(passage.flagId, MAP_MARK_NONE);
    }
    return ROOM_VARIANT_TRANSITION_DIRECT;
}

namespace {

/// spawnArg1: the map's mark.
void _markTask(Task* task) {
    constexpr s32 NO = 12;
    if (capIsBusy()) {
        return;
    }
    // The answer is looked at once the caption is over. Any key but 12 marks the way.
    if (capGetVariantKey() != NO) {
        gameFlagSetNibble(task->spawnArg1.value, MAP_MARK_SHUT);
    }
    taskKill(task);
}
TaskDesc _gMarkTaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, _markTask);

} // namespace

void sayWithoutPower(s32 caption, s32 mapMark) {
    // There is no passage to look at here, so callers have to leave this out for a query.
    capRunCommandWithTransition(caption);
    roomChildSpawn(_gMarkTaskDesc, mapMark, 0);
}

s32 passDoor(const ShutDoor& door, const RoomEventMsg& passage) {
    // A shutFlag other than 0 decides alone. Otherwise the value counts: with openFrom 2, a flag
    // of 1 refuses and one of 2 opens.
    const bool isOpen =
        door.shutFlag ? !gameFlagGetNibble(door.shutFlag) : gameFlagGetNibble(door.openFlag) >= door.openFrom;
    return isOpen ? openDoor(passage) : refuseDoor(door.caption, passage, door.way);
}

// --- Gated doors

namespace {

enum GatedDoorState : s32 { GATE_CAPTION, GATE_FIRST_SOUND, GATE_PAUSE, GATE_SECOND_SOUND, GATE_OPEN };

// The caption and the first sound begin together. The scene waits for the end of both, starts the
// second sound, and leaves when that is over too.
void _gatedDoorTask(Task* task) {
    const GatedDoor& door = *static_cast<const GatedDoor*>(task->spawnArg1.pointer);
    switch (task->state) {
    case GATE_CAPTION:
        roomHoldHeroine();
        captionPlay(door.caption, CAP_PLAYBACK_DISPLAY_TRANSITION);
        // She has to stay held beyond the caption's end, until the room is left.
        gCapPreserveActorControl = 1;
        startRoomSound(door.sounds[0]);
        task->state = door.sounds[0] ? GATE_FIRST_SOUND : GATE_PAUSE;
        break;
    case GATE_FIRST_SOUND:
        if (!_isHeard(door.sounds[0])) {
            task->state = GATE_PAUSE;
        }
        break;
    case GATE_PAUSE:
        // She reads it before the door opens.
        if (!capIsBusy()) {
            task->state = GATE_SECOND_SOUND;
        }
        break;
    case GATE_SECOND_SOUND:
        startRoomSound(door.sounds[1]);
        task->state = GATE_OPEN;
        // A sound is waited for from the next call on. Without one she leaves in this call.
        if (door.sounds[1]) {
            break;
        }
        [[fallthrough]];
    case GATE_OPEN:
        if (!_isHeard(door.sounds[1])) {
            _goThrough(task);
        }
        break;
    }
}
TaskDesc _gGatedDoorTaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, _gatedDoorTask);

bool _isOpen(const GatedDoor& door) {
    return door.shutFlag ? !gameFlagGetNibble(door.shutFlag) : gameFlagGetNibble(door.openFlag);
}

} // namespace

s32 passDoor(const GatedDoor& door, const RoomEventMsg& passage) {
    // Asked before the item: once the door is open, the key is no longer needed.
    if (_isOpen(door)) {
        return openDoor(passage);
    }
    if (door.item && !inventoryHasCollectedBit(door.item)) {
        // Even if the answer is replaced below, the caption is said and the map marked.
        const s32 answer = refuseDoor(door.lockedCaption, passage);
        return door.refusesByCaption ? ROOM_VARIANT_TRANSITION_HANDLED : answer;
    }
    if (!passage.queryOnly) {
        // Called for the map's mark alone. Its answer is dropped, because the scene takes her
        // through.
        openDoor(passage);
        // Written before the scene begins: a shutFlag goes to 0, or else the openFlag to 1. The
        // next try then finds the door open.
        gameFlagSetNibble(door.shutFlag ? door.shutFlag : door.openFlag, door.shutFlag ? 0 : 1);
        if (door.identifies) {
            itemSetIdentified(door.identifies, 1);
        }
        if (door.opens) {
            door.opens();
        }
        _playScene(_gGatedDoorTaskDesc, &door, passage);
    }
    return ROOM_VARIANT_TRANSITION_HANDLED;
}

// --- Staged doors

namespace {

enum StagedDoorState : s32 { STAGE_BEGINS, STAGE_CAPTION, STAGE_SOUND, STAGE_ENDS };

void _stagedDoorTask(Task* task) {
    const StagedDoor& door = *static_cast<const StagedDoor*>(task->spawnArg1.pointer);
    switch (task->state) {
    case STAGE_BEGINS:
        roomHoldHeroine();
        captionPlay(door.caption, CAP_PLAYBACK_IN_PLACE);
        gCapPreserveActorControl = 1;
        task->state = STAGE_CAPTION;
        break;
    case STAGE_CAPTION:
        if (capIsBusy()) {
            break;
        }
        // The picture darkens only after the caption has been read, and before the sound starts.
        if (door.fades) {
            roomDarken();
        }
        task->state = STAGE_SOUND;
        break;
    case STAGE_SOUND:
        startRoomSound(door.sound);
        task->state = STAGE_ENDS;
        break;
    case STAGE_ENDS:
        if (!_isHeard(door.sound)) {
            _goThrough(task);
        }
        break;
    }
}
TaskDesc _gStagedDoorTaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, _stagedDoorTask);

} // namespace

s32 passDoor(const StagedDoor& door, const RoomEventMsg& passage) {
    // A seenFlag of 0 is never looked up, so such a door plays its scene each time.
    if (door.seenFlag && gameFlagGetNibble(door.seenFlag)) {
        return ROOM_VARIANT_TRANSITION_DIRECT;
    }
    if (!passage.queryOnly) {
        gameFlagSetNibbleIfPresent(door.seenFlag, 1);
        _playScene(_gStagedDoorTaskDesc, &door, passage);
    }
    return ROOM_VARIANT_TRANSITION_HANDLED;
}

// --- Departures

namespace {

// A copy, so that callers may pass a temporary. There is one for all departures: the next
// roomDepart overwrites what a running task reads.
RoomDeparture _gDeparture;

enum DepartureState : s32 { DEPARTURE_TURN, DEPARTURE_TURNS, DEPARTURE_SOUND, DEPARTURE_GOES };

void _departureTask(Task* task) {
    const RoomDeparture& way = _gDeparture;
    switch (task->state) {
    case DEPARTURE_TURN:
        if (way.facing != WITHOUT_TURN) {
            turnHeroine(way.facing);
            task->state = DEPARTURE_TURNS;
        } else {
            task->state = DEPARTURE_SOUND;
        }
        break;
    case DEPARTURE_TURNS:
        // The sound has to wait until she has finished turning.
        if (!isHeroineOnHerWay()) {
            task->state = DEPARTURE_SOUND;
        }
        break;
    case DEPARTURE_SOUND:
        if (way.sndEvent) {
            sndEvtRequestScriptStart(way.sndEvent);
        }
        task->state = DEPARTURE_GOES;
        break;
    case DEPARTURE_GOES:
        // The id is used as given, while a door's sound is first resolved for the stage.
        if (!way.sndEvent || !sndScriptHasActiveId(way.sndEvent)) {
            roomLeave({.roomState = way.roomState, .area = way.area, .stage = way.stage, .warp = way.warp});
            taskKill(task);
        }
        break;
    }
}
TaskDesc _gDepartureTaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, _departureTask);

} // namespace

void roomDepart(const RoomDeparture& departure) {
    _gDeparture = departure;
    playerActorSetScriptedControl(0);
    taskSpawnFromTableOnDefaultList(&_gDepartureTaskDesc, 0, 0, 0);
}
