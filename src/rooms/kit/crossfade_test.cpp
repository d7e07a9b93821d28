/*
 * Lets a view of grey 8 melt into one of grey 24 and measures the picture after each frame. The
 * fixture sets up two buffers; show() fills one, steps the tasks, draws the ordering table over it
 * and reads the pixels back. The steps build on each other: old picture, chosen view, ready view,
 * fade.
 */
#include "rooms/kit/crossfade.h"

#include "main/frame/frame_fixture.h"
#include "main/frame/gamemain.h"
#include "main/saves/mcsave.h"
#include "main/tasks/session.h"
#include "main/tasks/task_rows.h"
#include "picture_sheet/picture_sheet_fixture.h"

namespace {

constexpr Crossfade TO_SECOND = {.right = {640, 256}, .view = 2};
TaskDesc _gCrossfade = taskRow(TASK_PRIORITY_PROP, [](Task* task) { crossfadeRun(task, TO_SECOND); });

/// Each frame on the software rasterizer, over a picture of one grey.
class CrossfadeTest : public FrameTest {
protected:
    CrossfadeTest() {
        gDraw = softwareDrawing();
        ResetGraph(0);
        for (s16 i = 0; i < 2; i++) {
            DRAWENV& env = gDisplayState.drawEnv[i];
            SetDefDrawEnv(&env, 0, i * 272, DISPLAY_WIDTH, DISPLAY_HEIGHT);
            env.ofs[0] = DISPLAY_WIDTH / 2;
            env.ofs[1] = static_cast<s16>(env.clip.y + DISPLAY_HEIGHT / 2);
        }
    }
    ~CrossfadeTest() override { gDraw = {}; }

    /// How bright the picture is afterwards: the same in both of its parts.
    s32 show(u16 grey) {
        gDisplayState.drawBuffer ^= 1;
        const RECT buffer = gDisplayState.drawEnv[gDisplayState.drawBuffer].clip;
        const std::vector<u16> picture(DISPLAY_WIDTH * DISPLAY_HEIGHT,
                                       static_cast<u16>(grey << 10 | grey << 5 | grey));
        LoadImage(&buffer, picture.data());
        step();
        PutDrawEnv(&gDisplayState.drawEnv[gDisplayState.drawBuffer]);
        DrawOTag(&gGpuFrameOtTags[0][GPU_OT_ENTRIES - 1]);
        DrawSync(0);
        std::vector<u16> shown(picture.size());
        StoreImage(&buffer, shown.data());
        // The first pixel belongs to the left part and the last one to the right, which are kept
        // in different places.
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
    // Ready for one frame only: the fade has to go on without it.
    gGameSession->viewReady = 0;
    EXPECT_LE(before, OLD + 1) << "the old one covers it";
    for (s32 frame = 1; frame != 16; frame++) {
        const s32 level = show(NEW);
        EXPECT_GE(level, before);
        // 16 levels in 16 frames make one a frame: about 13 after frame 5.
        EXPECT_NEAR(level, OLD + frame, 2);
        before = level;
    }
    EXPECT_EQ(show(NEW), NEW);
    show(NEW);
    // An empty list shows that the task has ended itself.
    EXPECT_FALSE(gTaskDefaultList.next);
}
