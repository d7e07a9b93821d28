/*
 * Puts twenty files on a feed, one of which the disc lacks, and checks that the others arrive and
 * that the missing one is counted and named.
 */
#include "main/disc/file_feed.h"

#include "main/disc/disc_fixture.h"
#include "vantic/host_memory.h"
#include "vantic/kernel.h"

namespace {

class Feed : public DiscTest {};

} // namespace

TEST_F(Feed, MoreFilesThanTheQueueHolds) {
    constexpr u8 FILES = 20, MISSING = 7, GROUP = 2;
    DiscBuilder discs;
    for (u8 file = 1; file <= FILES; file++) {
        if (file != MISSING) {
            // Each leaves its number in a place of its own.
            discs.addChunk({.archive = 0, .file = GROUP * 10000 + 300 + file},
                           rawChunk(0x80100000u + file * 16u, std::vector<u8>(16, file)));
        }
    }
    mount(discs);
    FileFeed feed = {};
    for (u8 file = 1; file <= FILES; file++) {
        ASSERT_TRUE(fileFeedAdd(feed, {.fileIndex = file, .fileIdHundreds = 3, .fileGroup = GROUP}, {}));
    }
    testing::internal::CaptureStderr();
    s32 frames = 0;
    // The limit of 300 ends a stuck feed, which then fails the check of 60 frames below.
    for (; !fileFeedStep(feed) && frames != 300; frames++) {
        cdCmdService();
        VSync(0);
    }
    EXPECT_LE(frames, 3 * FILES);
    // The number is group 2 * 10000 + hundreds 3 * 100 + file 7.
    EXPECT_NE(testing::internal::GetCapturedStderr().find("file 20307 of STAGE0.CDF: missing"),
              std::string::npos);
    EXPECT_EQ(feed.missing, 1);
    for (u8 file = 1; file <= FILES; file++) {
        // File 20 was built for 0x80100140, which is offset 0x100140 here.
        EXPECT_EQ(gHostRam[0x100000 + file * 16], file == MISSING ? 0 : file);
    }
}
