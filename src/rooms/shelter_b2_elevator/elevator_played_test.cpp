// The lift's car as it is played: with Darro she comes to the second basement; later it takes her where she
// says.
#include "gameplay/scripts/cap_player.h"
#include "main/memory/gameflags.h"
#include "main/memory/objectives.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "main/tasks/session.h"
#include "stages/shelter/shelter_areas.h"
#include "tour/player_fixture.h"
#include "tour/reader_fixture.h"

namespace {

class CarPlayed : public Reader {
protected:
};

TEST_F(CarPlayed, DarroComesAlongOnce) {
    ASSERT_TRUE(continueGame("the lift: Darro"));
    EXPECT_TRUE(goOnUntil([] { return isIn(area::ShelterB2ElevatorHall); }));
    EXPECT_EQ(gGameSession->location.view, 5) << "at the lift's door";
    EXPECT_EQ(objectiveNow(), OBJECTIVE_ELEVATOR_DARRO_PARTED);
    // Once the scene is over, no companion is left on the schedule.
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_COMPANION_1_SCHEDULE), 0);
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_SHELTER_DARRO_PARTED), 1);
}

TEST_F(CarPlayed, AsksUntilSheHasChosen) {
    const auto asks = [] { return capIsBusy() != 0; };
    startProgramWithBothDiscs();
    newGame(placeIn(STAGE_SHELTER, area::ShelterB1ElevatorHall, {.view = 7, .warp = 4, .variant = 5}));
    // The car reads this flag as it starts, so it has to be set before she enters; otherwise
    // Darro's scene would play instead of the question.
    gameFlagSetNibble(GAME_FLAG_SHELTER_DARRO_PARTED, 1);
    enter(placeIn(STAGE_SHELTER, area::ShelterB2Elevator, {.view = 2}));
    ASSERT_TRUE(holdUntil(0, asks));
    hold(0, 60);
    // Circle declines. The question must then come back by itself, with no button held, and she
    // must still be in the car.
    press(PAD_CIRCLE);
    hold(0, 60);
    EXPECT_TRUE(holdUntil(0, asks)) << "she can't stay";
    EXPECT_EQ(gGameSession->location.area, area::ShelterB2Elevator);
    hold(0, 60);
    // Moves from the choice first offered to another one before confirming, which brings her to
    // the second basement.
    press(PAD_RIGHT);
    EXPECT_TRUE(goOnUntil([] { return isIn(area::ShelterB2ElevatorHall); }));
}

} // namespace
