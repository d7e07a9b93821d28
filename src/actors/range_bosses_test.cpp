// The range for those who are fought in one room of the story.
#include "actors/actor_403100/actor_403100.h"
#include "actors/actor_403600/flying_boss.h"
#include "actors/actor_503500/torso.h"
#include "actors/actor_521100/actor_521100.h"
#include "actors/bosses.h"
#include "actors/range_room_fixture.h"
#include "actors/range_visit_fixture.h"
#include "actors/strangers.h"
#include "main/memory/place_in.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/messages.h"
#include "main/tasks/session.h"
#include "shared/kit/creature.h"
#include "shared/kit/joints.h"
#include "stages/meridane/actors/cafeteria_boss_stranger/cafeteria_boss_stranger.h"
#include "stages/meridane/actors/helicopter_landing_pad_ostrane/ostrane.h"
#include "stages/meridane/rooms/helicopter_landing_pad/helicopter_landing_pad.h"
#include "stages/saltreach/saltreach_areas.h"

#include <algorithm>

namespace {

// A row holds what the open room can't supply. Grabs names the clips of attacks that seize her, an
// excuse pairs a clip with the reason why it may miss, and tell speaks to the creature: the golem
// of Ostrane has to be sent its activation.
const RangeRow _gRows[] = {
    {"CafeteriaStranger", &gCafeteriaBossStrangerTaskDesc},
    {.name = "HornedStranger",
     .task = &gActor401300HornedStrangerTaskDesc,
     .grabs = {"StrangerHornedChargeClose", "StrangerLeapStart"}},
    {.name = "TrainingStinger",
     .task = gActor105100TaskDescriptors,
     .excuses = {{"StingerCharge", "its beams sweep set lines of its own room"}}},
    {.name = "OstraneGolem",
     .task = gActor521100OstraneGolemTaskDescs,
     .tell = [](Task* golem) { taskMessageDispatch(golem, ACTOR_MESSAGE_ACTIVATE, 0, 0); }},
};

class BossesInTheOpen : public RangeRoom, public testing::WithParamInterface<RangeRow> {};

// For bosses that need their own room: each test brings the game to the fight first, and only then
// measures.
class RangeOfBosses : public RangeVisit {
protected:
    // Null while no enemy is near, so a test has to wait for one before it measures with this.
    static Task* nearest() { return nearestEnemy() ? nearestEnemy()->task : nullptr; }
};

} // namespace

TEST_P(BossesInTheOpen, HitHerWhoStandsStill) {
    measure(GetParam());
}
INSTANTIATE_TEST_SUITE_P(Range, BossesInTheOpen, testing::ValuesIn(_gRows),
                         [](const auto& row) { return std::string(row.param.name); });

/// He goes round the pad, and attacks who stands ahead of him on his side.
TEST_F(RangeOfBosses, Ostrane) {
    using namespace landing_pad_ostrane;
    static constexpr s32 SIDE = 13200, LAST_SIDE = 3;
    // Static, so that the lambdas below can use it without a capture. It finds him anew on each
    // call.
    static const auto he = []() -> Work& { return workOf<Work>(sceneFindPlacedActor(0)); };
    begin(placeIn(STAGE_MERIDANE, area::MeridaneHelicopterLandingPad, {.view = 2}));
    // The order matters: he has to appear before he can be told to fight.
    for (const s32 what : {OSTRANE_APPEARS, OSTRANE_FIGHTS}) {
        taskMessageDispatch(sceneFindPlacedActor(0), OSTRANE_MESSAGE_ACTIVATE, what, 0);
    }
    sceneEngageBattle();
    measure({.name = "Ostrane",
             .postBy =
                 [](size_t turn) {
                     constexpr s32 AHEAD[] = {1200, 1800, 2500, 3300, 4300, 5500};
                     const GfxCoord& root = rootOf(sceneFindPlacedActor(0));
                     // Keeps her 300 short of the corner, but never nearer than 1000. With 2000 of
                     // the side left the most is 1700, so turn 0 puts her at 1200 and turn 1 at
                     // 1700 in place of 1800.
                     const s32 most = std::max(he().sideLeft - 300, 1000);
                     const VECTOR3 there = alongYaw(placeOf(root.coord), headingOf(root.coord),
                                                    std::min(AHEAD[turn % std::size(AHEAD)], most));
                     return RangePost{there.vx, there.vz};
                 },
             .tell =
                 [](Task*) {
                     // Three sides make 39600. Past that the count drops by as much, so 40000
                     // becomes 400 and the lap never ends, however long the measuring takes.
                     if (he().state == PATROLS && he().lap > SIDE * LAST_SIDE) {
                         he().lap -= SIDE * LAST_SIDE; // else he kills her at its end
                     }
                 }});
}

TEST_F(RangeOfBosses, Burner) {
    using namespace actor_403100;
    // The height of the balcony's floor, given with every post.
    constexpr s32 BALCONY = -3700;
    startProgramWithBothDiscs();
    newGame(placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachMotelRoom6));
    enter(placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachMotelBalcony,
                  {.view = 5, .roomState = 2, .variant = 2}));
    // Start skips the scenes before the fight. The actor may not be there yet on the first frames,
    // hence the check for null.
    ASSERT_TRUE(pressUntil(PAD_START, [] {
        const Task* const burner = sceneFindPlacedActor(0);
        return burner && burner->state == LIFE_FIGHTS;
    }));
    measure({.name = "Burner",
             .posts = {{-6200, 2400, BALCONY},
                       {-6200, 4400, BALCONY},
                       {-6200, 6500, BALCONY},
                       {-6600, 8000, BALCONY},
                       {-5600, 9800, BALCONY},
                       {-11000, 2000, BALCONY},
                       {-6900, 8500, BALCONY},
                       {-5600, -2000, BALCONY}},
             .grabs = {"BurnerArmSwing", "BurnerArmAttack", "BurnerSqueeze", "BurnerGrab"}});
}

/// It hunts her round its ridge.
TEST_F(RangeOfBosses, BlizzardChaser) {
    ASSERT_TRUE(continueGame("mine cavern"));
    skips = true;
    // Waits for all three: a battle without an enemy would leave nearest() null, and a running
    // script would still hold them.
    ASSERT_TRUE(goOnUntil([] { return sceneIsBattleActive() && !evsIsScriptRunning() && nearestEnemy(); }));
    // The posts go along one side of the ridge and back along the other, so that it has to come
    // round after her.
    measure({.name = "BlizzardChaser",
             .posts = {{17300, 2100}, {8900, 2100}, {1500, 2100}, {1500, 6700}, {8900, 6700}, {17300, 6700}},
             .grabs = {"MineCavernBlizzardChaserGrabRush", "MineCavernBlizzardChaserLunge"},
             .creature = nearest,
             .frames = 12000});
}

TEST_F(RangeOfBosses, FlyingBoss) {
    ASSERT_TRUE(continueGame("the pod bottom: the fight"));
    // Ten frames without a button, so that the fight is under way before she is moved.
    hold(0, 10);
    // Its swipes, its dive and its drain look for her by themselves.
    measure({.name = "FlyingBoss",
             .posts = {{1700, 1500}, {1700, 4500}, {1700, 7100}, {8000, 6800}},
             .grabs = {"actor_403600_animation_27A60", "actor_403600_animation_283F8",
                       "actor_403600_animation_2A8EC", "actor_403600_animation_26650"}});
}

TEST_F(RangeOfBosses, Oskvar) {
    constexpr s32 ABOVE_GALLERIES = -3600;
    ASSERT_TRUE(continueGame("the boss chamber"));
    skips = true;
    // The battle may begin while she is still held by the scene, so her own mode is awaited as
    // well.
    ASSERT_TRUE(goOnUntil([] { return isInBattle() && actor().mode == GAME_ACTOR_MODE_NORMAL; }));
    // Eight posts round the edge of the chamber, with the middle left out. The torso is named as
    // the creature, so that it is what gets measured and not whichever enemy is found first.
    measure({.name = "Oskvar",
             .posts = {{2500, 1100, ABOVE_GALLERIES},
                       {8000, 1100, ABOVE_GALLERIES},
                       {13500, 1100, ABOVE_GALLERIES},
                       {13500, 7000, ABOVE_GALLERIES},
                       {13500, 12900, ABOVE_GALLERIES},
                       {8000, 12900, ABOVE_GALLERIES},
                       {2500, 12900, ABOVE_GALLERIES},
                       {2500, 7000, ABOVE_GALLERIES}},
             .creature = [] { return actor_503500::torsoTask(); }});
}
