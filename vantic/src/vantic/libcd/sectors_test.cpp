/*
 * Checks how data sectors reach the game. A test mounts an image, starts a read and installs
 * _onReady(), which copies the offered sector and logs the delivery in gDeliveries. Each call of
 * pumped() empties that log, pumps once and returns the sector numbers, with -1 for a delivery
 * that was not copied. Synchronous reads with CdRead() are compared directly.
 */
#include "disc_image_fixture.h"

namespace {

using libcd::RawSector;

struct Delivery {
    u8 interrupt;
    u8 status;
    s32 sector;
};

std::vector<Delivery> gDeliveries;
bool gTakesSectors;

/// Copies header and data as the game does, or leaves the sector where it is.
void _onReady(u8 interrupt, u8* result) {
    s32 sector = -1;
    if (interrupt == CdlDataReady && gTakesSectors) {
        u32 header[3];
        u8 data[2048];
        ASSERT_EQ(CdGetSector(header, 3), 1);
        // 600 words are 2400 bytes, but 2328 are left behind the 24 already passed. The refusal
        // must not move the copy position, or the next copy would not match.
        ASSERT_EQ(CdGetSector(data, 600), 0) << "more than is left of the sector";
        // Reaches the end of the 2048 data bytes, which finishes the sector and lets the drive
        // offer the next.
        ASSERT_EQ(CdGetSector(data, 512), 1);
        CdlLOC position;
        std::memcpy(&position, header, sizeof position);
        sector = CdPosToInt(&position);
        EXPECT_EQ(std::memcmp(data, dataSector(sector).data, sizeof data), 0);
    }
    gDeliveries.push_back({interrupt, result[0], sector});
}

class CdSectorsTest : public CdTest {
protected:
    void SetUp() override {
        CdTest::SetUp();
        gDeliveries.clear();
        gTakesSectors = true;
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

TEST_F(CdSectorsTest, OffersFourSectorsAPumpUntilTheyAreTaken) {
    mount(dataSectors(0, 100)); // more than the window that is read ahead
    setMode(CdlModeSpeed);
    ASSERT_EQ(at(CdlReadN, 20), 1);
    CdReadyCallback(_onReady);
    EXPECT_EQ(pumped(), (std::vector{20, 21, 22, 23}));

    gTakesSectors = false;
    // One delivery instead of four: a sector from which nothing was copied ends the pump and is
    // offered again, so the next line starts at 24.
    EXPECT_EQ(pumped(), std::vector{-1});
    gTakesSectors = true;
    EXPECT_EQ(pumped(), (std::vector{24, 25, 26, 27}));

    ASSERT_EQ(CdControl(CdlPause, nullptr, nullptr), 1);
    EXPECT_TRUE(pumped().empty());
    ASSERT_EQ(at(CdlReadN, 3), 1);
    EXPECT_EQ(pumped(), (std::vector{3, 4, 5, 6}));
}

TEST_F(CdSectorsTest, ReportsAnUnreadableSectorOnceAndStops) {
    mount(dataSectors(0, 10));
    ASSERT_EQ(at(CdlReadN, 8), 1);
    CdReadyCallback(_onReady);
    // The disc ends after sector 9. The -1 is the error delivery, after which the read is over.
    EXPECT_EQ(pumped(), (std::vector{8, 9, -1}));
    EXPECT_EQ(gDeliveries.back().interrupt, CdlDiskError);
    EXPECT_TRUE(gDeliveries.back().status & CdlStatError);
    EXPECT_TRUE(pumped().empty());
}

TEST_F(CdSectorsTest, LeavesTheAudioOfARealTimeReadToTheMixer) {
    Sectors sectors = dataSectors(0, 8);
    sectors[1] = xaSector(1, XA_STEREO, 1, 1);
    sectors[2] = xaSector(2, XA_STEREO, 1, 1);
    mount(sectors);
    setMode(CdlModeRT | CdlModeSize1);
    ASSERT_EQ(at(CdlReadS, 0), 1);
    CdReadyCallback(_onReady);
    EXPECT_EQ(pumped(), (std::vector{0, 3, 4, 5}));
}

TEST_F(CdSectorsTest, ReadsSynchronouslyInEachSectorSize) {
    mount(dataSectors(0, 4));
    const struct {
        s32 mode;
        size_t offset, bytes;
    } cases[] = {{CdlModeSpeed, 24, 2048}, {CdlModeSize0, 24, 2328}, {CdlModeSize1, 12, 2340}};
    // One position serves the three cases, because CdRead() does not move it.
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
    // Sectors 1 to 4 are asked for and the disc ends with 3.
    EXPECT_EQ(CdRead(4, tooMuch.data(), 0), 0);
}

} // namespace
