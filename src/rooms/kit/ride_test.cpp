// Rides on a view's movie, with the heroine on our own disc.
#include "rooms/kit/ride.h"

#include "gameplay/combat/combat.h"
#include "gameplay/heroine/player_place.h"
#include "gameplay/tour/player_fixture.h"
#include "rooms/kit/view_movie.h"
#include "rooms/kit/view_movie_fixture.h"

namespace {

class RoomRides : public PlayerTest {
protected:
    RoomRides() {
        startProgramWithBothDiscs();
        newGame("4,1,2,1,1,2"); // the mesa has a movie
        putMovieIntoView();
    }
    // Holds no button while it waits, so the ride isn't skipped by accident.
    template <typename Condition> bool waitUntil(Condition isMet) { return holdUntil(0, isMet); }
};

// 70 points are enough for both rides: one goes down from 60, the other up to 39 at its last
// frame.
SVECTOR _gPath[70];

/// From where she stands to the west, where the view stays the same.
void _layPath() {
    const MATRIX& heroine = *playerStatusCoordMtx();
    for (s16 i = 0; i != std::ssize(_gPath); i++) {
        // Seven units lie between two points, so her x tells which point she has reached.
        _gPath[i] = {static_cast<s16>(heroine.t[0] - 7 * i), static_cast<s16>(heroine.t[1]),
                     static_cast<s16>(heroine.t[2]), 0};
    }
}

TEST_F(RoomRides, CarryHerIn) {
    _layPath();
    const SVECTOR END = {static_cast<s16>(_gPath[0].vx + 250), _gPath[0].vy, 0, 0}; // z of the path
    // Static because the ride's task keeps the address and reads it after this statement is done.
    static RoomRide ride;
    ride = {.path = _gPath, .firstPoint = 60, .pointsAFrame = -1, .lastFrame = 45, .end = END, .endView = 2};
    // The second round starts where the first left her, but the path was laid before both, so the
    // same places are expected.
    for (const bool isSkipped : {false, true}) {
        SCOPED_TRACE(isSkipped);
        ASSERT_TRUE(viewMovieStart());
        roomRideStart(ride);
        ASSERT_TRUE(waitUntil([] { return gCdCmdQueue.movieFrame == 20; }));
        // One frame more lets the ride's task act on the movie frame just seen.
        hold(0);
        // 60 - 20 is point 40. The 14 units allowed are two points, for a movie that runs on
        // meanwhile.
        EXPECT_NEAR(playerStatusCoordMtx()->t[0], _gPath[40].vx, 14);
        EXPECT_EQ(gSceneCombatState.actorControl, SCENE_COMBAT_ACTORS_PAUSED);
        hold(isSkipped ? PAD_START : 0, 3);
        // The actors run again when _end() has been reached, by either way out.
        EXPECT_TRUE(waitUntil([] { return gSceneCombatState.actorControl == SCENE_COMBAT_ACTORS_RUNNING; }));
        EXPECT_NEAR(playerStatusCoordMtx()->t[0], END.vx, 150);
        EXPECT_EQ(gMcSaveData[0].state.location.view, 2);
        // The movie may outlast a ride that was skipped; the next round has to start its own.
        EXPECT_TRUE(waitUntil(viewMovieIsOver));
        hold(0, 30);
    }
}

TEST_F(RoomRides, CarryHerAway) {
    _layPath();
    static RoomRide ride;
    const GameLocationKey here = gGameSession->location;
    ride = {.path = _gPath,
            .firstPoint = -1,
            .pointsAFrame = 1,
            .lastFrame = 40,
            .stepsOnFromX = 200,
            .stepsOnYaw = 3072,
            .leadsTo = {.roomState = 1, .area = here.area, .stage = here.stage, .warp = 2},
            .hidesOthers = true};
    roomRideStart(ride);
    EXPECT_TRUE(waitUntil([] { return gCdCmdQueue.movieFrame == 20; }));
    hold(0);
    // -1 + 20 is point 19; at frame 0 the index would be -1 and is raised to 0.
    EXPECT_NEAR(playerStatusCoordMtx()->t[0], _gPath[19].vx, 14);
    EXPECT_EQ(gSceneCombatState.actorControl, SCENE_COMBAT_ACTORS_HIDDEN);
    EXPECT_TRUE(waitUntil([] { return gGameSession->location.warp == 2; }));
}

} // namespace
