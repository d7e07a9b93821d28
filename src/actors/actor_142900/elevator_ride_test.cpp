#include "actors/actors.h"
#include "actors/scenes_fixture.h"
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
        scenePrepare({.name = "", .companion = COMPANION_SOLDIER});
        startRoom();
        step(2);
    }
    /// In the next frame, whatever the captions are doing.
    s32 shift() {
        gCapControlFlags &= static_cast<u8>(~CAP_CONTROL_WAIT_FOR_CUE);
        step();
        return std::abs(gDisplayState.shakeY);
    }
};

TEST_F(DeepElevator, ShakesUntilItArrivesAndOpensItsDoors) {
    constexpr s32 CALMS_DOWN = 22, LONGEST = 600;
    evsStartScript(gActor142900ElevatorFirstVisitScript, EVENT_SCRIPT_HUD_KEEP);
    s32 strongest = 0;
    for (s32 frame = 0; frame != LONGEST && !_gDoorsOpened; frame++) {
        strongest = std::max(strongest, shift());
    }
    EXPECT_EQ(strongest, 4);
    ASSERT_EQ(_gDoorsOpened, 1);
    s32 shaking = 0;
    for (s32 frame = 0; frame != CALMS_DOWN; frame++) {
        shaking += shift() != 0;
    }
    EXPECT_GT(shaking, 5) << "it calms down step by step";
    for (s32 frame = 0; frame != 30; frame++) {
        EXPECT_EQ(shift(), 0);
    }
}

} // namespace
