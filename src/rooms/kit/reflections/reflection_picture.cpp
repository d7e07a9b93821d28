/*
 * Keeps a copy of the empty picture in video memory and lays it half-transparently over a
 * reflection. reflectionCopyPicture() has to come first, with the same column as
 * reflectionBlend(). For each blend the figure's box on the screen is measured, compared with the
 * window and then covered by one or more quads that show the same part of the copy.
 */
#include "rooms/kit/reflections/reflection_picture.h"

#include "gameplay/effects/effect_shapes.h"
#include "main/frame/ordering_tables.h"
#include "main/tasks/session.h"
#include "port/hd/background.h"
#include "vantic/libgpu.h"

#include <algorithm>

namespace {

constexpr s16 MIDDLE_X = DISPLAY_WIDTH / 2, MIDDLE_Y = DISPLAY_HEIGHT / 2;
constexpr s32 PAGE_WIDTH = 64;

void _linkDithering(OT_TYPE* entry, s32 on) {
    DR_TPAGE* const setting = allocPrim<DR_TPAGE>();
    SetDrawTPage(setting, 0, on, 0);
    addPrim(entry, setting);
}

// --- The part of the screen that the reflection takes

struct Extent {
    ReflectionWindow box;
    s32 depth;
};

Extent _measure(TmdObject& model, const ReflectionBlend& blend) {
    // In a scene she may lie or sit: her hips tell where she is.
    const bool isInScene = gGameSession->eventState != 0 && model.partCount > 1;
    // Negative y is up. Usually the box reaches from the root 2000 upwards; in a scene it reaches
    // 1000 to both sides of part 1.
    const SVECTOR above = {0, static_cast<s16>(isInScene ? -1000 : -2000), 0, 0};
    const SVECTOR below = {0, static_cast<s16>(isInScene ? 1000 : 0), 0, 0};
    GfxCoord& part = model.coords[isInScene ? 1 : 0];
    actorRenderComposeCoord(&part);
    EffectPoint head, foot;
    effectProject(part.workm, &above, &head);
    effectProject(part.workm, &below, &foot);

    constexpr s32 MARGIN = 16, WIDEST = 95;
    // The reflected head may be below the feet, hence the smaller and the larger of the two. With
    // y at -60 and 20 the box goes from -76 to 36 and is 56 wide to each side. Around x = 130 that
    // is 74 to 186, cut to 160 at the edge of the screen.
    const s32 top = std::min(head.y, foot.y) - MARGIN, bottom = std::max(head.y, foot.y) + MARGIN;
    const s32 halfWidth = blend.isWide ? WIDEST : std::min((bottom - top) / 2, WIDEST);
    const s32 depth = blend.isAtHead ? head.depth + 10 : foot.depth;
    return {{static_cast<s16>(std::max<s32>(foot.x - halfWidth, WHOLE_SCREEN.left)),
             static_cast<s16>(std::min<s32>(foot.x + halfWidth, WHOLE_SCREEN.right)),
             static_cast<s16>(std::max<s32>(top, WHOLE_SCREEN.top)),
             static_cast<s16>(std::min<s32>(bottom, WHOLE_SCREEN.bottom))},
            depth};
}

bool _meet(const ReflectionWindow& a, const ReflectionWindow& b) {
    // Boxes that only touch at an edge don't meet.
    return a.top < b.bottom && a.bottom > b.top && a.left < b.right && a.right > b.left;
}

void _linkCopy(OT_TYPE* entry, const ReflectionWindow& box, s32 copyX, s32 blendMode, bool isShaded) {
    const s32 origin = copyX + MIDDLE_X;
    // Texture coordinates have 8 bits and count from the page, so the page starts at the last
    // multiple of 64 before the box. The left edge is then at most 63. With the greatest width of
    // 2 * 95 the right edge is at most 253 and still fits.
    const s32 pageX = (origin + box.left) / PAGE_WIDTH * PAGE_WIDTH;
    POLY_FT4* const quad = allocPrim<POLY_FT4>();
    SetPolyFT4(quad);
    SetSemiTrans(quad, 1);
    SetShadeTex(quad, !isShaded);
    // 128 leaves the colors of a shaded texture as they are.
    quad->r0 = quad->g0 = quad->b0 = 128;
    quad->tpage = GetTPage(TEXELS_15_BIT, blendMode, pageX, FRAME_CAPTURE_Y);
    quad->x0 = quad->x2 = box.left;
    quad->x1 = quad->x3 = box.right;
    quad->y0 = quad->y1 = box.top;
    quad->y2 = quad->y3 = box.bottom;
    quad->u0 = quad->u2 = static_cast<u8>(box.left + origin - pageX);
    quad->u1 = quad->u3 = static_cast<u8>(box.right + origin - pageX);
    quad->v0 = quad->v1 = static_cast<u8>(box.top + MIDDLE_Y);
    quad->v2 = quad->v3 = static_cast<u8>(box.bottom + MIDDLE_Y);
    // Linked in the ordinary way only if the background code doesn't take the quad.
    if (!cyBackgroundQueueReflection(entry, gDisplayState.drawBuffer, quad)) {
        addPrim(entry, quad);
    }
}

} // namespace

void reflectionCopyPicture(s16 pictureX) {
    frameCopyQueue(otEntry(OT_LAST_ENTRY), pictureX, frameDrawnArea());
}

bool reflectionBlend(s16 pictureX, TmdObject& model, const ReflectionBlend& blend) {
    const Extent extent = _measure(model, blend);
    if (!_meet(extent.box, blend.window)) {
        return false;
    }
    constexpr s32 IN_FRONT = 15; // of the reflection, in entries
    // Half of both, their sum, their difference: from `mix` on, the last comes first.
    constexpr s32 BLENDS = 3;
    // Reflections lie behind their own depth by `otOffset`. With 31 the copy goes 31 - 15 = 16
    // entries behind that depth, in front of the figure. Far away the sum could pass the end of
    // the table, so it is limited.
    OT_TYPE* const entry =
        std::min(otEntryAtDepth(extent.depth) + model.otOffset - IN_FRONT, otEntry(OT_LAST_ENTRY));
    // A primitive added later to the same entry is drawn earlier. So this one, linked first, turns
    // dithering on again after the copies, and the one linked last turns it off before them.
    _linkDithering(entry, 1);
    for (s32 mode = blend.mix; mode < BLENDS; mode++) {
        _linkCopy(entry, extent.box, pictureX, mode, blend.mix == REFLECTION_BRIGHTER);
    }
    _linkDithering(entry, 0);
    return true;
}
