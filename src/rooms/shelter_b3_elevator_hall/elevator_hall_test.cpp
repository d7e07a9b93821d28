/*
 * Plays through the hall's two special ways out and checks what is left behind in the game's
 * flags. The fixture runs the room's own task, the tests try doors, and leaving then gives the
 * place she ends up in and the sounds on the way. Flags carry over within a test, so the steps of
 * the lift's test build on each other.
 */
#include "gameplay/combat/combat.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "rooms/kit/room_rules_fixture.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/shelter/shelter_rooms.h"

#include <algorithm>

namespace {

constexpr Passage OPEN = {}, REFUSED = {ROOM_VARIANT_TRANSITION_REFUSED},
                  HANDLED = {ROOM_VARIANT_TRANSITION_HANDLED};
constexpr s32 SOUND_LIFT = 0x542A0001;

class LowestElevatorHall : public RoomRulesTest {
protected:
    LowestElevatorHall() : RoomRulesTest(shelterB3ElevatorHallRoomTask) {}

    // The lift's door refuses even when the ride succeeds, because the question moves her and not
    // the door.
    GameLocationKey ride(std::vector<s32>* heard = nullptr) {
        EXPECT_EQ(tryDoor(area::ShelterB2Elevator), REFUSED);
        return leave(heard);
    }
};

TEST_F(LowestElevatorHall, TheControlRoomsDoorOpensFromHereForGood) {
    EXPECT_EQ(tryDoor(area::ShelterB4LowerSewer), OPEN);
    EXPECT_EQ(tryDoor(area::ShelterB3IncineratorControlRoom), HANDLED);
    std::vector<s32> heard;
    EXPECT_EQ(leave(&heard).area, area::ShelterB3IncineratorControlRoom);
    // The order counts too: first the one sound, then the other.
    EXPECT_EQ(heard, (std::vector<s32>{0x542A0005, 0x542A0003}));
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_B3_INCINERATOR_CONTROL_DOOR_UNLOCKED), 1);
    EXPECT_EQ(tryDoor(area::ShelterB3IncineratorControlRoom), OPEN);
}

TEST_F(LowestElevatorHall, TheLiftIsSwitchedOnAndTheFirstRideIsOffered) {
    // The two differ in which answer stands first, and that is the one taken.
    constexpr std::string_view RIDE = "Ride?\n[21:Yes][12:No]", STAY = "Ride?\n[12:No][21:Yes]";
    const auto loadRide = [this](std::string_view question) {
        // The place in the list is the caption's number: 2 when it is switched on, 3 for the first
        // ride.
        load({{},
              {},
              {.texts = {{.text = "It hums."}}},
              {.texts = {{.text = question}, {.text = "Down.", .key = 21, .cue = 1}}}});
    };
    gameFlagSetNibble(GAME_FLAG_MAP_MARK_SHELTER_1BB, 2); // she has tried it on another floor
    loadRide(STAY);
    EXPECT_EQ(ride().area, 0) << "she stays";
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_SHELTER_ELEVATOR_ENABLED), 1);
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MAP_MARK_SHELTER_1BB), 0);
    // After a no, the actors must be moving again.
    EXPECT_EQ(gSceneCombatState.actorControl, SCENE_COMBAT_ACTORS_RUNNING);

    loadRide(RIDE);
    std::vector<s32> heard;
    const GameLocationKey car = ride(&heard);
    EXPECT_EQ(car.area, area::ShelterB2Elevator);
    EXPECT_EQ(car.warp, 1);
    // Once, and not again on leaving.
    EXPECT_EQ(std::ranges::count(heard, SOUND_LIFT), 1);

    // From here on caption 4 is asked.
    gameFlagSetNibble(GAME_FLAG_SHELTER_DARRO_PARTED, 1);
    load({{},
          {},
          {},
          {},
          {.texts = {{.text = "Floor?\n[11:B1][14:Stay]"}, {.text = "Up.", .key = 11, .cue = 1}}}});
    EXPECT_EQ(ride().area, area::ShelterB1ElevatorHall) << "later it asks for the floor";
}

} // namespace
