// How the incinerator's glutton comes in, watched or skipped.
#include "main/sound/sound.h"
#include "tour/story_player.h"

namespace {

class GluttonEntrance : public StoryPlayer, public testing::WithParamInterface<bool> {};

TEST_P(GluttonEntrance, HasItsSong) {
    constexpr u8 SONG = 13;
    // Set before the game goes on, so that the choice already stands when the entrance begins.
    skips = GetParam();
    ASSERT_TRUE(continueGame("the incinerator"));
    ASSERT_TRUE(goOnUntil(isInBattle));
    hold(0, 60);
    EXPECT_TRUE(midiIsSequenceBusy(SONG));
}
// testing::Bool() gives false and true, so the song has to be playing after either way in.
INSTANTIATE_TEST_SUITE_P(All, GluttonEntrance, testing::Bool(),
                         [](const testing::TestParamInfo<bool>& skips) {
                             return skips.param ? "Skipped" : "Watched";
                         });

} // namespace
