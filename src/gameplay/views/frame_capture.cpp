// Copies the picture drawn so far.
#include "gameplay/views/frame_capture.h"

#include "gameplay/views/view.h"
#include "main/frame/ordering_tables.h"
#include "vantic/libgpu.h"
#include "vantic/libgte.h"

namespace {

constexpr s16 MIDDLE_X = DISPLAY_WIDTH / 2, MIDDLE_Y = DISPLAY_HEIGHT / 2;
constexpr s16 BUFFER_LINES = 272; // from one display buffer to the other
constexpr s32 PAGE_LINES = 256;

/// What is linked last is drawn first.
template <typename Prim, typename Set> void _link(OT_TYPE* entry, Set set) {
    Prim* const prim = allocPrim<Prim>();
    set(prim);
    addPrim(entry, prim);
}

void _linkOffset(OT_TYPE* entry, s16 x, s16 y) {
    // Positions count from the middle of the picture: for a copy at column 448, 320 pixels wide,
    // the offset is 608, and x0 = -160 lands on 448.
    const u16 middle[] = {static_cast<u16>(x + MIDDLE_X), static_cast<u16>(y + MIDDLE_Y)};
    _link<DR_OFFSET>(entry, [&](DR_OFFSET* prim) { SetDrawOffset(prim, middle); });
}
void _linkArea(OT_TYPE* entry, const RECT& area) {
    _link<DR_AREA>(entry, [&](DR_AREA* prim) { SetDrawArea(prim, &area); });
}
void _linkMaskSetting(OT_TYPE* entry, s32 on) {
    _link<DR_STP>(entry, [on](DR_STP* prim) { SetDrawStp(prim, on); });
}

// Half a picture at a time, as a 15-bit texture page is 256 texels wide. The right half starts at
// column 160, which is texel 32 of the page at 128.
void _linkHalf(OT_TYPE* entry, s16 x, s32 pageX, u8 u) {
    const u8 buffer = gDisplayState.drawBuffer;
    _link<SPRT>(entry, [&](SPRT* prim) {
        SetSprt(prim);
        SetShadeTex(prim, 1);
        prim->x0 = x;
        prim->y0 = -MIDDLE_Y;
        prim->w = MIDDLE_X;
        prim->h = DISPLAY_HEIGHT;
        prim->u0 = u;
        prim->v0 = static_cast<u8>(buffer * (BUFFER_LINES - PAGE_LINES));
    });
    _link<DR_TPAGE>(entry, [&](DR_TPAGE* prim) {
        SetDrawTPage(prim, 1, 1, GetTPage(TEXELS_15_BIT, 0, pageX, buffer * PAGE_LINES));
    });
}

} // namespace

RECT frameDrawnArea() {
    return {0, static_cast<s16>(gDisplayState.drawBuffer * BUFFER_LINES), DISPLAY_WIDTH, DISPLAY_HEIGHT};
}

// Linked in reverse. As drawn: area and offset of the copy, marking on, the tile, both halves over
// it, then offset, marking and area for the rest of the frame. What the entry already holds is
// drawn after the copy and isn't in it.
void frameCopyQueue(OT_TYPE* entry, s16 x, const RECT& shown) {
    _linkArea(entry, shown);
    _linkMaskSetting(entry, 0);
    _linkOffset(entry, 0, frameDrawnArea().y);
    _linkHalf(entry, -MIDDLE_X, 0, 0);
    _linkHalf(entry, 0, 128, 32);
    // Black would be transparent in the copy.
    _link<TILE>(entry, [](TILE* prim) {
        SetTile(prim);
        // Texels of 0 aren't drawn, so the tile stays visible there.
        prim->r0 = prim->g0 = prim->b0 = 2;
        prim->x0 = -MIDDLE_X;
        prim->y0 = -MIDDLE_Y;
        prim->w = DISPLAY_WIDTH;
        prim->h = DISPLAY_HEIGHT;
    });
    // Only marked pixels are translucent where the copy is laid over something.
    _linkMaskSetting(entry, 1);
    _linkOffset(entry, x, FRAME_CAPTURE_Y);
    _linkArea(entry, {x, FRAME_CAPTURE_Y, DISPLAY_WIDTH, DISPLAY_HEIGHT});
}

void frameCaptureQueue(s32 entry) {
    OT_TYPE* const place = otEntry(entry);
    RECT shown = frameDrawnArea();
    const SpriteDrawArea* const area = spriteGetViewDrawAreas();
    if (area && otEntryAtDepth(area->restoreDepth) < place) {
        const s16 top = shown.y;
        shown = area->clipRect;
        shown.y = static_cast<s16>(shown.y + top);
    }
    frameCopyQueue(place, FRAME_CAPTURE_X, shown);
}

void frameCaptureBehind(GfxCoord& joint, s32 entries) {
    constexpr SVECTOR MIDDLE = {};
    actorRenderComposeCoord(&joint);
    SetRotMatrix(&joint.workm);
    SetTransMatrix(&joint.workm);
    DVECTOR point;
    s32 depthCue, flag;
    const s32 depth = RotTransPers(&MIDDLE, &point, &depthCue, &flag);
    // Sixteen steps of depth make an entry, so 160 gives 10. A negative flag reports an error in
    // the projection, and the depth is left out.
    frameCaptureQueue(flag < 0 ? entries : (depth >> 4) + entries);
}
