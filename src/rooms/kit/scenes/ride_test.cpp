// Rides on a view's movie, with the heroine on our own disc.
#include "rooms/kit/scenes/ride.h"

#include "gameplay/combat/combat.h"
#include "gameplay/heroine/player_place.h"
#include "rooms/kit/scenes/view_movie.h"
#include "rooms/kit/scenes/view_movie_fixture.h"
#include "tour/player_fixture.h"

namespace {

// Each test begins in a view of the mesa with its movie put in, and steers by held buttons.
class RoomRides : public PlayerTest {
protected:
    RoomRides() {
        startProgramWithBothDiscs();
        newGame(placeIn(STAGE_SHELTER, area::MineMesa, {.view = 2, .variant = 2})); // the mesa has a movie
        putMovieIntoView();
    }
    template <typename Condition> bool waitUntil(Condition isMet) { return holdUntil(0, isMet); }
    /// Presses Start again and again.
    template <typename Condition> bool skipUntil(Condition isMet) {
        s32 frames = 0;
        return waitUntil([&] {
            // Odd calls hold Start and even ones let go, so that it is pressed afresh whenever the
            // ride begins to look for it.
            hold(++frames % 2 ? PAD_START : 0);
            return isMet();
        });
    }
};

// Enough for both tests: the arrival uses points 60 down to 15, the departure 0 to 39.
SVECTOR _gPath[70];

/// From where she stands to the west, where the view stays the same.
void _layPath() {
    const MATRIX& heroine = *playerStatusCoordMtx();
    for (s16 i = 0; i != std::ssize(_gPath); i++) {
        // Neighbours are 7 apart, so point 40 lies 280 from where she stood.
        _gPath[i] = shortVector(heroine.t[0] - 7 * i, heroine.t[1], heroine.t[2]);
    }
}

/// What may become of a ride; she always arrives.
enum Watching { WATCHED, SKIPPED_AT_ONCE, SKIPPED_LATE, TOO_SHORT, WITHOUT_MOVIE };
// Indexed by Watching, so both have to keep the same order.
constexpr const char* NAMES[] = {"watched", "skipped at once", "skipped late", "too short",
                                 "without a movie"};
// Below the lastFrame of both rides, 45 and 40, so that the movie is over before the path is.
constexpr u16 SHORT = 15;

/// The view's movie, changed until the end.
class ChangedMovie {
public:
    // Looks up the slot by the session's location at this moment, so she has to be in the room
    // already.
    explicit ChangedMovie(Watching how)
        : mSlot(*streamGetSlot(streamFindMovieSlot(&gGameSession->location, 0, 0))), mBefore(mSlot) {
        if (how == TOO_SHORT) {
            mSlot.data.movie.frameLimit = SHORT;
        } else if (how == WITHOUT_MOVIE) {
            mSlot.startSector = 0;
        }
    }
    // Puts the slot back even when a failed ASSERT leaves the test early.
    ~ChangedMovie() { mSlot = mBefore; }

private:
    // Has to stand before mBefore, which is copied from it during construction.
    StreamSlot& mSlot;
    StreamSlot mBefore;
};

TEST_F(RoomRides, CarryHerIn) {
    _layPath();
    const SVECTOR END = {static_cast<s16>(_gPath[0].vx + 250), _gPath[0].vy, 0, 0}; // z of the path
    // Static because the ride's task keeps a pointer to it.
    static RoomRide ride;
    ride = {.path = _gPath, .firstPoint = 60, .pointsAFrame = -1, .lastFrame = 45, .end = END, .endView = 2};
    for (const Watching how : {WATCHED, SKIPPED_AT_ONCE, SKIPPED_LATE, TOO_SHORT, WITHOUT_MOVIE}) {
        SCOPED_TRACE(NAMES[how]);
        const ChangedMovie movie(how);
        // The test starts the movie itself, as the ride does so only for departures.
        ASSERT_EQ(viewMovieStart(), how != WITHOUT_MOVIE);
        roomRideStart(ride);
        if (how == WATCHED || how == SKIPPED_LATE) {
            ASSERT_TRUE(waitUntil([] { return gCdCmdQueue.movieFrame == 20; }));
            hold(0);
            // 60 - 20 gives point 40; 14 allows for two points' difference.
            EXPECT_NEAR(playerStatusCoordMtx()->t[0], _gPath[40].vx, 14);
            EXPECT_EQ(gSceneCombatState.actorControl, SCENE_COMBAT_ACTORS_PAUSED);
        }
        const auto isOver = [] {
            // Both conditions belong to the end of an arrival: _end() shows the HUD and lets the
            // actors run.
            return gSceneCombatState.actorControl == SCENE_COMBAT_ACTORS_RUNNING && !gGameSession->hideHud;
        };
        const bool isSkipped = how == SKIPPED_AT_ONCE || how == SKIPPED_LATE;
        EXPECT_TRUE(isSkipped ? skipUntil(isOver) : waitUntil(isOver));
        // The path's nearest point is 250 from the end, so 150 can't be met by a heroine who was
        // left on it.
        EXPECT_NEAR(playerStatusCoordMtx()->t[0], END.vx, 150);
        EXPECT_EQ(gMcSaveData[0].state.location.view, 2);
        EXPECT_TRUE(waitUntil([] { return viewMovieIsOver() && mayWalk(); }));
        hold(0, 30);
    }
}

TEST_F(RoomRides, CarryHerAway) {
    const GameLocationKey here = gGameSession->location;
    // SKIPPED_LATE is left out, since Start ends a departure without a fade.
    for (const Watching how : {WATCHED, SKIPPED_AT_ONCE, TOO_SHORT, WITHOUT_MOVIE}) {
        SCOPED_TRACE(NAMES[how]);
        // Laid anew in each round, from where she stands after coming back.
        _layPath();
        static RoomRide ride;
        ride = {.path = _gPath,
                .firstPoint = -1,
                .pointsAFrame = 1,
                .lastFrame = 40,
                .stepsOnFromX = 200,
                .stepsOnYaw = 3072,
                .leadsTo = {.roomState = 1, .area = here.area, .stage = here.stage, .warp = 2},
                .hidesOthers = true};
        {
            // Lives in this block alone, so the slot is restored before the way back through
            // enter().
            const ChangedMovie movie(how);
            roomRideStart(ride);
            if (how == WATCHED) {
                EXPECT_TRUE(waitUntil([] { return gCdCmdQueue.movieFrame == 20; }));
                hold(0);
                // -1 + 20 gives point 19.
                EXPECT_NEAR(playerStatusCoordMtx()->t[0], _gPath[19].vx, 14);
                EXPECT_EQ(gSceneCombatState.actorControl, SCENE_COMBAT_ACTORS_HIDDEN);
            }
            // Area and stage don't change, so the warp tells that she has gone.
            const auto hasLeft = [] { return gGameSession->location.warp == 2; };
            EXPECT_TRUE(how == SKIPPED_AT_ONCE ? skipUntil(hasLeft) : waitUntil(hasLeft));
        }
        EXPECT_TRUE(waitUntil(mayWalk));
        EXPECT_EQ(gSceneCombatState.actorControl, SCENE_COMBAT_ACTORS_RUNNING);
        enter(here);
        hold(0, 60);
        EXPECT_TRUE(waitUntil(mayWalk));
        // Entering the room again calls for the movie to be put in again before the next round.
        putMovieIntoView();
    }
}

} // namespace
