// For tests that step on the altar's plates, in the orders that the island tells.
#pragma once

#include "stages/verdance/verdance_areas.h"
#include "tour/story_player.h"

#include <algorithm>
#include <cctype>
#include <string>
#include <vector>

/// Their middles, by number.
inline constexpr s32 ALTAR_PLATE_X[] = {8990, 8990, 11770, 11760},
                     ALTAR_PLATE_Z[] = {-9490, -5480, -9520, -5580};

class PlateStepper : public virtual StoryPlayer {
protected:
    /// The pyramid tells plate by plate, the shrine how often each of them.
    static std::vector<s32> firstOrder() {
        constexpr size_t CAPTION_ORDER_AGAIN = 3;
        return numbersIn(area::VerdancePyramid, CAPTION_ORDER_AGAIN);
    }
    static std::vector<s32> secondOrder(size_t caption) {
        const std::vector<s32> told = numbersIn(area::VerdanceShrine, caption);
        std::vector<s32> plates;
        for (size_t i = 0; i + 1 < told.size(); i += 2) {
            plates.insert(plates.end(), static_cast<size_t>(told[i + 1]), told[i]);
        }
        return plates;
    }

    void step(const std::vector<s32>& plates) {
        for (const s32 plate : plates) {
            ASSERT_NO_FATAL_FAILURE(stepOn(plate));
        }
    }

private:
    /// All numbers that a caption tells in words, in its texts that need no thing to lie there.
    static std::vector<s32> numbersIn(u8 area, size_t caption) {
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

    /// Along the edges of the terrace, so that no other plate counts.
    void stepOn(s32 plate) {
        constexpr s32 MIDDLE = 10380, WEST = 8270, EAST = 12500, PAST_TABLE = -7000;
        const auto edgeOf = [](s32 x) { return x < MIDDLE ? WEST : EAST; };
        const s32 x = ALTAR_PLATE_X[plate - 1], z = ALTAR_PLATE_Z[plate - 1], from = edgeOf(place()[0]),
                  to = edgeOf(x);
        ASSERT_TRUE(goTo(from, place()[2], 0)) << plate;
        if (from != to) {
            ASSERT_TRUE(goTo(from, PAST_TABLE, 0) && goTo(to, PAST_TABLE, 0)) << plate;
        }
        ASSERT_TRUE(goTo(to, z, 0)) << plate;
        ASSERT_TRUE(goTo(x, z, 0, 200) || !mayWalk()) << plate; // the last step ends an order at once
        hold(0, 2);
    }
};
