/*
 * Answers for the store's doors, commands and sound cues, on behalf of its room tasks by day and
 * by night. The hatch and the switch can't be settled in one call, so each spawns a child task
 * that puts a question and acts once it is answered. For the hatch the way down is first kept in
 * _gBelow, and the task leaves the room by it after a yes. The front door goes through a gate with
 * a flag of its own.
 */
#include "rooms/saltreach_general_store/general_store.h"

#include "gameplay/doors/leave_room.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/sound/sound.h"
#include "main/tasks/task.h"
#include "main/tasks/task_rows.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/panels/close_up.h"
#include "rooms/kit/question.h"
#include "rooms/kit/sounds.h"
#include "shared/scene/room_child.h"
#include "stages/saltreach/saltreach_areas.h"

namespace {

// CAPTION_SWITCH and CAPTION_WINDOW are also the command numbers that obey() compares with. Those
// without a number count on from the one before: the blocked hatch is 14, the hatch 15, and the
// window alone 25.
enum Caption : s32 {
    CAPTION_SWITCH = 9,
    CAPTION_FRONT_DOOR = 13,
    CAPTION_HATCH_BLOCKED,
    CAPTION_HATCH,
    CAPTION_WINDOW = 24,
    CAPTION_WINDOW_ALONE,
};

constexpr RoomSound _gSounds[] = {{.cue = 7, .sound = 0x52030007}};

/// It opens from within, for good.
constexpr GatedDoor _gFrontDoor = {.openFlag = GAME_FLAG_GENERAL_STORE_DOOR_UNLOCKED,
                                   .caption = CAPTION_FRONT_DOOR,
                                   .sounds = {0x5203000C, 0x52030003}};

// --- The hatch

constexpr u8 VIEW_HATCH = 16;
constexpr s32 SOUND_HATCH_OPENS = 0x5203000D, SOUND_HATCH_SHUTS = 0x5203000E;

// Outlives the door message, as the answer comes in a later frame. Written before the task is
// spawned that reads it.
GameLocationKey _gBelow;

// Only a refusal comes here. After a yes she leaves the room instead.
void _shutHatch() {
    sndEvtRequestStageScriptStart(SOUND_HATCH_SHUTS, 0, 0);
    closeUpEnd();
}

void _hatchTask(Task* task) {
    constexpr RoomQuestion CLIMB = {.caption = CAPTION_HATCH, .yes = 11, .refused = _shutHatch};
    constexpr s16 FADE_FRAMES = 8;
    if (!roomAsk(task, CLIMB)) {
        return;
    }
    // The first pass after the yes finds state 0 and starts the fade; the next finds 1 and leaves.
    if (task->state++ == 0) {
        roomDarken(FADE_FRAMES);
    } else {
        roomLeave(_gBelow);
        taskKill(task);
    }
}
TaskDesc _gHatchTaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, _hatchTask);

void _openHatch(const RoomEventMsg& passage) {
    if (gameFlagGetNibble(GAME_FLAG_GENERAL_STORE_UNDERPASS_BLOCKED)) {
        captionSay(CAPTION_HATCH_BLOCKED, CAPTION_STOPS_ALL);
        return;
    }
    _gBelow = {.roomState = static_cast<u8>(passage.roomState),
               .area = static_cast<u8>(passage.areaId),
               .warp = passage.warp};
    closeUpBegin(VIEW_HATCH);
    sndEvtRequestStageScriptStart(SOUND_HATCH_OPENS, 0, 0);
    // Without the task nobody would be left to end the close-up.
    if (!roomChildSpawn(_gHatchTaskDesc, 0, 0)) {
        closeUpEnd();
    }
}

// --- The switch of the underpass's emergency light

void _switchTask(Task* task) {
    constexpr RoomQuestion THROW = {.caption = CAPTION_SWITCH, .yes = {10, 11, 12, 13}};
    if (roomAsk(task, THROW)) {
        // Flips between 0 and 1; any other number would become 0.
        gameFlagSetNibble(GAME_FLAG_GENERAL_STORE_SWITCH, !gameFlagGetNibble(GAME_FLAG_GENERAL_STORE_SWITCH));
        roomReleaseHeroine();
        taskKill(task);
    }
}
TaskDesc _gSwitchTaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, _switchTask);

} // namespace

// The reply is filled in first, because _openHatch takes room state, area and warp from it.
s32 general_store::resolveDoor(const RoomEventMsg& request, RoomEventMsg& reply) {
    resolveInSaltreach(request, reply);
    if (request.areaId == area::SaltreachGasStation) {
        return passDoor(_gFrontDoor, reply);
    }
    if (request.areaId != area::SaltreachUnderpass) {
        return ROOM_VARIANT_TRANSITION_DIRECT;
    }
    // A mere query gets the same answer, but must not open the hatch.
    if (!reply.queryOnly) {
        _openHatch(reply);
    }
    return ROOM_VARIANT_TRANSITION_HANDLED;
}

s32 general_store::obey(s32 command) {
    if (command == CAPTION_SWITCH) {
        roomChildSpawn(_gSwitchTaskDesc, 0, 0);
    } else if (command == CAPTION_WINDOW) {
        captionSay(gameGetTaskSlot(GAME_TASK_SLOT_COMPANION) ? CAPTION_WINDOW : CAPTION_WINDOW_ALONE,
                   CAPTION_STOPS_NOBODY);
    }
    return 0;
}

s32 general_store::cue(s32 number) {
    return playCue<_gSounds>(number);
}
