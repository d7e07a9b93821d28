// From the pyramid's disc to both orders of the altar's plates, and the switch.
#include "gameplay/areas/area.h"
#include "gameplay/tour/guide_fixture.h"
#include "gameplay/tour/player_fixture.h"
#include "gameplay/tour/reader_fixture.h"
#include "main/memory/gameflags.h"
#include "main/memory/places.h"
#include "main/memory/story_flags.h"

#include <algorithm>
#include <cctype>
#include <cmath>
#include <string>
#include <vector>

namespace {

// --- What the island tells of both orders

/// All numbers that a caption tells in words, in its texts that need no thing to lie there.
std::vector<s32> numbersIn(u8 area, size_t caption) {
    constexpr std::pair<std::string_view, s32> WORDS[] = {
        {"one", 1}, {"two", 2}, {"twice", 2}, {"three", 3}, {"four", 4}, {"five", 5}, {"six", 6}};
    std::vector<s32> numbers;
    for (const CaptionText& text : roomPlanOf(STAGE_VERDANCE, area).captions[caption].texts) {
        std::string word;
        for (const char letter : std::string(text.key ? "" : text.text) + ' ') {
            if (std::isalpha(static_cast<u8>(letter))) {
                word += static_cast<char>(std::tolower(static_cast<u8>(letter)));
                continue;
            }
            const auto found = std::ranges::find(WORDS, word, &std::pair<std::string_view, s32>::first);
            if (found != std::end(WORDS)) {
                numbers.push_back(found->second);
            }
            word.clear();
        }
    }
    return numbers;
}

/// The pyramid tells plate by plate, the shrine how often each of them.
std::vector<s32> firstOrder() {
    constexpr size_t CAPTION_ORDER_AGAIN = 3;
    return numbersIn(area::VerdancePyramid, CAPTION_ORDER_AGAIN);
}
std::vector<s32> secondOrder(size_t caption) {
    const std::vector<s32> told = numbersIn(area::VerdanceShrine, caption);
    std::vector<s32> plates;
    for (size_t i = 0; i + 1 < told.size(); i += 2) {
        plates.insert(plates.end(), static_cast<size_t>(told[i + 1]), told[i]);
    }
    return plates;
}

constexpr s32 PLATE_X[] = {8990, 8990, 11770, 11760}, PLATE_Z[] = {-9490, -5480, -9520, -5580};

TEST(VerdanceAltarPlates, EachBearsAsManyStrokesAsItsNumber) {
    for (s32 number = 1; number <= 4; number++) {
        const auto isStroke = [number](const PlanProp& prop) {
            constexpr float PLATE = 350, THIN = 50;
            const SceneSolid& solid = prop.solid;
            return std::abs(solid.middle.x - static_cast<float>(PLATE_X[number - 1])) < PLATE &&
                   std::abs(solid.middle.z - static_cast<float>(PLATE_Z[number - 1])) < PLATE &&
                   solid.half.x < THIN;
        };
        EXPECT_EQ(std::ranges::count_if(roomPlanOf(STAGE_VERDANCE, area::VerdanceAltar).props, isStroke),
                  number);
    }
}

// --- She follows them

class AltarPlayed : public Guide<Reader<PlayerTest>>, public testing::WithParamInterface<bool> {
protected:
    AltarPlayed() { skips = GetParam(); }

    /// Along the edges of the terrace, so that no other plate counts.
    void stepOn(s32 plate) {
        constexpr s32 MIDDLE = 10380, WEST = 8270, EAST = 12500, PAST_TABLE = -7000;
        const auto edgeOf = [](s32 x) { return x < MIDDLE ? WEST : EAST; };
        const s32 x = PLATE_X[plate - 1], z = PLATE_Z[plate - 1], from = edgeOf(place()[0]), to = edgeOf(x);
        ASSERT_TRUE(goTo(from, place()[2], 0)) << plate;
        if (from != to) {
            ASSERT_TRUE(goTo(from, PAST_TABLE, 0) && goTo(to, PAST_TABLE, 0)) << plate;
        }
        ASSERT_TRUE(goTo(to, z, 0)) << plate;
        ASSERT_TRUE(goTo(x, z, 0, 200) || !mayWalk()) << plate; // the last step ends an order at once
        hold(0, 2);
    }
    void step(const std::vector<s32>& plates) {
        for (const s32 plate : plates) {
            ASSERT_NO_FATAL_FAILURE(stepOn(plate));
        }
    }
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

    ASSERT_TRUE(useAction(1));
    ASSERT_TRUE(beFree());
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_ALTAR_SWITCH_ON), 0) << "there is no switch yet";
    constexpr size_t CAPTION_SLAB = 7, CAPTION_DEAD_BOARD = 9;
    EXPECT_EQ(secondOrder(CAPTION_SLAB), secondOrder(CAPTION_DEAD_BOARD));
    step(secondOrder(CAPTION_SLAB));
    hold(0, 20);
    ASSERT_TRUE(beFree());
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_ALTAR_SECOND_ORDER_SOLVED), 1);
    EXPECT_EQ(gGameSession->location.roomState, 2);

    ASSERT_TRUE(useAction(1));
    ASSERT_TRUE(goOnUntil([] { return gameFlagGetNibble(GAME_FLAG_ALTAR_SWITCH_ON) == 1; }));
    ASSERT_TRUE(beFree());
    EXPECT_EQ(variantOf(area::VerdancePowerPlant1), 2);
    EXPECT_EQ(gMcSaveData[0].state.location.view, 2);
}
INSTANTIATE_TEST_SUITE_P(WatchedAndSkipped, AltarPlayed, testing::Bool());

} // namespace
