/*
 * Runs the shaft task in a test room, sends it commands and measures how far its coordinate moves
 * in a frame. The fixture spawns row 0 and steps twice, so the pieces exist before the first
 * command. The expected numbers follow from the speeds, accelerations and limits in the shaft's
 * command handler.
 */
#include "actors/actor_303600/actor_303600.h"
#include "gameplay/areas/room_fixture.h"
#include "gameplay/effects/effect.h"
#include "gameplay/scripts/script.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/messages.h"

#include <cstdlib>

namespace {

class Shaft : public RoomTest {
protected:
    Task* shaft = nullptr;

    void SetUp() override {
        startRoom();
        step(2);
        shaft = taskSpawnFromTable(gActor303600ShaftTaskDescriptors, 0, 0, 0);
        step(2);
    }
    void tell(u16 number) {
        const ActorCommand command = {.context = {}, .command = number};
        taskMessageDispatch(shaft, ACTOR_COMMAND_MESSAGE_APPLY, taskMessageWord(&command), 0);
    }
    s32 height() const { return effectCoordOf(shaft)->coord.t[1]; }
    /// In this frame; a piece is 8000 high, and they all look alike.
    s32 scrolled() {
        const s32 before = height();
        step();
        // The remainder hides a jump back by one piece, and adding 8000 keeps it positive: a move
        // of -772 reads as 7228.
        return ((height() - before) % 8000 + 8000) % 8000;
    }
};

TEST_F(Shaft, ScrollsWithoutEndFasterAndBack) {
    EXPECT_EQ(scrolled(), 0);
    tell(0);
    EXPECT_EQ(scrolled(), 392);
    for (s32 frame = 0; frame != 200; frame++) {
        step();
        ASSERT_LE(std::abs(height()), 16000);
    }
    EXPECT_EQ(scrolled(), 776) << "it stops getting faster past its limit";
    tell(1);
    // One step of braking from the top speed: 776 - 6.
    EXPECT_EQ(scrolled(), 770);
    step(400);
    // From 776 in steps of 6, -772 is the first speed below -768.
    EXPECT_EQ(scrolled(), 8000 - 772);
}

TEST_F(Shaft, EndsWithAnyOtherCommand) {
    const auto isThere = [this] {
        // Looks for the pointer in the task list instead of reading the task, which may be gone.
        const Task* task = gTaskDefaultList.next;
        while (task && task != shaft) {
            task = task->node.next;
        }
        return task != nullptr;
    };
    ASSERT_TRUE(isThere());
    tell(7);
    step();
    EXPECT_FALSE(isThere());
}

} // namespace
