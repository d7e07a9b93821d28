/*
 * Checks the back street's doors by day and by night through each room's own task. One fixture
 * stands her in the street; the night fixture only swaps the stage and the task, so both sets of
 * rules are tried from the same place.
 */
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "rooms/kit/room_rules_fixture.h"
#include "stages/saltreach/saltreach_areas.h"
#include "stages/saltreach/saltreach_rooms.h"

namespace {

class BackStreet : public RoomRulesTest {
protected:
    explicit BackStreet(u8 stage = STAGE_SALTREACH, TaskFunc task = saltreachBackStreetRoomTask)
        : RoomRulesTest(task) {
        standAt({.view = 4, .area = area::SaltreachBackStreet, .stage = stage, .variant = 1});
    }
};

TEST_F(BackStreet, OnlyTheHouseIsShut) {
    // Only the answer is compared here, whereas the other lines compare the whole passage.
    EXPECT_EQ(tryDoor(area::SaltreachCellar).answer, ROOM_VARIANT_TRANSITION_DIRECT);
    EXPECT_EQ(tryDoor(area::SaltreachSouvenirShop), Passage{});
    EXPECT_EQ(tryDoor(area::SaltreachWarehouse), Passage{});
    // By day this flag alone changes where the warehouse door leads: the same passage now asks for
    // room state 2.
    gameFlagSetNibble(GAME_FLAG_WAREHOUSE_EVENT_SEEN, 1);
    EXPECT_EQ(tryDoor(area::SaltreachWarehouse), (Passage{.roomState = 2}));
    EXPECT_EQ(tryDoor(area::SaltreachDilapidatedHouse), (Passage{ROOM_VARIANT_TRANSITION_REFUSED}));
    EXPECT_EQ(read(), "Caption 2");
}

class BackStreetByNight : public BackStreet {
protected:
    BackStreetByNight() : BackStreet(STAGE_SALTREACH_NIGHT, saltreachNightBackStreetRoomTask) {}
};

TEST_F(BackStreetByNight, TheHouseOpensFromWithin) {
    EXPECT_EQ(tryDoor(area::SaltreachDilapidatedHouse), (Passage{ROOM_VARIANT_TRANSITION_REFUSED}));
    EXPECT_EQ(read(), "Caption 9");
    leave();
    // The first try was refused for want of this flag; with it set, the same door gives a plain
    // passage.
    gameFlagSetNibble(GAME_FLAG_DILAPIDATED_HOUSE_DOOR_UNLOCKED, 1);
    EXPECT_EQ(tryDoor(area::SaltreachDilapidatedHouse), Passage{});
    gameFlagSetNibble(GAME_FLAG_WAREHOUSE_EVENT_SEEN, 1);
    EXPECT_EQ(tryDoor(area::SaltreachWarehouse), Passage{}) << "by night it has one state";
}

} // namespace
