#include "tour/tour_fixture.h"

namespace {

[[noreturn]] void _play() {
    Tour().play();
    endPlayedProcess();
}

TEST(TourTest, LeadsFromTheTitleThroughAllRoomsAndBack) {
    // In a new process: a restart puts the modules back to the state in which the first game has begun.
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    EXPECT_EXIT(_play(), testing::ExitedWithCode(0), "");
}

} // namespace
