// What the courses show: the red flash, the clock, and the bolt with which a board strikes her.
#include "cy/shared/power_draw.h"
#include "gameplay/effects/effect_cells.h"
#include "gameplay/effects/effect_draw.h"
#include "gameplay/effects/effect_motion.h"
#include "main/frame/screen_overlay.h"
#include "main/memory/random.h"
#include "main/models/coord_math.h"
#include "main/tasks/task_rows.h"
#include "rooms/kit/panels/screen_cell.h"
#include "shared/scene/room_child.h"
#include "stages/meridane/rooms/brin_shooting_gallery/courses.h"

#include <algorithm>

namespace {

/// killCountdown: frames since it began. Nothing is seen of the first ones.
void _redFlashTask(Task* task) {
    // The counter is read before it is raised: the flash is drawn at counts 9 to 38 and the task
    // ends at 39. That makes 30 pictures, whose red falls from 247 to 247 - 8 * 29 = 15, so the
    // cast to a byte never wraps.
    constexpr s16 HIDDEN_FRAMES = 9, FRAMES = 39;
    constexpr s32 BRIGHTEST = 247, FADE_STEP = 8;
    const s32 shown = task->killCountdown++ - HIDDEN_FRAMES;
    if (shown >= FRAMES - HIDDEN_FRAMES) {
        taskKill(task);
    } else if (shown >= 0) {
        screenOverlayDraw(0, BLEND_ADD, static_cast<u8>(BRIGHTEST - FADE_STEP * shown), 0, 0);
    }
}
TaskDesc _gRedFlashTaskDesc = taskRow(TASK_PRIORITY_PROP, _redFlashTask);

} // namespace

void brinShootingGalleryFlashRed() {
    roomChildSpawn(_gRedFlashTaskDesc, 0, 0);
}

// --- The clock

void gallery_courses::drawClock(Work& work) {
    constexpr s16 SLIDE_STEP = 10, INSIDE = -120;
    constexpr s16 Y = -104; // below it are her status and the radar
    constexpr s32 COLON = 10, CELL = 16, A_SECOND = 30, A_MINUTE = 60 * A_SECOND;
    // A course starts the clock at -220, so it takes ten calls to slide in and then stays at -120.
    work.clockX = std::min<s16>(work.clockX + SLIDE_STEP, INSIDE);
    // Whole seconds, rounded down: 2730 frames left are 1 minute and 930 / 30 = 31 seconds, shown
    // as 01:31. During the last 29 frames it shows 00:00 although the time isn't up yet.
    const s32 minutes = work.timeLeft / A_MINUTE, seconds = work.timeLeft % A_MINUTE / A_SECOND;
    const struct {
        s32 x, cell;
    } glyphs[] = {{0, minutes / 10}, {12, minutes % 10}, {24, COLON}, {36, seconds / 10}, {48, seconds % 10}};
    for (const auto& glyph : glyphs) {
        const ScreenCell cell = {.u = static_cast<u8>(glyph.cell * CELL),
                                 .v = 0,
                                 .width = 15,
                                 .height = 19,
                                 .clut = 0x4140,
                                 .page = 0x15};
        screenCellDraw(work.clockX + glyph.x, Y, cell, 0);
    }
}

// --- The bolt. EffectWork: `move` is where it comes from in the room, `scale` how bright the picture is.

namespace {

void _drawBolt(const EffectWork& bolt, const GfxCoord* frame, s32 size) {
    constexpr u16 PALETTE = 0x4287;
    drawSpriteQuad(frame, size, bolt.angle,
                   effectCell(EFFECT_CELLS_CLOUD, bolt.index % EFFECT_CELLS_CLOUD.count, EFFECT_PALETTE_SHARD,
                              BLEND_ADD));
    EffectPoint from, to;
    // The two ends need different matrices: `from` is the origin of the bolt's own frame, while
    // `move` is already in room coordinates and needs only the view. If either can't be projected,
    // the strip is left out and the cloud picture stands alone.
    if (effectProject(frame, &from) && effectProject(gGfxViewCoord.workm, &bolt.move, &to)) {
        drawBoltStrip(from, to, size, bolt.index, PALETTE);
    }
}

void _tintPicture(const EffectWork& bolt) {
    const u8 blue = static_cast<u8>(bolt.scale), half = blue / 2, rgb[3] = {half, half, blue};
    effectDrawScreenTint(rgb, BLEND_ADD);
}

/// Somewhere above whom it strikes.
void _begin(Task* task, EffectWork& bolt, const GfxCoord* frame) {
    constexpr s16 BRIGHTEST = 128, ABOVE = 2048;
    task->state = 1;
    effectStayWithParent(task, false);
    MATRIX rotation;
    gfxComposeNodeWorldTransform(frame, &rotation, &bolt.move);
    // Gives -511 to 512, so that the bolt comes from a slightly different side each time.
    const auto aside = [] { return static_cast<s16>(512 - (randomNext() & 0x3FF)); };
    bolt.move.vx += aside();
    bolt.move.vy -= ABOVE;
    bolt.move.vz += aside();
    bolt.angle = static_cast<s16>(randomNext() & 0xFFF);
    bolt.scale = BRIGHTEST;
}

} // namespace

// `_begin` sets the brightness to 128 and each moving frame takes 8 from it, so the bolt lasts 16
// frames: after the fifteenth 8 are left, after the sixteenth 0, which ends it.
void brinShootingGalleryTracerTask(Task* task) {
    constexpr s32 SIZE = 1024, SIZE_WHILE_HELD = 1536;
    constexpr s16 FADE_STEP = 8;
    const EffectTurn turn = effectTakeTurn(task);
    if (turn == EFFECT_TURN_ENDED) {
        return;
    }
    EffectWork& bolt = *effectWorkOf(task);
    GfxCoord* const frame = effectCoordOf(task);
    effectRecompose(frame);
    // While effects are held the bolt is still drawn, larger and on every frame, but its age,
    // picture and brightness stay, so that it goes on later from where it stopped.
    if (turn != EFFECT_TURN_MOVES) {
        _drawBolt(bolt, frame, SIZE_WHILE_HELD);
        _tintPicture(bolt);
        return;
    }
    if (task->state == 0) {
        _begin(task, bolt, frame);
    }
    // Drawn on odd ages only, which makes it flicker; the index moves on with each drawing, so
    // each one shows the next cloud cell. The tint below doesn't flicker.
    if (++bolt.age & 1) {
        bolt.index++;
        _drawBolt(bolt, frame, SIZE);
    }
    _tintPicture(bolt);
    bolt.scale -= FADE_STEP;
    if (bolt.scale < FADE_STEP) {
        effectKillTask(&bolt, task);
    }
}
