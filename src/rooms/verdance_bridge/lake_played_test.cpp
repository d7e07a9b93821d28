// The lake as it is played: from the pavilion over the bridge to the garden, and over the causeway down to
// the submarine gallery.
#include "gameplay/scenes/scene.h"
#include "gameplay/scripts/cap_player.h"
#include "main/memory/story_flags.h"
#include "stages/verdance/verdance_areas.h"
#include "tour/guide_fixture.h"
#include "tour/player_fixture.h"
#include "tour/reader_fixture.h"

namespace {

class LakePlayed : public Guide {};

TEST_F(LakePlayed, TheBridgeLeadsToTheGarden) {
    startProgramWithBothDiscs();
    // She starts one room earlier, so that the bridge is entered through its door like any other
    // room.
    newGame(placeIn(STAGE_VERDANCE, area::VerdancePavilion, {.view = 2, .variant = 6}));
    ASSERT_TRUE(goThroughDoor(area::VerdanceBridge));
    ASSERT_TRUE(goThroughDoor(area::VerdanceGarden));
    // The try succeeds although the door is shut: in a new game the altar's first order isn't
    // solved, so the garden answers with a caption and keeps her.
    EXPECT_TRUE(tryDoor(area::VerdanceSubstation));
    EXPECT_TRUE(capIsBusy()) << "the altar's sign is on it";
    EXPECT_TRUE(pressUntil(PAD_CROSS, mayWalk));
    EXPECT_EQ(gGameSession->location.area, area::VerdanceGarden);
}

TEST_F(LakePlayed, TheCausewayLeadsDownToTheGallery) {
    startProgramWithBothDiscs();
    // Room state 2 is all that differs from the start of the test above.
    newGame(placeIn(STAGE_VERDANCE, area::VerdancePavilion, {.view = 2, .roomState = 2, .variant = 6}));
    ASSERT_TRUE(goThroughDoor(area::VerdanceIsland));
    ASSERT_TRUE(tryDoor(area::VerdanceSubmarineGallery));
    EXPECT_TRUE(capIsBusy());
    // Down leaves the first answer, so the cross that follows declines. The second try below
    // presses only cross and goes through.
    press(PAD_DOWN);
    EXPECT_TRUE(pressUntil(PAD_CROSS, mayWalk)) << "she stays";
    EXPECT_EQ(gGameSession->location.area, area::VerdanceIsland);

    ASSERT_TRUE(tryDoor(area::VerdanceSubmarineGallery));
    EXPECT_TRUE(pressUntil(PAD_CROSS, [] { return isIn(area::VerdanceSubmarineGallery); }));
}

/// The room stays in the variant that brings her.
TEST_F(LakePlayed, YrelIsInTheGardenOnlyForHerScene) {
    startProgramWithBothDiscs();
    newGame(placeIn(STAGE_VERDANCE, area::VerdanceGarden, {.view = 2, .variant = 2}));
    // Actor 0 is the first row of the garden's placements for variant 2. The start names no warp,
    // and the arrival scene needs warp 3, so she is there but hidden.
    const Task* const yrel = sceneFindPlacedActor(0);
    ASSERT_TRUE(yrel);
    EXPECT_TRUE(yrel->extra.tmd->flags & TMD_HIDDEN);
}

/// They swim under the bridge, and come up beside her.
TEST_F(LakePlayed, TheDiversCanBeShot) {
    // Adds up both divers, so that a hit on either one ends the shooting.
    const auto health = [] {
        s32 sum = 0;
        for (const Enemy* const diver : enemies()) {
            sum += diver->hp;
        }
        return sum;
    };
    ASSERT_TRUE(continueGame("the bridge"));
    // Taken before she walks, so harm done on the way counts as well.
    const s32 before = health();
    ASSERT_EQ(enemies().size(), 2u);
    ASSERT_TRUE(walkInto({.middle = {-2500, -5800}, .width = 500, .depth = 500}));
    // One round is 8 + 12 + 2 = 22 frames, so she shoots for at most 5500 frames. The pause of 2
    // lets go of the buttons before she aims anew, and the loop stops at the first loss of health.
    constexpr s32 TIMES = 250, AIM_FRAMES = 8, BURST_FRAMES = 12;
    for (s32 times = 0; times != TIMES && health() == before; times++) {
        hold(PAD_SQUARE, AIM_FRAMES);
        hold(PAD_R1, BURST_FRAMES);
        hold(0, 2);
    }
    EXPECT_LT(health(), before);
}

/// Over the edge, from where they come up.
TEST_F(LakePlayed, TheDiversShootWhoStandsStill) {
    startProgramWithBothDiscs();
    newGame(placeIn(STAGE_VERDANCE, area::VerdancePavilion, {.view = 5, .warp = 2}));
    constexpr s32 PATIENCE = 3600;
    // Must be read before the wait, for the lambda keeps its own copy to compare with.
    const s32 before = gPlayerStatus.hp;
    const auto isHit = [before] { return gPlayerStatus.hp < before; };
    EXPECT_TRUE(holdUntil(0, isHit, PATIENCE));
}

} // namespace
