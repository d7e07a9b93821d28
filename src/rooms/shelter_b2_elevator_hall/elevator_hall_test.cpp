/*
 * Checks the lift hall's door rules by running its room task in the rules fixture. A test asks a
 * door with tryDoor, compares the answer and the caption, then lets it play out with leave, which
 * gives the place she ends up in, or area 0 when she stays. Flags and collected items decide the
 * answers, so the tests set them first and read them again afterwards.
 */
#include "gameplay/combat/combat.h"
#include "gameplay/items/item_ids.h"
#include "gameplay/items/item_inventory.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "rooms/kit/room_rules_fixture.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/shelter/shelter_rooms.h"

#include <algorithm>

namespace {

constexpr Passage OPEN = {}, REFUSED = {ROOM_VARIANT_TRANSITION_REFUSED},
                  HANDLED = {ROOM_VARIANT_TRANSITION_HANDLED};
constexpr s32 SOUND_LIFT = 0x541B0001;

class SecondElevatorHall : public RoomRulesTest {
protected:
    // Collected bits are cleared before and after a test, so that Stiller's card from one case
    // can't open the walkway in another.
    SecondElevatorHall() : RoomRulesTest(shelterB2ElevatorHallRoomTask) { inventoryClearCollectedBits(); }
    ~SecondElevatorHall() override { inventoryClearCollectedBits(); }
};

TEST_F(SecondElevatorHall, TwoDoorsOpenInASceneForGood) {
    struct Case {
        area::Area area;
        s32 flag;
        std::vector<s32> sounds;
    };
    inventorySetCollectedBit(INVENTORY_COLLECTION_ID_STILLERS_CARD);
    for (const Case& c : {Case{area::ShelterB2MainCorridor,
                               GAME_FLAG_B2_CORRIDOR_ELEVATOR_HALL_UNLOCKED,
                               {0x541B0007, 0x541B0005}},
                          Case{area::ShelterB2SouthMaintenanceWalkway,
                               GAME_FLAG_B2_HALL_SOUTH_WALKWAY_DOOR_UNLOCKED,
                               {0x541B0009, 0x541B0003}}}) {
        SCOPED_TRACE(c.flag);
        EXPECT_EQ(tryDoor(c.area), HANDLED);
        EXPECT_EQ(gameFlagGetNibble(c.flag), 1);
        std::vector<s32> heard;
        EXPECT_EQ(leave(&heard).area, c.area);
        EXPECT_EQ(heard, c.sounds);
        // The first passage has set the door's flag to 1, so the second try finds it open without
        // the scene.
        EXPECT_EQ(tryDoor(c.area), OPEN);
    }
}

TEST_F(SecondElevatorHall, TheWalkwayWantsStillersCard) {
    EXPECT_EQ(tryDoor(area::ShelterB2SouthMaintenanceWalkway), REFUSED);
    EXPECT_EQ(read(), "Caption 2");
    EXPECT_EQ(leave().area, 0);
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_B2_HALL_SOUTH_WALKWAY_DOOR_UNLOCKED), 0);
}

TEST_F(SecondElevatorHall, TheLiftGoesOnceItRuns) {
    EXPECT_EQ(tryDoor(area::ShelterB2Elevator), REFUSED);
    EXPECT_EQ(read(), "Caption 4");
    EXPECT_EQ(leave().area, 0);

    gameFlagSetNibble(GAME_FLAG_SHELTER_ELEVATOR_ENABLED, 1);
    const auto ride = [this](std::string_view floors, u8 key, std::vector<s32>* heard = nullptr) {
        // Five empty entries put the lift's texts at index 5. The answer's key, here 11, ties
        // "Up." to the choice that leads to B1.
        load({{}, {}, {}, {}, {}, {.texts = {{.text = floors}, {.text = "Up.", .key = key, .cue = 1}}}});
        EXPECT_EQ(tryDoor(area::ShelterB2Elevator), REFUSED);
        return leave(heard);
    };
    std::vector<s32> heard;
    const GameLocationKey above = ride("Floor?\n[11:B1][14:Stay]", 11, &heard);
    EXPECT_EQ(above.area, area::ShelterB1ElevatorHall);
    EXPECT_EQ(above.warp, 3);
    EXPECT_EQ(std::ranges::count(heard, SOUND_LIFT), 1);
    // The same texts with the answers in the other order: "Stay" now comes first, so she remains
    // and the actors must be running again.
    EXPECT_EQ(ride("Floor?\n[14:Stay][11:B1]", 11).area, 0);
    EXPECT_EQ(gSceneCombatState.actorControl, SCENE_COMBAT_ACTORS_RUNNING);
}

} // namespace
