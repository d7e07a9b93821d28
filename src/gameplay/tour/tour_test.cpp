#include "gameplay/tour/tour_fixture.h"

#include <cstdio>
#include <unistd.h>

namespace {

/// Its failures have to come by this way: a test's child process prints none.
[[noreturn]] void _play() {
    Tour tour;
    tour.play();
    const testing::TestResult& result = *testing::UnitTest::GetInstance()->current_test_info()->result();
    for (s32 i = 0; i != result.total_part_count(); i++) {
        const testing::TestPartResult& part = result.GetTestPartResult(i);
        std::fprintf(stderr, "%s:%d: %s\n", part.file_name(), part.line_number(), part.message());
    }
    _exit(testing::Test::HasFailure());
}

TEST(TourTest, LeadsFromTheTitleThroughAllRoomsAndBack) {
    // In a new process: a restart puts the modules back to the state in which the first game has begun.
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    EXPECT_EXIT(_play(), testing::ExitedWithCode(0), "");
}

} // namespace
