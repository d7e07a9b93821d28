// The forked road as it is played: the escalator up to the observatory and down again, and who waits for her.
#include "gameplay/combat/combat.h"
#include "gameplay/heroine/player_place.h"
#include "gameplay/scripts/cap_player.h"
#include "main/memory/gameflags.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "main/models/angles.h"
#include "stages/meridane/meridane_areas.h"
#include "stages/meridane/rooms/forked_road/forked_road.h"
#include "tour/player_fixture.h"
#include "tour/reader_fixture.h"

namespace {

class ForkedRoadPlayed : public Reader {
protected:
    ForkedRoadPlayed() {
        startProgram();
        newGame(placeIn(STAGE_MERIDANE, area::MeridaneForkedRoad));
    }

    // The wait ends when she is in the area and may walk again, not at the mere change of rooms.
    // The area is captured by value, so the predicate stays valid after this call returns.
    static auto isIn(u8 area) {
        return [area] { return gGameSession->location.area == area && mayWalk(); };
    }
    static bool isOnRide() { return gSceneCombatState.actorControl == SCENE_COMBAT_ACTORS_HIDDEN; }
    // A failed ASSERT_TRUE in here leaves this helper but not the test that called it, so later
    // failures in a test may stem from a walk that went wrong here.
    void stepOn() {
        ASSERT_TRUE(goTo(-1400, -1500));
        ASSERT_TRUE(goTo(-900, -3000));
        ASSERT_TRUE(turnTo(FACING_EAST));
        press(PAD_CROSS);
    }
    static void expectFreedom() {
        EXPECT_EQ(gSceneCombatState.actorControl, SCENE_COMBAT_ACTORS_RUNNING);
        EXPECT_FALSE(gGameSession->hideHud);
    }
};

TEST_F(ForkedRoadPlayed, AnEscalatorCarriesHerUpAndDown) {
    // At route progress 2 the observatory door starts the ride instead of opening, and raises the
    // progress to 3, which is checked after the arrival.
    gameFlagSetNibble(GAME_FLAG_MERIDANE_SANCTUARY_ROUTE_PROGRESS, 2);
    gameFlagSetNibble(GAME_FLAG_MERIDANE_SECURITY_ROOM_PANEL_KEYS, 1);
    stepOn();
    ASSERT_TRUE(holdUntil(0, [] { return gCdCmdQueue.movieFrame == 60 && gCdCmdQueue.movieReady; }));
    hold(0);
    EXPECT_GT(playerStatusCoordMtx()->t[0], 1000) << "she rides on it";
    EXPECT_LT(playerStatusCoordMtx()->t[1], -300);
    EXPECT_TRUE(isOnRide());
    ASSERT_TRUE(holdUntil(0, isIn(area::MeridaneObservatory), 1500));
    EXPECT_EQ(gGameSession->location.warp, 4);
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MERIDANE_SANCTUARY_ROUTE_PROGRESS), 3);
    expectFreedom();

    // The first round watches the ride down to its end, the second cuts it short with Start. Both
    // must leave her at the same place, in the same view and with control given back.
    for (const bool skipped : {false, true}) {
        SCOPED_TRACE(skipped);
        enter(placeIn(STAGE_MERIDANE, area::MeridaneHallway));
        // The ride down plays once until it is forgotten. Without this the second round would find
        // her there at once, and the wait for isOnRide would fail.
        forked_road::forgetRide();
        enter(placeIn(STAGE_MERIDANE, area::MeridaneForkedRoad, {.roomState = 2, .warp = 2}));
        EXPECT_TRUE(holdUntil(0, isOnRide));
        EXPECT_TRUE(holdUntil(skipped ? u16{PAD_START} : u16{0}, mayWalk, 1500));
        EXPECT_NEAR(place()[0], -400, 150);
        EXPECT_EQ(gMcSaveData[0].state.location.view, 5);
        expectFreedom();
    }
    // This time the ride is not forgotten, so the same way in puts her in the room without it, yet
    // with the same view 5.
    enter(placeIn(STAGE_MERIDANE, area::MeridaneForkedRoad, {.roomState = 2, .warp = 2}));
    EXPECT_FALSE(holdUntil(0, isOnRide, 60)) << "the next time she is there at once";
    EXPECT_TRUE(mayWalk());
    EXPECT_EQ(gMcSaveData[0].state.location.view, 5);
}

/// Start on the escalator, and she is there.
TEST_F(ForkedRoadPlayed, SheMayCutTheRideShort) {
    gameFlagSetNibble(GAME_FLAG_MERIDANE_SANCTUARY_ROUTE_PROGRESS, 2);
    stepOn();
    ASSERT_TRUE(holdUntil(0, [] { return gCdCmdQueue.movieFrame == 10 && gCdCmdQueue.movieReady; }));
    s32 frames = 0;
    // The comma expression counts each call of the predicate and returns the result of isAt alone.
    ASSERT_TRUE(holdUntil(PAD_START, [&] { return frames++, isAt(area::MeridaneObservatory); }));
    EXPECT_LT(frames, 120);
    EXPECT_TRUE(pressUntil(PAD_START, isIn(area::MeridaneObservatory)));
}

/// A text tells her that the way is open; she reads it before she is gone.
TEST_F(ForkedRoadPlayed, TheShutterToTheFountainIsUp) {
    // At 3 the way to the fountain is open. The flag for having passed it is still unset in a new
    // game, which is why a text comes first.
    gameFlagSetNibble(GAME_FLAG_MERIDANE_CAFETERIA_ROUTE_PROGRESS, 3);
    ASSERT_TRUE(goTo(-4150, 0));
    ASSERT_TRUE(turnTo(FACING_WEST));
    press(PAD_CROSS);
    ASSERT_TRUE(holdUntil(0, [] { return capIsBusy() != 0; }));
    // For these 60 frames no button is pressed: the text must stay up and the room must not change
    // behind it.
    hold(0, 60);
    EXPECT_EQ(gGameSession->location.area, area::MeridaneForkedRoad);
    EXPECT_TRUE(capIsBusy());
    EXPECT_TRUE(goOnUntil(isIn(area::MeridaneFountain)));
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MERIDANE_FOUNTAIN_ROAD_PASSED), 1);
}

TEST_F(ForkedRoadPlayed, CaterpillarsLeapIn) {
    gameFlagSetNibble(GAME_FLAG_MERIDANE_CAFETERIA_ROUTE_PROGRESS, 5);
    gameFlagSetNibble(GAME_FLAG_MERIDANE_SECURITY_ROOM_PANEL_KEYS, 3);
    enter(placeIn(STAGE_MERIDANE, area::MeridaneForkedRoad, {.roomState = 2, .variant = 8}));
    ASSERT_TRUE(holdUntil(0, mayWalk));
    EXPECT_FALSE(sceneIsBattleActive());
    // The ambush can begin before she reaches this point, so the result of the walk is not
    // asserted.
    goTo(-2000, 0);
    ASSERT_TRUE(goOnUntil([] { return sceneIsBattleActive() && !evsIsScriptRunning(); }));
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MERIDANE_FORKED_ROAD_AMBUSH_SEEN), 1);
    hold(0, 120);
    EXPECT_EQ(enemies().size(), 4u);
    // An enemy can be in the list while its model is still hidden, so the count alone would not
    // prove that the caterpillars have come in.
    for (const Enemy* const worm : enemies()) {
        EXPECT_FALSE(worm->task->extra.tmd->flags & TMD_HIDDEN);
    }
}

} // namespace
