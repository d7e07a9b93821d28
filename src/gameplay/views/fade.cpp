// Darkens or brightens the whole screen, and blends it with the picture before.
#include "gameplay/scripts/script.h"
#include "main/frame/displaymode.h"
#include "main/frame/frame_pacing.h"
#include "main/frame/ordering_tables.h"
#include "main/frame/screen_overlay.h"
#include "main/models/angles.h"
#include "main/tasks/task.h"
#include "vantic/libgte.h"

#include <algorithm>

namespace {

constexpr s32 FULL = 255;

// --- Scripts and rooms. The level is the task's extraState, in 256ths.

constexpr s32 LEVEL_FULL = FULL << 8;

BlendMode _blendOf(s32 scriptBlend) {
    return scriptBlend == SCREEN_FADE_SUBTRACT ? BLEND_SUBTRACT : BLEND_ADD;
}

void _drawLevel(s32 level, BlendMode blend) {
    const u32 shade = static_cast<u32>(level);
    fadeDrawOverlay(shade, shade, shade, blend);
}

// --- Changes of the display's mode. The level goes from 0 to 8.

enum DisplayFadeMode : s32 {
    DISPLAY_FADE_IN = 0,
    DISPLAY_FADE_IN_FRONT = 2,
    DISPLAY_FADE_IN_WITH_STILL = 4, // stays dark until the still picture is there
    DISPLAY_FADE_OUT_OF_STILL = 5,  // the others darken, too
};
constexpr s32 LEVELS = 8;

void _beginDisplayFade(Task* task, s32 mode) {
    task->state = 1;
    s32& level = task->extraState.value;
    if (mode == DISPLAY_FADE_IN) {
        displaySetFrameTiming(FRAME_TIMING_ROOM);
        gDisplayState.control.flags.flipMode = DISPLAY_FLIP_ROOM_AND_TASK;
        level = LEVELS - 1;
    } else {
        level = mode == DISPLAY_FADE_IN_FRONT || mode == DISPLAY_FADE_IN_WITH_STILL ? LEVELS : 0;
    }
}

void _drawDisplayFade(s32 mode, s32 level) {
    constexpr u32 DRAW_MODE = GPU_DRAW_MODE_DITHER | GPU_DRAW_MODE_TO_DISPLAY | BLEND_SUBTRACT << 5;
    const u8 grey = static_cast<u8>(level < LEVELS ? level * 32 + 31 : FULL);
    ScreenOverlay* const overlay = allocPrim<ScreenOverlay>();
    screenOverlaySet(overlay, DRAW_MODE, grey, grey, grey);
    s32 entry = 63;
    if (mode == DISPLAY_FADE_IN_FRONT) {
        entry = 0;
    } else {
        overlay->tile.y0 = -DISPLAY_HEIGHT / 2; // behind the panels, which don't shake
        entry = mode == DISPLAY_FADE_OUT_OF_STILL ? 59 : entry;
    }
    addPrim(otEntry(entry), &overlay->tile);
    addPrim(otEntry(entry), &overlay->drawMode);
}

// --- The picture before

/// The console blends only texels that carry a mark, and a frame's pixels have none. So each frame, when
/// everything else is drawn, gets the marks for the next one: black is added to it with the marks switched
/// on.
struct FrameMarks {
    DR_PRIO on;
    ScreenOverlay black;
    DR_PRIO off;
};

void _markFrame() {
    constexpr s32 NEAREST_ENTRY = -GPU_OT_FRONT_ENTRIES;
    FrameMarks* const marks = allocPrim<FrameMarks>();
    SetPriority(&marks->on, 0, 1);
    SetPriority(&marks->off, 0, 0);
    screenOverlaySet(&marks->black, GPU_DRAW_MODE_DITHER | BLEND_ADD << 5, 0, 0, 0);
    OT_TYPE* const entry = otEntry(NEAREST_ENTRY);
    addPrim(entry, &marks->off);
    addPrim(entry, &marks->black.tile);
    addPrim(entry, &marks->black.drawMode);
    addPrim(entry, &marks->on);
}

/// A texture page of 15-bit colours shows at most 256 columns at a time.
void _addPictureColumns(OT_TYPE* entry, const RECT& buffer, s16 left, s16 width) {
    struct Columns {
        DR_TPAGE page;
        SPRT sprite;
    }* const columns = allocPrim<Columns>();
    const s32 pageTop = buffer.y & 256;
    SetDrawTPage(&columns->page, 0, 0, GetTPage(2, BLEND_AVERAGE, buffer.x + left, pageTop));
    SPRT& sprite = columns->sprite;
    SetSprt(&sprite);
    SetSemiTrans(&sprite, 1);
    SetShadeTex(&sprite, 1);
    sprite.x0 = static_cast<s16>(left - DISPLAY_WIDTH / 2);
    sprite.y0 = static_cast<s16>(-DISPLAY_HEIGHT / 2 - gDisplayState.vramYOffset);
    sprite.u0 = 0;
    sprite.v0 = static_cast<u8>(buffer.y - pageTop);
    sprite.clut = 0;
    sprite.w = width;
    sprite.h = DISPLAY_HEIGHT;
    addPrim(entry, &sprite);
    addPrim(entry, &columns->page);
}

} // namespace

// The second spawn argument is a ScreenFade, which its owner may change meanwhile.
void fadeScreenTask(Task* task) {
    ScreenFade& fade = *static_cast<ScreenFade*>(task->spawnArg2.pointer);
    const s32 step = LEVEL_FULL / std::max<s32>(fade.rampFrames, 1) + 1;
    s32& level = task->extraState.value;
    if (fade.phase == SCREEN_FADE_RUNNING) {
        level = std::min(level + step, LEVEL_FULL);
    } else {
        level -= step;
        if (level <= 0) {
            fade.phase = SCREEN_FADE_DONE;
            taskKill(task);
            return;
        }
    }
    _drawLevel(level >> 8, _blendOf(fade.blend));
}

// The spawn arguments are the blend, as in a ScreenFade, and the frames from one flash to the next.
void fadePulseTask(Task* task) {
    constexpr s32 STRONGEST = 128, DEFAULT_FRAMES = 14;
    const s32 frames = task->spawnArg2.value > 0 ? task->spawnArg2.value : DEFAULT_FRAMES;
    s32& frame = task->extraState.value;
    frame = frame % frames + 1;
    _drawLevel((FULL_TURN - rcos(FULL_TURN * frame / frames)) * STRONGEST / (2 * FULL_TURN),
               _blendOf(task->spawnArg1.value));
}

// Lasts until its owner ends it. The spawn argument is the entry of the ordering table: what lies nearer
// isn't blended.
void displayBlendPreviousFrameTask(Task* task) {
    if (task->state == 0) {
        task->state = 1; // the last frame has no marks
    } else {
        const RECT& last = gDisplayState.drawEnv[gDisplayState.drawBuffer ^ 1].clip;
        constexpr s16 PAGE_COLUMNS = 256;
        OT_TYPE* const entry = otEntry(task->spawnArg1.value);
        _addPictureColumns(entry, last, 0, PAGE_COLUMNS);
        _addPictureColumns(entry, last, PAGE_COLUMNS, DISPLAY_WIDTH - PAGE_COLUMNS);
    }
    _markFrame();
}

// The spawn argument is the DisplayFadeMode.
void fadeDisplayTransitionTask(Task* task) {
    const s32 mode = task->spawnArg1.value;
    if (task->state == 0) {
        _beginDisplayFade(task, mode);
    }
    s32& level = task->extraState.value;
    _drawDisplayFade(mode, level);

    auto& control = gDisplayState.control.flags;
    if (mode == DISPLAY_FADE_IN_WITH_STILL && control.imageSource != DISPLAY_IMAGE_STILL) {
        displaySetFrameTiming(FRAME_TIMING_ROOM);
    } else if (mode == DISPLAY_FADE_IN || mode == DISPLAY_FADE_IN_FRONT ||
               mode == DISPLAY_FADE_IN_WITH_STILL) {
        if (--level <= 0) {
            if (mode == DISPLAY_FADE_IN_WITH_STILL) {
                displaySetFrameTiming(FRAME_TIMING_MENU);
            }
            taskKill(task);
        }
    } else if (++level >= LEVELS) {
        if (mode == DISPLAY_FADE_OUT_OF_STILL) {
            control.imageSource = DISPLAY_IMAGE_NONE;
        } else {
            control.flipMode = DISPLAY_FLIP_TASK_ONLY;
            displaySetFrameTiming(FRAME_TIMING_MENU);
        }
        taskKill(task);
    }
}
