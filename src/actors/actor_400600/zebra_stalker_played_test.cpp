// Zebra stalkers where rooms place them: one comes over the wall of the water hole, two hide in the elevator
// hall.
#include "actors/actor_400600/actor_400600.h"
#include "gameplay/effects/effect.h"
#include "gameplay/effects/effect_fixture.h"
#include "gameplay/scenes/scene.h"
#include "gameplay/scripts/cap_player.h"
#include "main/memory/gameflags.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "main/tasks/session.h"
#include "stages/saltreach/saltreach_areas.h"
#include "tour/player_fixture.h"
#include "vantic/libgte.h"

#include <cstdlib>

namespace {

using namespace actor_400600;

// Plays from a new game into rooms that place zebra stalkers and checks what the player gets to
// see. The helpers look up placed actor 0 on every call, so they stay right when another room is
// entered. isInPicture projects the middle of its chest and compares the point with half the
// picture's width and height.
class ZebraStalkerPlayed : public PlayerTest {
protected:
    static const Task* task() { return sceneFindPlacedActor(0); }
    static Work& zebra() { return workOf<Work>(task()); }
    static bool isInPicture() {
        constexpr SVECTOR MIDDLE = {};
        GfxCoord& chest = partOf(task(), CHEST);
        // The matrix must be composed before it is loaded, or the projection would use an older
        // pose.
        actorRenderComposeCoord(&chest);
        SetRotMatrix(&chest.workm);
        SetTransMatrix(&chest.workm);
        DVECTOR point;
        s32 depthCue, flag;
        RotTransPers(&MIDDLE, &point, &depthCue, &flag);
        // A negative flag means the projection failed, and the point can't be used.
        return flag >= 0 && std::abs(point.vx) < 160 && std::abs(point.vy) < 120;
    }
};

/// By the driveway's door, and from the tank.
TEST_F(ZebraStalkerPlayed, ComesOverTheWallIntoTheWater) {
    startProgramWithBothDiscs();
    newGame();
    for (const u8 way : {1, 3}) {
        SCOPED_TRACE(s32{way});
        // Reset for each way in, so the second round begins like the first.
        gameFlagSetNibble(GAME_FLAG_NIGHT_WATER_HOLE_STALKER_SEEN, 0);
        enter(placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachWaterHole, {.warp = way, .variant = 1}));
        EXPECT_EQ(task()->state, TASK_COMES_OVER_WALL);
        goTo(15000, -3000); // the scene stops her
        EXPECT_TRUE(zebra().isOnWall);
        s32 framesOutside = 0;
        EXPECT_TRUE(holdUntil(0, [&] {
            // Counted inside the condition, so every frame up to the splash is checked.
            framesOutside += !isInPicture();
            return effectsLiving(gRoomEffectWaterSprayId) >= 16;
        }));
        EXPECT_EQ(framesOutside, 0);
        EXPECT_TRUE(holdUntil(0, mayWalk));
        EXPECT_EQ(rootOf(task()).coord.t[1], 0) << "she sees how it lands";
        EXPECT_TRUE(holdUntil(0, [] { return task()->state == TASK_LIVES; }));
        EXPECT_TRUE(sceneIsBattleActive());
    }
}

TEST_F(ZebraStalkerPlayed, ClimbsToTheCeilingOfTheElevatorHall) {
    constexpr s32 TIMES = 500; // mostly a few are enough
    startProgramWithBothDiscs();
    newGame(placeIn(STAGE_SHELTER, area::ShelterB1ElevatorHall,
                    {.view = 3, .warp = 2, .variant = 2})); // by the corridor's door
    EXPECT_EQ(enemies().size(), 2u);
    EXPECT_FALSE(sceneIsBattleActive());
    goTo(-2600, 0);
    EXPECT_TRUE(sceneIsBattleActive());
    EXPECT_TRUE(holdUntil(0, [] { return zebra().isCloaked; })) << "it hides as soon as she looks";
    EXPECT_TRUE(pressUntil(
        PAD_CROSS,
        [] {
            // Refilled at each check, so she outlives the wait for a roll that comes once in 16.
            gPlayerStatus.hp = gPlayerStatus.hpMax;
            return zebra().isOnCeiling;
        },
        TIMES));
    // A height of 2900 is just within the 3000 it can leap.
    EXPECT_NEAR(rootOf(task()).coord.t[1], -2900, 10);
}

} // namespace
