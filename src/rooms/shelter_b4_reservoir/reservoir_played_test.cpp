// The fourth basement's water as it is played: it keeps her on the quay until she lets it out; then it keeps
// her out of the sewers' channels, and a hatch gives it a way to the desert town.
#include "actors/actor_00400/diver_room.h"
#include "gameplay/effects/effect.h"
#include "gameplay/effects/effect_fixture.h"
#include "gameplay/scenes/scene.h"
#include "main/memory/gameflags.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "main/saves/savedata.h"
#include "main/tasks/session.h"
#include "rooms/shelter_b4_reservoir/reservoir.h"
#include "shared/kit/creature.h"
#include "stages/shelter/shelter_areas.h"
#include "tour/guide_fixture.h"
#include "tour/player_fixture.h"
#include "tour/reader_fixture.h"

namespace {

using namespace reservoir;

// Y is negative upwards, so a smaller number means that she stands higher. The tests allow 200
// either way: below -1800 she is still on the ledge, above -200 she has reached the ground.
constexpr s32 LEDGE = -2000, GROUND = 0;

class BasementWaterPlayed : public Guide {
protected:
    /// As far as she gets in a straight line.
    s32 heightAfter(s32 fromX, s32 fromZ, s32 x, s32 z) {
        // The target is a square of 400 around the starting point, so she may begin up to 200 off
        // along each axis.
        EXPECT_TRUE(walkInto(
            {.middle = {static_cast<float>(fromX), static_cast<float>(fromZ)}, .width = 400, .depth = 400}));
        goTo(x, z);
        return place()[1];
    }
};

// The refusal is played before the consent because the event cannot be undone within one game:
// after the yes, the untouched water could no longer be checked.
TEST_F(BasementWaterPlayed, SheLetsTheReservoirsWaterOut) {
    startProgramWithBothDiscs();
    // Variant 5 is not among those that the room lists, so nobody is placed in it.
    newGame(placeIn(STAGE_SHELTER, area::ShelterB4Reservoir, {.view = 7, .variant = 5})); // without its diver
    EXPECT_LT(heightAfter(0, 4600, 0, -2000), LEDGE + 200) << "the water is too deep";
    // Gives back a predicate instead of a result, so holdUntil can ask again while the game runs.
    // The check further down calls it at once with a second pair of brackets.
    const auto hasView = [](u8 view) {
        return [view] { return gMcSaveData[0].state.location.view == view; };
    };
    // Not yet
    ASSERT_TRUE(useCaption(CAPTION_CONTROLS));
    ASSERT_TRUE(holdUntil(0, hasView(VIEW_AT_CONTROLS)));
    // Lets the question come up before the button is pressed.
    hold(0, 60);
    // The answers lie side by side with No on the right, so this refuses. That leads through
    // _leaveControls, hence the view checked next.
    press(PAD_RIGHT);
    ASSERT_TRUE(beFree());
    EXPECT_TRUE(hasView(VIEW_OF_CONTROLS)());
    EXPECT_EQ(gShelterB4ReservoirMainWaterY, BASIN_FULL);

    ASSERT_TRUE(useCaption(CAPTION_CONTROLS));
    bool hasRisen = false;
    ASSERT_TRUE(goOnUntil([&hasRisen] {
        // Has to be sampled while the scene runs: _forgetSewer puts the height back to 0 before
        // the flag is set, so nothing of the flood is left to see afterwards. The bound is -900,
        // half of the full rise.
        hasRisen |= gSewerWaterY < SEWER_FLOODED / 2;
        return gameFlagGetNibble(GAME_FLAG_B4_RESERVOIR_EVENT_DONE) != 0;
    }));
    EXPECT_TRUE(hasRisen) << "elsewhere";
    EXPECT_EQ(gShelterB4ReservoirMainWaterY, BASIN_DRAINED);
    EXPECT_EQ(gGameSession->location.roomState, 2);
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_INCINERATOR_CONTROL_ROOM_STATE), 1);

    ASSERT_TRUE(beFree());
    // The same walk as before the event. Now it ends on the ground, which shows that the barrier
    // at the steps is gone.
    EXPECT_GT(heightAfter(0, 4600, 0, -2000), GROUND - 200) << "steps lead down";
    s32 ripples = 0;
    for (s32 frame = 0; frame != 100; frame++) {
        hold(PAD_UP);
        // Counts what lives in every frame, so one ripple is added many times. The sum tells that
        // there were some, not how many.
        ripples += effectsLiving(EffectRow::waterRippleTask);
    }
    EXPECT_GT(ripples, 0) << "she wades";
    EXPECT_TRUE(isShut(area::ShelterB4UpperSewer));
    EXPECT_TRUE(goThroughDoor(area::ShelterB4LowerSewer));
    // The mark set by the event still stands in the lower sewer, and it is cleared by the time she
    // is in the control room.
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MAP_MARK_RESERVOIR_1BF), 2);
    EXPECT_TRUE(goThroughDoor(area::ShelterB3IncineratorControlRoom));
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MAP_MARK_RESERVOIR_1BF), 0) << "the map knows better now";
}

TEST_F(BasementWaterPlayed, TheSewersAreDryUntilThen) {
    constexpr GameLocationKey LOWER = placeIn(STAGE_SHELTER, area::ShelterB4LowerSewer,
                                              {.view = 5, .warp = 3, .variant = 5}),
                              UPPER = placeIn(STAGE_SHELTER, area::ShelterB4UpperSewer,
                                              {.view = 11, .variant = 5});
    startProgramWithBothDiscs();
    newGame(placeIn(STAGE_SHELTER, area::ShelterB4LowerSewer, {.view = 5, .warp = 3, .variant = 5}));
    for (const bool hasWater : {false, true}) {
        SCOPED_TRACE(hasWater);
        // The flag is set before the rooms are entered, because entering is when they take their
        // water from the story.
        gameFlagSetNibble(GAME_FLAG_B4_RESERVOIR_EVENT_DONE, hasWater);
        enter(LOWER);
        // Compares two truths: she gets down to the channel's floor exactly when there is no
        // water.
        EXPECT_EQ(heightAfter(-12500, 2200, -6000, 2200) > GROUND - 200, !hasWater);
        enter(UPPER);
        EXPECT_EQ(heightAfter(-11100, 6500, -6000, 6500) > GROUND - 200, !hasWater);
        EXPECT_EQ(gShelterB4UpperSewerWaterY, hasWater ? -1600 : 0);
    }
}

/// It comes before the water does.
TEST_F(BasementWaterPlayed, ADiverSwimsInTheFloodedSewer) {
    ASSERT_TRUE(continueGame("the upper sewer"));
    hold(0, 60);
    // Placement 0 is the diver in this saved game.
    const Task* const diver = sceneFindPlacedActor(0);
    ASSERT_TRUE(diver);
    // More than 300 above the ground, as negative is up.
    EXPECT_LT(rootOf(diver).coord.t[1], -300) << "not in the ground";
}

// Uses the hatch three times: a no leaves the route shut, a yes opens it, and a further use must
// leave her free to walk on.
TEST_F(BasementWaterPlayed, TheHatchOpensOnce) {
    constexpr s32 HATCH = 1;
    ASSERT_TRUE(continueGame("the upper sewer"));
    ASSERT_TRUE(useCaption(HATCH));
    hold(0, 60);
    press(PAD_RIGHT);
    ASSERT_TRUE(beFree());
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_WATER_HOLE_SHELTER_ROUTE_OPEN), 0);
    ASSERT_TRUE(useCaption(HATCH));
    // The flag is polled because it changes in the course of the scene, some time after the yes.
    EXPECT_TRUE(goOnUntil([] { return gameFlagGetNibble(GAME_FLAG_WATER_HOLE_SHELTER_ROUTE_OPEN) != 0; }));
    ASSERT_TRUE(beFree());
    EXPECT_EQ(gMcSaveData[0].state.location.view, 8) << "the view from before";
    ASSERT_TRUE(useCaption(HATCH) && beFree());
    EXPECT_TRUE(goThroughDoor(area::ShelterB4LowerSewer));
}

} // namespace
