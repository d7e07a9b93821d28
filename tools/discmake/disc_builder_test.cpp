/*
 * Builds small discs in a temporary folder and reads the images back, to check the layout that the
 * engine relies on: the root directory, sector headers, the tables of the archives and the
 * streams. Files are filled with one repeated value each, so the first byte at the end of a chain
 * of offsets tells which file was reached. Other tests write over an older image and check that
 * refused content is named in the error and leaves no files.
 */
#include "discmake/disc_builder.h"

#include "discmake/disc_damage.h"
#include "vantic/libcd/cue_sheet.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <functional>
#include <iterator>

namespace {

using Bytes = std::vector<u8>;

// Each test gets a fixture of its own, so it starts with an empty folder. The process id keeps
// test programs that run at the same time apart.
class DiscBuilderTest : public testing::Test {
protected:
    DiscBuilderTest() : folder(testing::TempDir() + "disc_builder_" + std::to_string(getpid())) {
        std::filesystem::create_directories(folder);
    }
    ~DiscBuilderTest() override { std::filesystem::remove_all(folder); }

    std::string folder;
    std::string error;
};

} // namespace

// Walks the root directory in sector 22 record by record. A record has 33 bytes, the name, a byte
// to make that even, and 14 bytes for CD-ROM XA. "INIT.BS;1" gives 33 + 9 + 14 = 56, and
// "CY_PARTS.TAB;1" gives 33 + 14 + 1 + 14 = 62.
TEST_F(DiscBuilderTest, DirectoryIsOneThatTheEngineCanWalk) {
    DiscBuilder discs;
    discs.addRootFile("CY_PARTS.TAB", Bytes(3000, 1), OnDisc::FIRST);
    discs.addRootFile("MOVIES.STR", SectorRun(Bytes(2048, 1)));
    ASSERT_TRUE(discs.write(folder, error)) << error;
    DiscEditor disc(folder + "/disc1.bin");
    std::vector<std::string> names;
    u32 at = 0;
    // A length of 0 ends the directory.
    while (disc.byte(22, at) != 0) {
        const u32 length = disc.byte(22, at);
        // The directory's entries for itself and its parent have a name of one byte: 33 + 1 + 14 =
        // 48.
        if (length != 48) {
            EXPECT_TRUE(length == 56 || length == 58 || length == 60 || length == 62) << length;
            names.emplace_back(reinterpret_cast<const char*>(&disc.byte(22, at + 33)),
                               disc.byte(22, at + 32));
        }
        at += length;
    }
    // In alphabetical order, and without what belongs to the second disc: CY_DISK.02, SLUS_073.99,
    // STAGE4.CDF and STAGE5.CDF.
    EXPECT_EQ(names,
              (std::vector<std::string>{"CY_DISK.01;1", "CY_PARTS.TAB;1", "INIT.BS;1", "MOVIES.STR;1",
                                        "SLUS_073.86;1", "STAGE0.CDF;1", "STAGE0.HED;1", "STAGE1.CDF;1",
                                        "STAGE2.CDF;1", "STAGE3.CDF;1", "SYSTEM.CNF;1"}));
}

TEST_F(DiscBuilderTest, SectorsTellTheirPositions) {
    DiscBuilder discs;
    discs.addRootFile("LARGE.DAT", Bytes(5000 * SECTOR_DATA_BYTES, 1));
    // 1177 samples are 2,354 bytes, two more than a raw sector holds, so the track needs a second
    // sector.
    discs.addAudioTrack(std::vector<s16>(1177, 5), OnDisc::FIRST);
    ASSERT_TRUE(discs.write(folder, error)) << error;
    std::ifstream file(folder + "/disc1.bin", std::ios::binary);
    // Positions count from two seconds before the data, at 75 sectors a second: 4350 + 150 = 4500
    // is minute 1, second 0, frame 0. That is 01 00 00 in the header, followed by mode 2 and the
    // subheader, which stands there twice.
    file.seekg(4350 * SECTOR_RAW_BYTES);
    u8 raw[SECTOR_RAW_BYTES];
    ASSERT_TRUE(file.read(reinterpret_cast<char*>(raw), sizeof(raw)));
    EXPECT_EQ(Bytes(raw, raw + 24),
              (Bytes{0,    0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0, //
                     0x01, 0x00, 0x00, 2,    0,    0,    8,    0,    0,    0,    8,    0}));

    // The audio track begins where the data ends and takes whole sectors.
    const s32 sectors =
        static_cast<s32>(std::filesystem::file_size(folder + "/disc1.bin") / SECTOR_RAW_BYTES);
    CueSheet sheet;
    ASSERT_TRUE(cueSheetRead(folder + "/disc1.cue", sheet, error)) << error;
    ASSERT_EQ(sheet.tracks.size(), 2u);
    EXPECT_FALSE(sheet.tracks[0].audio);
    EXPECT_TRUE(sheet.tracks[1].audio);
    EXPECT_EQ(sheet.tracks[1].index1Sector, sectors - 2);
}

/// What is the same in the old image isn't written again.
TEST_F(DiscBuilderTest, ADiscOverAnOlderOneIsLikeANewOne) {
    // ASSERT_TRUE needs a function without a result; when it fails, it leaves this lambda only,
    // not the test.
    const auto write = [this](const std::string& name, const Bytes& first, const Bytes& second) {
        DiscBuilder discs;
        discs.addRootFile("FIRST.DAT", first);
        discs.addRootFile("SECOND.DAT", second);
        std::filesystem::create_directories(folder + name);
        ASSERT_TRUE(discs.write(folder + name, error)) << error;
    };
    const auto image = [this](const std::string& name) {
        std::ifstream file(folder + name + "/disc1.bin", std::ios::binary);
        return std::string(std::istreambuf_iterator(file), {});
    };
    // The small file has the same bytes as the large one but fewer of them, so the new image is
    // shorter than the old one and has to lose its tail.
    const Bytes large(700 * SECTOR_DATA_BYTES, 1), small(500 * SECTOR_DATA_BYTES, 1), other(9000, 2);
    write("/new", small, other);
    write("/old", large, large);
    write("/old", small, other);
    // Compared by ==, as EXPECT_EQ would print both images when they differ.
    EXPECT_TRUE(image("/old") == image("/new"));
}

TEST_F(DiscBuilderTest, TablesLeadToFilesAndStreams) {
    const auto marked = [](u8 value) { return SectorRun(Bytes(3000, value)); };
    DiscBuilder discs;
    discs.addFile({.archive = 0, .file = 2}, marked(1));
    // Added before the colours on purpose: the check further down finds the colours first, so the
    // builder must have sorted them.
    discs.addChunk({.archive = 0, .file = 1}, rawChunk(0x80100000, Bytes{8}));
    discs.addChunk({.archive = 0, .file = 1}, paletteChunk(0, 480, 1, 1, std::vector<u16>{9}));
    discs.addFile({.archive = 0, .file = 40101}, marked(2));
    discs.addCommonStream({.kind = 1, .id = 100, .data = {320, 240}}, marked(3));
    discs.addFile({.archive = 1, .folder = 2001, .file = 7}, marked(4));
    discs.addFile({.archive = 1, .folder = 2002, .file = 9}, marked(5));
    SectorRun movie;
    movie.addMovieData(Bytes(2048, 6));
    movie.addAudio(Bytes(2304, 7));
    discs.addStream(1, 2002, {.kind = 1, .id = 5, .subId = 2}, movie);
    ASSERT_TRUE(discs.write(folder, error)) << error;

    DiscEditor disc(folder + "/disc1.bin");
    // Offsets in the header count in sectors from the start of STAGE0.CDF.
    const u32 common = disc.rootFile("STAGE0.CDF");
    const u32 header = disc.rootFile("STAGE0.HED");
    EXPECT_EQ(disc.word(header, 0), 0x80000001);
    EXPECT_EQ(disc.byte(common + disc.word(header, 4), 0), 3);
    // Stream entries are 40 bytes long, so three of them put the file table at byte 120. Its
    // entries have 8 bytes: a number, then the offset.
    EXPECT_EQ(disc.word(header, 40), 0x80000000) << "there is always room for three streams";
    EXPECT_EQ(disc.byte(common + disc.word(header, 120 + 4), 0), 7) << "the game needs a file 0";
    EXPECT_EQ(disc.byte(common + disc.word(header, 120 + 8 + 4), 0), 2) << "colours come before data";
    EXPECT_EQ(disc.byte(common + disc.word(header, 120 + 2 * 8 + 4), 0), 1);
    EXPECT_EQ(disc.word(header, 120 + 3 * 8 + 4), 0u) << "file 3 is missing";
    // The ids 0 to 44 of category 0 take the first 45 entries by position. File 40101 is the next
    // one, and 0xFFFFFFFF ends the table.
    EXPECT_EQ(disc.word(header, 120 + 45 * 8), 40101u);
    EXPECT_EQ(disc.byte(common + disc.word(header, 120 + 45 * 8 + 4), 0), 2);
    EXPECT_EQ(disc.word(header, 120 + 46 * 8), 0xFFFFFFFF);

    const u32 stage = disc.rootFile("STAGE1.CDF");
    EXPECT_EQ(disc.word(stage, 0), 2001u);
    EXPECT_EQ(disc.word(stage, 8), 2002u);
    // The folder table takes one sector, and the first folder follows it. The second word of an
    // entry leads on to the next folder.
    const u32 first = stage + 1;
    const u32 second = first + disc.word(stage, 4);
    EXPECT_EQ(disc.word(second, 0), 9u);
    EXPECT_EQ(disc.byte(second + disc.word(second, 4), 0), 5);
    // A folder's streams count from the first folder of its group on.
    const u32 stream = first + disc.word(second, 1300 + 4);
    // The id 5 stands in the upper half of the word.
    EXPECT_EQ(disc.word(second, 1300 + 12), 5u << 16);
    EXPECT_EQ(disc.byte(stream, 0), 6);
    const u8* const audio = &disc.byte(stream + 1, 0);
    EXPECT_EQ(audio[0], 7);
    // The 8 bytes of the subheader lie right before the data, so -6 is the submode and -5 the
    // coding. 0x64 is 0x40 for real time, 0x20 for form 2 and 0x04 for audio.
    EXPECT_EQ(audio[-6], 0x64) << "real-time audio of form 2";
    EXPECT_EQ(audio[-5], 1) << "stereo";
}

// Each case goes just past one limit: names of 15 and 5 characters where 6 to 13 fit, or id 45
// where category 0 ends at 44.
TEST_F(DiscBuilderTest, RefusesWhatTheEngineCannotRead) {
    const SectorRun file(Bytes{1});
    const struct {
        std::function<void(DiscBuilder&)> add;
        const char* reason;
    } cases[] = {
        {[](DiscBuilder& discs) { discs.addRootFile("A_LONG_NAME.DAT", Bytes{1}); }, "A_LONG_NAME.DAT"},
        {[](DiscBuilder& discs) { discs.addRootFile("A.DAT", Bytes{1}); }, "A.DAT"},
        {[&](DiscBuilder& discs) {
             discs.addFile({.archive = 1, .folder = 5, .file = 3}, file);
             discs.addFile({.archive = 1, .folder = 5, .file = 3}, file);
         },
         "STAGE1.CDF, folder 5, file 3 was added twice"},
        {[&](DiscBuilder& discs) { discs.addFile({.archive = 0, .file = 45}, file); }, "category 0"},
        {[&](DiscBuilder& discs) {
             // One file more than the 819 that the header has room for.
             for (s32 i = 0; i != 820; ++i) {
                 discs.addFile({.archive = 0, .file = 60001 + i}, file);
             }
         },
         "STAGE0.HED"},
        {[&](DiscBuilder& discs) {
             // 51 folders, one too many.
             for (s32 i = 0; i != 51; ++i) {
                 discs.addFile({.archive = 2, .folder = i}, file);
             }
         },
         "STAGE2.CDF: more than 50 folders"},
        {[&](DiscBuilder& discs) { discs.addStream(1, 2002, {.id = 1}, file); }, "first folder"},
    };
    for (const auto& test : cases) {
        // A new builder for each case, since the first error stays in a builder.
        DiscBuilder discs;
        test.add(discs);
        EXPECT_FALSE(discs.write(folder, error)) << test.reason;
        EXPECT_NE(error.find(test.reason), std::string::npos) << error;
        // Holds from case to case only because no earlier one wrote anything either.
        EXPECT_TRUE(std::filesystem::is_empty(folder)) << test.reason;
    }
}
