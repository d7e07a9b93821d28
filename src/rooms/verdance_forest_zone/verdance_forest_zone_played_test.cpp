// The forest as it is played: something falls out of the trees, and the fight with another one begins.
#include "gameplay/scenes/scene.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "rooms/kit/room_rules_fixture.h"
#include "shared/kit/creature.h"
#include "stages/verdance/verdance_areas.h"
#include "stages/verdance/verdance_rooms.h"
#include "tour/guide_fixture.h"
#include "tour/player_fixture.h"
#include "tour/reader_fixture.h"

namespace {

struct ForestRules : RoomRulesTest {
    ForestRules() : RoomRulesTest(verdanceForestZoneRoomTask) {}
};

// The first try is held for the caption and then leads on; the second passes at once, as the flag
// is set by then. The tunnel isn't among the staged doors, so its first try is already plain.
TEST_F(ForestRules, ShowsSomethingOnTheWayToThePathOnce) {
    EXPECT_EQ(tryDoor(area::VerdanceWoodlandPath), (Passage{ROOM_VARIANT_TRANSITION_HANDLED}));
    EXPECT_EQ(read(), "Caption 2");
    EXPECT_EQ(leave().area, area::VerdanceWoodlandPath);
    EXPECT_EQ(tryDoor(area::VerdanceWoodlandPath), Passage{});
    EXPECT_EQ(tryDoor(area::VerdanceSubmarineTunnel), Passage{});
}

class Forest : public Guide {};

TEST_F(Forest, SheIsAttackedOnHerFirstVisit) {
    const auto isSeen = [] { return gameFlagGetNibble(GAME_FLAG_FOREST_AMBUSH_SEEN) != 0; };
    ASSERT_TRUE(continueGame("the forest"));
    // This walk takes her over the place whose action starts the scene.
    goTo(3800, 0);
    ASSERT_TRUE(isSeen());
    ASSERT_TRUE(goOnUntil(isInBattle));
    EXPECT_EQ(gGameSession->location.view, 3);
    // The script sets her down at y 128, so this shows that she has come back to the ground by the
    // time the fight starts.
    EXPECT_NEAR(place()[1], 0, 10) << "she stands on the ground";
    // Actor 0 is one of the two who waited; the one that fell is actor 2.
    EXPECT_EQ(enemyOf(sceneFindPlacedActor(0))->hp, 420);
    EXPECT_TRUE(beAlone());
    // One killed and none left: no second stranger may follow.
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_FOREST_ROAMERS_KILLED), 1);
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_FOREST_ROAMERS_LEFT), 0);
}

} // namespace
