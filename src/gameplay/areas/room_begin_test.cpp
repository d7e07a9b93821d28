// A room as it begins in the game's own loop, behind the loading of its files.
#include "discmake/shared_disc_fixture.h"
#include "gameplay/areas/area.h"
#include "gameplay/areas/room.h"
#include "main/disc/disc_fixture.h"
#include "main/flow/gameflow.h"
#include "main/frame/display.h"
#include "main/saves/savedata.h"
#include "main/tasks/session.h"
#include "main/tasks/task_rows.h"

#include <string>
#include <utility>

namespace {

constexpr u8 STAGE = 1, AREA = 7;

// Both actors append to this one string, so it keeps the order of their calls across tasks, not
// only within each.
std::string _gHeard;

constexpr TaskMessageEntry ACTOR_MESSAGES[] = {{ACTOR_COMMAND_MESSAGE_APPLY,
                                                [](Task*, s32, TaskMessageWord pose, TaskMessageWord) -> s32 {
                                                    _gHeard += "pose" + std::to_string(pose) + ' ';
                                                    return 0;
                                                }},
                                               {TASK_MESSAGE_TABLE_END, nullptr}};

/// Its first turn comes before the room is seen.
void _actorTask(Task* task) {
    // Only the second turn, at state 1, adds "seen "; the first sets the message table, and
    // without that a pose sent before the second turn would find no handler.
    _gHeard += task->state == 1 ? "seen " : "";
    task->msgTable = ACTOR_MESSAGES;
    task->state++;
}

void _roomTask(Task* task) {
    if (task->state++ == 0) {
        // Sent once, in the first turn. The word 31 reaches each actor as its `pose`, which is
        // logged as "pose31 ".
        taskMessageDispatch(gameGetTaskSlot(GAME_TASK_SLOT_SCENE), SCENE_MESSAGE_BROADCAST_TO_ACTORS, 31,
                            ACTOR_COMMAND_MESSAGE_APPLY);
    }
}

/// A room with two actors: a creature and a character.
class RoomBegin : public DiscTest {
protected:
    RoomBegin() {
        mountShared(ownDisc());
        // The row's number is 1 * 10000 + 7 * 100 = 10700.
        rooms[0].data.value = STAGE * 10000 + AREA * 100;
        areas[AREA].variants = variants;
        // After the swap mRooms holds the game's table, and the same swap in the destructor puts
        // it back.
        std::swap(_gObjectTaskStageRoomTables[STAGE], mRooms);
        std::swap(gAreaRecordsByStage[STAGE], mAreas);
        _gHeard.clear();
    }
    ~RoomBegin() override {
        std::swap(_gObjectTaskStageRoomTables[STAGE], mRooms);
        std::swap(gAreaRecordsByStage[STAGE], mAreas);
        // The tables go back first, so a lookup during these three frames finds the game's rows
        // and not arrays that are about to go.
        run(3);
        mcResetSaveData();
        *gGameSession = {};
    }

    TaskDesc rooms[2] = {taskRow(TASK_PRIORITY_CONTROLLER, _roomTask), TASK_ROW_END};
    TaskDesc actors[2] = {taskRow(TASK_PRIORITY_CREATURE, _actorTask),
                          taskRow(TASK_PRIORITY_PROP, _actorTask)};
    AreaPlacement placements[3] = {{.entryId = 1}, {.entryId = 2}, {.entryId = AREA_ENTRY_END}};
    AreaResource resources[3] = {{.entryId = 1, .taskIndex = 0, .taskTable = actors},
                                 {.entryId = 2, .taskIndex = 1, .taskTable = actors},
                                 {.entryId = AREA_ENTRY_END}};
    // The location's variant 1 picks the second entry; the first stays empty.
    AreaVariant variants[2] = {{}, {placements, resources}};
    AreaRecord areas[AREA + 1] = {};

private:
    TaskDesc* mRooms = rooms;
    AreaRecord* mAreas = areas;
};

} // namespace

// Many rooms pose or hide somebody before the first picture is seen.
TEST_F(RoomBegin, ItsActorsAnswerInItsFirstFrame) {
    gMcSaveData[0].state.location = {
        .view = 1, .roomState = 1, .area = AREA, .stage = STAGE, .warp = 1, .variant = 1};
    gDisplayState.spriteVariant = 1;
    spawn(gameFlowStartSessionTask);
    // Loading takes a number of frames that isn't fixed, so the loop waits for the view, 200
    // frames at most.
    for (s32 frames = 0; frames != 200 && !gGameSession->viewReady; frames++) {
        run();
    }
    // Twice "pose31 " and twice "seen " make 14 + 10 = 24 characters; anything logged later is
    // left out of the comparison.
    EXPECT_EQ(_gHeard.substr(0, 24), "pose31 pose31 seen seen ");
}
