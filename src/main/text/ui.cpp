// A panel's life: it opens, shows its content, hides or closes together with the panels below it.
#include "main/text/ui.h"

#include "main/frame/display.h"
#include "main/frame/ordering_tables.h"
#include "main/frame/prim_fields.h"
#include "main/frame/screen_overlay.h"
#include "main/memory/mem.h"
#include "main/tasks/task.h"
#include "main/text/text_draw.h"
#include "main/text/ui_frame.h"

#include <algorithm>

namespace {

constexpr s32 UI_STYLE_SCALE_ALL = 1; // bits 4 to 7
/// With less height a frame's corners would overlap.
constexpr s32 SMALLEST_HEIGHT = 12;

// A negative counter marks a hidden panel that waits for no time, but for its control to become 1.
constexpr s16 HIDDEN_ENDLESS = -1;

/// Darkens what lies inside the frame.
void _drawTranslucentInterior(const RECT& inner, s32 otIndex) {
    POLY_F4* quad = allocPrim<POLY_F4>();
    SetPolyF4(quad);
    SetSemiTrans(quad, 1);
    quad->r0 = quad->g0 = quad->b0 = 0;
    setPrimCorners(quad, inner.x, inner.y, inner.x + inner.w, inner.y + inner.h);
    addPrim(otEntry(otIndex), quad);
    DR_TPAGE* blend = allocPrim<DR_TPAGE>();
    blend->len = 1;
    blend->code[0] = GPU_DRAW_MODE | GPU_DRAW_MODE_DITHER | BLEND_AVERAGE << 5;
    // addPrim puts the newest primitive first in its entry, so the blend mode added last is set
    // before the quad is drawn. Averaging with black halves the brightness behind.
    addPrim(otEntry(otIndex), blend);
}

// While the panel changes its height, the two draw areas enclose what must be cut to the inside of
// the frame; the second one gives the whole screen back. A negative style draws nothing, not even
// the clipping.
void _uiDrawPanel(const UiPanel& panel, bool isClipped) {
    if (panel.style < 0) {
        return;
    }
    const s32 otIndex = panel.otIndex.s;
    const RECT bounds = ui::shownBounds(panel);
    const RECT inner = ui::innerRect(bounds);
    if (isClipped) {
        ui::addDrawArea(otIndex + 3, inner);
    }
    ui::drawFrame(bounds, otIndex, panel.style, panel.animationTicks);
    if (isClipped) {
        ui::addDrawArea(otIndex + 1, ui::SCREEN);
    }
    if (panel.style & UI_STYLE_TRANSLUCENT) {
        _drawTranslucentInterior(inner, otIndex);
    }
}

/// False when the content has ended its own task, and the panel with it.
bool _runContent(UiPanel* panel, Task* task) {
    if (panel->contentCallback) {
        panel->contentCallback(task);
    }
    // After false the caller must not touch the panel any more, because uiObjectTaskExit frees it.
    return task->callback == _uiDispatchPanelLifecycle;
}

/// The content sees an inactive panel, and may all the same give it a new mode.
bool _runSuspendedContent(UiPanel* panel, Task* task) {
    const s32 control = panel->control;
    // The mode moves into the upper half: 1 becomes 0x10000, so the lower half reads as 0.
    const s32 suspended = control << 16;
    panel->control = suspended;
    if (!_runContent(panel, task)) {
        return false;
    }
    // An unchanged value means that the content asked for nothing, and the old mode comes back.
    // Anything else is a new mode and stays.
    if (panel->control == suspended) {
        panel->control = control;
    }
    return true;
}

void _uiPanelOpening(UiPanel* panel, Task* task);
void _uiPanelHidden(UiPanel* panel, Task* task);

// The counter still holds the opening delay from uiSpawnObject. Zero opens at once; a positive
// delay waits in the hidden state, a negative one stays there. The next state's handler runs in
// the same frame, so that no frame passes without it.
void _uiPanelInitial(UiPanel* panel, Task* task) {
    if (panel->animationTicks == 0) {
        panel->animationTicks = ui::ANIMATION_TICKS;
        panel->state = UI_PANEL_OPENING;
        _uiPanelOpening(panel, task);
        return;
    }
    if (panel->animationTicks > 0) {
        // The hidden state opens the panel when ANIMATION_TICKS are left, so they are added to
        // keep the full delay.
        panel->animationTicks += ui::ANIMATION_TICKS;
    }
    panel->state = UI_PANEL_HIDDEN;
    _uiPanelHidden(panel, task);
}

void _uiPanelOpening(UiPanel* panel, Task* task) {
    _uiDrawPanel(*panel, true);
    // The content may have started hiding or closing the panel. The counter then belongs to that
    // state and must not be counted down here.
    if (!_runSuspendedContent(panel, task) || panel->state != UI_PANEL_OPENING) {
        return;
    }
    panel->animationTicks = static_cast<s16>(panel->animationTicks - gDisplayState.frameTicks);
    if (panel->animationTicks <= 0) {
        panel->animationTicks = 0;
        panel->state = UI_PANEL_OPEN;
    }
}

void _uiPanelOpen(UiPanel* panel, Task* task) {
    _uiDrawPanel(*panel, false);
    _runContent(panel, task);
}

/// False at the end of the animation; a panel that hides for good has none.
bool _stepShrinking(UiPanel* panel) {
    // Must be read before the addition, which can bring -1 up to 0 or more and so lose the sign.
    const bool isHidden = panel->animationTicks < 0;
    // Opening counts down and shrinking counts up on the same counter, so a panel caught half open
    // shrinks from the height it has.
    panel->animationTicks = static_cast<s16>(panel->animationTicks + gDisplayState.frameTicks);
    return !isHidden && panel->animationTicks < ui::ANIMATION_TICKS;
}

void _uiPanelClosing(UiPanel* panel, Task* task) {
    if (!_stepShrinking(panel)) {
        panel->animationTicks = ui::ANIMATION_TICKS;
        // This ends the task and frees the panel with it, so nothing may use the panel afterwards.
        taskCallExit(task);
        return;
    }
    // Cleared in each frame, so a mode that the content sets while closing does not last.
    panel->control = 0;
    _uiDrawPanel(*panel, true);
    _runContent(panel, task);
}

void _uiPanelHiding(UiPanel* panel, Task* task) {
    if (_stepShrinking(panel)) {
        _uiDrawPanel(*panel, true);
        _runSuspendedContent(panel, task);
        return;
    }
    panel->animationTicks = HIDDEN_ENDLESS;
    panel->state = UI_PANEL_HIDDEN;
    // Run at once, so that the content is already clipped away in the frame in which the animation
    // ends.
    _uiPanelHidden(panel, task);
}

// The content goes on running while hidden and may still draw; the empty draw area keeps its
// output off the screen.
void _uiPanelHidden(UiPanel* panel, Task* task) {
    constexpr RECT NOTHING = {0, 0, 0, 0};
    ui::addDrawArea(panel->otIndex.s + 3, NOTHING);
    ui::addDrawArea(panel->otIndex.s, ui::SCREEN);
    if (!_runSuspendedContent(panel, task) || panel->state != UI_PANEL_HIDDEN) {
        return;
    }
    const s32 ticksLeft = panel->animationTicks - gDisplayState.frameTicks;
    // A delay of 20 starts at 20 + ANIMATION_TICKS and opens the panel once 20 ticks have gone by.
    if (panel->animationTicks > 0 && ticksLeft > ui::ANIMATION_TICKS) {
        panel->animationTicks = static_cast<s16>(ticksLeft);
    } else if (panel->animationTicks > 0 || (panel->animationTicks < 0 && panel->control == 1)) {
        panel->animationTicks = ui::ANIMATION_TICKS;
        uiStartPanelOpening(panel, task);
    }
}

using PanelHandler = void (*)(UiPanel*, Task*);
// Indexed by the panel's state, so the order must match UiPanelState.
constexpr PanelHandler _gUiPanelLifecycleHandlers[] = {
    _uiPanelInitial, _uiPanelOpening, _uiPanelOpen, _uiPanelClosing, _uiPanelHiding, _uiPanelHidden,
};

/// A little above the middle of the screen.
void _centrePanel(UiPanel* panel) {
    panel->bounds.x = static_cast<s16>(-panel->bounds.w / 2);
    // Coordinates are centred on the screen, so half the size, negated, puts the panel in the
    // middle; 20 more lift it.
    panel->bounds.y = static_cast<s16>(-panel->bounds.h / 2 - 20);
}

} // namespace

RECT ui::shownBounds(const UiPanel& panel) {
    RECT shown = panel.bounds;
    if (panel.state == UI_PANEL_OPEN) {
        return shown;
    }
    // Grows from 1 to 8 while the counter falls; the clamp also covers counters outside the
    // animation.
    const s32 eighths = std::clamp<s32>(ANIMATION_TICKS - panel.animationTicks, 1, 8);
    s32 height = SMALLEST_HEIGHT;
    if ((panel.style >> 4 & 15) == UI_STYLE_SCALE_ALL) {
        height = eighths * shown.h >> 3;
    } else if (shown.h > SMALLEST_HEIGHT) {
        // Only the part above the smallest height is scaled. At four eighths a height of 92 gives
        // 12 + (4 * 80 >> 3) = 52.
        height += eighths * (shown.h - SMALLEST_HEIGHT) >> 3;
    }
    // The bottom edge stays in place: in that example the top moves down by 40.
    shown.y = static_cast<s16>(shown.y + shown.h - height);
    shown.h = static_cast<s16>(height);
    return shown;
}

void _uiDispatchPanelLifecycle(Task* task) {
    UiPanel* panel = &uiObjectOf(task)->panel;
    // Content may have changed the bounds or the style since the last frame, so the layout is
    // renewed before it runs again.
    uiUpdatePanelContentLayout(panel, nullptr, nullptr, 0);
    _gUiPanelLifecycleHandlers[panel->state](panel, task);
}

UiObject* uiSpawnObject(const UiObjectDesc* descriptor, TaskSpawnArg contentArg, s32 controlMode,
                        s32 openingDelayTicks, UiObject* parent) {
    TaskDesc desc = {.header = {.fields = {descriptor->taskFlags, descriptor->taskPriority}},
                     .callback = _uiDispatchPanelLifecycle,
                     .data = {.value = descriptor->taskDataValue}};
    Task* task = taskSpawnFromTable(&desc, 0, contentArg, 0);
    if (!task) {
        return nullptr;
    }
    UiObject* object = static_cast<UiObject*>(memCalloc(sizeof(UiObject), false));
    if (!object) {
        // The dispatcher needs a panel, so the task must not survive without one.
        taskKill(task);
        return nullptr;
    }
    object->owner = task;
    object->panel.control = controlMode;
    object->panel.style = descriptor->style;
    object->panel.bounds = descriptor->bounds;
    // Clearing the low two bits leaves four table entries to the panel, from otIndex to otIndex +
    // 3: 23 becomes 20.
    object->panel.otIndex.u = descriptor->otIndexSeed & ~3;
    object->panel.contentCallback = descriptor->contentCallback;
    object->panel.animationTicks = static_cast<s16>(openingDelayTicks);
    task->spawnArg2 = object;
    task->exitCallback = uiObjectTaskExit;
    if (parent) {
        taskReparent(parent->owner, task);
    }
    return object;
}

void uiObjectTaskExit(Task* task) {
    memFree(uiObjectOf(task));
    task->spawnArg2 = nullptr;
    taskKill(task);
}

// Panels below this one start closing first, at any depth. Child tasks that are not panels are
// passed over, along with whatever is below them.
void uiStartTreeClosing(UiObject* object, Task*) {
    Task* const owner = object->owner;
    for (Task* child = owner->firstChild; child;) {
        // Closing takes the child out of the ring.
        Task* const next = child->nextSibling != owner->firstChild ? child->nextSibling : nullptr;
        if (child->callback == _uiDispatchPanelLifecycle) {
            uiStartTreeClosing(uiObjectOf(child), child);
        }
        child = next;
    }
    // A second call finds the state already set and does not detach the task again.
    if (object->panel.state != UI_PANEL_CLOSING) {
        taskDetachFromParent(owner);
        object->panel.state = UI_PANEL_CLOSING;
    }
}

void uiStartPanelHiding(UiObject* object, Task*) {
    // The counter is left alone: it is 0 for an open panel, which therefore shrinks from its full
    // height.
    object->panel.state = UI_PANEL_HIDING;
}

void uiStartPanelOpening(UiPanel* panel, Task*) {
    if (panel->state != UI_PANEL_OPEN) {
        // Read as unsigned, -1 becomes 65535 and is cut to ANIMATION_TICKS, so an endlessly hidden
        // panel opens from the start.
        const u16 ticks = static_cast<u16>(panel->animationTicks);
        panel->animationTicks = static_cast<s16>(std::min<s32>(ticks, ui::ANIMATION_TICKS));
        panel->state = UI_PANEL_OPENING;
    }
}

void uiLimitHiddenDelayOrOpen(UiPanel* panel, Task* task, s32 delayTicks) {
    if (!delayTicks || panel->state != UI_PANEL_HIDDEN) {
        uiStartPanelOpening(panel, task);
        return;
    }
    // Shortens a longer or endless wait, but never lengthens one that ends sooner.
    const s32 limit = delayTicks + ui::ANIMATION_TICKS;
    if (panel->animationTicks < 0 || panel->animationTicks > limit) {
        panel->animationTicks = static_cast<s16>(limit);
    }
}

s32 uiIsPanelHidingOrHidden(const UiObject* object) {
    return object->panel.state == UI_PANEL_HIDING || object->panel.state == UI_PANEL_HIDDEN;
}

s32 uiUpdatePanelContentLayout(UiPanel* panel, const RECT* outerRect, RECT* innerRect, s32) {
    const RECT& bounds = panel->bounds;
    const s32 title = ui::titleHeight(panel->style);
    // The origin is the middle of the content, and the edges are relative to it. An odd width of
    // 101 gives -50 and 51, so no pixel is lost.
    const s32 halfWidth = (bounds.w - ui::BORDER) >> 1;
    const s32 height = bounds.h - ui::BORDER - title;
    const s32 halfHeight = height >> 1;
    panel->contentLeft.s = static_cast<s16>(-halfWidth);
    panel->contentRight.s = static_cast<s16>(bounds.w - ui::BORDER - halfWidth);
    panel->contentTop.s = static_cast<s16>(-halfHeight);
    panel->contentBottom.s = static_cast<s16>(height - halfHeight);
    // The content begins 4 pixels inside the bounds, and below the title if there is one.
    panel->contentOriginX.s = static_cast<s16>(bounds.x + halfWidth + 4);
    panel->contentOriginY.s = static_cast<s16>(bounds.y + title + 4 + halfHeight);
    if (outerRect) {
        *innerRect = ui::innerRect(*outerRect);
    }
    return 0;
}

// A size of zero or less keeps that dimension. The style must be set before, as it decides the
// height of the title.
void uiSetPanelContentSize(UiPanel* panel, s32 contentWidth, s32 contentHeight) {
    if (contentWidth > 0) {
        panel->bounds.w = static_cast<s16>(contentWidth + ui::BORDER);
    }
    if (contentHeight > 0) {
        panel->bounds.h = static_cast<s16>(contentHeight + ui::BORDER + ui::titleHeight(panel->style));
    }
    uiUpdatePanelContentLayout(panel, nullptr, nullptr, 0);
}

void uiSizePanelForText(UiPanel* panel, const u8* text, s32 extraWidthPixels, s32 extraHeightPixels) {
    const u32 size = textMeasureUiTextSize(text);
    // A text 60 wide and 45 high, with 32 extra width, gives a content of 97 by 46.
    uiSetPanelContentSize(panel, static_cast<s32>(size & 0xFFFF) + extraWidthPixels + 5,
                          static_cast<s32>(size >> 16) + extraHeightPixels + 1);
    _centrePanel(panel);
}

void uiSizePanelForTextDefault(UiPanel* panel, const u8* text) {
    uiSizePanelForText(panel, text, 0, 0);
}

void uiSizePanelForTextWide(UiPanel* panel, const u8* text) {
    uiSizePanelForText(panel, text, 32, 0);
}

s32 uiGetTextRowsHeight(s32 rowCount) {
    return rowCount * ui::LINE_HEIGHT;
}
