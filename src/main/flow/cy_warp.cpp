// Takes a running program straight to a location, for developers.
#include "main/flow/boot.h"
#include "main/flow/debug_warp.h"
#include "main/flow/gameflow.h"
#include "main/frame/display.h"

namespace {

GameLocationKey _gWarpLocation;
bool _gWarpIsPending;

} // namespace

void cyDebugWarp(const GameLocationKey* location) {
    // Copied, so the caller's key need not last. A second request before the first is carried out
    // replaces it.
    _gWarpLocation = *location;
    _gWarpIsPending = true;
}

void debugWarpCarryOut() {
    if (!_gWarpIsPending) {
        return;
    }
    _gWarpIsPending = false;
    // The session's start takes its location from the save data.
    gMcSaveData[0].state.location = _gWarpLocation;
    if (!gDisplayState.spriteVariant) {
        gDisplayState.spriteVariant = 1;
    }
    gameFlowRestartWithSession();
}
