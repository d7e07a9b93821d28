/*
 * Checks the drive's commands through the public calls, on small images that the fixture mounts.
 * Results and failures are visible as soon as a command returns, while the sync callback waits for
 * Vantic_CdPump(). A recorded failure outlives later commands, so the order of the calls inside a
 * test matters.
 */
#include "disc_image_fixture.h"

namespace {

using CdDriveTest = CdTest;

TEST_F(CdDriveTest, FailsWithTheLidOpen) {
    mount({dataSector(0)});
    u8 result[8] = {};
    EXPECT_EQ(CdControl(CdlNop, nullptr, result), 1);
    EXPECT_EQ(result[0], 0);

    Vantic_CdShellOpen(1);
    EXPECT_EQ(CdControl(CdlNop, nullptr, result), 0);
    EXPECT_EQ(CdControl(CdlGetTN, nullptr, result), 0);
    EXPECT_EQ(CdSync(0, result), CdlDiskError);
    EXPECT_EQ(result[0], CdlStatShellOpen | CdlStatError);
    EXPECT_EQ(result[1], 0x80);
    EXPECT_EQ(CdInit(), 0);

    // A position sticks, but the failure stands until a command with a result succeeds.
    Vantic_CdShellOpen(0);
    const CdlLOC position = {0x01, 0x02, 0x03, 0x00};
    // The position is set, yet the call gives 0: CdlSetloc records no result, so CdSync() still
    // sees the failure from the open lid.
    EXPECT_EQ(CdControlB(CdlSetloc, &position.minute, nullptr), 0);
    EXPECT_EQ(CdPosToInt(CdLastPos()), CdPosToInt(&position));
    EXPECT_EQ(CdControl(CdlNop, nullptr, result), 1);
    EXPECT_EQ(CdControlB(CdlSetloc, &position.minute, nullptr), 1);
}

TEST_F(CdDriveTest, RefusesMisuse) {
    u8 result[8];
    EXPECT_EQ(CdControl(0x40, nullptr, result), 0);
    EXPECT_EQ(CdControl(CdlSetloc, nullptr, result), 0);
    EXPECT_EQ(CdControl(CdlGetTD, nullptr, result), 0);
    EXPECT_EQ(CdControl(CdlGetTN, nullptr, result), 0) << "no disc";
    EXPECT_EQ(CdControl(28, nullptr, result), 1) << "unnamed commands do nothing";
    setMode(CdlModeRT);
    EXPECT_EQ(at(CdlReadN, 0), 0) << "nothing to play";
    EXPECT_EQ(CdSync(0, result), CdlDiskError);
}

TEST_F(CdDriveTest, CompletesOnTheNextPumpWithAnEvent) {
    mount({dataSector(0)});
    const u32 event = OpenEvent(EVENT_CDROM, EVENT_SPEC_GENERAL, EVENT_MODE_READY, nullptr);
    EnableEvent(event);
    // Static, because a lambda without captures is needed to serve as a plain callback.
    static std::vector<u8> completed;
    completed.clear();
    CdSyncCallback([](u8 interrupt, u8*) { completed.push_back(interrupt); });
    u8 result[8];
    ASSERT_EQ(CdControl(CdlNop, nullptr, result), 1);
    EXPECT_EQ(TestEvent(event), 1);
    EXPECT_TRUE(completed.empty());
    Vantic_CdPump();
    // The second pump shows that one command is reported once.
    Vantic_CdPump();
    EXPECT_EQ(completed, std::vector<u8>{CdlComplete});
    CloseEvent(event);
}

TEST_F(CdDriveTest, ConvertsPositionsAndNames) {
    CdlLOC position = {};
    // With the lead-in this is 226050: 50 minutes of 4500 sectors leave 1050, which is 14 seconds
    // and no rest.
    CdIntToPos(225900, &position);
    EXPECT_EQ(position.minute, 0x50);
    EXPECT_EQ(position.second, 0x14);
    EXPECT_EQ(position.sector, 0x00);
    EXPECT_EQ(CdPosToInt(&position), 225900);
    EXPECT_STREQ(CdComstr(CdlReadS), "CdlReadS");
    EXPECT_STREQ(CdComstr(18), "?");
    EXPECT_STREQ(CdComstr(40), "none");
    EXPECT_STREQ(CdIntstr(CdlDataEnd), "DataEnd");
    EXPECT_STREQ(CdIntstr(6), "?");
    EXPECT_STREQ(CdIntstr(7), "none");
}

} // namespace
