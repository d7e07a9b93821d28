/*
 * Runs the dream's two scripts in a room with both figures and checks what comes of them. The
 * first test lets the script past its pauses and follows the fade from black to clear. The second
 * runs the skip script for a dream shown alone and expects restart mode and area untouched.
 */
#include "actors/park_scenes.h"
#include "gameplay/doors/leave_room.h"
#include "gameplay/scripts/cap_player.h"
#include "main/frame/screen_overlay.h"
#include "main/tasks/session.h"
#include "shared/figures/figure_fixture.h"

namespace {

class Dream : public FigureTest {
protected:
    Dream() {
        useRoomTask([](Task* task) { gameSetTaskSlot(task, GAME_TASK_SLOT_ROOM); });
        // The order matters: the script knows Darro as placement 0 and Yrel as 1.
        placeCreature(gActor461800ScriptedWalkerTasks);
        placeCreature(&gActor461800FootstepWalkerTaskDesc);
        startRoom();
        step(2);
    }
    /// How dark the next frame is.
    s32 shade() {
        // The fade is told from other drawing by its depth, the same 5 as in _fadeTask, and its
        // full width.
        constexpr s32 DEPTH = 5;
        step();
        for (const auto& [entry, prim] : drawn) {
            const TILE& tile = reinterpret_cast<const ScreenOverlay*>(prim)->tile;
            if (entry == DEPTH && tile.w == DISPLAY_WIDTH) {
                return tile.r0;
            }
        }
        return -1;
    }
    void goOn() {
        gCapControlFlags &= static_cast<u8>(~CAP_CONTROL_WAIT_FOR_CUE);
        step(2);
    }
};

} // namespace

TEST_F(Dream, ComesOutOfTheDark) {
    evsStartScript(gActor461800VerdanceSceneScript, EVENT_SCRIPT_HUD_KEEP);
    step(3);
    EXPECT_EQ(shade(), 255);
    for (s32 pause = 0; pause != 2; pause++) {
        EXPECT_EQ(shade(), 255) << pause;
        goOn();
    }
    const s32 before = shade();
    step(30);
    EXPECT_LT(shade(), before);
    step(90);
    EXPECT_EQ(shade(), 0);
}

TEST_F(Dream, ChangesNothingInADemonstration) {
    gMcSaveData[0].state.demoScene = DEMO_SCENE_ALONE;
    gGameSession->restartMode = 0;
    evsStartScript(gActor461800VerdanceSceneSkipScript, EVENT_SCRIPT_HUD_KEEP);
    step(16);
    EXPECT_EQ(gGameSession->restartMode, 0);
    EXPECT_EQ(gGameSession->location.area, ROOM_FIRST);
}
