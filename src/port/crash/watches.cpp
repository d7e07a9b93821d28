// What a crash report tells about the game.
#include "port/crash/watches.h"

#include "main/frame/display.h"
#include "main/pads/padtrace.h"
#include "main/saves/savedata.h"
#include "main/tasks/task.h"
#include "port/crash/crash.h"

// The report reads these addresses at the time of the crash, so they have to stay valid for the
// whole run. The eleven entries take up 11 of the 32 places.
void cyWatchGame() {
    struct Watch {
        const char* label;
        const void* address;
        s32 width;
        CyCrashWatchKind kind;
    };
    const GameLocationKey& location = gMcSaveData[0].state.location;
    // Each width has to match its variable's size: too small cuts the value, too large mixes in
    // the neighbouring bytes. The table itself may be local, since only string literals and
    // addresses are passed on.
    const Watch watches[] = {
        {"stage", &location.stage, 1, CY_WATCH_UNSIGNED},
        {"area", &location.area, 1, CY_WATCH_UNSIGNED},
        {"view", &location.view, 1, CY_WATCH_UNSIGNED},
        {"room state", &location.roomState, 1, CY_WATCH_UNSIGNED},
        {"warp", &location.warp, 1, CY_WATCH_UNSIGNED},
        {"variant", &location.variant, 1, CY_WATCH_UNSIGNED},
        {"disc (0 unknown)", &gGameMainPersistentState.discNumber, 1, CY_WATCH_UNSIGNED},
        {"pad tick", &cyPadTickCount, 4, CY_WATCH_SIGNED},
        {"game frame", &gDisplayState.frameCount, 4, CY_WATCH_SIGNED},
        {"vsync count", &gDisplayState.vsyncCount, 4, CY_WATCH_SIGNED},
        {"last task callback", &gHostCurrentTaskCallback, 8, CY_WATCH_CODE},
    };
    for (const Watch& watch : watches) {
        cyCrashWatch(watch.label, watch.address, watch.width, watch.kind);
    }
}
