/*
 * Sends the lid the same message as a script and follows its angle, the queued display mode and
 * the request until it is shut again. The fixture needs its order: the model is attached before
 * the first frame, because the lid's first run already uses it, and two frames pass before a test
 * asks, because only then does the lid have its message table.
 */
#include "gameplay/items/box_lid.h"

#include "gameplay/areas/room_fixture.h"
#include "gameplay/items/pickup_dispatch.h"
#include "gameplay/items/placed_objects.h"
#include "gameplay/scripts/cap_player.h"
#include "main/flow/stagemode.h"
#include "main/frame/display.h"
#include "main/models/model_object.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/messages.h"
#include "stages/meridane/meridane_rooms.h"

namespace {

constexpr u8 NUMBER = 23;

class BoxLid : public RoomTest {
protected:
    BoxLid() {
        startRoom();
        areaSetObjectState(NUMBER, AREA_OBJECT_PRESENT, ROOM_STAGE);
        box = {.placeKey = 0xF3 << 8 | NUMBER, .workType = 0x704};
        lid = spawn(itemPickupContainerLidTask, 0, &box);
        box.task = lid;
        modelObjectAttachTmd(lid, &gMeridaneHallwayBlueKeyPickupModel);
        step(2);
    }
    void ask() { taskMessageDispatch(lid, ACTOR_COMMAND_MESSAGE_APPLY, taskMessageWord(&request), 0); }
    /// The cosine of its angle.
    s32 opened() const { return modelObjectFrameOf(lid)->coord.m[1][1]; }

    Enemy box = {};
    Task* lid = nullptr;
    CapActionRequest request = {};
};

TEST_F(BoxLid, OpensBeforeTheScreenAndClosesBehindIt) {
    gDisplayState.pendingMode = 0;
    ask();
    // One frame to notice the request and 19 steps of the 20, so the screen must not be queued
    // yet.
    step(20);
    EXPECT_LT(opened(), 4000);
    EXPECT_EQ(gDisplayState.pendingMode, 0);
    s32 frames = 0;
    while (!gDisplayState.pendingMode && frames++ < 10) {
        step();
    }
    EXPECT_LE(frames, 2);
    EXPECT_EQ(_gStageTransitionStorage.taskDesc->callback, itemPickupTask);
    EXPECT_EQ(_gStageTransitionStorage.spawnArg2.pointer, &box);
    EXPECT_FALSE(request.done);
    // Closing takes five frames; the sixth is to spare.
    step(6);
    EXPECT_TRUE(request.done);
    EXPECT_EQ(opened(), 4096);
    // The mode is global and would otherwise stay queued for the next test.
    gDisplayState.pendingMode = 0;
}

TEST_F(BoxLid, AnEmptyBoxStaysShut) {
    areaSetObjectState(NUMBER, AREA_OBJECT_TAKEN, ROOM_STAGE);
    ask();
    EXPECT_TRUE(request.done);
    step(5);
    EXPECT_EQ(opened(), 4096);
}

} // namespace
