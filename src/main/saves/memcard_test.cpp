/*
 * Runs the card calls against real files in a temporary folder and compares both their results and
 * what lies on the host. Each test makes its own CardFolder, which also restarts the service, so
 * no open file or request is carried over. Requests are ended by cardResult(), which stands in for
 * the pad poll; where the running state itself matters, the poll and the sync are called one by
 * one. The last test kills a writing process to see what is left of its file.
 */
#include "main/saves/memcard_fixture.h"

#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>
#include <vector>

namespace {

// Gives the listing as one line, each name followed by its first block: `head` counts 64 for each
// block, so 128 becomes "@2". A failure becomes "error" and its number.
std::string _list(const char* pattern, s32 skip = 0, s32 max = 15) {
    McDirectoryEntry entries[15];
    s32 count = 0;
    const s32 result = cyMemoryCardGetDirentry(0, pattern, entries, &count, skip, max);
    std::string text = result ? "error " + std::to_string(result) : "";
    for (s32 i = 0; !result && i < count; i++) {
        // A name of 20 characters has no end, so its length is limited here.
        text += std::string(entries[i].name, strnlen(entries[i].name, MEMCARD_NAME_BYTES)) + '@' +
                std::to_string(entries[i].head / 64) + ' ';
    }
    return text;
}

TEST(MemCard, ACardIsNewUntilItIsAccepted) {
    const CardFolder cards;
    s32 command = 0, result = -1;
    EXPECT_EQ(MemCardSync(1, &command, &result), -1);
    ASSERT_EQ(MemCardExist(0), 1);
    EXPECT_EQ(MemCardExist(0), 0) << "one request at a time";
    EXPECT_EQ(MemCardSync(1, &command, &result), 0);
    cyMemoryCardAdvanceIo();
    EXPECT_EQ(MemCardSync(1, &command, &result), 1);
    EXPECT_EQ(command, MEMCARD_EXIST);
    EXPECT_EQ(result, MEMCARD_NEW_CARD);

    // Accepting still reports the new card; only the request after it finds the card known.
    MemCardAccept(0);
    EXPECT_EQ(cardResult(), MEMCARD_NEW_CARD);
    MemCardExist(0);
    EXPECT_EQ(cardResult(), MEMCARD_DONE);
    MemCardExist(16);
    EXPECT_EQ(cardResult(), MEMCARD_NEW_CARD) << "the other card";
    MemCardExist(1);
    EXPECT_EQ(cardResult(), MEMCARD_NO_CARD);
}

TEST(MemCard, FilesAreListedInOrderWithTheirBlocks) {
    const CardFolder cards;
    // One byte more than a block takes two blocks, which is why OTHER starts at 4 and not at 3.
    cards.write("GAME!A", std::string(8193, 'a'));
    cards.write("GAME2", std::string(8192, 'b'));
    cards.write("OTHER", "c");
    cards.write(".write-123456", "");
    cards.write("a-name-too-long-for-a-card", "");
    // The order is that of the card's names: "2" sorts before ":". By the host's names "GAME!A"
    // would come first. The hidden file and the one with a long name are missing.
    EXPECT_EQ(_list("*"), "GAME2@1 GAME:A@2 OTHER@4 ");
    EXPECT_EQ(_list("G*E?*"), "GAME2@1 GAME:A@2 ");
    EXPECT_EQ(_list("*", 1, 1), "GAME:A@2 ");
    EXPECT_EQ(MemCardOpen(0, "GAME:A", MEMCARD_READ), MEMCARD_DONE);
}

TEST(MemCard, AStrayFileIsNamedAndLeavesTheGames) {
    // In turn: one byte more than 15 blocks hold, an empty file, a sixteenth file, and 100000
    // bytes, which take 13 blocks beside the 3 of the games. The stray file is the one left out in
    // each case, though its name sorts first.
    for (const auto& [games, bytes, message] :
         {std::tuple{1, 122881, "is not a save file; move it out of"}, std::tuple{1, 0, "(0 bytes)"},
          std::tuple{15, 5, "more than 15 files in"}, std::tuple{3, 100000, "more than 15 blocks in"}}) {
        const CardFolder cards;
        cards.write("A-STRAY", std::string(static_cast<size_t>(bytes), 'x'));
        std::string expected;
        for (s32 i = 0; i < games; i++) {
            const std::string name = std::string("GAME") + static_cast<char>('A' + i);
            cards.write(name, std::string(MEMCARD_BLOCK_BYTES, 'g'));
            expected += name + '@' + std::to_string(i + 1) + ' ';
        }
        testing::internal::CaptureStderr();
        EXPECT_EQ(_list("*"), expected);
        EXPECT_NE(testing::internal::GetCapturedStderr().find(message), std::string::npos) << message;
    }
}

TEST(MemCard, OnlyWholeSectorsInsideTheFileAreMoved) {
    const CardFolder cards;
    std::string bytes(8192, 'a');
    // Marks the start of the fifth sector, so a read from a wrong offset would show.
    bytes[512] = 'b';
    cards.write("GAME", bytes);
    ASSERT_EQ(MemCardOpen(0, "GAME", MEMCARD_READ), MEMCARD_DONE);
    char buffer[256] = {};
    EXPECT_EQ(MemCardReadData(buffer, 512, 129), 0);
    EXPECT_EQ(MemCardReadData(buffer, 100, 128), 0);
    EXPECT_EQ(MemCardWriteData(buffer, 0, 128), 0) << "it is open for reading";
    ASSERT_EQ(MemCardReadData(buffer, 512, 128), 1);
    EXPECT_EQ(cardResult(), MEMCARD_DONE);
    EXPECT_EQ(std::string(buffer, 3), "baa");
    // The byte after the sector is untouched: no more than 128 were copied.
    EXPECT_EQ(buffer[128], 0);
    // Offset and size are multiples of 128, so the request starts. That it ends at 8320, past the
    // file's 8192 bytes, shows only in its result.
    ASSERT_EQ(MemCardReadData(buffer, 8192 - 128, 256), 1);
    EXPECT_EQ(cardResult(), MEMCARD_ERROR);
}

TEST(MemCard, WhatIsWrittenReachesTheCardAtOnce) {
    const CardFolder cards;
    const std::string sector(128, 'x');
    EXPECT_EQ(MemCardOpen(0, "GAME", MEMCARD_WRITE), MEMCARD_NO_FILE);
    EXPECT_EQ(MemCardCreateFile(0, "GAME", 16), MEMCARD_ERROR);
    // The slash is refused, so a name can't lead out of the card's folder.
    EXPECT_EQ(MemCardCreateFile(0, "../GAME", 1), MEMCARD_ERROR);
    ASSERT_EQ(MemCardCreateFile(0, "GAME", 1), MEMCARD_DONE);
    ASSERT_EQ(MemCardOpen(0, "GAME", MEMCARD_WRITE), MEMCARD_DONE);
    MemCardWriteData(sector.data(), 8192 - 128, 128);
    EXPECT_EQ(cardResult(), MEMCARD_DONE);
    // The file was made and written to, but it stays in memory until the store below.
    EXPECT_EQ(_list("*"), "");
    EXPECT_EQ(cyMemoryCardStore(), MEMCARD_DONE);
    MemCardClose();
    EXPECT_EQ(cards.read("GAME"), std::string(8192 - 128, '\0') + sector);

    EXPECT_EQ(MemCardCreateFile(0, "GAME", 1), MEMCARD_FILE_EXISTS);
    // GAME takes one block, and 1 + 15 is more than 15. The 16 blocks above were an error because
    // no card could hold them.
    EXPECT_EQ(MemCardCreateFile(0, "OTHER", 15), MEMCARD_FULL);
    // Needs no cyMemoryCardStore(): it loads, changes and stores the file in one request.
    MemCardWriteFile(0, "GAME", sector.data(), 0, 128);
    EXPECT_EQ(cardResult(), MEMCARD_DONE);
    // Byte 128 is still the old zero: the rest of the file was kept.
    EXPECT_EQ(cards.read("GAME").substr(0, 129), sector + '\0');
    EXPECT_EQ(MemCardFormat(0), MEMCARD_DONE);
    EXPECT_EQ(_list("*"), "");
}

TEST(MemCard, AKilledProgramLeavesTheOldFileOrTheNewOne) {
    const CardFolder cards;
    const std::string old(8192, 'a'), changed(8192, 'b');
    cards.write("GAME", old);
    for (u32 round = 0; round < 40; round++) {
        const pid_t child = fork();
        ASSERT_GE(child, 0);
        if (child == 0) {
            for (s32 i = 0; i < 1000; i++) {
                // Old and new content take turns, so each write changes the whole file and a
                // mixture would be seen.
                MemCardWriteFile(0, "GAME", (i % 2 ? old : changed).data(), 0, 8192);
                // Without the poll the second write would be refused as busy, and the child would
                // write once only.
                cyMemoryCardAdvanceIo();
            }
            // Leaves without destructors, so the child doesn't remove the folder that the parent
            // still uses.
            _exit(0);
        }
        // From 500 to 4283 microseconds over the 40 rounds, so that the kill falls on different
        // moments of a write.
        usleep(500 + round * 97);
        kill(child, SIGKILL);
        // Once the child is collected it can't write any more, and the file may be read.
        waitpid(child, nullptr, 0);
        const std::string left = cards.read("GAME");
        ASSERT_TRUE(left == old || left == changed) << "round " << round << ", " << left.size() << " bytes";
    }
}

} // namespace
