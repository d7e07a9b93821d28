/*
 * Bends the picture under water by laying single rows of it over the screen again, each read from
 * a row a little away from its own. The run functions look up the current view, move the phase
 * that the task carries and pass both on to the draw functions. Those work out an ordering table
 * entry and a source row for each row of the screen, the source from the sum of two waves. The
 * strips they link come from one store for both kinds of water, which starts anew when the frame
 * or the buffer changes.
 */
#include "rooms/kit/water/refraction.h"

#include "gameplay/combat/combat.h"
#include "main/frame/display.h"
#include "main/frame/ordering_tables.h"
#include "main/models/coord.h"
#include "main/tasks/session.h"
#include "port/hd/background.h"
#include "vantic/libgpu.h"
#include "vantic/libgte.h"
#include "vantic/os.h"

#include <algorithm>

namespace {

constexpr s32 MIDDLE_ROW = 120, LAST_SOURCE = 239;
constexpr s32 FURTHEST = 0x3FFF;
constexpr s32 BEHIND_ALL = GPU_OT_ENTRIES - GPU_OT_FRONT_ENTRIES - 1; // where the picture itself lies
constexpr s32 SINE_STEP = 31, COSINE_STEP = 197, COSINE_LEAD = 308;   // from row to row

// --- Strips. A view has up to 488 of each kind of water, which the frame's own memory hasn't room for.

constexpr s32 STRIPS_MAX = 2 * 488;
POLY_FT4 _gStrips[2][STRIPS_MAX]; // the last frame's are still being drawn
s32 _gStripCount;
u32 _gStripFrame;  // gDisplayState.animFrame
s32 _gStripBuffer; // a menu has the room drawn again in the same frame, into the other one

// The first caller in a new frame or buffer sets the count back. After 976 strips it gives null,
// and `_linkStrip` leaves that piece of the row out.
POLY_FT4* _takeStrip() {
    const s32 buffer = gDisplayState.otBuffer;
    // By the frame alone, a second drawing in the same frame would go on from the first one's
    // count and could run out of strips.
    if (_gStripFrame != gDisplayState.animFrame || _gStripBuffer != buffer) {
        _gStripFrame = gDisplayState.animFrame;
        _gStripBuffer = buffer;
        _gStripCount = 0;
    }
    return _gStripCount < STRIPS_MAX ? &_gStrips[buffer][_gStripCount++] : nullptr;
}

/// What is left of the screen's middle lies in another texture page than what is right of it.
void _linkStrip(s32 left, s32 right, s32 row, s32 source, OT_TYPE* entry) {
    constexpr s32 RIGHT_PAGE = 128, BUFFER_LINES = 16;
    POLY_FT4* const strip = _takeStrip();
    if (!strip) {
        return;
    }
    const s32 buffer = gDisplayState.otBuffer;
    // Texture columns have 8 bits, too few for the whole width, so the right half counts from a
    // page 128 further on. With a display 320 wide, the left half reads columns 0 to 160 of its
    // page and the right half 32 to 192.
    const s32 pageX = right > 0 ? RIGHT_PAGE : 0, texelsToX = DISPLAY_WIDTH / 2 - pageX;
    SetPolyFT4(strip);
    SetShadeTex(strip, 1);
    strip->clut = 0;
    strip->tpage = GetTPage(TEXELS_15_BIT, 0, pageX, buffer * 256);
    strip->x0 = strip->x2 = static_cast<s16>(left);
    strip->x1 = strip->x3 = static_cast<s16>(right);
    strip->y0 = strip->y1 = static_cast<s16>(row - MIDDLE_ROW);
    strip->y2 = strip->y3 = static_cast<s16>(row - MIDDLE_ROW + 1);
    strip->u0 = strip->u2 = static_cast<u8>(left + texelsToX);
    strip->u1 = strip->u3 = static_cast<u8>(right + texelsToX);
    strip->v0 = strip->v1 = static_cast<u8>(source + BUFFER_LINES * buffer);
    strip->v2 = strip->v3 = static_cast<u8>(source + BUFFER_LINES * buffer + 1);
    addPrim(entry, strip);
}

// Cuts a row at the screen's middle, as a strip can read from one page alone: -51 to 160 becomes 0
// to 160 and -51 to 0. A row that ends at the middle stays in one piece.
void _linkRow(s32 left, s32 right, s32 row, s32 source, OT_TYPE* entry) {
    if (right > 0) {
        _linkStrip(std::max(left, 0), right, row, source, entry);
    }
    if (left < 0) {
        _linkStrip(left, std::min(right, 0), row, source, entry);
    }
}

/// The row that lies `offset` lower; at the screen's edge the picture goes on upside down.
s32 _sourceOf(s32 row, s32 offset) {
    // The highest result is 238, so that the strip's lower edge in the second buffer, 238 + 16 + 1
    // = 255, still fits 8 bits. Row 230 with an offset of 20 gives 251, which turns back to 476 -
    // 251 = 225.
    const s32 lower = row + 1 + offset;
    return lower < LAST_SOURCE ? lower : 2 * LAST_SOURCE - 2 - lower;
}

// --- Water in the room

/// A vector of the view in the room, its y alone: down is positive.
s32 _downOf(const MATRIX& view, s32 x, s32 y, s32 z) {
    // Multiplies by a column instead of a row: that is the transposed rotation, which leads from
    // the view back to the room. The matrix has 12 bits of fraction.
    return (view.m[0][1] * x + view.m[1][1] * y + view.m[2][1] * z) >> 12;
}

/// Less in the eight rows below its edge.
s32 _gently(s32 offset, s32 rowsFromEdge) {
    constexpr s32 GENTLE_ROWS = 8;
    // At the edge itself the shift is 4, and it falls by one about every two rows: an offset of 32
    // becomes 2 there, 4 in the next two rows, and is whole again from the seventh.
    return rowsFromEdge < GENTLE_ROWS ? offset >> ((GENTLE_ROWS - rowsFromEdge) >> 1) : offset;
}

constexpr RefractionPart WHOLE_WIDTH[] = {{.firstRow = 0}};

} // namespace

void refractionDraw(const Refraction& water, s16 phase) {
    constexpr s32 NEAR = 768;
    const MATRIX& view = gGfxViewCoord.workm;
    const s32 distance = gDisplayState.screenDistance;
    // The translation turned back into the room is the eye's place with its sign changed, so this
    // sum is how far the water lies below the eye.
    const s32 height = water.planeY + _downOf(view, static_cast<s16>(view.t[0]), static_cast<s16>(view.t[1]),
                                              static_cast<s16>(view.t[2]));
    const bool goesOnAbove = water.firstRow <= 1;
    const ConstantRows<RefractionPart> parts = water.parts.count ? water.parts : WHOLE_WIDTH;
    s32 sine = 2 * phase, cosine = phase;
    for (s32 row = water.firstRow; row != water.rowEnd; row++) {
        const s32 down = _downOf(view, 0, row - MIDDLE_ROW, distance);
        // Where the ray through this row meets the water, in quarters of the view's depth: a
        // height of 1000, a distance of 320 and a `down` of 80 give 4000 >> 2 = 1000. A ray that
        // doesn't go down never meets water below the eye and counts as furthest; this also avoids
        // a division by zero.
        const s32 depth = down > 0 ? height * distance / down >> 2 : FURTHEST;
        const s32 own =
            static_cast<s32>(static_cast<u32>(depth) << gDisplayState.otDepthShift >> 4) & OT_LAST_ENTRY;
        // `farther` may not push a row behind the picture's entry, where the picture would cover
        // it.
        OT_TYPE* const entry = otEntry(std::clamp(own + water.farther, 0, BEHIND_ALL));
        // Each wave lies between -4096 and 4096, so adding 8192 keeps the sum from going below
        // zero. Both crests together give 16384 >> 9 = 32 rows at full strength.
        const s32 offset = ((rsin(sine) + rcos(cosine + COSINE_LEAD) + 8192) >> 9) * water.strength >> 12;
        for (const RefractionPart& part : parts) {
            if (row < part.firstRow || row >= part.rowEnd) {
                continue;
            }
            // A part with an edge of its own calms down there, the others at the first row of the
            // water. Water that begins at the top of the screen shows no such edge and keeps its
            // full offset.
            const s32 source = _sourceOf(row, part.gentleFrom ? _gently(offset, row - part.gentleFrom)
                                              : goesOnAbove   ? offset
                                                              : _gently(offset, row - water.firstRow));
            // The strip is the fallback for rows that the background queue doesn't take.
            if (!cyBackgroundQueueSurfaceWater(entry, gDisplayState.drawBuffer, row, source, part.left,
                                               part.right)) {
                _linkRow(part.left, part.right, row, source, entry);
            }
        }
        sine += SINE_STEP;
        // Far rows get a faster wave, so ripples crowd towards the horizon: a depth of 1768 adds
        // 1000 >> 2 = 250 to the step of 197.
        cosine += COSINE_STEP + (depth > NEAR ? (depth - NEAR) >> 2 : 0);
    }
}

void refractionDrawBands(const ConstantRows<RefractionBand>& bands, s16 phase) {
    constexpr s32 CALM_ROWS = 16;
    s32 sine = 32 * phase, cosine = 16 * phase;
    // Runs on through all bands, one entry nearer for each row, so a later band lies before an
    // earlier one.
    s32 entry = FURTHEST << gDisplayState.otDepthShift >> 4 & OT_LAST_ENTRY;
    for (const RefractionBand& band : bands) {
        for (s32 row = band.firstRow; row < band.rowEnd; row++) {
            const s32 wave = (rsin(sine) + rcos(cosine + COSINE_LEAD) + 8192) >> 10;
            // The wave is at most 16 rows here. It shrinks over the last 16 rows of the band, down
            // to a sixteenth in the last one.
            const s32 source = _sourceOf(row, wave * std::min(band.rowEnd - row, CALM_ROWS) / CALM_ROWS);
            OT_TYPE* const behind = otEntry(--entry);
            cyBackgroundQueueTunnelWater(behind, gDisplayState.drawBuffer, row, source);
            _linkRow(band.left, band.right, row, source, behind);
            sine += SINE_STEP;
            cosine += COSINE_STEP;
        }
    }
}

// --- By view

namespace {

// The first row that has the view wins. Without one the callers draw nothing, and the phase stands
// still.
template <typename Row> const Row* _rowOfView(const ConstantRows<Row>& rows) {
    const Row* const found = std::find_if(rows.begin(), rows.end(), [](const Row& row) {
        return hasView(row.views, gGameSession->location.view);
    });
    return found == rows.end() ? nullptr : found;
}

/// Each visit has a wave of its own.
void _movePhase(Task* task, s16 step, bool movesInScenes) {
    if (task->state == 0) {
        task->killCountdown = static_cast<s16>(Vantic_Rand());
        task->state = 1;
    }
    if (movesInScenes || gSceneCombatState.actorControl == SCENE_COMBAT_ACTORS_RUNNING) {
        // The phase may wrap around: the jump of 65536 is 16 full turns of 4096, so the waves go
        // on without a break.
        task->killCountdown = static_cast<s16>(task->killCountdown + step);
    }
}

} // namespace

void refractionRun(Task* task, const ConstantRows<RefractionView>& rows) {
    constexpr s16 STEP = 32;
    if (const RefractionView* const row = _rowOfView(rows)) {
        _movePhase(task, STEP, row->movesInScenes);
        refractionDraw(row->water, task->killCountdown);
    }
}

void refractionRunBands(Task* task, const ConstantRows<RefractionBandView>& rows) {
    if (const RefractionBandView* const row = _rowOfView(rows)) {
        // A step of 1 is enough, as the bands multiply the phase by 32 and 16 themselves.
        _movePhase(task, 1, false);
        refractionDrawBands(row->bands, task->killCountdown);
    }
}
