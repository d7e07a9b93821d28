// The game after a won one: in two of its modes, as far as the fire escape.
#include "main/memory/place_in.h"
#include "stages/verdance/verdance_areas.h"
#include "tour/endings_chapter.h"
#include "tour/gallery_chapter.h"
#include "tour/tower_chapter.h"

namespace {

class NextGame : public GalleryChapter,
                 public TowerChapter,
                 public EndingsChapter,
                 public testing::WithParamInterface<s32> {
protected:
    NextGame() {
        skips = true;
        EXPECT_TRUE(continueGame("the armory") && beFree());
        enter(placeIn(STAGE_VERDANCE, area::VerdanceR31));
    }
};

TEST_P(NextGame, BeginsWithWhatSheHasWon) {
    ASSERT_NO_FATAL_FAILURE(EndingsChapter::play());
    mode = GetParam();
    ASSERT_NO_FATAL_FAILURE(GalleryChapter::play());
    TowerChapter::play();
}
INSTANTIATE_TEST_SUITE_P(Modes, NextGame, testing::Values(0, 1), [](const testing::TestParamInfo<s32>& next) {
    return next.param ? "Bounty" : "Replay";
});

} // namespace
