/*
 * Checks which pixels reach video memory when a room's picture is uploaded, captured, restored or
 * replaced behind a mode. The fixture points the image workspace at a vector and swaps the drawing
 * table's load and store for plain copies to and from an array. A test fills the vector, calls the
 * display code or runs whole frames, then reads single pixels of either buffer from that array.
 */
#include "main/disc/cdqueue.h"
#include "main/flow/area_frame.h"
#include "main/flow/stagemode.h"
#include "main/frame/display.h"
#include "main/frame/displaymode.h"
#include "main/frame/loop_fixture.h"
#include "main/frame/present.h"
#include "main/tasks/session.h"
#include "main/tasks/task_rows.h"
#include "stages/meridane/meridane_areas.h"
#include "vantic/libgpu/draw_table.h"

#include <algorithm>
#include <vector>

namespace {

// The row at which buffer 1 starts; buffer 0 starts at row 0.
constexpr s32 SECOND_BUFFER_LINE = 272;

/// Video memory without a rasterizer.
u16 _gVram[VRAM_HEIGHT][VRAM_WIDTH];

class Present : public LoopTest {
protected:
    Present() : picture(DISPLAY_WIDTH * DISPLAY_HEIGHT) {
        gFsImageWorkspacePtr = reinterpret_cast<u8*>(picture.data());
        gDraw.loadImage = [](const RECT* rect, const u16* pixels) {
            for (s32 line = 0; line < rect->h; line++) {
                std::copy_n(pixels + line * rect->w, rect->w, &_gVram[rect->y + line][rect->x]);
            }
        };
        gDraw.storeImage = [](const RECT* rect, u16* pixels) {
            for (s32 line = 0; line < rect->h; line++) {
                std::copy_n(&_gVram[rect->y + line][rect->x], rect->w, pixels + line * rect->w);
            }
            return true;
        };
    }
    // This body runs before the vector is destroyed and before the base's destructor, so neither
    // is left with a workspace pointer into freed memory.
    ~Present() override {
        gDraw = {};
        gFsImageWorkspacePtr = workspaceBefore;
    }

    // Members are initialized before the constructor's body runs, so this still gets the old
    // pointer.
    u8* const workspaceBefore = gFsImageWorkspacePtr;
    std::vector<u16> picture;
};

TEST_F(Present, TheBackgroundComesInRowsOrStripsAndShakes) {
    constexpr s32 X = 40, LINE = 100;
    constexpr u16 RED = 31;
    for (const DisplayImageLayout layout : {DISPLAY_IMAGE_ROWS, DISPLAY_IMAGE_STRIPS}) {
        for (const s8 shift : {0, 5, -5}) {
            SCOPED_TRACE(testing::Message() << "layout " << layout << ", shift " << s32{shift});
            picture.assign(picture.size(), 0);
            // Strips are 16 pixels wide and stored one after the other. X = 40 lies in strip 2 at
            // column 8: 2 * 16 * 240 + 100 * 16 + 8 = 9288. In rows the same pixel is 100 * 320 +
            // 40 = 32040.
            const s32 inStrips = X / 16 * 16 * DISPLAY_HEIGHT + LINE * 16 + X % 16;
            picture[layout == DISPLAY_IMAGE_STRIPS ? inStrips : LINE * DISPLAY_WIDTH + X] = RED;
            gDisplayImageLayout = layout;
            gDisplayState.vramYOffset = shift;
            displayUploadBackgroundImage(1);
            EXPECT_EQ(_gVram[SECOND_BUFFER_LINE + LINE + shift][X], RED);
            EXPECT_EQ(_gVram[SECOND_BUFFER_LINE + LINE + shift][X + 1], 0);
        }
    }
    // The layout is a global that outlives the test.
    gDisplayImageLayout = DISPLAY_IMAGE_ROWS;
}

TEST_F(Present, TheCapturedPictureReturnsAlsoInGrey) {
    picture.assign(picture.size(), 0x7FFF);
    displayUploadBackgroundImage(1);
    gfxCaptureAreaFrame(0, 0, 0, 0); // buffer 0 shows what buffer 1 has drawn
    // Black goes over the white picture, so white can only come back from the capture.
    picture.assign(picture.size(), 0);
    displayUploadBackgroundImage(1);

    gfxRestoreAreaFrame(0, 0, 1);
    EXPECT_EQ(_gVram[SECOND_BUFFER_LINE + 239][319], 0x7FFF);
    gfxGrayAreaFrame();
    gfxRestoreAreaFrame(0, 0, 0);
    EXPECT_EQ(_gVram[0][0], 0) << "white turns black";
}

// The mode goes on over a capture of the new view, not over the one it was opened on.
TEST_F(Present, AViewChangeReplacesThePictureBehindAMode) {
    constexpr u16 OLD_VIEW = 31, NEW_VIEW = 31 << 5;
    static TaskDesc mode[] = {taskRow(TASK_PRIORITY_PROP, [](Task*) { gGameSession->viewReady = 1; })};
    gGameSession->location = {
        .view = 1, .roomState = 1, .area = area::MeridaneSquare, .stage = STAGE_MERIDANE};
    for (const StageTransitionKind kind : {STAGE_REDRAW_MODELS, STAGE_REDRAW_ALL}) {
        SCOPED_TRACE(kind);
        picture.assign(picture.size(), OLD_VIEW);
        gDisplayState.control.flags.imageSource = DISPLAY_IMAGE_BACKGROUND;
        run(2);
        displayQueueModeTask(mode, 0, nullptr, STAGE_ENTRY_RELOAD);
        run(4);
        // Without the old picture on the screen here, finding the new one later would prove
        // nothing.
        ASSERT_EQ(_gVram[SECOND_BUFFER_LINE][0], OLD_VIEW);

        picture.assign(picture.size(), NEW_VIEW);
        stageRequestViewTransition(7, kind);
        run(20);
        ASSERT_FALSE(stageIsTransitionPending());
        EXPECT_EQ(_gVram[0][0], NEW_VIEW);
        EXPECT_EQ(_gVram[SECOND_BUFFER_LINE][0], NEW_VIEW);
        // The mode has to be gone before the next kind of transition queues it again.
        stageRequestModeTaskExit();
        run(4);
        ASSERT_EQ(gDisplayState.displayOwner, 0);
    }
}

} // namespace
