// The fade of a mode: behind its menus it darkens the room's picture, in front it covers everything.
#include "main/flow/stage_fade.h"

#include "main/flow/stagemode.h"
#include "main/frame/ordering_tables.h"
#include "main/frame/screen_overlay.h"

namespace {

constexpr u8 FADE_ADDITIVE = 1;
constexpr u8 FADE_BEHIND = 2; // in the table's last entry, which is drawn first
constexpr s32 DEFAULT_STEP = 32;

/// False when nothing is to be drawn in this frame.
bool _stepLevel(StageCtx& stage) {
    // While the picture is held or no step is set, the level stands still, but a level above zero
    // is still drawn, so a finished fade keeps covering the screen.
    if (gDisplayState.control.flags.flipMode == DISPLAY_FLIP_HOLD || !stage.fadeStep) {
        return stage.fadeLevel;
    }
    // The sum is made in s32 so that it can pass either end before it is clamped: step 100, one
    // tick and level 0 give 100, which a maximum of 90 cuts to 90.
    const s32 next = stage.fadeStep * gDisplayState.frameTicks + stage.fadeLevel;
    if (next > 0 && next < stage.fadeMax) {
        stage.fadeLevel = static_cast<u8>(next);
        return true;
    }
    stage.fadeLevel = next > 0 ? stage.fadeMax : u8{0};
    stage.fadeStep = 0;
    return stage.fadeLevel;
}

} // namespace

void stageUpdateFade() {
    StageCtx& stage = _gStageTransitionStorage;
    if (stage.fadeFlags & STAGE_FADE_SKIP_FRAME) {
        stage.fadeFlags &= ~STAGE_FADE_SKIP_FRAME;
        return;
    }
    if (!_stepLevel(stage)) {
        return;
    }
    const s32 lastEntry = stage.fullOtReady ? OT_LAST_ENTRY : 63;
    screenOverlayDraw(stage.fadeFlags & FADE_BEHIND ? lastEntry : 0,
                      stage.fadeFlags & FADE_ADDITIVE ? BLEND_ADD : BLEND_SUBTRACT, stage.fadeLevel,
                      stage.fadeLevel, stage.fadeLevel);
}

// A nonzero `frontOfOt` sets FADE_BEHIND, which draws the overlay first and so under the rest. The
// step is stored in an s8, so `stepPerTick` must not exceed 127.
void stageConfigureFade(s32 decreasing, s32 additiveBlend, s32 stepPerTick, s32 frontOfOt) {
    const s32 step = stepPerTick ? stepPerTick : DEFAULT_STEP;
    _gStageTransitionStorage.fadeStep = static_cast<s8>(decreasing ? -step : step);
    _gStageTransitionStorage.fadeFlags =
        static_cast<u8>((additiveBlend ? FADE_ADDITIVE : 0) | (frontOfOt ? FADE_BEHIND : 0));
}

void stageSetFadeMax(u32 maxLevel) {
    _gStageTransitionStorage.fadeMax = static_cast<u8>(maxLevel);
}

void stageResetFadeLevel() {
    _gStageTransitionStorage.fadeLevel = 0;
}

// Returns 0 at level zero, -1 below the maximum and 1 at it. A fade that starts from zero reports
// 0 until its first step.
s32 stageGetFadeStatus() {
    const StageCtx& stage = _gStageTransitionStorage;
    if (!stage.fadeLevel) {
        return 0;
    }
    return stage.fadeLevel < stage.fadeMax ? -1 : 1;
}
