/*
 * Plays small disc images through the CD library and compares the sound with known frames, from
 * plain CD audio to decoded and resampled CD-XA. A test typically mounts sectors, sets the mode
 * and starts playing at a sector; pulling frames then moves the playback on, so a lost or repeated
 * frame shows. The end of the audio is told separately, by a pump that calls the ready callback.
 */
#include "disc_image_fixture.h"

namespace {

struct Frame {
    s16 left, right;
    bool operator==(const Frame&) const = default;
};

// The ready callback captures nothing, so what it is told has to leave through a global.
u8 gInterrupt;

class CdAudioTest : public CdTest {
protected:
    void SetUp() override {
        CdTest::SetUp();
        gInterrupt = CdlNoIntr;
    }

    static std::vector<Frame> pull(s32 count) {
        std::vector<s16> samples(2 * count);
        // The count is in frames of two samples, left before right. Fewer come back when the audio
        // ends, and none while nothing plays.
        const s32 produced = Vantic_CdPullSamples(samples.data(), count);
        std::vector<Frame> frames;
        for (s32 i = 0; i < produced; i++) {
            frames.push_back({samples[2 * i], samples[2 * i + 1]});
        }
        return frames;
    }

    /// What a pump tells the ready callback.
    static u8 delivered() {
        // Without this an interrupt from an earlier pump could pass for a new one.
        gInterrupt = CdlNoIntr;
        CdReadyCallback([](u8 interrupt, u8*) { gInterrupt = interrupt; });
        Vantic_CdPump();
        return gInterrupt;
    }

    /// Two seconds of data, then CD audio whose frames count up from `first`.
    void mountMusic(s32 sectors) {
        std::vector<u8> image(150 * CD_RAW_SECTOR_BYTES);
        // A frame takes 4 bytes, so a sector holds 2352 / 4 = 588 of them, and disc sector 151
        // starts with frame 588.
        for (s32 i = 0; i < sectors * CD_RAW_SECTOR_BYTES / 4; i++) {
            const s16 frame[] = {static_cast<s16>(i), static_cast<s16>(-i)};
            image.insert(image.end(), reinterpret_cast<const u8*>(frame),
                         reinterpret_cast<const u8*>(frame + 2));
        }
        write("disc.bin", image.data(), image.size());
        ASSERT_EQ(mountSheet("FILE disc.bin BINARY\nTRACK 01 MODE2/2352\nINDEX 01 00:00:00\n"
                             "TRACK 02 AUDIO\nINDEX 00 00:01:00\nINDEX 01 00:02:00\n"),
                  0);
    }
};

TEST_F(CdAudioTest, PlaysATrackPausesAndEnds) {
    mountMusic(2);
    setMode(CdlModeDA | CdlModeRT); // CD audio comes first
    EXPECT_TRUE(pull(10).empty());
    ASSERT_EQ(at(CdlPlay, 150), 1);
    EXPECT_EQ(pull(2), (std::vector<Frame>{{0, 0}, {1, -1}}));

    ASSERT_EQ(CdControl(CdlPause, nullptr, nullptr), 1);
    EXPECT_TRUE(pull(10).empty());
    ASSERT_EQ(CdControl(CdlPlay, nullptr, nullptr), 1);
    EXPECT_EQ(pull(1), (std::vector<Frame>{{2, -2}}));

    ASSERT_EQ(CdControl(CdlMute, nullptr, nullptr), 1);
    // Muted audio still runs on: frames 3 and 4 are used up here, which is why the rest starts at
    // 5.
    EXPECT_EQ(pull(2), (std::vector<Frame>{{0, 0}, {0, 0}}));
    ASSERT_EQ(CdControl(CdlDemute, nullptr, nullptr), 1);
    EXPECT_EQ(delivered(), CdlNoIntr);

    const std::vector<Frame> rest = pull(5000);
    ASSERT_EQ(rest.size(), 1176u - 5);
    EXPECT_EQ(rest.front(), (Frame{5, -5}));
    EXPECT_EQ(delivered(), CdlDataEnd);
    EXPECT_EQ(delivered(), CdlNoIntr);

    // Played again it starts anew, and elsewhere when the position has moved.
    ASSERT_EQ(CdControl(CdlPlay, nullptr, nullptr), 1);
    EXPECT_EQ(pull(1), (std::vector<Frame>{{0, 0}}));
    ASSERT_EQ(CdControl(CdlPause, nullptr, nullptr), 1);
    ASSERT_EQ(at(CdlPlay, 151), 1);
    EXPECT_EQ(pull(1), (std::vector<Frame>{{588, -588}}));
}

TEST_F(CdAudioTest, PlaysNothingWithoutItsMode) {
    mountMusic(2);
    // The command succeeds, but setting the mode afterwards must not start the music.
    EXPECT_EQ(at(CdlPlay, 150), 1);
    setMode(CdlModeDA);
    EXPECT_TRUE(pull(10).empty());
}

TEST_F(CdAudioTest, MixesTheChannels) {
    mountMusic(2);
    setMode(CdlModeDA);
    ASSERT_EQ(at(CdlPlay, 150), 1);
    pull(100);
    // The cases take frames 100 to 103 in turn. Volume 128 is full, and 127 must leave frame 100
    // whole too. Half of frame 101 is 50.5 and -50.5, rounded down to 50 and -51. In the last case
    // 103 and -103 must cancel before rounding; rounded down singly they would leave -1.
    const struct {
        CdlATV volumes; // left to left, left to right, right to right, right to left
        Frame expected;
    } cases[] = {
        {{127, 0, 128, 0}, {100, -100}},
        {{64, 0, 64, 0}, {50, -51}},
        {{0, 128, 0, 128}, {-102, 102}},
        {{255, 0, 0, 255}, {0, 0}},
    };
    for (const auto& [volumes, expected] : cases) {
        CdMix(&volumes);
        EXPECT_EQ(pull(1), std::vector{expected});
    }
}

TEST_F(CdAudioTest, ResamplesXaOfTheChosenChannel) {
    Sectors sectors;
    // Stereo on channel 5 and mono on channel 6 take turns, so the filter has to skip every other
    // sector. Range 2 shifts a sample by 12 - 2 = 10 bits.
    for (s32 i = 0; i < 8; i++) {
        sectors.push_back(i % 2 == 0 ? xaSector(i, XA_STEREO, 1, -2, 2, 5)
                                     : xaSector(i, XA_MONO, 3, 3, 14, 6));
    }
    mount(sectors);
    const u8 stereo[] = {1, 5};
    ASSERT_EQ(CdControl(CdlSetfilter, stereo, nullptr), 1);
    setMode(CdlModeRT | CdlModeSF | CdlModeSpeed);
    ASSERT_EQ(at(CdlReadN, 0), 1);
    // More than the 2352 frames of sector 0, so that the next stereo sector, number 2, has to be
    // read as well.
    std::vector<Frame> frames = pull(2400);
    ASSERT_EQ(frames.size(), 2400u);
    EXPECT_EQ(frames[1000], (Frame{1 << 10, -2 * (1 << 10)}));
    u8 place[8];
    ASSERT_EQ(CdControl(CdlGetlocL, nullptr, place), 1);
    EXPECT_EQ(place[2], 0x02) << "2016 input frames make 2352";
    EXPECT_EQ(place[5], 5);
    // Four sectors, then a failed read at the end of the image.
    frames = pull(10000);
    EXPECT_NEAR(static_cast<double>(frames.size()), 4 * 2352 - 2400, 4);
    EXPECT_EQ(delivered(), CdlDataEnd);
    EXPECT_EQ(CdPosToInt(CdLastPos()), 7);

    const u8 mono[] = {1, 6};
    ASSERT_EQ(CdControl(CdlSetfilter, mono, nullptr), 1);
    ASSERT_EQ(at(CdlReadN, 0), 1);
    // Stays within the 4704 frames of one mono sector, so the place must still be sector 1.
    frames = pull(4690);
    ASSERT_EQ(frames.size(), 4690u);
    EXPECT_EQ(frames[4600], (Frame{3 << 9, 3 << 9})) << "a range above 12 shifts by 9";
    ASSERT_EQ(CdControl(CdlGetlocL, nullptr, place), 1);
    EXPECT_EQ(place[2], 0x01) << "4032 input frames make 4704";
}

TEST_F(CdAudioTest, PredictsFromUnclampedSamples) {
    // Filter 1 keeps 60/64 of the last sample: full steps of 7 << 12 climb far above 16 bits.
    libcd::RawSector loud = xaSector(0, XA_MONO, 7, 7, 0x10);
    // Three units later the steps are 0, and the output stays clamped while the history decays.
    std::memset(loud.data + 128, 0x1C, 16);
    std::memset(loud.data + 128 + 16, 0, 112);
    mount({loud});
    setMode(CdlModeRT);
    ASSERT_EQ(at(CdlReadN, 0), 1);
    const std::vector<Frame> frames = pull(400);
    s32 history = 0;
    std::vector<s16> input;
    for (s32 i = 0; i < 400; i++) {
        // The history keeps its full value and only the output is clamped: sample 1 is 28672 +
        // 26880 = 55552 and goes out as 32767.
        history = (i < 224 ? 7 << 12 : 0) + (history * 60 + 32) / 64;
        input.push_back(static_cast<s16>(std::min(history, 32767)));
    }
    // Output frame n lies between the input frames n * 6/7 - 2 and the next.
    for (const s32 n : {100, 265, 290, 310, 330}) {
        // 56173 / 65536 is just under 6/7; frame 310 gives 265 - 2 = 263. The input is level or
        // falling at these places, so the earlier sample is the upper bound.
        const s32 before = static_cast<s32>(n * 56173LL >> 16) - 2;
        EXPECT_LE(frames[n].left, input[before]) << n;
        EXPECT_GE(frames[n].left, input[before + 1]) << n;
    }
    // This frame lies between input samples 225 and 226. A history clamped to 16 bits would have
    // decayed to 28799 by then.
    EXPECT_EQ(frames[265].left, 32767);
    EXPECT_LT(frames[330].left, 32767);
}

TEST_F(CdAudioTest, GoesOnInSilenceUntilTheImageEnds) {
    Sectors sectors = {xaSector(0, XA_STEREO, 7, 7)};
    for (s32 i = 1; i < 100; i++) {
        sectors.push_back(dataSector(i));
    }
    mount(sectors);
    setMode(CdlModeRT | CdlModeSpeed);
    ASSERT_EQ(at(CdlReadN, 0), 1);
    pull(2400);
    // 64 sectors were searched; 56 more go by in blocks of 8, then the last 35 are read 8 at a time.
    const std::vector<Frame> rest = pull(100000);
    EXPECT_EQ(rest[100], (Frame{0, 0}));
    EXPECT_NEAR(static_cast<double>(rest.size()), (1 + 1 + 7 + 4) * 2352 - 2400, 4);
    EXPECT_EQ(delivered(), CdlDataEnd);
}

TEST_F(CdAudioTest, ALaterReadOvertakesTheEnd) {
    mount({xaSector(0, XA_STEREO, 1, 1)});
    setMode(CdlModeRT);
    const struct {
        u8 command;
        u8 expected;
    } cases[] = {{CdlNop, CdlDataEnd}, {CdlSetloc, CdlDataEnd}, {CdlPause, CdlNoIntr}, {CdlReadN, CdlNoIntr}};
    for (const auto& [command, expected] : cases) {
        ASSERT_EQ(at(CdlReadN, 0), 1);
        // Runs past the sector's 2352 frames, so the end is waiting, still untold, when the
        // command comes.
        pull(3000);
        ASSERT_EQ(at(command, 0), 1);
        EXPECT_EQ(delivered(), expected) << CdComstr(command);
    }
}

TEST_F(CdAudioTest, TakesSectorsFromASource) {
    Vantic_CdSetReadCB([](VanticCdReadRequest* request) {
        const libcd::RawSector sector = xaSector(request->sector, XA_STEREO, 4, 4);
        std::memcpy(request->buffer, &sector, sizeof sector);
        // The buffer is filled even for sector 12, so the result alone must end the audio, after
        // sectors 10 and 11.
        return request->sector < 12 ? request->length : -1;
    });
    setMode(CdlModeRT);
    ASSERT_EQ(at(CdlReadN, 10), 1);
    EXPECT_NEAR(static_cast<double>(pull(10000).size()), 2 * 2352, 4);
    EXPECT_EQ(delivered(), CdlDataEnd);
}

} // namespace
