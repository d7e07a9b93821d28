// The north promenade: its gate, and the two that fly there.
#include "gameplay/scenes/scene.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "rooms/kit/room_rules_fixture.h"
#include "stages/verdance/verdance_areas.h"
#include "stages/verdance/verdance_rooms.h"
#include "tour/guide_fixture.h"
#include "tour/player_fixture.h"
#include "tour/reader_fixture.h"

namespace {

// Tests the door rules alone, by messages to the room task, without playing through the room.
struct NorthPromenadeRules : RoomRulesTest {
    NorthPromenadeRules() : RoomRulesTest(verdanceNorthPromenadeRoomTask) {}
};

TEST_F(NorthPromenadeRules, TheForestOpensOnceThePlantRuns) {
    // The observatory's door is open before the flag is set, so the refusal after it comes from
    // the forest's own gate.
    EXPECT_EQ(tryDoor(area::VerdanceObservatory, 2), Passage{});
    EXPECT_EQ(tryDoor(area::VerdanceForestZone), (Passage{ROOM_VARIANT_TRANSITION_REFUSED}));
    EXPECT_EQ(read(), "Caption 1");
    gameFlagSetNibble(GAME_FLAG_NORTH_PROMENADE_FOREST_OPEN, 1);
    EXPECT_EQ(tryDoor(area::VerdanceForestZone), Passage{});
}

// Here the game itself is played, from a saved point.
class NorthPromenade : public Guide {};

TEST_F(NorthPromenade, SheFightsHerWayToTheForest) {
    ASSERT_TRUE(continueGame("the north promenade"));
    // Two, as many as variant 1 places. The checks up to here and the first two doors are ASSERTs
    // because each later step starts from where the one before has ended.
    ASSERT_EQ(enemies().size(), 2u);
    for (const Enemy* const stinger : enemies()) {
        EXPECT_GT(stinger->hp, 0);
    }
    ASSERT_TRUE(goThroughDoor(area::VerdanceForestZone));
    ASSERT_TRUE(goThroughDoor(area::VerdanceNorthPromenade));
    EXPECT_TRUE(goThroughDoor(area::VerdanceObservatory));
}

} // namespace
