// Lays a grid of small pieces of the picture just drawn over it, their corners pushed about by waves that run
// along its lines. The display goes up by a strip meanwhile: each piece shows the one that was above it,
// which isn't covered yet.
#include "shared/scene/screen_wave.h"

#include "gameplay/combat/combat.h"
#include "main/disc/cdqueue.h"
#include "main/frame/display.h"
#include "main/frame/displaymode.h"
#include "main/frame/ordering_tables.h"
#include "main/tasks/task.h"
#include "main/tasks/task_rows.h"
#include "shared/scene/picture_mask.h"
#include "vantic/libgpu.h"
#include "vantic/libgte.h"
#include "vantic/os.h"

#include <algorithm>
#include <cstdlib>
#include <span>

namespace {

constexpr s32 ROWS = 30, ROW_HEIGHT = 8, COLUMNS_MAX = 10;
// The grid starts lower by the same 8 lines by which _screenWaveTask() raises the display.
constexpr s32 LEFT = -DISPLAY_WIDTH / 2, TOP = -DISPLAY_HEIGHT / 2 + ROW_HEIGHT;

// Angles, of which 4096 make a turn: `offset` is drawn once, `phase` grows by `speed` in each turn
// that isn't stopped.
struct Oscillator {
    s16 phase, offset, speed;
};
// One wave for each column edge, hence one more than columns, and one for each line below the
// straight top. A build may have COLUMNS_MAX columns at most.
Oscillator _gColumnWaves[COLUMNS_MAX + 1], _gRowWaves[ROWS];
s32 _gStrength;

void _begin(std::span<Oscillator> oscillators, const ScreenWaveBuild& build) {
    for (Oscillator& oscillator : oscillators) {
        oscillator.phase = 0;
        // Fifteen random bits cut to 0 to 4095, so a wave can start anywhere in its turn.
        oscillator.offset = static_cast<s16>(Vantic_Rand() >> 3 & 0xFFF);
        oscillator.speed = static_cast<s16>(((Vantic_Rand() & 0x7FFF) * 100 + build.slowest) >> 15);
    }
}

void _step(std::span<Oscillator> oscillators) {
    for (Oscillator& oscillator : oscillators) {
        // The wrap at 16 bits doesn't show: 65536 is 16 whole turns.
        oscillator.phase = static_cast<s16>(oscillator.phase + oscillator.speed);
    }
}

// Rises to the span and stays there until its owner changes the state. Only the fall waits while
// actors are stopped. The end state comes a turn after frame 0, so the flat grid is drawn before
// the task goes.
void _stepRamp(ScreenWave& wave, bool isStopped) {
    if (wave.state == SCREEN_WAVE_RISES && wave.frame < wave.span) {
        wave.frame++;
    } else if (wave.state == SCREEN_WAVE_FALLS && wave.frame <= 0) {
        wave.state = SCREEN_WAVE_ENDS;
    } else if (wave.state == SCREEN_WAVE_FALLS && !isStopped) {
        wave.frame--;
    }
    // Frame 5 of 10 at scale 256 gives 128. A span of 0 stays at frame 0 and is divided by 1.
    _gStrength = wave.frame * wave.scale / std::max<s32>(wave.span, 1);
}

// --- The grid

s32 _swing(const Oscillator& oscillator, s32 along) {
    constexpr s32 PIXELS = 8;
    return _gStrength * rsin(oscillator.phase + oscillator.offset + along) * PIXELS;
}

/// Where a grid's line meets a column's edge. The top edge is straight.
DVECTOR _corner(s32 line, s32 edge, const ScreenWaveBuild& build) {
    // Along a column edge the wave repeats after 8 lines, along a line after 4 edges.
    constexpr s32 FRACTION_BITS = 20, TURN_PER_LINE = 512, TURN_PER_EDGE = 1024;
    s32 x = LEFT + edge * build.columnWidth, y = TOP + line * ROW_HEIGHT;
    if (line != 0) {
        x += _swing(_gColumnWaves[edge], TURN_PER_LINE * (line - 1)) >> FRACTION_BITS;
        // The absolute value pushes lines down only, by up to 8 pixels at strength 256.
        y += std::abs(_swing(_gRowWaves[line - 1], TURN_PER_EDGE * edge)) >> FRACTION_BITS;
    }
    return {static_cast<s16>(x), static_cast<s16>(y)};
}

void _drawPiece(const ScreenWave& wave, const ScreenWaveBuild& build, s32 row, s32 column) {
    constexpr s32 NEAR = 3;
    constexpr s32 SECOND_PAGE = 128, BUFFER_LINES = 16; // within a page, from one buffer to the other
    const s32 buffer = gDisplayState.drawBuffer;
    POLY_FT4* const piece = allocPrim<POLY_FT4>();
    SetPolyFT4(piece);
    // Without a tint the texels keep their own colours, and r, g and b have no effect.
    SetShadeTex(piece, !wave.isTinted);
    piece->r0 = wave.r;
    piece->g0 = wave.g;
    piece->b0 = wave.b;
    piece->clut = 0;

    // Neighbours work out a shared corner from the same numbers, so no gap opens between them.
    const DVECTOR topLeft = _corner(row, column, build), topRight = _corner(row, column + 1, build),
                  bottomLeft = _corner(row + 1, column, build),
                  bottomRight = _corner(row + 1, column + 1, build);
    piece->x0 = topLeft.vx;
    piece->y0 = topLeft.vy;
    piece->x1 = topRight.vx;
    piece->y1 = topRight.vy;
    piece->x2 = bottomLeft.vx;
    piece->y2 = bottomLeft.vy;
    piece->x3 = bottomRight.vx;
    piece->y3 = bottomRight.vy;

    // u has eight bits, so columns from 128 on use a page that starts there: a left edge of 160
    // becomes 32.
    const s32 left = column * build.columnWidth, pageX = left < SECOND_PAGE ? 0 : SECOND_PAGE;
    const s32 right = std::min<s32>(left + build.columnWidth, DISPLAY_WIDTH - 1);
    // Nothing is above the first row: it shows its own lines upside down.
    const s32 above = BUFFER_LINES * buffer + (row ? (row - 1) * ROW_HEIGHT : ROW_HEIGHT);
    // The second buffer starts 16 lines into its page. Its row 5 reads from 48 to 56, and the last
    // row ends at 248, which still fits into v.
    const s32 below = BUFFER_LINES * buffer + row * ROW_HEIGHT;
    piece->tpage = GetTPage(TEXELS_15_BIT, 0, pageX, buffer * 256);
    piece->u0 = piece->u2 = static_cast<u8>(left - pageX);
    piece->u1 = piece->u3 = static_cast<u8>(right - pageX);
    piece->v0 = piece->v1 = static_cast<u8>(above);
    piece->v2 = piece->v3 = static_cast<u8>(below);
    // addPrim() links each piece before the earlier ones, so the bottom row is drawn first and the
    // strips that higher rows read are still whole.
    addPrim(otEntry(NEAR), piece);
}

// --- Its task

void _standStill(Task*) {
    displaySetShakeY(0);
    gCdCmdQueue.imageMdecMode = 0;
}

void _screenWaveTask(Task* task) {
    constexpr u8 DECODE_WITH_MASK_BIT = 2;
    constexpr s32 LAST_DRAWN = 0;
    auto& wave = *static_cast<ScreenWave*>(task->spawnArg2.pointer);
    const auto& build = *static_cast<const ScreenWaveBuild*>(task->spawnArg1.pointer);
    const std::span edges(_gColumnWaves, static_cast<size_t>(build.columns + 1));
    gCdCmdQueue.imageMdecMode = DECODE_WITH_MASK_BIT;
    if (task->state == 0) {
        _begin(edges, build);
        _begin(_gRowWaves, build);
        wave.state = SCREEN_WAVE_RISES;
        wave.frame = 0;
        displaySetShakeY(-ROW_HEIGHT);
        task->state = 1;
    } else {
        // Read before the ramp moves: a wave that reaches its end state in this turn gets one
        // more.
        const bool isOver = wave.state == SCREEN_WAVE_ENDS;
        const bool isStopped =
            build.stopsWithActors && gSceneCombatState.actorControl != SCENE_COMBAT_ACTORS_RUNNING;
        _stepRamp(wave, isStopped);
        // Stopped waves keep their phase but are still drawn, so the picture stays bent as it was.
        if (!isStopped) {
            _step(edges);
            _step(_gRowWaves);
        }
        for (s32 row = 0; row != ROWS; row++) {
            for (s32 column = 0; column != build.columns; column++) {
                _drawPiece(wave, build, row, column);
            }
        }
        if (isOver) {
            taskKill(task);
        }
    }
    pictureMaskDrawn(OT_LAST_ENTRY, LAST_DRAWN);
}
TaskDesc _gScreenWaveTaskDesc = taskRow(TASK_PRIORITY_PROP, _screenWaveTask);

} // namespace

// Both records are kept by address and read in each turn, so they have to outlive the task. A wave
// in its owner's memory does, as the task is the owner's child. Null when nothing could be
// spawned; the wave is untouched then.
Task* screenWaveStart(Task* owner, ScreenWave& wave, const ScreenWaveBuild& build) {
    Task* const task = taskSpawnFromTable(&_gScreenWaveTaskDesc, 0, &build, &wave);
    if (task) {
        task->release = _standStill;
        taskReparent(owner, task);
    }
    return task;
}
