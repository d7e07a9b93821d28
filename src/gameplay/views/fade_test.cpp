/*
 * Spawns fade tasks over a room of one flat colour and checks, frame by frame, the brightness that
 * reaches the screen. Each call of show() plays a frame and yields a level from 0 to 31, so the
 * calls are also the clock: those whose result is dropped still move the fade on. Where a fade
 * ends by itself, the task list must be empty afterwards.
 */
#include "gameplay/scripts/script.h"
#include "gameplay/views/shown_picture_fixture.h"
#include "main/tasks/task_banks.h"

namespace {

constexpr u16 GREY = 16 << 10 | 16 << 5 | 16;

class FadeTest : public ShownPictureTest {
protected:
    /// The level that the picture's middle and its last corner have.
    s32 show(u16 room = GREY) {
        const std::vector<u16> shown = showOver(room);
        EXPECT_EQ(shown[120 * DISPLAY_WIDTH + 160], shown.back());
        return shown.back() & 31;
    }
    Task* fade(u16 row, TaskSpawnArg arg1, TaskSpawnArg arg2) {
        return taskSpawn(TASK_BANK_OBJECT, row, arg1, arg2);
    }
};

} // namespace

TEST_F(FadeTest, AScriptFadesOutAndBack) {
    for (const bool toWhite : {false, true}) {
        // The task keeps a pointer to this record, so the changes below reach the running fade,
        // and it must end before the record goes out of scope.
        ScreenFade record = {.blend = toWhite, .rampFrames = 4};
        fade(OBJECT_TASK_SCREEN_FADE, 0, &record);
        const s32 first = show();
        EXPECT_TRUE(toWhite ? first > 16 && first < 31 : first > 0 && first < 16) << first;
        show(), show();
        EXPECT_EQ(show(), toWhite ? 31 : 0) << "full after its frames";
        EXPECT_EQ(show(), toWhite ? 31 : 0);
        record.phase = 1;
        record.rampFrames = 2;
        show();
        EXPECT_EQ(record.phase, 1);
        // Two steps of 32641 use up the level of 65280, so this frame ends the task and draws
        // nothing.
        EXPECT_EQ(show(), 16);
        EXPECT_EQ(record.phase, 2);
        EXPECT_FALSE(gTaskDefaultList.next);
    }
}

TEST_F(FadeTest, APulseComesAndGoes) {
    fade(OBJECT_TASK_FADE_PULSE, 1, 6);
    // Braces fix the order of the calls. The third frame is half a turn: a shade of 128, or 16 of
    // 31, added to 16.
    const s32 levels[] = {show(), show(), show(), show(), show(), show()};
    EXPECT_EQ(levels[2], 31);
    EXPECT_NEAR(levels[1], levels[3], 1);
    EXPECT_EQ(levels[5], 16);
    EXPECT_GT(levels[0], 16);
}

TEST_F(FadeTest, TheLastPictureStaysForHalf) {
    Task* const blend = fade(OBJECT_TASK_BLEND_PREVIOUS_FRAME, 16, 0);
    EXPECT_EQ(show(), 16);
    // Half of the 16 before and half of black.
    EXPECT_EQ(show(0), 8);
    EXPECT_EQ(show(0), 4);
    taskCallExit(blend);
    EXPECT_EQ(show(0), 0);
}

TEST_F(FadeTest, TheDisplaysModesFadeInEightSteps) {
    struct Row {
        s32 mode, frames;
        bool darkens;
        u8 imageSource;
        s8 flipMode;
    };
    // Mode 0 starts at level 7 instead of 8 and so ends a frame sooner.
    for (const Row& row : {Row{0, 7, false, 1, 0}, Row{1, 8, true, 1, 1}, Row{2, 8, false, 1, 2},
                           Row{3, 8, true, 1, 1}, Row{5, 8, true, 0, 2}}) {
        SCOPED_TRACE(row.mode);
        auto& control = gDisplayState.control.flags;
        control.imageSource = DISPLAY_IMAGE_BACKGROUND;
        control.flipMode = DISPLAY_FLIP_HOLD;
        fade(OBJECT_TASK_DISPLAY_TRANSITION, row.mode, 0);
        s32 before = row.darkens ? 31 : 0;
        for (s32 frame = 0; frame < row.frames; frame++) {
            EXPECT_TRUE(gTaskDefaultList.next);
            const s32 level = show(0x7FFF);
            EXPECT_TRUE(row.darkens ? level <= before : level >= before) << level << " after " << before;
            before = level;
        }
        EXPECT_FALSE(gTaskDefaultList.next);
        EXPECT_EQ(control.imageSource, row.imageSource);
        EXPECT_EQ(control.flipMode, row.flipMode);
    }

    // It stays dark until the still picture is there.
    fade(OBJECT_TASK_DISPLAY_TRANSITION, 4, 0);
    EXPECT_EQ(show(0x7FFF), 0);
    EXPECT_EQ(show(0x7FFF), 0);
    gDisplayState.control.flags.imageSource = DISPLAY_IMAGE_STILL;
    // Levels 8 and 7 both subtract 255, so the picture shows only from the third frame on.
    show(0x7FFF), show(0x7FFF);
    EXPECT_GT(show(0x7FFF), 0);
}
