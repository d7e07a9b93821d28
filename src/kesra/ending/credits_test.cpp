/*
 * Runs the credits frame by frame on a tiny file built in memory, and checks how long they take,
 * what they draw and which files are turned down. SmallCredits is laid out like a credits file, so
 * its address can go into a resource slot and its bytes to endingReadStf. The fixture spawns the
 * roll, steps until the awards open and counts letters and sprite pieces on the way. The tests for
 * damage need no frames: they cut the file short or change one value at a time.
 */
#include "kesra/ending/credits.h"

#include "main/disc/fs.h"
#include "main/frame/frame_fixture.h"
#include "port/assets/captions.h"

#include <cstring>
#include <memory>

namespace {

/// One line with a letter, a sprite and a picture that isn't there.
struct SmallCredits {
    EndingStfHeader header = {.magic = {'S', 'T', 'F'},
                              .params = offsetof(SmallCredits, params),
                              .glyphs = offsetof(SmallCredits, glyph),
                              .lines = offsetof(SmallCredits, lineCount),
                              .sprites = offsetof(SmallCredits, sprite)};
    EndingStfParams params = {.scrollSpeed = 128, .startHold = 1, .endHold = 1};
    EndingStfGlyph glyph = {.u = 8, .v = 16, .width = 10, .heightAndPage = 20};
    EndingStfSprite sprite = {.u = 200, .width = 300, .height = 30};
    // Picture 7 asks for slot 8, which stays empty, and 99 is no known operation.
    EndingStfCommand commands[6] = {{ENDING_STF_COMMAND_COLUMN_LEFT, 1},
                                    {ENDING_STF_COMMAND_GLYPH, 0},
                                    {ENDING_STF_COMMAND_SPRITE, 0},
                                    {ENDING_STF_COMMAND_PICTURE, 7},
                                    {99, 99},
                                    {ENDING_STF_COMMAND_END, 0}};
    s32 lineCount = 1;
    EndingStfLine line = {.commands = offsetof(SmallCredits, commands), .y = 100};
};

class Credits : public FrameTest {
protected:
    ~Credits() override {
        // The slot may still point at a local of the test, which is gone by now.
        std::ranges::fill(gFsResourceSlots, FsResourceSlot{});
        cyCapSetResourceSize(3, 0);
        _gEndingCreditsPicturePhase = credits::ENDING_PICTURE_IDLE;
    }
    /// Frames until the credits have gone and the awards begin; the roll is at least as long.
    s32 roll() {
        taskSpawnFromTable(gEndingCreditsTaskDescriptors, credits::ROW_ROLL, 0, 0);
        s32 frames = 0;
        while (!gGameSession->uiOpen && frames < 5000) {
            step();
            frames++;
            for (const DrawnPrim& entry : drawn) {
                // Entry 10 is the text's. Without its tag a POLY_FT4 is 9 words long and a SPRT 4,
                // which tells letters from sprite pieces.
                mLetters += entry.entry == 10 && entry.prim->len == 9;
                mSprites += entry.entry == 10 && entry.prim->len == 4;
            }
        }
        return frames;
    }
    s32 mLetters = 0, mSprites = 0;
};

} // namespace

TEST_F(Credits, TheRollTakesItsTime) {
    SmallCredits file;
    gFsResourceSlots[3] = {FILE_SYSTEM_RESOURCE_DATA, &file};
    cyCapSetResourceSize(3, sizeof file);
    constexpr s32 AWARDS_DELAY = 120;
    // Half a pixel a frame, from 480 above the first line to 480 above the last.
    EXPECT_NEAR(roll(), 200 + 6 + 6 + AWARDS_DELAY, 12);
    // The only line is drawn in both holds too, and while it is still below the screen, so the
    // letters outnumber the 200 frames of scrolling.
    EXPECT_GT(mLetters, 200);
    EXPECT_EQ(mSprites, 2 * mLetters) << "it reaches into the next texture page";
    EXPECT_EQ(file.commands[3].arg, ENDING_STF_PICTURE_STARTED);
    EXPECT_EQ(_gEndingCreditsPicturePhase, credits::ENDING_PICTURE_IDLE) << "the missing picture is left out";
}

TEST_F(Credits, WithoutThemTheAwardsFollowAtOnce) {
    // With no file in the slots _begin goes straight to CREDITS_GO_DARK, which leaves the awards'
    // delay and a few frames.
    EXPECT_NEAR(roll(), 120, 12);
}

TEST_F(Credits, DamagedFilesAreRefused) {
    SmallCredits sound;
    EndingStfFile file;
    EXPECT_TRUE(endingReadStf(reinterpret_cast<u8*>(&sound), sizeof sound, &file));
    // The line's record comes last in the struct, so even one missing byte cuts into something
    // that is needed.
    for (size_t size = 0; size != sizeof sound; size++) {
        const auto cut = std::make_unique<u8[]>(size);
        std::memcpy(cut.get(), &sound, size);
        EXPECT_FALSE(endingReadStf(cut.get(), size, &file)) << size;
    }
    const auto isRefused = [&](void (*damage)(SmallCredits&)) {
        SmallCredits damaged;
        damage(damaged);
        return !endingReadStf(reinterpret_cast<u8*>(&damaged), sizeof damaged, &file);
    };
    EXPECT_TRUE(isRefused([](SmallCredits& credits) { credits.header.magic[1] = 'x'; }));
    // A multiple of 4, so it isn't the alignment that refuses it.
    EXPECT_TRUE(isRefused([](SmallCredits& credits) { credits.header.params = -4; }));
    EXPECT_TRUE(isRefused([](SmallCredits& credits) { credits.lineCount = 0; }));
    // At 8 bytes a line this comes to 2 to the power of 33, more than 32 bits can count.
    EXPECT_TRUE(isRefused([](SmallCredits& credits) { credits.lineCount = 1 << 30; }));
    EXPECT_TRUE(isRefused([](SmallCredits& credits) { credits.line.commands = 1 << 30; }));
    EXPECT_TRUE(isRefused([](SmallCredits& credits) { credits.commands[0].arg = 8; })) << "a column";
    EXPECT_TRUE(isRefused([](SmallCredits& credits) { credits.commands[2].arg = 200; })) << "a sprite";
}
