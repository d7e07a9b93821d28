/*
 * Checks the garage's two ways out, the door to the airlock and the car to the floor below. The
 * fixture puts Brask on this floor, and drive() loads a question, acts on the car and returns
 * where she ends up. The answers' order in the question decides the outcome: with "No" first she
 * stays, with "Yes" first she leaves.
 */
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "rooms/kit/room_rules_fixture.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/verdance/verdance_areas.h"
#include "stages/verdance/verdance_rooms.h"

namespace {

class GarageAbove : public RoomRulesTest {
protected:
    GarageAbove() : RoomRulesTest(shelter1fParkingGarageRoomTask) {
        gameFlagSetNibble(GAME_FLAG_COMPANION_2_SCHEDULE, BRASK_SHELTER_1F);
    }

    GameLocationKey drive(std::string_view question) {
        constexpr u8 CAR = 10;
        // The two empty captions put the question at number 2, which the car's task asks for.
        load({{}, {}, {.texts = {{.text = question}}}});
        act(CAR);
        return leave();
    }
};

TEST_F(GarageAbove, ItsDoorBreathesOutOnce) {
    EXPECT_EQ(tryDoor(area::Shelter1fAirlock), (Passage{ROOM_VARIANT_TRANSITION_HANDLED}));
    std::vector<s32> heard;
    EXPECT_EQ(leave(&heard).area, area::Shelter1fAirlock);
    EXPECT_EQ(heard, std::vector{0x55010001});
    // The first passage marked the scene as seen, so the room no longer steps in.
    EXPECT_EQ(tryDoor(area::Shelter1fAirlock), Passage{});
}

TEST_F(GarageAbove, TheCarGoesBackToWhereItsLiftIs) {
    EXPECT_EQ(drive("Down?\n[12:No][11:Yes]").area, 0);
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_COMPANION_2_SCHEDULE), BRASK_SHELTER_1F);

    // Parking states 1 to 3 give room states 6 to 8; 0 and 9 keep the requested 1.
    constexpr s32 STATES[][2] = {{0, 1}, {1, 6}, {2, 7}, {3, 8}, {9, 1}};
    for (const auto& [parking, roomState] : STATES) {
        gameFlagSetNibble(GAME_FLAG_UNDERGROUND_PARKING_STATE, parking);
        const GameLocationKey below = drive("Down?\n[11:Yes][12:No]");
        EXPECT_EQ(below.stage, STAGE_SHELTER);
        EXPECT_EQ(below.area, area::ShelterB1UndergroundParking);
        EXPECT_EQ(below.warp, 2);
        EXPECT_EQ(below.roomState, roomState) << "parking state " << parking;
    }
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_COMPANION_2_SCHEDULE), BRASK_SHELTER_B1) << "he is in the car";
}

} // namespace
