// The sleeping quarters: the note that the car park's panel needs, and the door that the last chapter shuts.
#include "gameplay/areas/area.h"
#include "gameplay/items/item_ids.h"
#include "gameplay/items/placed_objects.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "rooms/kit/room_rules_fixture.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/shelter/shelter_rooms.h"
#include "tour/guide_fixture.h"
#include "tour/player_fixture.h"
#include "tour/reader_fixture.h"

namespace {

class QuartersRules : public RoomRulesTest {
protected:
    // The fixture is given the room's own task, so the tests below ask the same door rule that the
    // game uses.
    QuartersRules() : RoomRulesTest(shelterB1SleepingQuartersRoomTask) {}
};

// The same door is tried on both sides of the chapter limit. The corridor is tried last, while the
// chapter is still the late one, to show that the refusal concerns the walkway alone.
TEST_F(QuartersRules, TheWalkwayIsBlockedInTheLastChapter) {
    gameFlagSetNibble(GAME_FLAG_STORY_CHAPTER, CHAPTER_ISLAND);
    EXPECT_EQ(tryDoor(area::ShelterB1NorthMaintenanceWalkway), Passage{});
    gameFlagSetNibble(GAME_FLAG_STORY_CHAPTER, CHAPTER_WAY_OUT);
    EXPECT_EQ(tryDoor(area::ShelterB1NorthMaintenanceWalkway), (Passage{ROOM_VARIANT_TRANSITION_REFUSED}));
    EXPECT_EQ(read(), "Caption 14");
    EXPECT_EQ(tryDoor(area::ShelterB1MainCorridor), Passage{});
}

class Quarters : public Guide {};

// She has to be alone before she can read in peace, so the creatures come first.
TEST_F(Quarters, SheFightsThenReadsTheNoteAndTheCards) {
    constexpr s32 CARDS = 3, NOTE = 8;
    ASSERT_TRUE(continueGame("the sleeping quarters"));
    ASSERT_TRUE(beAlone());
    // The second round shows that both texts can be read again and that their flags stay at 1.
    for (s32 times = 0; times != 2; times++) {
        ASSERT_TRUE(useCaption(NOTE) && beFree());
        EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_UNDERGROUND_PARKING_PATTERN_KNOWN), 1);
        ASSERT_TRUE(useCaption(CARDS) && beFree());
        EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_SLEEPING_QUARTERS_TEXT_3_SEEN), 1);
    }
    // The magazine is taken by the same id that its spawn row has as kind.
    EXPECT_TRUE(take(INVENTORY_COLLECTION_ID_LUMORA_MAGAZINE));
}

} // namespace
