/*
 * Continues a game in the lift and checks that its corridor door is shut while the view's movie
 * runs and lets the player through afterwards.
 */
#include "rooms/kit/scenes/view_movie.h"
#include "stages/verdance/verdance_areas.h"
#include "tour/guide_fixture.h"
#include "tour/player_fixture.h"
#include "tour/reader_fixture.h"

namespace {

class YrelsLift : public Guide {};

TEST_F(YrelsLift, OpensWhenItHasArrived) {
    ASSERT_TRUE(continueGame("Yrel's lift"));
    hold(0, 30);
    ASSERT_FALSE(viewMovieIsOver());
    EXPECT_TRUE(isShut(area::ShelterB6Corridor));
    ASSERT_TRUE(holdUntil(0, viewMovieIsOver, 1200));
    ASSERT_TRUE(beFree());
    EXPECT_TRUE(goThroughDoor(area::ShelterB6Corridor));
}

} // namespace
