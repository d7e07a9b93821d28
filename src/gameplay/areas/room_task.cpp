// Finds the task of the room that is played, and answers for the rooms that have none.
#include "gameplay/areas/room.h"

#include "gameplay/areas/disc_list.h"
#include "gameplay/areas/room_start.h"
#include "gameplay/scripts/cap_player.h"
#include "main/memory/gameflags.h"
#include "main/memory/stages.h"
#include "main/memory/story_flags.h"
#include "main/sound/stagemusic.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"

static bool isListEnd(const TaskDesc& row) {
    return row.header.fields.flags == TASK_DESC_END;
}

namespace {

enum StoryMusic : s32 { STORY_MUSIC_CHASE = 1, STORY_MUSIC_ESCAPE = 2 };
constexpr u8 FLOW_NO_MUSIC_OF_AREA = 3;

// Hands the request back unchanged, so the passage leads where it was going to. Both words must
// point to a RoomEventMsg, and may point to the same one.
s32 _objectTaskAllowWarp(Task*, s32, TaskMessageWord request, TaskMessageWord reply) {
    *reinterpret_cast<RoomEventMsg*>(reply) = *reinterpret_cast<const RoomEventMsg*>(request);
    return ROOM_VARIANT_TRANSITION_DIRECT;
}
s32 _objectTaskRefuseKeyItem(Task*, s32, TaskMessageWord, TaskMessageWord) {
    return ROOM_KEY_ITEM_USE_REFUSED;
}

constexpr TaskMessageEntry _gObjectTaskDefaultRoomMessages[] = {
    {ROOM_EVENT_MESSAGE_RESOLVE, _objectTaskAllowWarp},
    {ROOM_MESSAGE_USE_KEY_ITEM, _objectTaskRefuseKeyItem},
    {TASK_MESSAGE_TABLE_END, nullptr},
};

// Has to follow the reset of flowFlags, which would wipe out the value set here. Numbers other
// than 1 and 2 change nothing.
void _applyStoryMusic() {
    const s32 music = gameFlagGetNibble(GAME_FLAG_SCENE_MUSIC_OVERRIDE);
    if (music == STORY_MUSIC_ESCAPE) {
        gStageCountdownMusicEntry = 9;
    } else if (music == STORY_MUSIC_CHASE) {
        if (gGameSession->location.stage == STAGE_SALTREACH_NIGHT) {
            gStageCountdownMusicEntry = 1;
        } else {
            gGameSession->flowFlags = FLOW_NO_MUSIC_OF_AREA;
        }
    }
}

/// A row serves all states of its area or one of them. Null when there is none.
TaskDesc* _findRoomTask(const GameLocationKey& location) {
    // Stage 2, area 7 gives 20700, the number of a row for all states; a row for state 3 alone has
    // 20703.
    const s32 area = location.stage * 10000 + location.area * 100;
    TaskDesc* const rows = location.stage <= 5 ? _gObjectTaskStageRoomTables[location.stage] : nullptr;
    for (TaskDesc& row : discList(rows)) {
        const bool isRoom =
            row.header.fields.flags == 0 && row.header.fields.priority == TASK_PRIORITY_CONTROLLER;
        // The first match wins, so a row for all states hides one for a single state that stands
        // behind it.
        if (isRoom && row.callback &&
            (row.data.value == area || row.data.value == area + location.roomState)) {
            return &row;
        }
    }
    return nullptr;
}

void objectTaskInitializeRoomState(Task* task) {
    GameSession& session = *gGameSession;
    session.eventState = session.hideHud = session.flowFlags = 0;
    gCapRoomCompletionSoundsEnabled = 0;
    _applyStoryMusic();
    if (TaskDesc* const room = _findRoomTask(session.location)) {
        taskSpawnFromTable(room, 0, 0, 0);
    } else {
        task->msgTable = _gObjectTaskDefaultRoomMessages;
        // Takes the slot only when the room has no task of its own, which otherwise is the one to
        // answer.
        gameSetTaskSlot(task, GAME_TASK_SLOT_ROOM);
    }
    task->state = 1;
}

} // namespace

// Sets the room up in its first frame and then watches for a change of state. While the room is
// frozen the mark stays, and the refresh comes in the first frame after that.
void objectTaskRoomTask(Task* task) {
    if (task->state == 0) {
        objectTaskInitializeRoomState(task);
    } else if (gGameSession->roomObjsDirty && !gGameSession->freezeRoomObjs) {
        // Cleared before the refresh, so that a mark set during it isn't lost.
        gGameSession->roomObjsDirty = 0;
        areaRefreshRoomState();
    }
}
