// Takes a running program straight to a location, for developers.
#include "main/flow/debug_warp.h"

#include "main/disc/cdsync.h"
#include "main/flow/gameflow.h"
#include "main/flow/loading.h"
#include "main/frame/display.h"
#include "main/tasks/session.h"

namespace {

GameLocationKey _gWarpLocation;
bool _gWarpIsPending;

} // namespace

void cyDebugWarp(const GameLocationKey* location) {
    _gWarpLocation = *location;
    _gWarpIsPending = true;
}

void debugWarpCarryOut() {
    if (!_gWarpIsPending) {
        return;
    }
    // The disc's requests use the heaps, which are emptied here. Without a disc they never end.
    if (cdSyncHasDisc() && !loadingPollDiscEnd()) {
        return;
    }
    _gWarpIsPending = false;
    gMcSaveData[0].state.location = _gWarpLocation;
    if (!gDisplayState.spriteVariant) {
        gDisplayState.spriteVariant = 1;
    }
    // An open load dialog goes with the title.
    gDisplayState.gameMode = 0;
    gGameSession->uiOpen = 0;
    gameFlowMarkGameRunning();
    gameFlowRestartWithSession();
}
