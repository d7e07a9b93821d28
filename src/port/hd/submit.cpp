// Draws the engine's ordering tables, with the foreground's pieces in high definition where there are any.
#include "port/hd/hd_internal.h"

#include "vantic/video.h"

namespace host {
namespace {

/// The loaded foreground belongs to the picture that this frame shows.
bool _hasForeground() {
    if (!gHd.materialPresented || !gHd.packAvailable || !gHd.foregroundAvailable || !packIsWanted() ||
        Vantic_VideoGetInternalResolution() <= 1) {
        return false;
    }
    const FrameSlot* const slot = findFrameSlot(gHd.audit.row);
    return slot && slot->key == gHd.foregroundPack.backgroundKey &&
           slot->location.isSameView(gHd.foregroundPack.location);
}

/// Follows the table from where the frame's earlier ones have left the GPU. False once any was not
/// understood.
bool _walk(const void* ot, GpuState& start) {
    GpuAudit& audit = gHd.audit;
    if (!audit.isComplete) {
        return false;
    }
    if (!audit.isStarted) {
        DRAWENV environment;
        GetDrawEnv(&environment);
        audit.isStarted = true;
        audit.isComplete = cyGpuStateFromEnv(audit.state, environment);
    }
    start = audit.state;
    GpuWalkCallback* const observer = audit.enabled == 1 ? observeGpuSprite : nullptr;
    // The observer may have run out of room.
    audit.isComplete =
        audit.isComplete && cyGpuWalkOt(audit.state, ot, observer, &audit.stage) && audit.isComplete;
    return audit.isComplete;
}

} // namespace
} // namespace host

void cyBackgroundSubmitOt(void* ot, s32 allowStaging) {
    using namespace host;
    const bool hasForeground = _hasForeground();
    GpuState start = {};
    const bool isWalked = (hasForeground || gHd.audit.enabled == 1) && _walk(ot, start);

    s32 left, right;
    const bool isWide = cyBackgroundGetCoverage(gHd.audit.row, &left, &right) != 0;
    DISPENV display;
    GetDispEnv(&display);
    const s32 lines = beginWideRender(isWide, display);
    if (hasForeground && isWalked) {
        gHd.foregroundDrawn +=
            cyForegroundSubmitOt(ot, &start, &gHd.foregroundPack, lines, allowStaging != 0);
    } else {
        DrawOTag(ot);
    }
    endWideRender(lines, display);
}
