/*
 * Checks the rules of the car park by running its room task and reading back what it did to the
 * objective and a flag, or what it answered about a key item and a door. These values are global,
 * so enter lays out the place and the flags anew before it steps the task once. The destructor
 * clears the location for the next test.
 */
#include "main/memory/gameflags.h"
#include "main/memory/objectives.h"
#include "main/memory/story_flags.h"
#include "main/tasks/session.h"
#include "rooms/kit/room_rules_fixture.h"
#include "stages/meridane/meridane_areas.h"
#include "stages/meridane/meridane_rooms.h"

namespace {

class CarPark : public RoomRulesTest {
protected:
    CarPark() : RoomRulesTest(brinParkingRoomTask) {}
    ~CarPark() override { gGameSession->location = {}; }

    void enter(u8 variant, u8 warp, s32 departure) {
        standAt({.view = 5,
                 .roomState = 3,
                 .area = area::BrinParking,
                 .stage = STAGE_MERIDANE,
                 .warp = warp,
                 .variant = variant});
        objectiveSet(0);
        gameFlagSetNibble(GAME_FLAG_BRIN_PARKING_SALTREACH_DEPARTURE_STATE, departure);
        gGameSession->eventState = 0;
        // Back to the first state, so that the step below enters the room afresh; else a second
        // row would go on where the first one ended.
        gameGetTaskSlot(GAME_TASK_SLOT_ROOM)->state = 0;
        step();
    }
};

} // namespace

TEST_F(CarPark, TheLongTalkBeginsWhenSheComesFromTheOffice) {
    struct Case {
        u8 variant, warp;
        s32 departure, objective;
    };
    // Variant 2, warp 3 and a flag of 0 have to come together. Each later row changes one of the
    // three and expects no objective.
    for (const Case& row :
         {Case{2, 3, 0, OBJECTIVE_BRIN_PARKING_BRIEFED}, {2, 1, 0, 0}, {2, 3, 1, 0}, {1, 3, 0, 0}}) {
        SCOPED_TRACE("variant " + std::to_string(row.variant) + ", warp " + std::to_string(row.warp) +
                     ", flag " + std::to_string(row.departure));
        enter(row.variant, row.warp, row.departure);
        EXPECT_EQ(objectiveNow(), row.objective);
    }
}

TEST_F(CarPark, OnlyTheWayBackBringsTobrin) {
    act(1);
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_BRIN_TOBRIN_IN_PARKING_LOT), 0);
    act(2);
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_BRIN_TOBRIN_IN_PARKING_LOT), 1);
}

TEST_F(CarPark, NoKeyItemFitsAndItsDoorIsOpen) {
    EXPECT_EQ(tell(ROOM_MESSAGE_USE_KEY_ITEM, 260), ROOM_KEY_ITEM_USE_REFUSED);
    EXPECT_EQ(tryDoor(area::BrinShootingGallery), (Passage{ROOM_VARIANT_TRANSITION_DIRECT}));
}
