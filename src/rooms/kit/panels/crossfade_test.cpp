/*
 * Runs one crossfade over pictures of an even grey and follows their brightness frame by frame: it
 * stays with the old picture until viewReady is set, then climbs to the new one, after which the
 * task is gone.
 */
#include "rooms/kit/panels/crossfade.h"

#include "gameplay/views/shown_picture_fixture.h"
#include "main/saves/mcsave.h"
#include "main/tasks/session.h"
#include "main/tasks/task_rows.h"

namespace {

constexpr Crossfade TO_SECOND = {.right = {640, 256}, .view = 2};
TaskDesc _gCrossfade = taskRow(TASK_PRIORITY_PROP, [](Task* task) { crossfadeRun(task, TO_SECOND); });

class CrossfadeTest : public ShownPictureTest {
protected:
    /// How bright the picture is afterwards: the same in both of its parts.
    s32 show(u16 grey) {
        const std::vector<u16> shown = showOver(static_cast<u16>(grey << 10 | grey << 5 | grey));
        EXPECT_EQ(shown.front(), shown.back());
        return shown.back() & 31;
    }
};

} // namespace

TEST_F(CrossfadeTest, OneViewMeltsIntoTheNext) {
    constexpr u16 OLD = 8, NEW = 24;
    gGameSession->viewReady = 0;
    taskSpawnFromTable(&_gCrossfade, 0, 0, 0);
    EXPECT_EQ(show(OLD), OLD);
    gMcSaveData[0].state.location.view = TO_SECOND.view;
    EXPECT_EQ(show(OLD), OLD) << "the new picture isn't there yet";
    gGameSession->viewReady = 1;
    s32 before = show(NEW);
    gGameSession->viewReady = 0;
    EXPECT_LE(before, OLD + 1) << "the old one covers it";
    // The old picture loses 8 of 128 in a frame and the new one gains as much: 24 * 8 / 128 - 8 *
    // 8 / 128 = 1 level. The frame before this loop was still drawn with 128, so frame n shows
    // about 8 + n.
    for (s32 frame = 1; frame != 16; frame++) {
        const s32 level = show(NEW);
        EXPECT_GE(level, before);
        EXPECT_NEAR(level, OLD + frame, 2);
        before = level;
    }
    EXPECT_EQ(show(NEW), NEW);
    show(NEW);
    EXPECT_FALSE(gTaskDefaultList.next);
}
