/*
 * Starts and stops the debris in a bare room and checks that emitter 0 alone spawns a task, that
 * its shards fall, and that only its own number stops it. The room's children are counted to see
 * which tasks are alive.
 */
#include "actors/actor_341300/actor_341300.h"

#include "gameplay/areas/room_fixture.h"
#include "main/models/model_object.h"
#include "main/tasks/task.h"
#include "main/tasks/task_children.h"

namespace {

using namespace actor_341300;

// The task enters itself as the room's, which is where room() looks for it.
void _roomTask(Task* task) {
    gameSetTaskSlot(task, GAME_TASK_SLOT_ROOM);
}

class WalkwayScene : public RoomTest {
protected:
    WalkwayScene() {
        useRoomTask(_roomTask);
        startRoom();
        step(2);
    }
    static Task* room() { return gameGetTaskSlot(GAME_TASK_SLOT_ROOM); }
    static s32 scriptTasks() {
        s32 count = 0;
        // Siblings form a ring, so the last one points back to the first; the loop turns that into
        // null to stop.
        for (const Task* child = room()->firstChild; child;
             child = child->nextSibling == room()->firstChild ? nullptr : child->nextSibling) {
            count++;
        }
        return count;
    }
};

} // namespace

TEST_F(WalkwayScene, OnlyTheFirstEmitterDropsStones) {
    for (const s32 emitter : {1, 2}) {
        startDebris(emitter);
    }
    EXPECT_EQ(scriptTasks(), 0);
    startDebris(0);
    step(2);
    const Task* const stones = room()->firstChild;
    ASSERT_TRUE(stones && stones->firstChild);
    const MATRIX& stone = modelObjectFrameOf(stones->firstChild)->coord;
    const s32 height = stone.t[1];
    step(10);
    // Y grows downwards, so a falling stone gains height value.
    EXPECT_GT(stone.t[1], height + 200);
    stopDebris(2);
    // Emitter 2 owns nothing, so stopping it must leave the one of emitter 0 alone.
    EXPECT_EQ(scriptTasks(), 1);
    stopDebris(0);
    step();
    EXPECT_EQ(scriptTasks(), 0);
}
