#include "actors/scenes_fixture.h"
#include "actors/shelter_scenes.h"
#include "main/tasks/messages.h"

#include <cstdlib>

namespace {

s32 _gDoorsOpened;

s32 _openDoors(Task*, s32, TaskMessageWord, TaskMessageWord) {
    _gDoorsOpened++;
    return 0;
}
constexpr TaskMessageEntry CAR[] = {{5100, _openDoors}, {TASK_MESSAGE_TABLE_END, nullptr}};

class DeepElevator : public RoomTest {
protected:
    void SetUp() override {
        _gDoorsOpened = 0;
        useRoomTask([](Task* task) {
            task->msgTable = CAR;
            gameSetTaskSlot(task, GAME_TASK_SLOT_ROOM);
        });
        scenePrepare({.companion = COMPANION_SOLDIER});
        startRoom();
        step(2);
    }
    /// In the next frame, whatever the captions are doing.
    s32 shift() {
        // Clearing the flag lets the script pass its pauses although no caption gives a cue.
        gCapControlFlags &= static_cast<u8>(~CAP_CONTROL_WAIT_FOR_CUE);
        step();
        return std::abs(gDisplayState.shakeY);
    }
};

TEST_F(DeepElevator, OpensItsDoorsAndShakesUntilItArrives) {
    constexpr s32 LONGEST = 600, AT_REST = 30, SHAKES = 60;
    evsStartScript(gActor142900ElevatorFirstVisitScript, EVENT_SCRIPT_HUD_HIDE_RESTORE);
    s32 before = 0;
    while (before != LONGEST && !shift()) {
        before++;
    }
    ASSERT_LT(before, LONGEST);
    EXPECT_EQ(_gDoorsOpened, 1) << "they have come in";
    s32 strongest = 0, resting = 0, last = 0;
    for (s32 frame = 0; frame != LONGEST && resting != AT_REST; frame++) {
        const s32 now = shift();
        strongest = std::max(strongest, now);
        // A swing passes through 0 for a few frames as well, so only 30 still frames in a row
        // count as rest.
        resting = now ? 0 : resting + 1;
        last = now ? frame : last;
    }
    EXPECT_EQ(strongest, 4);
    EXPECT_GT(last, SHAKES);
    EXPECT_EQ(resting, AT_REST) << "it arrives";
    EXPECT_EQ(_gDoorsOpened, 1);
}

} // namespace
