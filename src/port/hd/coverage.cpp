// How far each display buffer's picture reaches to the left and right of the console's own, and with it
// whether the video layer shows it wide.
#include "port/hd/hd_internal.h"

#include "vantic/video.h"

#include <algorithm>
#include <iterator>
#include <utility>

namespace host {
namespace {

constexpr HdSpan NATIVE;

/// The buffer's span; null for any other line of video memory.
HdSpan* _coverage(s32 row) {
    // The spans lie in the same order as BUFFER_ROWS, so a row's index there is also its span's
    // index.
    const auto found = std::find(std::begin(BUFFER_ROWS), std::end(BUFFER_ROWS), row);
    return found == std::end(BUFFER_ROWS) ? nullptr : gHd.coverage + (found - BUFFER_ROWS);
}

/// Whether the span fills a picture of 16 to 9, and is no wider than a pack's can be.
bool _fillsWidescreen(const HdSpan& span) {
    // 240 lines at 16 to 9 need 426.7 columns. The narrowest span that passes, -54 to 374, has
    // 428; the widest, -96 to 416, has 512.
    constexpr s32 NARROWEST = 428;
    return span.end - span.start >= NARROWEST && span.end >= 374 && span.end <= 416 && span.start >= -96 &&
           span.start <= -54;
}

bool _spillsOnBothSides(const HdSpan& span) {
    return span.start < NATIVE.start && span.end > NATIVE.end;
}

/// The display's lines y1 to y2, y2 not included.
void _setDisplayLines(u32 y1, u32 y2) {
    // The first line sits in the low ten bits and the end line above them: 0 to 256 gives
    // 0x07000000 | 256 << 10 = 0x07040000.
    constexpr u32 VERTICAL_RANGE = 0x07000000;
    Vantic_GpuDisplayCommand(VERTICAL_RANGE | y2 << 10 | y1);
}

constexpr s32 WIDE_RENDER_LINES = 256;

} // namespace

// A screen height of 0 counts as the full picture height.
bool displayIsPlain(const DISPENV& display) {
    constexpr s32 LOWEST_SCREEN = 2;
    return display.disp.w == PICTURE_WIDTH && display.disp.h == PICTURE_HEIGHT && !display.isrgb24 &&
           (display.screen.h == 0 || display.screen.h == PICTURE_HEIGHT) && display.screen.y <= LOWEST_SCREEN;
}

// Gives the number of lines to render, which the caller must hand to endWideRender: that is how it
// knows whether the display's range was changed. DrawSync lets the drawing under way finish before
// the range moves.
s32 beginWideRender(bool wide, const DISPENV& display) {
    if (!wide || !Vantic_VideoGetWidescreen() || !displayIsPlain(display)) {
        return PICTURE_HEIGHT;
    }
    DrawSync(0);
    _setDisplayLines(0, WIDE_RENDER_LINES);
    return WIDE_RENDER_LINES;
}

void endWideRender(s32 lines, const DISPENV& display) {
    if (lines != WIDE_RENDER_LINES) {
        return;
    }
    DrawSync(0);
    constexpr s32 FIRST_LINE = 16, PAL_SHIFT = 3;
    const s32 top = display.screen.y + FIRST_LINE + (GetVideoMode() != 0 ? PAL_SHIFT : 0);
    _setDisplayLines(static_cast<u32>(top), static_cast<u32>(top + PICTURE_HEIGHT));
}

} // namespace host

using namespace host;

// Tells the video layer, the engine's culling and the stored span the same answer, and returns it.
// A span that doesn't fill the screen is stored as the native one, not as it was given.
s32 cyBackgroundSetCoverage(s32 row, s32 start, s32 end) {
    HdSpan span = {start, end};
    HdSpan* const coverage = _coverage(row);
    const bool isWideEnough = gHd.requestedWidescreen && _fillsWidescreen(span);
    // Nothing would change, so the calls below are spared. A held door frame must not leave here,
    // since it has yet to be let go.
    if (!isWideEnough && !gHd.heldDoorFrame && coverage && *coverage == NATIVE &&
        !Vantic_VideoGetWidescreen()) {
        return 0; // as it is in every frame without widescreen
    }
    // The video layer is asked even when the answer is no, as that switches it back. It may also
    // refuse, by returning something other than 0, and then the picture stays native.
    const bool isWide = Vantic_VideoSetWidescreen(isWideEnough) == 0 && isWideEnough;
    if (!isWide) {
        gHd.heldDoorFrame = false;
        span = NATIVE;
    }
    if (coverage) {
        *coverage = span;
    }
    Vantic_VideoSetWidescreenPicture(row, span.start, span.end);
    if (!isWide) {
        Vantic_VideoSetWidescreenNativePolygons(1);
    }
    gHd.engine.modelCullSetWide(isWide);
    return isWide;
}

// On 0 the caller's start and end are left unwritten.
s32 cyBackgroundGetCoverage(s32 row, s32* start, s32* end) {
    const HdSpan* const coverage = _coverage(row);
    if (!gHd.requestedWidescreen || !coverage || !_spillsOnBothSides(*coverage)) {
        return 0;
    }
    *start = coverage->start;
    *end = coverage->end;
    return 1;
}

s32 cyBackgroundCopyDoorCoverage(s32 fromRow, s32 toRow) {
    s32 start, end;
    // The second call runs only when the first has filled start and end. Its result is stored
    // last, over whatever cyBackgroundSetCoverage did to the flag.
    gHd.heldDoorFrame =
        cyBackgroundGetCoverage(fromRow, &start, &end) && cyBackgroundSetCoverage(toRow, start, end);
    return gHd.heldDoorFrame;
}

s32 cyBackgroundKeepDoorCoverage(s32 ask) {
    // Can only let go: after one call with 0, a later call with 1 still gives 0, until another
    // door copies its coverage.
    gHd.heldDoorFrame &= ask != 0;
    return gHd.heldDoorFrame;
}

// Turning it on only records the wish. The picture stays native until cyBackgroundSetCoverage is
// given a span that is wide enough.
void cyBackgroundSetWidescreen(s32 on) {
    std::fill(std::begin(gHd.coverage), std::end(gHd.coverage), NATIVE);
    gHd.heldDoorFrame = false;
    gHd.requestedWidescreen = on != 0;
    Vantic_VideoSetWidescreenDisplayOnly(1);
    Vantic_VideoSetWidescreenNativePolygons(1);
    Vantic_VideoSetWidescreen(0);
}

s32 cyBackgroundGetWidescreen() {
    return gHd.requestedWidescreen;
}

void cyBackgroundRequestNativeFrame(s32 buffer) {
    if (buffer == 0 || buffer == 1) {
        gHd.nativeFrames |= 1u << buffer;
    }
}

s32 cyBackgroundConsumeNativeFrame(s32 row) {
    const HdSpan* const coverage = _coverage(row);
    // The span's place in the array is the buffer's number, so the second buffer has bit 2. With
    // both requests set, 3 becomes 1 and the answer is 3 & 2, which is not 0. A row that is no
    // buffer has no bit, and clears nothing.
    const u32 bit = coverage ? 1u << (coverage - gHd.coverage) : 0;
    return (std::exchange(gHd.nativeFrames, gHd.nativeFrames & ~bit) & bit) != 0;
}
