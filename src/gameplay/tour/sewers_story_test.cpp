// Out of the incinerator and through the sewers to the lift: once with all scenes watched, once with all
// skipped, and each with the water first, which leads her to Saltreach and back, or the lift first.
#include "gameplay/areas/area.h"
#include "gameplay/tour/guide_fixture.h"
#include "gameplay/tour/player_fixture.h"
#include "gameplay/tour/reader_fixture.h"
#include "gameplay/tour/story_fixture.h"
#include "main/memory/place_in.h"
#include "main/memory/places.h"
#include "main/tasks/session.h"

#include <string>

namespace {

using namespace area;

// The two switches are independent. The first changes only how scenes are passed; the second
// changes the route, the hall where the lift stops and the flags expected at the end.
struct WayDown {
    bool skips, takesWaterFirst;
};

class SewersStory : public Guide<Reader<PlayerTest>>, public testing::WithParamInterface<WayDown> {
protected:
    SewersStory() { skips = GetParam().skips; }

public: // its steps
    // The steps are public because the test body takes their addresses through SewersStory; with
    // protected members that would not compile from the class that TEST_P derives. Each step
    // starts in the room where the one before it stopped.
    void leaveFire() {
        constexpr s16 CLOCK = 8850;
        startProgramWithBothDiscs();
        newGame("4,9,7,1,4,5");
        // This writes just the flags in the list and leaves the rest as newGame left them. Flags
        // and clock are both set before enter, so the room begins with them in place.
        storyGoOnFrom(STORY_IN_SHELTER);
        gGameSession->sceneClock = CLOCK;
        enter(placeIn(STAGE_SHELTER, ShelterB3GarbageIncinerator,
                      {.view = 9, .roomState = 4, .warp = 2, .variant = 3}));
        ASSERT_TRUE(goThroughDoor(ShelterB3IncineratorControlRoom));
        EXPECT_TRUE(gameGetTaskSlot(GAME_TASK_SLOT_COMPANION)) << "Darro is there";
        EXPECT_EQ(gameFlagGetPackedByte(GAME_FLAG_CURRENT_OBJECTIVE), OBJECTIVE_B3_INCINERATOR_ESCAPED);
        // From this side the door is still shut. That is why takeLift comes into the hall by way
        // of the sewer and opens the door from there.
        EXPECT_TRUE(isShut(ShelterB3ElevatorHall));
        ASSERT_TRUE(goThroughDoor(ShelterB4LowerSewer)) << "down the stairs";
    }
    // The way round begins and ends in the lower sewer, and the early return leaves her there as
    // well, so takeLift has the same starting room in all four cases.
    void letWaterOut() {
        // The numbers belong to captions of different rooms: 3 in the reservoir, 1 in the upper
        // sewer, and 2 at the water hole, which follows from HATCH = 1.
        enum Caption { CONTROLS = 3, HATCH = 1, HATCH_OF_WATER_HOLE };
        constexpr s32 USE_VALVE = 10;
        if (!GetParam().takesWaterFirst) {
            return;
        }
        ASSERT_TRUE(goThroughDoor(ShelterB4Reservoir));
        ASSERT_TRUE(useCaption(CONTROLS));
        // Reading the caption is not enough. The step waits for the flag to be set before she
        // leaves, and it does the same for the hatch below.
        ASSERT_TRUE(goOnUntil([] { return gameFlagGetNibble(GAME_FLAG_B4_RESERVOIR_EVENT_DONE) != 0; }));
        ASSERT_TRUE(goBy({ShelterB4LowerSewer, ShelterB4UpperSewer}));
        ASSERT_TRUE(useCaption(HATCH));
        ASSERT_TRUE(
            goOnUntil([] { return gameFlagGetNibble(GAME_FLAG_WATER_HOLE_SHELTER_ROUTE_OPEN) != 0; }));
        ASSERT_TRUE(goThroughDoor(ShelterB4WaterSupply));
        ASSERT_TRUE(useAction(USE_VALVE));
        ASSERT_TRUE(goOnUntil([] { return isIn(SaltreachDriveway); })) << "Darro parts with her on the way";
        ASSERT_TRUE(goThroughDoor(SaltreachWaterHole));
        ASSERT_TRUE(useCaption(HATCH_OF_WATER_HOLE));
        ASSERT_TRUE(goOnUntil([] { return isIn(ShelterB4WaterSupply); }));
        ASSERT_TRUE(goBy({ShelterB4UpperSewer, ShelterB4LowerSewer}));
    }
    void takeLift() {
        ASSERT_TRUE(goThroughDoor(ShelterB3ElevatorHall));
        ASSERT_TRUE(goThroughDoor(ShelterB3IncineratorControlRoom)) << "it opens from here";
        ASSERT_TRUE(goThroughDoor(ShelterB3ElevatorHall));
        // The door is only tried, not gone through, since she is next awaited in a hall and not in
        // the lift: B1 after the water, B2 if the lift came first.
        ASSERT_TRUE(tryDoor(ShelterB2Elevator));
        // Without Darro it asks for the floor.
        const u8 hall = GetParam().takesWaterFirst ? ShelterB1ElevatorHall : ShelterB2ElevatorHall;
        ASSERT_TRUE(goOnUntil([hall] { return isIn(hall); }));
    }
};

TEST_P(SewersStory, LeadsOutOfTheFireToTheLift) {
    playStory<SewersStory>(*this, {{"the control room", &SewersStory::leaveFire},
                                   {"the water", &SewersStory::letWaterOut},
                                   {"the lift", &SewersStory::takeLift}});
    StoryFlags expected =
        storyAfter(STORY_IN_SHELTER, {{GAME_FLAG_CURRENT_OBJECTIVE, OBJECTIVE_ELEVATOR_DARRO_PARTED},
                                      {GAME_FLAG_STORY_DIALOGUE_INDEX, 1},
                                      {GAME_FLAG_B3_INCINERATOR_CONTROL_DOOR_UNLOCKED, 1},
                                      {GAME_FLAG_SHELTER_ELEVATOR_ENABLED, 1},
                                      {GAME_FLAG_SHELTER_DARRO_PARTED, 1}});
    if (GetParam().takesWaterFirst) {
        // The second call builds on the first result. A flag has one value in the map, so the
        // later entry has to win: GAME_FLAG_SHELTER_DARRO_PARTED goes from 1 to 2, and the
        // objective is replaced likewise.
        expected = storyAfter(expected, {{GAME_FLAG_B4_RESERVOIR_EVENT_DONE, 1},
                                         {GAME_FLAG_INCINERATOR_CONTROL_ROOM_STATE, 1},
                                         {GAME_FLAG_WATER_HOLE_SHELTER_ROUTE_OPEN, 1},
                                         {GAME_FLAG_WATER_SUPPLY_VALVE_USED, 1},
                                         {GAME_FLAG_SHELTER_DARRO_PARTED, 2},
                                         {GAME_FLAG_CURRENT_OBJECTIVE, OBJECTIVE_WATER_HOLE_DARRO_PARTED},
                                         {GAME_FLAG_COMPANION_2_SCHEDULE, BRASK_DESERT_BY_NIGHT},
                                         {GAME_FLAG_MAP_MARK_RESERVOIR_1BE, 2},
                                         {GAME_FLAG_MAP_MARK_RESERVOIR_1BF, 2}});
    }
    // Whole maps are compared, so a flag that is set but not listed fails the test just as a
    // missing one does. Flags at zero are not in the map and must not be listed. Skipping has no
    // say in what is expected.
    EXPECT_EQ(storyFlags(), expected);
}
INSTANTIATE_TEST_SUITE_P(Both, SewersStory,
                         testing::Values(WayDown{false, true}, WayDown{true, true}, WayDown{false, false},
                                         WayDown{true, false}),
                         [](const auto& way) {
                             return std::string(way.param.skips ? "Skipped" : "Watched") +
                                    (way.param.takesWaterFirst ? "WaterFirst" : "LiftFirst");
                         });

} // namespace
