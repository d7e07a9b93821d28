/*
 * Plays made-up discs through the streaming reader and checks which movie frames come out of the
 * ring, and with which bytes. The fixture lends its ring to the library for the length of a test.
 * A test builds a list of sectors, starts it with play(), then takes turns between pump(), which
 * drives the disc, and next(), which takes a frame and frees it at once. The list that was played
 * is also what next() compares with, so both must get the same one.
 */
#include "disc_image_fixture.h"

#include <numeric>

namespace {

constexpr s32 SLOTS = 8;
// A slot is a 32-byte header and 2016 bytes of picture data, 2048 bytes in all.
constexpr s32 SLOT_BYTES = 32 + 2016;

class CdStreamTest : public CdTest {
protected:
    void SetUp() override {
        CdTest::SetUp();
        StSetStream(0, 1, 0, nullptr, nullptr);
        StSetRing(ring.data(), SLOTS);
    }

    void TearDown() override {
        // The library lets go of the ring here because the vector behind it dies with the fixture.
        StUnSetRing();
        StSetRing(nullptr, 0);
        CdTest::TearDown();
    }

    void play(const Sectors& sectors, s32 first = 0) {
        mount(sectors);
        // A failed ASSERT leaves only play(), not the test that called it.
        ASSERT_EQ(at(CdlSetloc, first), 1);
        ASSERT_EQ(CdRead2(CdlModeStream | CdlModeSpeed | CdlModeRT | CdlModeSize1), 1);
    }

    /// Three sectors a frame.
    static Sectors frames(s32 count) {
        Sectors sectors;
        for (s32 frame = 0; frame < count; frame++) {
            for (u16 i = 0; i < 3; i++) {
                // The sector's position equals its index in the list, which next() relies on.
                // Frames count from 1, as 0 stands for no frame.
                sectors.push_back(movieSector(static_cast<s32>(sectors.size()), i, 3, frame + 1));
            }
        }
        return sectors;
    }

    /// The number of the next frame, freed again; 0 when none is there. Checks the frame's data.
    static u32 next(const Sectors& sectors) {
        u32* data = nullptr;
        u32* header = nullptr;
        if (StGetNext(&data, &header) != 0) {
            return 0;
        }
        u16 count;
        std::memcpy(&count, reinterpret_cast<const u8*>(header) + 6, sizeof count);
        CdlLOC last;
        std::memcpy(&last, header + 7, sizeof last);
        // The header gives the position of the frame's last sector. Frame 2 of frames() ends at
        // sector 5 and has 3 sectors, so it starts at 5 + 1 - 3 = 3.
        const s32 first = CdPosToInt(&last) + 1 - count;
        for (s32 i = 0; i < count; i++) {
            EXPECT_EQ(
                std::memcmp(reinterpret_cast<const u8*>(data) + i * 2016, sectors[first + i].data + 32, 2016),
                0);
        }
        EXPECT_EQ(StFreeRing(data), 0);
        EXPECT_EQ(StFreeRing(data), 1) << "freed already";
        return header[2];
    }

    static void pump(s32 times) {
        for (s32 i = 0; i < times; i++) {
            Vantic_CdPump();
        }
    }

    std::vector<u32> ring = std::vector<u32>(SLOTS * SLOT_BYTES / 4);
};

TEST_F(CdStreamTest, WaitsForTheReaderAndWraps) {
    const Sectors sectors = frames(20);
    play(sectors);
    for (u32 frame = 1; frame <= 20; frame++) {
        pump(5); // more than the ring holds
        EXPECT_EQ(next(sectors), frame);
    }
    EXPECT_EQ(next(sectors), 0u);

    CdlLOC after = {};
    EXPECT_EQ(StGetBackloc(&after), 20);
    // 20 frames of 3 sectors fill 0 to 59, so 60 is the sector behind the last frame.
    EXPECT_EQ(CdPosToInt(&after), 60);
}

TEST_F(CdStreamTest, SkipsWhatIsNoWholeFrame) {
    Sectors sectors = frames(8);
    // Frame n has the sectors 3n - 3 to 3n - 1, so index 4 is the middle of frame 2 (3 to 5).
    sectors[4] = dataSector(4);                  // frame 2 lacks its middle
    sectors[9] = movieSector(9, 0, 9, 4);        // frame 4 says that it is longer than the ring
    sectors[14] = movieSector(14, 2, 3, 77);     // frame 5 ends with a sector of another
    sectors[16] = xaSector(16, XA_STEREO, 0, 0); // frame 6 lost a sector to the audio
    play(sectors, 1);                            // in the middle of frame 1
    std::vector<u32> seen;
    for (s32 i = 0; i < 10; i++) {
        pump(1);
        while (const u32 frame = next(sectors)) {
            seen.push_back(frame);
        }
    }
    EXPECT_EQ(seen, (std::vector<u32>{3, 7, 8}));
}

TEST_F(CdStreamTest, FramesOfChangingSizeKeepFlowing) {
    Sectors sectors;
    std::vector<u32> expected;
    for (u32 frame = 1; frame <= 60; frame++) {
        // Eight frames in a row go through all sizes from 1 to 8: frame 1 has 6 sectors, frame 2
        // has 3 and frame 3 has 8, which takes every slot of the ring.
        const u16 count = static_cast<u16>(1 + frame * 5 % 8);
        for (u16 i = 0; i < count; i++) {
            sectors.push_back(movieSector(static_cast<s32>(sectors.size()), i, count, frame));
        }
        expected.push_back(frame);
    }
    for (const s32 pumps : {1, 3}) { // three fill the ring before the reader looks
        play(sectors);
        std::vector<u32> seen;
        // At most one frame is taken a round, so 200 rounds leave time to spare for 60 frames.
        for (s32 i = 0; i < 200; i++) {
            pump(pumps);
            if (const u32 frame = next(sectors)) {
                seen.push_back(frame);
            }
        }
        EXPECT_EQ(seen, expected) << pumps;
    }
}

} // namespace
