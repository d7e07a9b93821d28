// The woodland path as it is played: strangers leap out where she comes by, and a brook lies in her way.
#include "gameplay/scenes/scene.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "stages/verdance/verdance_areas.h"
#include "tour/guide_fixture.h"
#include "tour/player_fixture.h"
#include "tour/reader_fixture.h"

namespace {

class WoodlandPath : public Guide {};

TEST_F(WoodlandPath, IsWatchedAndFordsABrook) {
    constexpr s32 BED = 300;
    ASSERT_TRUE(continueGame("the woodland path"));
    hold(0, 100); // at first they let her come in
    ASSERT_TRUE(useAction(1));
    EXPECT_TRUE(goOnUntil(sceneIsBattleActive));
    EXPECT_TRUE(beAlone());
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_WOODLAND_ROAMERS_KILLED), 1);
    useAction(3); // before the brook
    ASSERT_TRUE(beAlone());
    ASSERT_TRUE(walkInto({.middle = {4800, 1000}, .width = 800, .depth = 800}));
    EXPECT_GE(place()[1], BED);
    EXPECT_TRUE(beAlone());
    EXPECT_TRUE(goThroughDoor(area::VerdanceForestZone));
}

} // namespace
