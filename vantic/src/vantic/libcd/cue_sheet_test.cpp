/*
 * Writes small sheets into the test's folder, reads them back and checks the paths, tracks,
 * remarks and error that result. The files named in a sheet have to be created before it is read,
 * since the reader looks on the disk to settle letter case and separators.
 */
#include "cue_sheet.h"
#include "disc_image_fixture.h"

#include <sys/stat.h>
#include <tuple>

namespace {

class CueSheetTest : public CdTest {
protected:
    bool read(const std::string& text) {
        write("disc.cue", text);
        // The sheet is emptied on each call, but `error` is written only on failure, so it says
        // nothing after a success.
        return cueSheetRead(folder + "disc.cue", sheet, error);
    }

    CueSheet sheet;
    std::string error;
};

TEST_F(CueSheetTest, FindsFilesHoweverTheyAreNamed) {
    std::filesystem::create_directory(folder + "sub");
    write("Game (Disc 1).bin", "x");
    write("sub/b.bin", "x");
    write("Twin.bin", "x");
    // Needs a file system that tells letter case apart; elsewhere both names would be one file and
    // the twin.bin case would find it.
    write("TWIN.bin", "x");
    const struct {
        std::string line, path;
    } cases[] = {
        {"FILE \"Game (Disc 1).bin\" BINARY", folder + "Game (Disc 1).bin"},
        {"\xEF\xBB\xBF  file\t\"GAME (disc 1).BIN\" binary\r", folder + "Game (Disc 1).bin"},
        {"FILE sub/b.bin BINARY", folder + "sub/b.bin"},
        {"FILE \"sub\\B.BIN\"", folder + "sub/b.bin"},
        {"FILE \"" + folder + "sub/b.bin\" BINARY", folder + "sub/b.bin"},
        {"FILE twin.bin BINARY", folder + "twin.bin"}, // two names fit, so neither does
        {"FILE C:\\discs\\game.bin BINARY", "C:\\discs\\game.bin"},
    };
    for (const auto& [line, path] : cases) {
        ASSERT_TRUE(read(line)) << line;
        EXPECT_EQ(sheet.files, std::vector{path}) << line;
    }
}

TEST_F(CueSheetTest, ReadsTracks) {
    // Track 100 is out of range and track 3 has no mode, so both are dropped, the latter without a
    // remark. The INDEX after track 100 must not move track 2.
    ASSERT_TRUE(read("FILE a.bin BINARY\r\n"
                     "  TRACK 01 MODE2/2352\r\n"
                     "    INDEX 01 00:00:00\r\n"
                     "  Track 2 Audio\r\n"
                     "    index 00 50:10:00\r\n"
                     "    index 01 50:12:03\r\n"
                     "  TRACK 100 AUDIO\r\n"
                     "    INDEX 01 60:00:00\r\n"
                     "  TRACK 3\r\n"
                     "FILE b.bin BINARY\r\n"
                     "  TRACK 99 AUDIO\r\n"));
    std::vector<std::tuple<s32, s32, s32, bool>> tracks;
    for (const CueTrack& track : sheet.tracks) {
        tracks.emplace_back(track.number, track.fileIndex, track.index1Sector, track.audio);
    }
    // 50:12:03 is 50 * 4500 + 12 * 75 + 3 = 225903 sectors; INDEX 00 doesn't count. Track 99 has
    // no INDEX 01 and stays at 0.
    EXPECT_EQ(tracks, (decltype(tracks){{1, 0, 0, false}, {2, 0, 225903, true}, {99, 1, 0, true}}));
    ASSERT_EQ(sheet.remarks.size(), 1u);
    EXPECT_EQ(sheet.remarks[0].text, "Invalid track number: 100");
}

TEST_F(CueSheetTest, SaysWhatIsWrong) {
    EXPECT_FALSE(cueSheetRead(folder + "none.cue", sheet, error));
    EXPECT_EQ(error, "cannot open \"" + folder + "none.cue\": No such file or directory");

    for (const char* text : {"", "FILE", "FILE \"\" BINARY", "FILE \"a.bin BINARY", "TRACK 01 AUDIO\n"}) {
        EXPECT_FALSE(read(text)) << text;
        EXPECT_NE(error.find("has no usable FILE line"), std::string::npos) << error;
    }

    // Remarks are kept although the read fails, in line order, with the one about missing tracks
    // last.
    EXPECT_FALSE(read("REM a\n  INDEX 01 00:00:00\n"));
    std::vector<std::string> remarks;
    for (const CueRemark& remark : sheet.remarks) {
        remarks.push_back(remark.text);
    }
    EXPECT_EQ(remarks, (std::vector<std::string>{"CUE line not recognized: REM a", "INDEX found before TRACK",
                                                 "No valid tracks found in CUE file"}));
}

TEST_F(CueSheetTest, RefusesPipesInsteadOfWaitingForThem) {
    const std::string pipe = folder + "pipe.bin";
    ASSERT_EQ(mkfifo(pipe.c_str(), 0600), 0);
    write("a.bin", "x");
    const std::string refusal = "\"" + pipe + "\" is not an ordinary file";
    // PIPE.bin counts as merely missing, because the search that ignores case passes over pipes;
    // the exact name after it is refused.
    for (const char* text :
         {"FILE pipe.bin BINARY\nTRACK 01 MODE2/2352\n",
          "FILE a.bin BINARY\nTRACK 01 MODE2/2352\nFILE PIPE.bin BINARY\nFILE pipe.bin BINARY"}) {
        EXPECT_FALSE(read(text));
        EXPECT_EQ(error, refusal);
    }
    // The sheet's own path is checked before it is opened, as opening a pipe without a writer
    // would hang the test.
    EXPECT_FALSE(cueSheetRead(pipe, sheet, error));
    EXPECT_EQ(error, refusal);
}

} // namespace
