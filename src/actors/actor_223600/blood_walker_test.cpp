// The blood sucklers of the general store's scene.
#include "actors/beasts.h"
#include "gameplay/areas/room_fixture.h"
#include "gameplay/scripts/script_rows.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/messages.h"
#include "shared/kit/creature.h"
#include "stages/saltreach/saltreach_areas.h"

namespace {

constexpr ActorCommand COME = gScriptCommand<STAGE_SALTREACH, area::SaltreachGeneralStore, 1>,
                       COME_ELSEWHERE = gScriptCommand<STAGE_SALTREACH, area::SaltreachMotelRoom1, 1>,
                       HIDE = gScriptCommand<STAGE_SALTREACH, area::SaltreachGeneralStore, 9>;

// Three of them in one room, so that the numbers 0 to 2 each get their own perch. After the two
// steps they stay hidden until a message brings them out.
class BloodWalkers : public RoomTest {
protected:
    BloodWalkers() {
        for (s32 number = 0; number != 3; number++) {
            placeCreature(&gActor223600BloodSucklerTaskDesc);
        }
        startRoom();
        step(2);
    }
    static void tell(const ActorCommand& command) {
        for (s32 number = 0; number != 3; number++) {
            taskMessageDispatch(creature(number), ACTOR_COMMAND_MESSAGE_APPLY, taskMessageWord(&command), 0);
        }
    }
    static bool isSeen(s32 number) { return !(creature(number)->extra.tmd->flags & TMD_HIDDEN); }
    static VECTOR3 place(s32 number) { return placeOf(rootOf(creature(number)).coord); }
};

TEST_F(BloodWalkers, LeapDownOneAfterTheOther) {
    // The same command number for another room must leave them hidden.
    tell(COME_ELSEWHERE);
    step(2);
    EXPECT_FALSE(isSeen(0));
    tell(COME);
    step(2);
    s32 landed[3];
    for (s32 number = 0; number != 3; number++) {
        EXPECT_TRUE(isSeen(number));
        EXPECT_LT(place(number).vy, -500);
    }
    for (s32& frame : landed) {
        frame = -1;
    }
    for (s32 frame = 0; frame != 120; frame++) {
        step();
        for (s32 number = 0; number != 3; number++) {
            // Keeps the first frame at which each one is below floor height; -1 means that it has
            // not landed yet.
            landed[number] = landed[number] < 0 && place(number).vy > 0 ? frame : landed[number];
        }
    }
    // With the two comparisons that follow, this shows that all three have landed: one that had
    // not would still be at -1 and break the order.
    EXPECT_GE(landed[2], 0);
    EXPECT_LT(landed[2], landed[1]);
    EXPECT_LT(landed[1], landed[0]);
    EXPECT_EQ(gSceneCombatState.battleRefs, 0); // they are no foes

    tell(HIDE);
    step(2);
    EXPECT_FALSE(isSeen(0));
}

/// From behind the shelves, on a bend.
TEST_F(BloodWalkers, WalkToTheCounter) {
    constexpr VECTOR3 COUNTER = {4445, 1, 4821};
    // Shown by this message and not by the command, it walks and does not drop.
    taskMessageDispatch(creature(), ACTOR_MESSAGE_SET_MODEL_DRAW, 1, 0);
    step(2);
    const s32 before = distanceTo(rootOf(creature()), COUNTER);
    // The first start is about 2825 from the counter, and 400 steps of 5 cover at most 2000. That
    // leaves some 825 if it went straight, so the limit of 1000 allows for only a slight bend.
    step(400);
    EXPECT_GT(before, 2000);
    EXPECT_LT(distanceTo(rootOf(creature()), COUNTER), 1000);
}

} // namespace
