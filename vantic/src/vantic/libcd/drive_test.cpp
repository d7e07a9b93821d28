#include "test_disc.h"

namespace {

using libcd::RawSector;

struct Delivery {
    u8 interrupt;
    u8 status;
    s32 sector;
    bool operator==(const Delivery&) const = default;
};

std::vector<Delivery> gDeliveries;
bool gTakesSectors;

s32 _sectorOf(const CdlLOC& header) {
    return CdPosToInt(&header);
}

/// Copies header and data as the game does, or leaves the sector where it is.
void _onReady(u8 interrupt, u8* result) {
    s32 sector = -1;
    if (interrupt == CdlDataReady && gTakesSectors) {
        u32 header[3];
        u8 data[2048];
        ASSERT_EQ(CdGetSector(header, 3), 1);
        ASSERT_EQ(CdGetSector(data, 600), 0) << "more than is left of the sector";
        ASSERT_EQ(CdGetSector(data, 512), 1);
        CdlLOC position;
        std::memcpy(&position, header, sizeof position);
        sector = _sectorOf(position);
        EXPECT_EQ(std::memcmp(data, dataSector(sector).data, sizeof data), 0);
    }
    gDeliveries.push_back({interrupt, result[0], sector});
}

class CdDriveTest : public CdTest {
protected:
    void SetUp() override {
        CdTest::SetUp();
        gDeliveries.clear();
        gTakesSectors = true;
    }

    static Sectors plain(s32 first, s32 count) {
        Sectors sectors;
        for (s32 i = 0; i < count; i++) {
            sectors.push_back(dataSector(first + i));
        }
        return sectors;
    }

    static std::vector<s32> pumped() {
        gDeliveries.clear();
        Vantic_CdPump();
        std::vector<s32> sectors;
        for (const Delivery& delivery : gDeliveries) {
            sectors.push_back(delivery.sector);
        }
        return sectors;
    }
};

TEST_F(CdDriveTest, OffersFourSectorsAPumpUntilTheyAreTaken) {
    mount(plain(0, 100)); // more than the window that is read ahead
    setMode(CdlModeSpeed);
    ASSERT_EQ(at(CdlReadN, 20), 1);
    CdReadyCallback(_onReady);
    EXPECT_EQ(pumped(), (std::vector{20, 21, 22, 23}));

    gTakesSectors = false;
    EXPECT_EQ(pumped(), std::vector{-1});
    gTakesSectors = true;
    EXPECT_EQ(pumped(), (std::vector{24, 25, 26, 27}));

    ASSERT_EQ(CdControl(CdlPause, nullptr, nullptr), 1);
    EXPECT_TRUE(pumped().empty());
    ASSERT_EQ(at(CdlReadN, 3), 1);
    EXPECT_EQ(pumped(), (std::vector{3, 4, 5, 6}));
}

TEST_F(CdDriveTest, ReportsAnUnreadableSectorOnceAndStops) {
    mount(plain(0, 10));
    ASSERT_EQ(at(CdlReadN, 8), 1);
    CdReadyCallback(_onReady);
    EXPECT_EQ(pumped(), (std::vector{8, 9, -1}));
    EXPECT_EQ(gDeliveries.back().interrupt, CdlDiskError);
    EXPECT_TRUE(gDeliveries.back().status & CdlStatError);
    EXPECT_TRUE(pumped().empty());
}

TEST_F(CdDriveTest, LeavesTheAudioOfARealTimeReadToTheMixer) {
    Sectors sectors = plain(0, 8);
    sectors[1] = xaSector(1, XA_STEREO, 1, 1);
    sectors[2] = xaSector(2, XA_STEREO, 1, 1);
    mount(sectors);
    setMode(CdlModeRT | CdlModeSize1);
    ASSERT_EQ(at(CdlReadS, 0), 1);
    CdReadyCallback(_onReady);
    EXPECT_EQ(pumped(), (std::vector{0, 3, 4, 5}));
}

TEST_F(CdDriveTest, ReadsSynchronouslyInEachSectorSize) {
    mount(plain(0, 4));
    const struct {
        s32 mode;
        size_t offset, bytes;
    } cases[] = {{CdlModeSpeed, 24, 2048}, {CdlModeSize0, 24, 2328}, {CdlModeSize1, 12, 2340}};
    ASSERT_EQ(at(CdlSetloc, 1), 1);
    for (const auto& [mode, offset, bytes] : cases) {
        std::vector<u8> read(3 * bytes);
        ASSERT_EQ(CdRead(3, read.data(), mode), 1);
        for (s32 i = 0; i < 3; i++) {
            const RawSector expected = dataSector(1 + i);
            EXPECT_EQ(
                std::memcmp(read.data() + i * bytes, reinterpret_cast<const u8*>(&expected) + offset, bytes),
                0);
        }
    }
    std::vector<u8> tooMuch(4 * 2048);
    EXPECT_EQ(CdRead(4, tooMuch.data(), 0), 0);
}

TEST_F(CdDriveTest, FailsWithTheLidOpen) {
    mount(plain(0, 4));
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
    mount(plain(0, 1));
    const u32 event = OpenEvent(EVENT_CDROM, EVENT_SPEC_GENERAL, EVENT_MODE_READY, nullptr);
    EnableEvent(event);
    CdSyncCallback(_onReady);
    u8 result[8];
    ASSERT_EQ(CdControl(CdlNop, nullptr, result), 1);
    EXPECT_EQ(TestEvent(event), 1);
    EXPECT_TRUE(gDeliveries.empty());
    pumped();
    EXPECT_EQ(gDeliveries, (std::vector<Delivery>{{CdlComplete, 0, -1}}));
    CloseEvent(event);
}

TEST_F(CdDriveTest, ConvertsPositionsAndNames) {
    CdlLOC position = {};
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
