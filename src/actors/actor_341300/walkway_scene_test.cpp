#include "actors/actor_341300/actor_341300.h"

#include "actors/actors.h"
#include "gameplay/areas/room_fixture.h"
#include "gameplay/models/model_object.h"
#include "gameplay/scripts/cap_player.h"
#include "gameplay/scripts/script.h"
#include "main/pads/pad.h"
#include "main/saves/mcsave.h"
#include "main/tasks/task.h"
#include "main/tasks/task_children.h"

#include <algorithm>

namespace {

using namespace actor_341300;

void _roomTask(Task* task) {
    gameSetTaskSlot(task, GAME_TASK_SLOT_ROOM);
}

class WalkwayScene : public RoomTest {
protected:
    WalkwayScene() {
        useRoomTask(_roomTask);
        placeCreature(gActor00300Tasks);
        startRoom();
        step(2);
    }
    ~WalkwayScene() override { gPadStates[0].buttons = gPadStates[0].pressedButtons = 0; }

    /// Gives the most tasks that hung from the room's.
    s32 play(s32 skippedIn) {
        s32 most = 0;
        evsStartScriptWithSkip(gActor341300WalkwaySceneScript, EVENT_SCRIPT_HUD_HIDE_RESTORE,
                               gActor341300WalkwaySceneSkipScript);
        for (s32 frame = 0; evsIsScriptRunning() && frame < 3000; frame++) {
            gPadStates[0].buttons = gPadStates[0].pressedButtons = frame >= skippedIn ? PAD_START : 0;
            if (frame % 20 == 0) {
                gCapControlFlags &= static_cast<u8>(~CAP_CONTROL_WAIT_FOR_CUE); // the captions go on
            }
            step();
            most = std::max(most, scriptTasks());
        }
        gPadStates[0].buttons = gPadStates[0].pressedButtons = 0;
        return most;
    }
    static Task* room() { return gameGetTaskSlot(GAME_TASK_SLOT_ROOM); }
    static s32 scriptTasks() {
        s32 count = 0;
        for (const Task* child = room()->firstChild; child;
             child = child->nextSibling == room()->firstChild ? nullptr : child->nextSibling) {
            count++;
        }
        return count;
    }
};

} // namespace

/// Watched, skipped at once, and skipped while stones fall or the patches are there.
TEST_F(WalkwayScene, EndsAlikeWhenverItIsSkipped) {
    for (const s32 skippedIn : {9999, 45, 130, 185}) {
        SCOPED_TRACE(skippedIn);
        startRoom();
        step(2);
        ASSERT_TRUE(creature());
        gMcSaveData[0].state.sceneEvent = 0;
        EXPECT_GE(play(skippedIn), 1);
        EXPECT_EQ(gGameSession->evtSkipped, skippedIn != 9999);
        EXPECT_FALSE(evsIsScriptRunning());
        step(2);
        EXPECT_EQ(creature(), nullptr);
        EXPECT_EQ(scriptTasks(), 0);
        EXPECT_EQ(gMcSaveData[0].state.sceneEvent, 12);
        // The one who watches is back in the view from before.
        EXPECT_EQ(gMcSaveData[0].state.location.view, skippedIn == 9999 ? 1 : 4);
        EXPECT_NE(actor().mode, GAME_ACTOR_MODE_SCRIPTED);
    }
}

TEST_F(WalkwayScene, OnlyTheFirstEmitterDropsStones) {
    for (const s32 emitter : {1, 2}) {
        _actor341300StartDebrisEmitterCallback(emitter);
    }
    EXPECT_EQ(scriptTasks(), 0);
    _actor341300StartDebrisEmitterCallback(0);
    step(2);
    const Task* const stones = room()->firstChild;
    ASSERT_TRUE(stones && stones->firstChild);
    const MATRIX& stone = modelObjectFrameOf(stones->firstChild)->coord;
    const s32 height = stone.t[1];
    step(10);
    EXPECT_GT(stone.t[1], height + 200);
    _actor341300StopDebrisEmitterCallback(2);
    EXPECT_EQ(scriptTasks(), 1);
    _actor341300StopDebrisEmitterCallback(0);
    step();
    EXPECT_EQ(scriptTasks(), 0);
}
