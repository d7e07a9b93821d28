/*
 * Checks how the files of a CUE sheet become one disc, and what is left of it when a file is
 * missing. The sectors written here carry their own position in the header, so reading sector n
 * and getting n back proves both the choice of the file and the offset in it. The tests write
 * images into the fixture's folder, mount them, and then ask through raw reads and the track
 * commands.
 */
#include "disc_image_fixture.h"

namespace {

using libcd::RawSector;

class CdTracksTest : public CdTest {
protected:
    /// The number that the sector's own header gives, or -1.
    static s32 found(s32 sector) {
        RawSector raw;
        if (!libcd::read_raw_sector(sector, raw)) {
            return -1;
        }
        const CdlLOC position = {raw.minute, raw.second, raw.sector, 0};
        return CdPosToInt(&position);
    }

    /// Minutes and seconds in BCD, as 0xMMSS, or -1.
    static s32 start(u8 trackBcd) {
        u8 result[8];
        // Byte 0 of the answer is skipped; minute and second follow it, and nothing finer is
        // compared.
        return CdControl(CdlGetTD, &trackBcd, result) ? result[1] << 8 | result[2] : -1;
    }
};

TEST_F(CdTracksTest, LaysFilesOutOneAfterTheOther) {
    write("a.bin", dataSectors(0, 1000));
    write("b.bin", dataSectors(1000, 300));
    std::filesystem::resize_file(folder + "b.bin", 299 * CD_RAW_SECTOR_BYTES + 1); // counts as 300
    write("c.bin", dataSectors(1300, 200));
    ASSERT_EQ(mountSheet("FILE a.bin BINARY\nTRACK 01 MODE2/2352\nINDEX 01 00:00:00\n"
                         "FILE b.bin BINARY\nTRACK 02 AUDIO\nINDEX 00 00:00:00\nINDEX 01 00:02:00\n"
                         "FILE c.bin BINARY\nTRACK 12 AUDIO\nINDEX 01 00:00:00\n"),
              0);
    // 1149 and 1150 lie on both sides of track 2's index 1, and the 5 at the end goes back to the
    // first file after the last was open.
    for (const s32 sector : {0, 999, 1000, 1149, 1150, 1298, 1300, 1499, 5}) {
        EXPECT_EQ(found(sector), sector);
    }
    // 1299 has a place on the disc but only one byte in its file, so it cannot be read.
    for (const s32 sector : {-1, 1299, 1500}) {
        EXPECT_EQ(found(sector), -1) << sector;
    }

    u8 result[8];
    ASSERT_EQ(CdControl(CdlGetTN, nullptr, result), 1);
    EXPECT_EQ(result[1], 0x01);
    // The highest number in BCD, although the disc has three tracks.
    EXPECT_EQ(result[2], 0x12);
    EXPECT_EQ(start(0x01), 0x0002);
    // Times start at two seconds and count 75 sectors each: 1150 / 75 is 15, and 2 more make 17.
    // The end at 1500 gives 20 + 2 = 22.
    EXPECT_EQ(start(0x02), 0x0017);
    EXPECT_EQ(start(0x03), -1);
    EXPECT_EQ(start(0x12), 0x0019);
    EXPECT_EQ(start(0x13), -1);
    EXPECT_EQ(start(0x00), 0x0022) << "the end of the disc";
}

TEST_F(CdTracksTest, KeepsTheTracksBeforeAMissingFile) {
    write("a.bin", dataSectors(0, 10));
    write("c.bin", dataSectors(10, 10));
    ASSERT_EQ(mountSheet("FILE a.bin BINARY\nTRACK 01 MODE2/2352\nINDEX 01 00:00:00\n"
                         "FILE b.bin BINARY\nTRACK 02 AUDIO\nINDEX 01 00:00:00\n"
                         "FILE c.bin BINARY\nTRACK 03 AUDIO\nINDEX 01 00:00:00\n"),
              0);
    EXPECT_EQ(found(9), 9);
    // c.bin exists, but without the length of b.bin its place is unknown, so it is left out too.
    EXPECT_EQ(found(10), -1);
    EXPECT_EQ(start(0x02), -1);

    EXPECT_EQ(mountSheet("FILE b.bin BINARY\nTRACK 01 MODE2/2352\nINDEX 01 00:00:00\n"), -1);
    EXPECT_EQ(found(0), -1);
    EXPECT_EQ(Vantic_CdSetDiskPath((folder + "none.cue").c_str()), -1);
    EXPECT_EQ(Vantic_CdSetDiskPath(nullptr), 0);
}

TEST_F(CdTracksTest, ReadsOnWhenTheImageIsBack) {
    mount(dataSectors(0, 300));
    // Fills the window from sector 10 to within sector 37, so that sector 200 has to come from the
    // file.
    EXPECT_EQ(found(10), 10);
    // The file that is open ends here; what comes back is another one.
    std::filesystem::resize_file(folder + "disc.bin", 0);
    std::filesystem::remove(folder + "disc.bin");
    // The first try reads nothing from the file still open and closes it; the second fails to open
    // the path. Only so does the new file get opened below.
    EXPECT_EQ(found(200), -1);
    EXPECT_EQ(found(200), -1);
    write("disc.bin", dataSectors(0, 300));
    EXPECT_EQ(found(200), 200);
}

} // namespace
