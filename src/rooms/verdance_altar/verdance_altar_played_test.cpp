// From the pyramid's disc to both orders of the altar's plates, and the switch.
#include "gameplay/areas/area.h"
#include "gameplay/areas/saved_slots.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "rooms/verdance_altar/plates_fixture.h"
#include "stages/verdance/verdance_areas.h"

#include <algorithm>
#include <cmath>
#include <vector>

namespace {

// Measures the props of the room's plan: a stroke is a thin one, less than 100 wide in x, whose
// middle lies within 350 of a plate's centre in both x and z.
TEST(VerdanceAltarPlates, EachBearsAsManyStrokesAsItsNumber) {
    for (s32 number = 1; number <= 4; number++) {
        const auto isStroke = [number](const PlanProp& prop) {
            constexpr float PLATE = 350, THIN = 50;
            const SceneSolid& solid = prop.solid;
            // The tables count from zero, so plate 1 is entry 0.
            return std::abs(solid.middle.x - static_cast<float>(ALTAR_PLATE_X[number - 1])) < PLATE &&
                   std::abs(solid.middle.z - static_cast<float>(ALTAR_PLATE_Z[number - 1])) < PLATE &&
                   solid.half.x < THIN;
        };
        EXPECT_EQ(std::ranges::count_if(roomPlanOf(STAGE_VERDANCE, area::VerdanceAltar).props, isStroke),
                  number);
    }
}

// --- She follows them

class AltarPlayed : public PlateStepper, public testing::WithParamInterface<bool> {
protected:
    // The suite runs once with false and once with true, so both ways through the scenes must end
    // in the same flags and variants.
    AltarPlayed() { skips = GetParam(); }

    // Reads the saved slot, which shows how rooms were changed that she isn't in.
    static s32 variantOf(u8 area) { return areaSavedSlot(STAGE_VERDANCE, area)->variant; }
};

TEST_P(AltarPlayed, TheDiscTellsTheOrderThatOpensTheGarden) {
    ASSERT_TRUE(continueGame("the pyramid"));
    ASSERT_TRUE(useAction(1));
    ASSERT_TRUE(goOnUntil([] { return gameFlagGetNibble(GAME_FLAG_PYRAMID_DISC_STEPS) == 4; }));
    ASSERT_TRUE(beFree());
    ASSERT_TRUE(goThroughDoor(area::VerdanceAltar));

    std::vector<s32> plates = firstOrder();
    ASSERT_EQ(plates.size(), 12u);
    // The last plate is held back: after four wrong steps and eleven right ones the flag must
    // still be 0, and the twelfth alone may set it.
    const s32 last = plates.back();
    plates.pop_back();
    step({3, 4, 1, 1}); // the last one is wrong
    step(plates);
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_ALTAR_FIRST_ORDER_SOLVED), 0);
    step({last});
    ASSERT_TRUE(beFree());
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_ALTAR_FIRST_ORDER_SOLVED), 1);
    EXPECT_EQ(variantOf(area::VerdanceGarden), 3);
    EXPECT_EQ(variantOf(area::VerdanceWoodlandPath), 2);

    // The room is still in state 1, so this action gives the stone's caption and leaves the
    // switch's flag alone.
    ASSERT_TRUE(useAction(1));
    ASSERT_TRUE(beFree());
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_ALTAR_SWITCH_ON), 0) << "there is no switch yet";
    constexpr size_t CAPTION_SLAB = 7, CAPTION_DEAD_BOARD = 9;
    // Two captions tell the second order, and they must agree, since she may have read either.
    EXPECT_EQ(secondOrder(CAPTION_SLAB), secondOrder(CAPTION_DEAD_BOARD));
    step(secondOrder(CAPTION_SLAB));
    hold(0, 20);
    ASSERT_TRUE(beFree());
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_ALTAR_SECOND_ORDER_SOLVED), 1);
    EXPECT_EQ(gGameSession->location.roomState, 2);

    // In room state 2 the same action reaches the switch.
    ASSERT_TRUE(useAction(1));
    ASSERT_TRUE(goOnUntil([] { return gameFlagGetNibble(GAME_FLAG_ALTAR_SWITCH_ON) == 1; }));
    ASSERT_TRUE(beFree());
    EXPECT_EQ(variantOf(area::VerdancePowerPlant1), 2);
    EXPECT_EQ(gMcSaveData[0].state.location.view, 2);
}
INSTANTIATE_TEST_SUITE_P(WatchedAndSkipped, AltarPlayed, testing::Bool());

} // namespace
