// The flying boss at the bottom of the shaft, as a player meets it.
#include "actors/actor_403600/flying_boss.h"
#include "gameplay/heroine/player_status.h"
#include "gameplay/items/item_ids.h"
#include "gameplay/tour/fighter_fixture.h"
#include "gameplay/tour/runner_fixture.h"
#include "main/memory/places.h"
#include "main/memory/random.h"
#include "main/tasks/session.h"

namespace {

using namespace actor_403600;

class FlyingBossPlayed : public Runner<Fighter> {
protected:
    static Task* placed() { return sceneFindPlacedActor(0); }
    static Boss& boss() { return workOf<Boss>(placed()); }
    static bool isInNextPlace() {
        return gGameSession->location.stage == STAGE_VERDANCE &&
               gGameSession->location.area == area::VerdanceR31 && gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
    }

    bool beatsIt() {
        constexpr s32 FRAMES_MAX = 20000;
        const auto isOver = [] { return gPlayerStatus.hp <= 0 || boss().mode == DIES; };
        while (!isOver() && framesPlayed < FRAMES_MAX) {
            playOn();
        }
        return boss().mode == DIES;
    }
    s32 medicinesLeft = 0;

private:
    /// From when it has chosen where to, until it hangs there again.
    static bool dives() {
        constexpr s32 RUSH_AIMS = 2, SWOOP_LOOKS = 2;
        return boss().mode == FIGHTS && !boss().isOpen &&
               ((boss().action == RUSHES && boss().step >= RUSH_AIMS) ||
                (boss().action == SWOOPS && boss().step >= SWOOP_LOOKS));
    }

    static bool isFree() { return actor().mode == GAME_ACTOR_MODE_NORMAL; }
    static s32 wayToBoss() { return groundDistanceTo(boss().frame, playerActorPlace()); }

    void playOn() {
        constexpr s32 TOO_NEAR = 2600;
        if (!isFree()) {
            hold(0);
        } else if (actor().state == PLAYER_ACTOR_NORMAL_PARALYSIS_STATE) {
            press(PAD_CROSS); // presses free her
        } else if (gPlayerStatus.hp * 2 < gPlayerStatus.hpMax && medicinesLeft > 0) {
            medicinesLeft--;
            medicineTake(INVENTORY_ITEM_RECOVERY_3, MEDICINE_IN_BATTLE);
            hold(0, 60); // as long as the menu and the sip take her
        } else if (mayRun() && (dives() || (wayToBoss() < TOO_NEAR && !boss().isOpen))) {
            runToAndFro();
        } else if (mayRun() && std::abs(place()[2] - LANDING_Z) > 1200 && !actor().targetNode) {
            runTowards(WALL_X, LANDING_Z, STEPS); // from there her shots reach it
        } else {
            shoot();
        }
    }
    void shoot() {
        constexpr s32 BURST_FRAMES = 200, PATIENCE = 40;
        if (actor().targetNode) {
            const s32 hp = enemyOf(placed())->hp, end = framesPlayed + PATIENCE;
            holdUntil(
                PAD_R1,
                [=, this] {
                    const bool isInVain = framesPlayed > end && enemyOf(placed())->hp == hp;
                    return dives() || !actor().targetNode || !isFree() || isInVain;
                },
                BURST_FRAMES);
            if (enemyOf(placed())->hp == hp && mayRun()) {
                runTowards(WALL_X, LANDING_Z, STEPS);
            }
        } else {
            hold(PAD_SQUARE, 2);
        }
        hold(0, 3);
    }
    void runToAndFro() {
        constexpr s32 SOUTH = 1500, NORTH = 8000, NEAR = 700;
        mGoal = std::abs(place()[2] - mGoal) < NEAR ? NORTH + SOUTH - mGoal : mGoal;
        runTowards(WALL_X, mGoal, STEPS);
    }
    static constexpr s32 WALL_X = 1700, LANDING_Z = 7100, STEPS = 900;
    s32 mGoal = 1500;
};

/// From the saved game, with what she has in it. She stays below the walkway, runs to and fro along the
/// western wall while it dives, and strikes when it hangs there.
TEST_F(FlyingBossPlayed, IsBeatenFromItsFullHitPoints) {
    ASSERT_TRUE(continueGame("the pod bottom: the fight"));
    gRandomLcgState = 1;
    mayBeUnseen = true; // it throws her about
    hold(0, 10);
    ASSERT_EQ(enemyOf(placed())->hp, 6000);
    medicinesLeft = 3;
    const bool isWon = beatsIt();
    EXPECT_TRUE(isWon) << gPlayerStatus.hp << " hit points and " << medicinesLeft << " medicines left, "
                       << enemyOf(placed())->hp << " of the boss's, frame " << framesPlayed;
    EXPECT_TRUE(goOnUntil(isInNextPlace));
    EXPECT_TRUE(holdUntil(0, mayWalk));
    hold(0, 90);
}

TEST_F(FlyingBossPlayed, KillsHerWhoOnlyStandsThere) {
    ASSERT_TRUE(continueGame("the pod bottom: the fight"));
    mayBeUnseen = true; // it throws her about
    EXPECT_TRUE(holdUntil(
        0, [] { return gPlayerStatus.hp <= 0; }, 3000));
    hold(0, 120);
    EXPECT_TRUE(!placed() || enemyOf(placed())->hp == 6000);
}

} // namespace
