// The water tower's chasers as its room plays them: a first fight, runs, and the last fight, until both
// together have no life left.
#include "actors/actor_421600/actor_421600.h"

#include "actors/strangers.h"
#include "gameplay/areas/room_fixture.h"
#include "gameplay/areas/room_reports_fixture.h"
#include "gameplay/combat/hits_fixture.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/messages.h"
#include "stages/saltreach/saltreach_rooms.h"

#include <cstdlib>

namespace {

using namespace actor_421600;

// A room with two chasers, numbered in the order they are placed: 0 in the west, 1 in the east.
// The tests steer them by the room's commands, or put one straight into a state, and then go on
// frame by frame. The lives, the run's clock and the count of reports are globals outside of the
// chasers, so a test that needs another value sets it before the command that depends on it.
class TowerChasers : public RoomTest {
protected:
    TowerChasers() {
        // A global, which would carry its count over from the test before.
        gRoomReports = 0;
        useRoomTask(roomThatCounts);
        placeCreature(&gActor421600DesertChaserTaskDesc, {.variant = 1, .x = ROOM_WEST + 500});
        placeCreature(&gActor421600DesertChaserTaskDesc, {.variant = 1, .x = ROOM_EAST - 500});
        startRoom();
        step(3);
        // 20 of 750 frames are gone, so 730 are left until a test moves the clock itself.
        gSaltreachWaterTowerRunElapsedFrames = 20;
        gSaltreachWaterTowerRunTimeLimitFrames = 750;
    }

    // Static, so that lambdas without a capture can call it too. The number is the order of
    // placement.
    static Work& chaser(s32 number) { return workOf<Work>(creature(number)); }
    static bool isThere(s32 number) { return chaser(number).state != CHASER_IS_HIDDEN; }
    // Two steps follow the command, so that its effect can be checked as soon as this returns.
    void tell(SaltreachWaterTowerChaserCommand command) {
        sceneCommandActors(waterTowerCommand(command));
        step(2);
    }
    /// One hunts her, the other one looks on.
    void beginFirstFight() {
        // The message carries the address of this local, which lives on through the two steps in
        // tell(). Playing the clip puts the second chaser into STATE_PLAYS, and by its leaving
        // that state the tests see that it has been called.
        const AnimationPlayRequest looksOn = {.animationId = 13};
        taskMessageDispatch(creature(1), ACTOR_MESSAGE_PLAY_ANIMATION, taskMessageWord(&looksOn), 0);
        tell(SALTREACH_WATER_TOWER_CHASER_COMMAND_START_BATTLE);
    }
    /// Until it hides or is on its way again.
    void kill(s32 number) {
        // With 1 hp and no cooldown left a single hit is enough, whatever it went through before.
        enemy(number)->hp = 1;
        chaser(number).hitCooldown = 0;
        hitCreature(hits::DEADLY, number);
        step();
        ASSERT_LE(enemy(number)->hp, 0);
        // framesUntil() gives a negative number when the frames run out first. A failed ASSERT
        // leaves just this helper, and the test that called it goes on.
        ASSERT_GE(
            framesUntil(400, [&] { return !isThere(number) || chaser(number).state == STATE_COMES_BACK; }),
            0);
    }
};

TEST_F(TowerChasers, ShareEightLives) {
    EXPECT_EQ(gActor421600RemainingLives, 8);
    EXPECT_EQ(chaser(0).state, 0);
    EXPECT_EQ(chaser(1).state, 0);
    EXPECT_FALSE(sceneIsBattleActive());
}

TEST_F(TowerChasers, ComeOneAfterTheOther) {
    beginFirstFight();
    EXPECT_TRUE(sceneIsBattleActive());
    EXPECT_EQ(chaser(1).state, STATE_PLAYS);
    kill(0);
    EXPECT_NE(chaser(1).state, STATE_PLAYS) << "it has been called";
    EXPECT_TRUE(sceneIsBattleActive());
    kill(1);
    step();
    EXPECT_FALSE(sceneIsBattleActive());
    // Two deaths take the 8 lives to 6, and each of them pays 75.
    EXPECT_EQ(gActor421600RemainingLives, 6);
    EXPECT_EQ(gSceneCombatState.expReward, 2 * 75);
}

TEST_F(TowerChasers, ComeWhenPoisonHasKilledTheFirst) {
    beginFirstFight();
    enemy(0)->hp = 1;
    enemy(0)->reactionFlags |= ENEMY_REACTION_DAMAGE_OVER_TIME;
    // With 1 hp and a delay of 1 the very next step is deadly. The life is taken off in that same
    // frame, and the other chaser has been called by the end of the next.
    enemy(0)->damageOverTimeDelay = 1;
    step();
    EXPECT_LE(enemy(0)->hp, 0);
    EXPECT_EQ(gActor421600RemainingLives, 7);
    step();
    EXPECT_NE(chaser(1).state, STATE_PLAYS);
}

TEST_F(TowerChasers, AreNotHitWhileAllStandStill) {
    tell(SALTREACH_WATER_TOWER_CHASER_COMMAND_START_BATTLE);
    // In both modes the hit must be lost and not just put off, so the hp are read after a step in
    // which the actors run again. The same hit at the end does take hp, which shows that it was
    // the mode that kept it out.
    for (const u8 control : {SCENE_COMBAT_ACTORS_PAUSED, SCENE_COMBAT_ACTORS_HIDDEN}) {
        gSceneCombatState.actorControl = control;
        hitCreature(hits::FELL);
        step();
        gSceneCombatState.actorControl = SCENE_COMBAT_ACTORS_RUNNING;
        step();
        EXPECT_EQ(enemy(0)->hp, 200);
    }
    hitCreature(hits::FELL);
    step();
    EXPECT_LT(enemy(0)->hp, 200);
}

/// Who lies in wait depends on the lives that are left.
TEST_F(TowerChasers, LieInWaitWhileSheRuns) {
    constexpr struct {
        s16 lives;
        bool isFirstThere, isSecondThere;
    } ROWS[] = {{6, true, true}, {5, true, true}, {4, true, false}, {3, false, false}};
    for (const auto& [lives, isFirstThere, isSecondThere] : ROWS) {
        // Each row starts with both hidden, or those of the row before would still be there. The
        // lives are set before the run starts, as that command decides who comes.
        tell(SALTREACH_WATER_TOWER_CHASER_COMMAND_HIDE);
        gActor421600RemainingLives = lives;
        tell(SALTREACH_WATER_TOWER_CHASER_COMMAND_START_RUN);
        EXPECT_EQ(isThere(0), isFirstThere) << lives;
        EXPECT_EQ(isThere(1), isSecondThere) << lives;
        EXPECT_FALSE(sceneIsBattleActive());
    }
}

TEST_F(TowerChasers, FleeWhenHerTimeIsUp) {
    tell(SALTREACH_WATER_TOWER_CHASER_COMMAND_START_RUN);
    // The rush is what opens the battle; lying in wait doesn't, as the test above shows.
    chaser(0).become(STATE_RUSHES);
    step(2);
    EXPECT_TRUE(sceneIsBattleActive());
    tell(SALTREACH_WATER_TOWER_CHASER_COMMAND_END_RUN);
    EXPECT_EQ(chaser(0).state, STATE_FLEES);
    EXPECT_GE(framesUntil(400, [] { return !isThere(0) && !isThere(1); }), 0);
    step();
    EXPECT_FALSE(sceneIsBattleActive());
    EXPECT_EQ(gSceneCombatState.battleRefs, 0);
}

/// At a wall it would run on the spot.
TEST_F(TowerChasers, FleeWhenAWallStopsTheirRush) {
    tell(SALTREACH_WATER_TOWER_CHASER_COMMAND_START_RUN);
    GfxCoord& root = rootOf(creature(0));
    root.coord.t[0] = ROOM_EAST - 400;
    root.coord.t[2] = ROOM_MIDDLE_Z;
    placePlayer(ROOM_EAST - 400, ROOM_MIDDLE_Z);
    gPlayerStatus.hp = 0; // it passes her
    // Turned towards the east wall, which is 400 units away.
    faceYaw(root, 1024);
    chaser(0).become(STATE_RUSHES);
    EXPECT_GE(framesUntil(60, [] { return chaser(0).state != STATE_RUSHES && chaser(0).previousState >= 0; }),
              0);
}

TEST_F(TowerChasers, LeaveHerWhenTheRunEnds) {
    tell(SALTREACH_WATER_TOWER_CHASER_COMMAND_START_RUN);
    GfxCoord& root = rootOf(creature(0));
    root.coord.t[0] = ROOM_WEST + 400;
    root.coord.t[2] = ROOM_MIDDLE_Z;
    placePlayer(ROOM_MIDDLE_X + 800, ROOM_MIDDLE_Z);
    step();
    chaser(0).become(STATE_RUSHES);
    ASSERT_GE(framesUntil(60, [] { return chaser(0).hold.isOn; }), 0);
    EXPECT_EQ(actor().mode, GAME_ACTOR_MODE_SCRIPTED);
    step(3);
    // One frame short of the limit of 750. The test sends no END_RUN, so the clock has to make it
    // let go of her.
    gSaltreachWaterTowerRunElapsedFrames = 749;
    step(2);
    EXPECT_FALSE(chaser(0).hold.isOn);
    EXPECT_EQ(actor().mode, GAME_ACTOR_MODE_NORMAL);
}

TEST_F(TowerChasers, ComeAgainUntilNoLifeIsLeft) {
    // The first death leaves 2 lives, one for each, so chaser 0 comes back with full hp. The
    // second leaves 1, which is chaser 0's, so chaser 1 stays away. The third leaves none, and the
    // room hears of it.
    gActor421600RemainingLives = 3;
    tell(SALTREACH_WATER_TOWER_CHASER_COMMAND_START_FINAL_BATTLE);
    EXPECT_TRUE(isThere(0) && isThere(1));
    EXPECT_TRUE(sceneIsBattleActive());
    kill(0);
    EXPECT_EQ(chaser(0).state, STATE_COMES_BACK) << "two are left";
    EXPECT_EQ(enemy(0)->hp, 200);
    kill(1);
    EXPECT_FALSE(isThere(1)) << "the last life is the other one's";
    EXPECT_TRUE(sceneIsBattleActive());
    EXPECT_EQ(gRoomReports, 0);
    kill(0);
    step();
    EXPECT_FALSE(isThere(0));
    EXPECT_GE(gRoomReports, 1);
    EXPECT_LE(gRoomReports, 2);
    EXPECT_FALSE(sceneIsBattleActive());
}

TEST_F(TowerChasers, AreOverWithoutALife) {
    // Below zero counts as no life left: neither comes, and the room is told within the two steps
    // of tell().
    gActor421600RemainingLives = -1;
    tell(SALTREACH_WATER_TOWER_CHASER_COMMAND_START_FINAL_BATTLE);
    EXPECT_FALSE(isThere(0) || isThere(1));
    EXPECT_GE(gRoomReports, 1);
    EXPECT_FALSE(sceneIsBattleActive());
}

/// From the ring into the court within, where she is then.
TEST_F(TowerChasers, GetInAndHuntHer) {
    tell(SALTREACH_WATER_TOWER_CHASER_COMMAND_START_FINAL_BATTLE);
    placePlayer(ROOM_MIDDLE_X, ROOM_MIDDLE_Z);
    // The waits follow on from each other: up to 300 frames to get in, 300 more until it roams,
    // 900 more until it hunts her.
    EXPECT_GE(framesUntil(300, [] { return chaser(0).state == STATE_GETS_IN; }), 0);
    EXPECT_GE(framesUntil(300, [] { return chaser(0).state == STATE_ROAMS_WITHIN; }), 0);
    EXPECT_GE(framesUntil(900, [] { return chaser(0).state == CHASER_PURSUES; }), 0);
    const auto isOutside = [] {
        constexpr s32 WALL = 3200;
        const VECTOR3 her = playerActorPlace();
        return std::abs(her.vx) > WALL || std::abs(her.vz) > WALL;
    };
    // Negative means that all 1500 frames went by without her being beyond the wall on either
    // axis.
    EXPECT_LT(framesUntil(1500, isOutside), 0)
        << "whatever view shows it, she is never pushed through the wall";
}

/// The ring's cells, and the points between them.
TEST(TowerArena, KnowsItsCells) {
    // Some points lie one unit off an axis, where a slip in a comparison would give the
    // neighbour's number: x 0, z -1 is in cell 15.
    constexpr struct {
        s32 x, z;
        s8 cell;
    } ROWS[] = {{-4000, 4000, 3}, {4000, 4000, 0}, {-3200, 1, 4},
                {0, -1, 15},      {1, 3000, 12},   {3401, -3000, 9}};
    for (const auto& [x, z, cell] : ROWS) {
        GfxCoord root = {};
        root.coord.t[0] = x;
        root.coord.t[2] = z;
        EXPECT_EQ(cellAt(root), cell) << x << " " << z;
    }
    EXPECT_EQ(ringPointTowards(4, 9).vz, -1500);
    // Cell 15 has the point x 0, z -1 and so lies within, yet the answer is out on the ring at x
    // 4500.
    EXPECT_EQ(ringPointTowards(14, 15).vx, 4500) << "as from the ring beside it";
}

TEST(TowerArena, KeepsThemOutOfTheCourtWithin) {
    // The push goes to the nearest side and changes one coordinate: from x 200, z -3000 it goes
    // along z to -3300, and x stays 200. The last row is outside already and isn't moved.
    constexpr struct {
        s32 x, z, toX, toZ;
    } ROWS[] = {{300, 0, 3500, 0}, {-100, 0, -3300, 0}, {200, -3000, 200, -3300}, {3350, 0, 3350, 0}};
    for (const auto& [x, z, toX, toZ] : ROWS) {
        GfxCoord root = {};
        root.coord.t[0] = x;
        root.coord.t[2] = z;
        keepOutside(root);
        EXPECT_EQ(root.coord.t[0], toX);
        EXPECT_EQ(root.coord.t[2], toZ);
    }
}

} // namespace
