// The blizzard chaser in a bare room: its three catches, what hits and blasts do to it, how it dies, and the
// ring through which it hunts.
#include "actors/actor_403000/actor_403000.h"

#include "actors/actor_403000/blizzard_commands.h"
#include "actors/strangers.h"
#include "gameplay/areas/room_fixture.h"
#include "gameplay/areas/room_reports_fixture.h"
#include "gameplay/combat/hits_fixture.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/messages.h"

namespace {

using namespace actor_403000;

// They stand 2300 apart on one line and face each other, as 1024 and 3072 are half a turn of 4096
// apart. The grab rushes at once from there (below 3500), and the lunge gets a step of (2300 -
// 900) / 20 = 70.
constexpr s16 HER_X = 2500, ITS_X = 200;

class BlizzardChaser : public RoomTest {
protected:
    BlizzardChaser() {
        gRoomReports = 0;
        useRoomTask(roomThatCounts);
        gameFlagSetNibble(GAME_FLAG_MINE_CAVERN_TARGETS_DESTROYED, 0);
        placeCreature(&gActor403000TaskDesc, {.x = ITS_X, .z = ROOM_MIDDLE_Z, .yaw = 1024});
        startRoom();
        placePlayer(HER_X, ROOM_MIDDLE_Z, 3072);
        step(2);
    }

    static Work& chaser() { return workOf<Work>(creature()); }
    /// In front of her, about to do something.
    void begins(State state) {
        // Only x, z and yaw are put back, since an earlier attack may have moved it; the height
        // stays as it was. The last step runs the state's first frame, so callers find its setup
        // done.
        GfxCoord& root = rootOf(creature());
        root.coord.t[0] = ITS_X;
        root.coord.t[2] = ROOM_MIDDLE_Z;
        faceYaw(root, 1024);
        chaser().restart(state);
        step();
    }
    void tell(BlizzardChaserCommand command) {
        sceneCommandActors(blizzardChaserCommand(command));
        step(2);
    }
    static s32 hers() { return gPlayerStatus.hp; }
};

/// It lets her go each time, and doesn't die as long as it has her.
TEST_F(BlizzardChaser, CatchesHerInThreeWays) {
    constexpr struct {
        State attack, holds;
        s32 damage;
    } ROWS[] = {{GRABS, HOLDS_GRABBED, 20}, {LUNGES, HOLDS_LUNGED, 30}, {DROPS, HOLDS_DROPPED, 25}};
    for (const auto& [attack, holds, damage] : ROWS) {
        gPlayerStatus.hp = gPlayerStatus.hpMax;
        placePlayer(HER_X, ROOM_MIDDLE_Z, 3072);
        const s32 before = hers();
        begins(attack);
        ASSERT_GE(framesUntil(120, [] { return chaser().hold.isOn; }), 0) << attack;
        EXPECT_EQ(chaser().state, holds);
        EXPECT_EQ(hers(), before - damage) << attack;
        step(5);
        // With the cooldown cleared and one hit point left, nothing but the hold keeps the deadly
        // hit from killing it. The 500 is put back for the rest of the row.
        chaser().hitCooldown = 0;
        enemy()->hp = 1;
        hitCreature(hits::DEADLY);
        step();
        EXPECT_EQ(enemy()->hp, 1);
        EXPECT_TRUE(chaser().hold.isOn);
        enemy()->hp = 500;
        EXPECT_GE(framesUntil(400, [] { return !chaser().hold.isOn; }), 30) << attack;
        EXPECT_EQ(actor().mode, GAME_ACTOR_MODE_NORMAL);
        EXPECT_GE(framesUntil(200, [&] { return chaser().state != holds; }), 0);
        step(60); // nobody seizes her right after it
    }
}

TEST_F(BlizzardChaser, LetsHerGoWhenItIsRemoved) {
    begins(GRABS);
    ASSERT_GE(framesUntil(120, [] { return chaser().hold.isOn; }), 0);
    step(4);
    // No step follows the message, so the removal itself has to take its bodies off the collision
    // list, which would otherwise point at a creature that is gone, and to give her back her
    // normal mode.
    taskMessageDispatch(gameGetTaskSlot(GAME_TASK_SLOT_SCENE), SCENE_MESSAGE_EXIT_PLACED_ACTORS, 0, 0);
    EXPECT_EQ(creature(), nullptr);
    EXPECT_EQ(gWorldCollisionEnemyBodyListHead, nullptr);
    EXPECT_EQ(actor().mode, GAME_ACTOR_MODE_NORMAL);
}

TEST_F(BlizzardChaser, SuffersFromABlastBesideIt) {
    // Each target is one bit of the nibble. FAR alone costs nothing; going from 8 to 9 adds the
    // NEAR bit and takes 500 down to 100. The bits stay set during the three steps after, so the
    // change must count and not the value.
    constexpr s32 NEAR = 1, FAR = 8; // targets
    begins(WATCHES);
    rootOf(creature()).coord.t[0] = 2600;
    gameFlagSetNibble(GAME_FLAG_MINE_CAVERN_TARGETS_DESTROYED, FAR);
    step();
    EXPECT_EQ(enemy()->hp, 500);
    gameFlagSetNibble(GAME_FLAG_MINE_CAVERN_TARGETS_DESTROYED, FAR | NEAR);
    step();
    EXPECT_EQ(enemy()->hp, 100);
    EXPECT_EQ(chaser().state, IS_KNOCKED_DOWN);
    step(3);
    EXPECT_EQ(enemy()->hp, 100) << "once";
}

TEST_F(BlizzardChaser, FallsRisesAndDiesOnce) {
    begins(CHASES);
    hitCreature(hits::FELL);
    step();
    const s16 hp = enemy()->hp;
    EXPECT_LT(hp, 500);
    // The fall starts afresh, so the frames counted below don't depend on how far the hit above
    // had taken it. The lower bounds catch a state that is left at once.
    begins(IS_KNOCKED_DOWN);
    ASSERT_GE(framesUntil(90, [] { return chaser().state == LIES; }), 10);
    ASSERT_GE(framesUntil(90, [] { return chaser().state == RISES; }), 9);
    ASSERT_GE(framesUntil(90, [] { return chaser().state == PATROLS; }), 10);

    begins(CHASES);
    enemy()->hp = 1;
    chaser().hitCooldown = 0;
    hitCreature(hits::GRAZE);
    step();
    EXPECT_EQ(chaser().state, IS_KNOCKED_DOWN);
    ASSERT_GE(framesUntil(90, [] { return chaser().state == DISSOLVES; }), 10);
    EXPECT_GE(framesUntil(200, [] { return (creature()->extra.tmd->flags & TMD_HIDDEN) != 0; }), 130);
    EXPECT_EQ(gRoomReports, 1);
    EXPECT_TRUE(creature()) << "the room decides when it goes";
    EXPECT_EQ(gSceneCombatState.battleRefs, 0) << "the battle is the room's";
}

/// The room's scenes: it hides, plays a clip, burns, and comes back stronger.
TEST_F(BlizzardChaser, ObeysItsRoom) {
    tell(BLIZZARD_CHASER_HIDES);
    EXPECT_EQ(chaser().state, IS_HIDDEN);
    EXPECT_EQ(enemy()->hp, 0);
    tell(BLIZZARD_CHASER_PLAYS_25);
    EXPECT_EQ(chaser().state, PLAYS);
    EXPECT_EQ(chaser().clips.main.playing, CLIP_SCENE_25);
    tell(BLIZZARD_CHASER_BURNS);
    EXPECT_EQ(chaser().state, BURNS);
    tell(BLIZZARD_CHASER_HUNTS);
    EXPECT_EQ(enemy()->hp, 2500);
    EXPECT_EQ(enemy()->param->exp, 500);
}

/// The streak behind its head begins where it is, not where it was in another room.
TEST_F(BlizzardChaser, LeavesATrail) {
    // y grows downwards, so a value below -500 is well above the floor. A point left at zero would
    // fail here.
    for (const SVECTOR& point : chaser().trail) {
        EXPECT_NEAR(point.vx, rootOf(creature()).coord.t[0], 2500);
        EXPECT_LT(point.vy, -500);
    }
}

/// Below it no wall would hold it.
TEST_F(BlizzardChaser, DropsNoDeeperThanTheFloor) {
    constexpr s32 FLOOR = 0, ASIDE = 2000;
    begins(LIES_IN_AMBUSH);
    ASSERT_GE(framesUntil(120, [] { return chaser().state == DROPS && !chaser().dropDelay; }), 0);
    // The target was fixed when the drop began, so 2000 aside puts her outside the catch's reach
    // of 1000, and the drop runs to its end without a hold.
    placePlayer(HER_X - ASIDE, ROOM_MIDDLE_Z);
    rootOf(creature()).coord.t[1] += 100; // no whole number of steps is left
    ASSERT_GE(framesUntil(200, [] { return chaser().state != DROPS; }), 0);
    EXPECT_NEAR(rootOf(creature()).coord.t[1], FLOOR, 10);
}

/// Wherever it runs, she can find it.
TEST_F(BlizzardChaser, StaysOutOfRock) {
    // The first two rows lie beyond the outer edges, the second on both axes at once. The others
    // lie inside the rock and come out at its edge: z 4000 goes back to 3700, z 4800 goes on to
    // 5100.
    constexpr struct {
        s32 x, z, goesToX, goesToZ;
    } ROWS[] = {{-4000, 2100, 200, 2100},
                {19100, 9600, 18400, 9050},
                {9000, 4000, 9000, 3700},
                {9000, 4800, 9000, 5100},
                {15500, 4400, 15800, 4400}};
    for (const auto& [x, z, goesToX, goesToZ] : ROWS) {
        begins(LIES);
        GfxCoord& root = rootOf(creature());
        root.coord.t[0] = x;
        root.coord.t[2] = z;
        step();
        EXPECT_EQ(root.coord.t[0], goesToX);
        EXPECT_EQ(root.coord.t[2], goesToZ);
    }
}

// --- The ring

TEST_F(BlizzardChaser, FindsItsWayRoundTheRing) {
    constexpr struct {
        s32 x, z;
        s8 cell;
    } CELLS_AT[] = {{17000, 2100, 0}, {-500, 2000, 4}, {-500, 4200, 5}, {8900, 6700, 7}, {15500, 6700, 9}};
    for (const auto& [x, z, cell] : CELLS_AT) {
        EXPECT_EQ(cellOf({x, 0, z}), cell);
    }
    EXPECT_EQ(neighbourOf(9, 1), 0);
    EXPECT_EQ(neighbourOf(0, -1), 9);

    // The rows fit her cell minus its own, modulo ten: 1 and 5 give -1, while 0, 6 and 9 give 1.
    // Cells exactly opposite, five apart, thus give -1 from either side, and {4, 0} gives 6 and so
    // 1.
    constexpr struct {
        s8 its, hers;
        RingWay away;
    } WAYS[] = {{3, 3, 1}, {0, 5, -1}, {0, 9, 1}, {4, 0, 1}, {5, 0, -1}, {9, 0, -1}};
    for (const auto& [its, hers, away] : WAYS) {
        const VECTOR3 there = ringPoint(its), here = ringPoint(hers);
        rootOf(creature()).coord.t[0] = there.vx;
        rootOf(creature()).coord.t[2] = there.vz;
        placePlayer(here.vx, here.vz);
        // The plus turns an s8 into an int, which prints as a number and not as a character.
        EXPECT_EQ(wayFromHer(creature()), away) << +its << " " << +hers;
    }
}

} // namespace
