// The fountain's water, from our own disc: one sees it fall, and hears it from where one stands.
#include "main/disc/cdqueue.h"
#include "main/sound/sound.h"
#include "main/tasks/session.h"
#include "tour/player_fixture.h"

#include <algorithm>

namespace {

constexpr s32 SOUND_WATER = 0x51080001;

class FountainPlayed : public PlayerTest {
protected:
    FountainPlayed() {
        watch();
        startProgram();
    }

    static bool isHeard() { return sndScriptHasActiveId(SOUND_WATER); }
    /// How many pixels of a part of the picture change within a second.
    s32 moves(s32 left, s32 top, s32 right, s32 bottom) {
        constexpr s32 WIDTH = 320;
        const std::vector<u16> first = shown();
        std::vector<bool> moved(first.size());
        for (s32 i = 0; i != 12; i++) {
            hold(0, 5);
            const std::vector<u16> now = shown();
            for (size_t pixel = 0; pixel != now.size(); pixel++) {
                moved[pixel] = moved[pixel] || now[pixel] != first[pixel];
            }
        }
        s32 count = 0;
        for (s32 y = top; y != bottom; y++) {
            count += static_cast<s32>(
                std::count(moved.begin() + y * WIDTH + left, moved.begin() + y * WIDTH + right, true));
        }
        return count;
    }
};

TEST_F(FountainPlayed, ItsWaterIsSeenAndHeard) {
    newGame(placeIn(STAGE_MERIDANE, area::MeridaneFountain));
    hold(0, 120);
    EXPECT_FALSE(isHeard()) << "nobody looks at it";
    ASSERT_TRUE(goTo(4700, -5100));
    EXPECT_EQ(gGameSession->location.view, 3);
    EXPECT_TRUE(holdUntil(0, isHeard));
    EXPECT_GT(moves(272, 128, 320, 172), 100) << "behind what stands there";
    EXPECT_EQ(moves(100, 0, 160, 40), 0);

    ASSERT_TRUE(goTo(-600, -5100));
    EXPECT_EQ(gGameSession->location.view, 5);
    EXPECT_TRUE(holdUntil(0, [] { return gCdCmdQueue.movieFrameAvailable && isHeard(); }));
    EXPECT_GT(moves(0, 162, 85, 238), 300);

    // Once a round it stops for a moment.
    EXPECT_TRUE(holdUntil(
        0, [] { return gCdCmdQueue.movieFrame >= 240; }, 1300));
    EXPECT_TRUE(holdUntil(
        0, [] { return !isHeard(); }, 120));
    EXPECT_TRUE(holdUntil(0, isHeard, 240));
}

/// In the second state nothing runs.
TEST_F(FountainPlayed, LaterItIsDry) {
    newGame(placeIn(STAGE_MERIDANE, area::MeridaneFountain, {.view = 7, .roomState = 2, .warp = 5}));
    hold(0, 240);
    EXPECT_EQ(gGameSession->location.roomState, 2);
    EXPECT_FALSE(isHeard());
}

} // namespace
