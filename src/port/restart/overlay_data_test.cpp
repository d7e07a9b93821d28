/*
 * Changes bytes in the modules' spans and checks which values a restore brings back, and which
 * addresses count as inside. The tests work on the process's real spans, not on copies. The one
 * snapshot lasts as long as the process, so the first test has to leave it as it was.
 */
#include "port/restart/overlay_data.h"

#include "port/restart/restart_span.h"

#include <gtest/gtest.h>

namespace {

// The marks open the spans and have bytes to spare, which stand for the modules' data here.
TEST(OverlayData, RestartPutsBackWhatTheModulesHeld) {
    u8& number = cyOverlayDataBegin[1];
    u8& zero = cyOverlayZeroBegin[2];
    u8& boundLater = cyOverlayZeroBegin[3];
    u8& neighbour = cyOverlayZeroBegin[4];
    cyOverlayDataSnapshot();

    number = 5;
    zero = 6;
    boundLater = 7;
    cyOverlayDataRefresh(&boundLater, 1);
    // Changed without a refresh, so it shows whether the refresh of one byte took more.
    neighbour = 8;
    u8 outside[16] = {9};
    cyOverlayDataRefresh(outside, sizeof(outside));
    cyOverlayDataSnapshot(); // only the first one counts
    cyOverlayDataRestore();

    EXPECT_EQ(number, 0);
    EXPECT_EQ(zero, 0);
    EXPECT_EQ(boundLater, 7);
    EXPECT_EQ(neighbour, 0);
    EXPECT_EQ(outside[0], 9);

    // The saved copy gets its 0 back as well.
    boundLater = 0;
    cyOverlayDataRefresh(&boundLater, 1);
}

TEST(OverlayData, KnowsItsSpans) {
    EXPECT_TRUE(cyOverlayDataContains(cyOverlayDataBegin));
    EXPECT_TRUE(cyOverlayDataContains(cyOverlayBssBegin));
    EXPECT_TRUE(cyOverlayDataContains(cyOverlayZeroBegin + 1));
    EXPECT_FALSE(cyOverlayDataContains(cyOverlayZeroEnd));
    const u8 local = 0;
    EXPECT_FALSE(cyOverlayDataContains(&local));
}

} // namespace
