// She only watches: two scenes with a movie between them, and then she is on her way back.
#include "actors/actor_560800/actor_560800.h"
#include "main/memory/gameflags.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "main/saves/savedata.h"
#include "main/tasks/session.h"
#include "shared/kit/creature.h"
#include "stages/shelter/shelter_areas.h"
#include "tour/player_fixture.h"

#include <algorithm>

using namespace actor_560800;

namespace {

// A new game starts elsewhere in the shelter, and her health is lowered before she enters the
// gantry, so that the scene already finds her weak. The program gets both discs for it.
class GantryPlayed : public PlayerTest {
protected:
    /// More than Darro's shot leaves her.
    static constexpr s16 WEAK = 30;

    GantryPlayed() {
        startProgramWithBothDiscs();
        newGame(placeIn(STAGE_SHELTER, area::ShelterB1ElevatorHall, {.view = 7, .warp = 4}));
        gPlayerStatus.hp = WEAK;
        enter(placeIn(STAGE_SHELTER, area::ShelterB1PodServiceGantry));
    }
    // The same 1 that the tunnel waits for: on her return it plays the dialogue and turns it into
    // 2.
    static bool areChainsGone() { return gameFlagGetNibble(GAME_FLAG_POD_GANTRY_PROGRESS) == 1; }

    /// Those that hang, and those that fall.
    static s32 countChains() {
        constexpr s32 PARTS = 7;
        s32 seen = 0;
        for (const Task* task = gTaskDefaultList.next; task; task = task->node.next) {
            // Only a task whose body is a model may be asked for its tmd, so the kind is looked at
            // first.
            const TmdObject* const model = task->bodyKind == TASK_BODY_MODEL ? task->extra.tmd : nullptr;
            // A chain is known by its seven parts. Hidden ones don't count, nor do models whose
            // task has no work.
            seen += model && task->work && model->partCount == PARTS && !(model->flags & TMD_HIDDEN);
        }
        return seen;
    }
};

TEST_F(GantryPlayed, DarroShootsFourChainsAndTheCarrierTakesOstrane) {
    constexpr s32 FRAMES_MAX = 20000;
    s32 most = 0, left = 0, highest = 0;
    EXPECT_TRUE(holdUntil(
        0,
        [&] {
            // This looks at the scene in every frame until the flag is set: left keeps the latest
            // count, most the largest.
            left = countChains();
            most = std::max(most, left);
            // Ostrane isn't there in all frames, so the pointer has to be tested. Up is negative,
            // which is why the highest point is found with min and has to end below 0.
            if (const Task* const ostrane = castMember(OSTRANE)) {
                highest = std::min(highest, rootOf(ostrane).coord.t[1]);
            }
            return areChainsGone();
        },
        FRAMES_MAX));
    EXPECT_EQ(most, 6) << "the others would hide who speaks";
    EXPECT_EQ(left, 0);
    EXPECT_LT(highest, 0);
    EXPECT_EQ(gPlayerStatus.hp, 1) << "nobody dies of the shot";
}

/// The second scene is watched, or skipped like the first one.
class GantryEnds : public GantryPlayed, public testing::WithParamInterface<bool> {};

TEST_P(GantryEnds, BackInTheTunnel) {
    constexpr s32 DARRO_IS_FOUND = 30, FRAMES_MAX = 20000;
    // The saved location is asked, not the session's, because it already names the tunnel while
    // she is on her way.
    const auto isLeaving = [] {
        return gMcSaveData[0].state.location.area == area::ShelterB1PodAccessTunnel;
    };
    EXPECT_TRUE(pressUntil(PAD_START, areChainsGone));
    EXPECT_EQ(gPlayerStatus.hp, 1);
    EXPECT_FALSE(isLeaving());
    // The second scene has to be running before the loop presses anything.
    EXPECT_TRUE(holdUntil(0, [] { return gGameSession->eventState != 0; }));
    while (!isLeaving() && framesPlayed < FRAMES_MAX) {
        // With the parameter set, START is held for one frame in thirty, so it is let go between
        // the presses; otherwise nothing is pressed and the scene plays to its end. The limit on
        // frames keeps a scene that hangs from holding up the test for ever.
        hold(framesPlayed % 30 || !GetParam() ? 0 : PAD_START);
    }
    EXPECT_TRUE(isLeaving());
    EXPECT_EQ(gMcSaveData[0].state.sceneEvent, DARRO_IS_FOUND);
    // Both ways of ending have to leave the same event and the same way into the tunnel.
    EXPECT_EQ(gMcSaveData[0].state.location.warp, 2);
}
INSTANTIATE_TEST_SUITE_P(Skips, GantryEnds, testing::Bool());

} // namespace
