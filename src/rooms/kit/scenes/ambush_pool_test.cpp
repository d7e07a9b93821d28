/*
 * Plays an ambush pool through a running room with two placed strangers, sending the same messages
 * that a room gets. The battle refs show how many are counted into the fight, and the game flags
 * how many are left and dead. Pauses matter throughout: a place is heard only when the cooldown is
 * 0, so the tests wait longer than it lasts before they expect anyone.
 */
#include "rooms/kit/scenes/ambush_pool.h"

#include "actors/strangers.h"
#include "gameplay/areas/room_fixture.h"
#include "gameplay/combat/combat.h"
#include "gameplay/heroine/player_status.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/session.h"
#include "rooms/kit/room_logic.h"
#include "shared/kit/creature.h"
#include "stages/verdance/verdance_areas.h"

namespace {

constexpr AmbushSpot SPOTS[] = {{ROOM_MIDDLE_X, ROOM_MIDDLE_Z - 900, 0}, {ROOM_MIDDLE_X + 700, 1500, 2048}};
AmbushMemory _gMemory;
constexpr AmbushPool POOL = {.area = area::VerdanceWoodlandPath,
                             .leftFlag = GAME_FLAG_WOODLAND_ROAMERS_LEFT,
                             .variantFlag = GAME_FLAG_WOODLAND_ROAMERS_VARIANT,
                             .killedFlag = GAME_FLAG_WOODLAND_ROAMERS_KILLED,
                             .comeWith = {0, 3, 2, 4},
                             .spots = SPOTS,
                             .savesUp = true,
                             .memory = &_gMemory};
constexpr TaskMessageEntry MESSAGES[] = {{DIRECTION_MESSAGE_ROOM_ACTION, onMessage<ambushAt>},
                                         {ROOM_MESSAGE_ACTOR_EVENT, onMessage<ambushEscaped>},
                                         {TASK_MESSAGE_TABLE_END, nullptr}};
constexpr RoomLogic ROOM = {.messages = MESSAGES, .start = [](Task*) { ambushBegin(POOL); }};

class Ambushes : public RoomTest {
protected:
    Ambushes() {
        _gMemory = {};
        placeCreature(&gActor401300HornedStrangerTaskDesc, {.variant = 2});
        placeCreature(&gActor401300HornedStrangerTaskDesc, {.variant = 2});
        useRoomTask([](Task* task) { roomRun(task, ROOM); });
        leaveDrawingOut();
        startRoom();
        // Outlasts the 90 frames of cooldown that _arm() sets.
        wait(100);
    }
    /// She can't fall.
    void wait(s32 frames) {
        for (s32 frame = 0; frame != frames; frame++) {
            gPlayerStatus.hp = gPlayerStatus.hpMax;
            step();
        }
    }
    // The message only notes the place, and the step lets the task act on it. The reply 1 says
    // that an active pool has heard it, not that anyone comes.
    void come(u8 place) {
        const DirectionActionRequest request = {.actionId = place};
        EXPECT_EQ(sendRoom(DIRECTION_MESSAGE_ROOM_ACTION, &request), 1);
        step();
    }
    static s32 out() { return gSceneCombatState.battleRefs; }
    static s32 left() { return gameFlagGetNibble(POOL.leftFlag); }
    static s32 killed() { return gameFlagGetNibble(POOL.killedFlag); }
};

TEST_F(Ambushes, OneComesToEachPlaceButNotTwiceInARow) {
    EXPECT_EQ(out(), 0);
    come(1);
    EXPECT_EQ(out(), 1);
    EXPECT_EQ(enemy(0)->hp, 420);
    EXPECT_NEAR(rootOf(creature(0)).coord.t[2], SPOTS[0].z, 300);
    // The first stranger has just set the cooldown to 90, so nobody comes, yet place 2 is
    // remembered as the last one. That is why it fails again after the wait, while place 1 works.
    come(2);
    EXPECT_EQ(out(), 1) << "too soon";
    wait(200);
    come(2);
    EXPECT_EQ(out(), 1) << "she was told there already";
    come(1);
    EXPECT_EQ(out(), 2);
    wait(200);
    come(2);
    EXPECT_EQ(out(), 2) << "both are out";
}

TEST_F(Ambushes, WhoIsKilledIsGoneUntilTheStoryBringsMore) {
    EXPECT_EQ(left(), 3);
    come(1);
    // The task notes the refs before it sends anyone, so it takes this second frame to remember
    // the 1 from which the count then falls to 0.
    step();
    gSceneCombatState.battleRefs = 0; // it has died
    step();
    EXPECT_EQ(left(), 2);
    EXPECT_EQ(killed(), 1);
    ambushBegin(POOL);
    EXPECT_EQ(left(), 2) << "the same variant";
    gGameSession->location.variant = 2;
    ambushBegin(POOL);
    // The 2 that were left and the 2 that variant 2 brings.
    EXPECT_EQ(left(), 4);
    // One past the end of comeWith, so the pool is there but not active: 0, not -1.
    gGameSession->location.variant = 4;
    const DirectionActionRequest place = {.actionId = 2};
    EXPECT_EQ(ambushAt(place), 0) << "nobody lies in wait";
}

/// Its fight goes on until another one has come.
TEST_F(Ambushes, WhoLeapsAwayComesAgainALittleStronger) {
    come(1);
    sendRoom(ROOM_MESSAGE_ACTOR_EVENT, 100);
    // The cooldown is 90 from the leap and 90 more from the escape, 180 in all.
    wait(270);
    EXPECT_EQ(out(), 1);
    come(2);
    // The escape put 100 * 110 / 100 into the slot that the first stranger had emptied, and the
    // search finds that slot first.
    EXPECT_EQ(enemy(1)->hp, 110);
    // Both refs are held after the second one comes; in this frame the task gives back the one it
    // owes. The count never reached 0, so nobody is counted as killed.
    step();
    EXPECT_EQ(out(), 1);
    EXPECT_EQ(killed(), 0);
}

} // namespace
