#include "gameplay/tour/tour_fixture.h"

#include <cstdio>
#include <unistd.h>

namespace {

/// In a process of its own: other tests find the modules' arrays empty.
[[noreturn]] void _play() {
    Tour tour;
    tour.play();
    std::fflush(stdout);
    _exit(testing::Test::HasFailure());
}

TEST(TourTest, LeadsFromTheTitleThroughAllRoomsAndBack) {
    EXPECT_EXIT(_play(), testing::ExitedWithCode(0), "");
}

} // namespace
