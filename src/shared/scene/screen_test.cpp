// Fades and waves over the whole picture.
#include "gameplay/areas/room_fixture.h"
#include "main/frame/screen_overlay.h"
#include "main/tasks/task.h"
#include "main/tasks/task_rows.h"
#include "shared/scene/screen_fade.h"
#include "shared/scene/screen_wave.h"

#include <algorithm>

namespace {

// Steps a started room and reads what each frame has linked for drawing.
class SceneScreen : public RoomTest {
protected:
    SceneScreen() {
        leaveDrawingOut();
        startRoom();
        step(2);
    }

    /// The shades that a fade draws until it ends.
    std::vector<s32> fade(TaskFunc function, s32 frameStep) {
        TaskDesc rows[] = {taskRow(TASK_PRIORITY_PROP, function), TASK_ROW_END};
        taskSpawnFromTable(rows, 0, frameStep, 0);
        std::vector<s32> shades;
        for (bool isOver = false; !isOver;) {
            constexpr s32 OVER_ALL = -16;
            step();
            // A living fade draws one tile of full width in each frame, so the first frame without
            // one ends the loop.
            isOver = true;
            for (const auto& [entry, prim] : drawn) {
                const TILE& tile = reinterpret_cast<const ScreenOverlay*>(prim)->tile;
                if (entry == OVER_ALL && tile.w == DISPLAY_WIDTH) {
                    shades.push_back(tile.r0);
                    isOver = false;
                }
            }
        }
        return shades;
    }

    /// The pieces of the picture that this frame draws.
    std::vector<const POLY_FT4*> pieces() {
        std::vector<const POLY_FT4*> found;
        step();
        for (const auto& [entry, prim] : drawn) {
            if (entry == 3) {
                found.push_back(reinterpret_cast<const POLY_FT4*>(prim));
            }
        }
        return found;
    }
};

TEST_F(SceneScreen, FadesStepByStep) {
    // The last shades are 240 and 15: one step more would leave the range.
    const std::vector<s32> out = fade(screenFadeOutTask, 16), in = fade(screenFadeInTask, 16);
    ASSERT_EQ(out.size(), 16);
    ASSERT_EQ(in.size(), 16);
    for (s32 i = 0; i != 16; i++) {
        EXPECT_EQ(out[i], 16 * i);
        EXPECT_EQ(in[i], 255 - 16 * i);
    }
    // One step passes black at once, so only the first shade is seen.
    EXPECT_EQ(fade(screenFadeOutTask, 256), std::vector{0});
    // Three frames of held black, then the fade's own 255 and 127; the next would be -1.
    EXPECT_EQ(fade(screenFadeInFromOffTask, 128), (std::vector{255, 255, 255, 255, 127}));
}

/// What it bends, and that the picture stands where it stood, however the wave ends.
TEST_F(SceneScreen, AWaveRisesAndEndsWithItsOwner) {
    TaskDesc idle[] = {taskRow(TASK_PRIORITY_PROP, [](Task*) {}), TASK_ROW_END};
    ScreenWave wave = {.span = 10, .scale = 256};
    const auto start = [&] {
        Task* const owner = taskSpawnFromTable(idle, 0, 0, 0);
        screenWaveStart(owner, wave, SCREEN_WAVE_FINE);
        step(2);
        EXPECT_EQ(gDisplayState.shakeY, -8);
        return owner;
    };
    start();
    // Ten turns raise the wave to its span, where it stays, so the frames beyond that change
    // nothing.
    step(12);
    EXPECT_EQ(wave.frame, 10);
    s32 farthest = 0, lowest = 0;
    const auto grid = pieces();
    // 30 rows of 10 columns.
    EXPECT_EQ(grid.size(), 300);
    for (const POLY_FT4* const piece : grid) {
        // How far a corner is from the nearest multiple of 32, where it stands unbent. The sum
        // keeps the remainder positive: -35 gives 29, and so 3 aside.
        const s32 aside = (piece->x0 % 32 + 32) % 32;
        farthest = std::max(farthest, std::min(aside, 32 - aside));
        lowest = std::max<s32>(lowest, piece->y2);
    }
    EXPECT_GE(lowest, DISPLAY_HEIGHT / 2 + 8) << "the picture stands higher, and is covered";
    EXPECT_GT(farthest, 5);
    // Full strength is 10 * 256 / 10 = 256, and 256 * 4096 * 8 >> 20 is 8 pixels.
    EXPECT_LE(farthest, 8);
    wave.state = SCREEN_WAVE_FALLS;
    // Ten turns bring the frame to 0, the eleventh sets the end state, and the twelfth draws once
    // more and kills the task.
    EXPECT_NE(framesUntil(13, [&] { return gDisplayState.shakeY == 0; }), -1);

    start();
    // Set from outside, it skips the fall: the next turn is the last.
    wave.state = SCREEN_WAVE_ENDS;
    step(2);
    EXPECT_EQ(gDisplayState.shakeY, 0);
    EXPECT_TRUE(pieces().empty());

    // The wave goes with its owner, and its release puts the display back.
    taskKill(start());
    EXPECT_EQ(gDisplayState.shakeY, 0);
}

} // namespace
