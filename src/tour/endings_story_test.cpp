// From her last dream to the credits, in all three ways, each watched and skipped.
#include "main/memory/place_in.h"
#include "stages/verdance/verdance_areas.h"
#include "tour/endings_chapter.h"

#include <string>

namespace {

// Plays the chapter of the endings six times from one saved game: the fixture sets the flags that
// decide between endings 1 to 3, puts her in the dream's area, and play() does the rest.
struct WayToEnd {
    s32 ending;
    bool skips;
};

class EndingsStory : public EndingsChapter, public testing::WithParamInterface<WayToEnd> {
protected:
    EndingsStory() {
        skips = GetParam().skips;
        EXPECT_TRUE(continueGame("the armory") && beFree());
        // Set after loading, which would overwrite them. Ending 1 gives 0 and 0, ending 2 gives 1
        // and 0, ending 3 gives 1 and 1.
        gameFlagSetNibble(GAME_FLAG_MEMO_CALL_MADE, GetParam().ending >= 2);
        gameFlagSetNibble(GAME_FLAG_GOLEM_FREEZER_TOBRIN_PROGRESS, GetParam().ending == 3);
        enter(placeIn(STAGE_VERDANCE, area::VerdanceR31));
    }
};

TEST_P(EndingsStory, LeadsToTheCredits) {
    play();
}
INSTANTIATE_TEST_SUITE_P(All, EndingsStory,
                         testing::Values(WayToEnd{1, false}, WayToEnd{2, false}, WayToEnd{3, false},
                                         WayToEnd{1, true}, WayToEnd{2, true}, WayToEnd{3, true}),
                         [](const auto& way) {
                             return "Ending" + std::to_string(way.param.ending) +
                                    (way.param.skips ? "Skipped" : "Watched");
                         });

} // namespace
