/*
 * Checks where the stranger notices her and how long it takes to run off. The fixture places it
 * with the telephone scene marked as seen; notices() then sets the event state by hand, since
 * _leave would kill the task at 0, and runs the creature's callback once.
 */
#include "gameplay/areas/room_fixture.h"
#include "gameplay/heroine/player_place.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/session.h"
#include "stages/meridane/actors/tower_figures.h"

namespace {

class WatchingStranger : public RoomTest {
protected:
    WatchingStranger() {
        placeCreature(&gSquareGrinningStrangerTaskDesc);
        gameFlagSetNibble(GAME_FLAG_MERIDANE_SQUARE_TELEPHONE_SCENE_SEEN, 1);
    }
    /// Whether it notices her there, a frame later.
    bool notices(s32 x, s32 z) {
        startRoom();
        // Two frames bring it through _spawn into _wait, the only state that looks for her.
        step(2);
        gGameSession->eventState = 1; // a scene runs, though not its own
        playerStatusCoordMtx()->t[0] = x;
        playerStatusCoordMtx()->t[2] = z;
        creature()->callback(creature());
        return creature()->state == 2;
    }
};

TEST_F(WatchingStranger, NoticesHerFromTwoSides) {
    EXPECT_FALSE(notices(1500, -1299));
    EXPECT_TRUE(notices(1501, -1299));
    EXPECT_FALSE(notices(9000, -1300));
    EXPECT_FALSE(notices(3200, -1301));
    EXPECT_TRUE(notices(3201, -1301));
}

TEST_F(WatchingStranger, RunsOffAndIsGoneWithTheScene) {
    ASSERT_TRUE(notices(2000, 0));
    const s32 z = creature()->extra.tmd->coords[0].coord.t[2];
    // Start, turn, hold, swing, hold and setting out take 1 + 43 + 31 + 9 + 16 + 2 = 102 frames.
    // Of the next four steps, three move it, by 450 in all.
    step(101);
    EXPECT_EQ(creature()->extra.tmd->coords[0].coord.t[2], z);
    step(4);
    EXPECT_LT(creature()->extra.tmd->coords[0].coord.t[2], z - 300);
    gGameSession->eventState = 0;
    step();
    EXPECT_FALSE(creature());
}

} // namespace
