#include "actors/actors.h"
#include "gameplay/items/item_inventory.h"
#include "gameplay/scripts/cap_player.h"
#include "main/frame/screen_overlay.h"
#include "main/memory/gameflags.h"
#include "main/memory/places.h"
#include "main/memory/story_flags.h"
#include "main/saves/mcsave.h"
#include "main/tasks/session.h"
#include "shared/actor/figure_fixture.h"

namespace {

class Dream : public FigureTest {
protected:
    Dream() {
        useRoomTask([](Task* task) { gameSetTaskSlot(task, GAME_TASK_SLOT_ROOM); });
        placeCreature(gActor461800ScriptedWalkerTasks);
        placeCreature(&gActor461800FootstepWalkerTaskDesc);
        startRoom();
        step(2);
    }
    /// How dark the next frame is.
    s32 shade() {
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

/// The story goes on for those who have called or met somebody. For others it is over.
TEST_F(Dream, EndsTheStoryUnlessSomebodyKnows) {
    const struct {
        s32 demonstration, flag;
        bool isOver;
    } cases[] = {{9, 0, false}, {0, 0, true}, {0, GAME_FLAG_GOLEM_FREEZER_TOBRIN_PROGRESS, false}};
    for (const auto& how : cases) {
        SCOPED_TRACE(how.flag + how.demonstration);
        gMcSaveData[0].state.demoScene = static_cast<s8>(how.demonstration);
        gGameSession->restartMode = 0;
        gameFlagSetNibble(how.flag, 1);
        evsStartScript(gActor461800VerdanceSceneSkipScript, EVENT_SCRIPT_HUD_KEEP);
        step(16);
        EXPECT_EQ(gGameSession->restartMode == GAME_SESSION_RESTART_ENDING, how.isOver);
        EXPECT_EQ(gGameSession->location.area == area::ShelterR36 &&
                      gGameSession->location.stage == STAGE_SHELTER,
                  how.flag != 0);
        startRoom();
        step(2);
    }
}
