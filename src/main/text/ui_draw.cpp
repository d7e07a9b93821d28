// What panels are drawn with: frames, labels, separators, bevelled and filled rectangles.
#include "main/frame/display.h"
#include "main/frame/ordering_tables.h"
#include "main/frame/prim_fields.h"
#include "main/frame/screen_overlay.h"
#include "main/text/text_draw.h"
#include "main/text/ui_frame.h"
#include "vantic/libgte.h"

namespace {

// Builds GPU primitives for frames, labels, separators and filled shapes and links them into
// ordering table entries. Entries with a higher index are drawn earlier and so lie further back.
// Within one entry addPrim puts the newest primitive first, so whatever is added last is drawn
// first. The order of calls here depends on that: backgrounds follow the borders that cover them,
// and draw modes and texture windows follow the primitives they govern. Panel functions take
// positions relative to the panel's content origin, while the frame functions take screen
// coordinates with the origin at the centre.
constexpr u16 CLUT_FRAME = clutAt(48, 240);
constexpr u16 CLUT_BACKGROUND = clutAt(240, 240);
constexpr u16 CLUT_PULSING_BACKGROUND = clutAt(64, 242);

constexpr u16 UI_PAGE = 0x1E;
constexpr u8 TILE_V = 80;
// Left texel of each tile; they share the row that starts at TILE_V.
enum TileU : u8 {
    TILE_TOP_LEFT = 0,
    TILE_TOP = 8,
    TILE_TOP_RIGHT = 16,
    TILE_LEFT = 24,
    TILE_RIGHT = 32,
    TILE_BOTTOM_LEFT = 40,
    TILE_BOTTOM = 48,
    TILE_BOTTOM_RIGHT = 56,
    TILE_HORIZONTAL_SEPARATOR = 104,
    TILE_VERTICAL_SEPARATOR = 112,
};
constexpr s32 TILE_SIZE = 8;
/// The background repeats these texels.
constexpr RECT BACKGROUND_TEXELS = {0, 0, 32, 32};

constexpr u32 BEVEL_DARK = 0x101810;
constexpr u32 BEVEL_LIGHT = 0x506058;
constexpr u32 LABEL_BACKGROUND = 0x021002;
constexpr u32 LABEL_ACTIVE = 0x806020;
constexpr u32 LABEL_INACTIVE = 0x505040;
constexpr u32 LABEL_TITLE = 0x707060;

void _addDrawMode(s32 entry, u32 mode) {
    DR_TPAGE* prim = allocPrim<DR_TPAGE>();
    prim->len = 1;
    // The packet is filled by hand: one word that holds the command, the dither bit and the
    // caller's page and blend bits.
    prim->code[0] = GPU_DRAW_MODE | GPU_DRAW_MODE_DITHER | mode;
    addPrim(otEntry(entry), prim);
}

void _addTextureWindow(s32 entry, const RECT& texels) {
    DR_TWIN* window = allocPrim<DR_TWIN>();
    SetTexWindow(window, &texels);
    addPrim(otEntry(entry), window);
}

// An SPRT_8 has no texture page field, so the caller must also queue the page, after its sprites,
// in the same entry.
void _addCorner(s32 entry, s32 x, s32 y, TileU tile) {
    SPRT_8* sprite = allocPrim<SPRT_8>();
    SetSprt8(sprite);
    SetShadeTex(sprite, 1);
    setPrimColor(sprite, 0x808080);
    sprite->x0 = static_cast<s16>(x);
    sprite->y0 = static_cast<s16>(y);
    sprite->u0 = tile;
    sprite->v0 = TILE_V;
    sprite->clut = CLUT_FRAME;
    addPrim(otEntry(entry), sprite);
}

/// Where a tile's texels end. A stretched one must stop short of its neighbour, which rounding would reach.
s32 _lastTexel(s32 pixels) {
    // A length of 100 gives 7 and a length of 3 gives 3, so a short tile is cut off and not
    // squeezed. Exactly 8 gives 8, one texel per pixel.
    return pixels > TILE_SIZE ? TILE_SIZE - 1 : pixels;
}

/// Stretches a tile; nothing when that leaves no area.
void _addStretchedTile(s32 entry, s32 left, s32 top, s32 right, s32 bottom, TileU tile) {
    // Reached for frames at most 16 pixels across, as while a panel opens: the two corners then
    // leave nothing between them.
    if (left >= right || top >= bottom) {
        return;
    }
    POLY_FT4* quad = allocPrim<POLY_FT4>();
    SetPolyFT4(quad);
    SetShadeTex(quad, 1);
    setPrimColor(quad, 0x808080);
    setPrimCorners(quad, left, top, right, bottom);
    setPrimTexels(quad, tile, TILE_V, tile + _lastTexel(right - left), TILE_V + _lastTexel(bottom - top));
    quad->clut = CLUT_FRAME;
    quad->tpage = UI_PAGE;
    addPrim(otEntry(entry), quad);
}

// --- The background

/// Grey levels; the colours run from the screen's centre line to both sides.
struct BackgroundShade {
    u8 topCentre, bottomEdge, bottomCentre, topEdge;
};
constexpr BackgroundShade SHADE_DEFAULT = {0x40, 0x80, 0xA8, 0x30};
constexpr BackgroundShade SHADE_TRANSLUCENT = {0x80, 0x50, 0x60, 0x70};

BackgroundShade _pulsingShade() {
    // A full turn is 4096, so the pulse repeats every 64 animation frames. The sine's peak of 4096
    // becomes 32, so the pulse runs from -32 to 32.
    const s32 pulse = rsin(static_cast<s32>(gDisplayState.animFrame * 64)) / 128;
    // Keeps the level from dropping below 1 and wrapping in the byte. At a pulse of 32 the base 16
    // gives 1 and the base 96 gives 64; at -32 the highest base, 144, gives 176, which still fits.
    const auto level = [pulse](s32 base) { return static_cast<u8>(base - 2 - pulse < 0 ? 1 : base - pulse); };
    return {level(32), level(96), level(144), level(16)};
}

// The low four bits of a style hold its kind and are compared as a number; translucency is tested
// first, so its shades win over the pulsing ones.
BackgroundShade _shadeOf(s32 style) {
    if (style & UI_STYLE_TRANSLUCENT) {
        return SHADE_TRANSLUCENT;
    }
    return (style & 15) == UI_STYLE_PULSING ? _pulsingShade() : SHADE_DEFAULT;
}

struct ShadedSpan {
    s32 left, right, u;
    u8 topLeft, topRight, bottomLeft, bottomRight;
};

// Draws one side of the background at one texel per pixel. The coordinates run on past the 32
// texel pattern, and the texture window in force wraps them. The corners go top left, top right,
// bottom left, bottom right.
void _addBackgroundSpan(s32 entry, const RECT& inner, u16 clut, const ShadedSpan& span) {
    if (span.left >= span.right) {
        return;
    }
    POLY_GT4* quad = allocPrim<POLY_GT4>();
    SetPolyGT4(quad);
    setPrimCorners(quad, span.left, inner.y, span.right, inner.y + inner.h);
    setPrimTexels(quad, span.u, 0, span.u + span.right - span.left, inner.h);
    quad->r0 = quad->g0 = quad->b0 = span.topLeft;
    quad->r1 = quad->g1 = quad->b1 = span.topRight;
    quad->r2 = quad->g2 = quad->b2 = span.bottomLeft;
    quad->r3 = quad->g3 = quad->b3 = span.bottomRight;
    quad->clut = clut;
    quad->tpage = UI_PAGE;
    addPrim(otEntry(entry), quad);
}

// Splits the background at x = 0 so that the gradient can turn there. An inner rectangle at x =
// -40 with width 100 gives spans from -40 to 0 and from 0 to 60. One that lies wholly on one side
// leaves the other span empty, and the span function drops it.
void _addBackground(s32 entry, const RECT& inner, s32 style) {
    if (inner.w <= 0 || inner.h <= 0) {
        return;
    }
    const BackgroundShade shade = _shadeOf(style);
    const u16 clut = (style & 15) == UI_STYLE_PULSING ? CLUT_PULSING_BACKGROUND : CLUT_BACKGROUND;
    const s32 right = inner.x + inner.w;
    const s32 leftPartEnd = right < 0 ? right : 0;
    const s32 rightPartStart = inner.x > 0 ? inner.x : 0;
    // The right span takes up the pattern where the left one stopped: 40 pixels on the left make
    // it start at texel 40 % 32 = 8, so no seam shows at the centre.
    const s32 leftWidth = inner.x < leftPartEnd ? leftPartEnd - inner.x : 0;

    // An empty window switches the repeating off. Added first, it is drawn after both spans, so
    // the frame's tiles, which come later still, get their plain texels.
    _addTextureWindow(entry, {});
    _addBackgroundSpan(entry, inner, clut,
                       {.left = inner.x,
                        .right = leftPartEnd,
                        .u = 0,
                        .topLeft = shade.topEdge,
                        .topRight = shade.topCentre,
                        .bottomLeft = shade.bottomEdge,
                        .bottomRight = shade.bottomCentre});
    _addBackgroundSpan(entry, inner, clut,
                       {.left = rightPartStart,
                        .right = right,
                        .u = leftWidth % BACKGROUND_TEXELS.w,
                        .topLeft = shade.topCentre,
                        .topRight = shade.topEdge,
                        .bottomLeft = shade.bottomCentre,
                        .bottomRight = shade.bottomEdge});
    // Added last, hence in force before the spans are drawn.
    _addTextureWindow(entry, BACKGROUND_TEXELS);
}

/// The screen behind the panel grows darker as it opens.
void _addScreenDimming(s32 entry, s32 animationTicks) {
    TILE* tile = allocPrim<TILE>();
    SetTile(tile);
    SetSemiTrans(tile, 1);
    // The grey is subtracted from the screen: a count of 9 takes away nothing and 0 takes away the
    // full 72. Counts above 9 would go negative and wrap to a strong dimming.
    tile->r0 = tile->g0 = tile->b0 = static_cast<u8>(72 - 8 * (animationTicks & 0xFF));
    tile->x0 = ui::SCREEN.x;
    tile->y0 = ui::SCREEN.y;
    tile->w = ui::SCREEN.w;
    tile->h = ui::SCREEN.h;
    addPrim(otEntry(entry), tile);
    // Selects subtractive blending for the tile, so it has to be linked after it.
    _addDrawMode(entry, BLEND_SUBTRACT << 5);
}

// --- Labels

void _addHorizontalSeparator(s32 entry, s32 left, s32 right, s32 centerY) {
    _addStretchedTile(entry, left, centerY - 4, right, centerY + 3, TILE_HORIZONTAL_SEPARATOR);
}

// The text comes first because its end decides how wide the slab is. The slab joins the entry the
// text asked for and, added later, is drawn behind it; the underline lies one entry further back.
void _uiDrawUnderlinedLabel(s32 otIndex, s32 x, s32 y, const char* label, u32 color) {
    TextDrawReq request = {.x = static_cast<s16>(x + 2),
                           .y = static_cast<s16>(y + 5),
                           .otIndex = otIndex + 1,
                           .colorRgb = color,
                           .glyphTable = 5,
                           .alignment = 0,
                           .drawMode = 0,
                           .vBias = 0};
    const s32 end = textDrawString(&request, textBytes(label));

    POLY_F4* slab = allocPrim<POLY_F4>();
    SetPolyF4(slab);
    setPrimColor(slab, LABEL_BACKGROUND);
    setPrimCorners(slab, x, y, end, y + 7);
    // Pulls the upper right corner out by 3 pixels, so the slab ends in a slant.
    slab->x1 = static_cast<s16>(end + 3);
    addPrim(otEntry(otIndex + 1), slab);
    if (*label) {
        _addHorizontalSeparator(otIndex + 2, x, end, y + 7);
    }
}

/// On the frame's top left corner, in front of the panel's content.
void _drawCornerLabel(const UiPanel* panel, const char* label, u32 color) {
    // Uses the bounds as shown, so the label moves with a panel that is opening or closing.
    const RECT bounds = ui::shownBounds(*panel);
    _uiDrawUnderlinedLabel(panel->otIndex.s - 1, bounds.x + 1, bounds.y + 1, label, color);
}

void _addLine(s32 entry, u32 color, const s32 (&points)[3][2]) {
    LINE_F3* line = allocPrim<LINE_F3>();
    SetLineF3(line);
    setPrimColor(line, color);
    line->x0 = static_cast<s16>(points[0][0]);
    line->y0 = static_cast<s16>(points[0][1]);
    line->x1 = static_cast<s16>(points[1][0]);
    line->y1 = static_cast<s16>(points[1][1]);
    line->x2 = static_cast<s16>(points[2][0]);
    line->y2 = static_cast<s16>(points[2][1]);
    addPrim(otEntry(entry), line);
}

} // namespace

void ui::addDrawArea(s32 otEntryIndex, const RECT& area) {
    // A drawing area is given in video memory coordinates, not relative to the screen's centre,
    // and the second buffer starts 272 lines down. The whole screen, at -160, -120, becomes 0, 0
    // for buffer 0 and 0, 272 for buffer 1.
    const s32 bufferY = gDisplayState.drawBuffer * 272;
    RECT onBuffer = area;
    onBuffer.x = static_cast<s16>(area.x + 160);
    onBuffer.y = static_cast<s16>(area.y + 120 + bufferY);
    DR_AREA* prim = allocPrim<DR_AREA>();
    SetDrawArea(prim, &onBuffer);
    addPrim(otEntry(otEntryIndex), prim);
}

// Links everything into one entry, from front to back: corners, edges, background, dimming. Right
// and bottom are exclusive ends, one past the bounds' width and height.
void ui::drawFrame(const RECT& bounds, s32 otIndex, s32 style, s32 animationTicks) {
    const s32 entry = otIndex + 3;
    const s32 left = bounds.x;
    const s32 top = bounds.y;
    const s32 right = left + bounds.w + 1;
    const s32 bottom = top + bounds.h + 1;
    const s32 innerLeft = left + TILE_SIZE;
    const s32 innerTop = top + TILE_SIZE;
    const s32 innerRight = right - TILE_SIZE;
    const s32 innerBottom = bottom - TILE_SIZE;

    if (right - left >= TILE_SIZE && bottom - top >= TILE_SIZE) {
        _addCorner(entry, left, top, TILE_TOP_LEFT);
        _addCorner(entry, innerRight, top, TILE_TOP_RIGHT);
        _addCorner(entry, left, innerBottom, TILE_BOTTOM_LEFT);
        _addCorner(entry, innerRight, innerBottom, TILE_BOTTOM_RIGHT);
        // The corner sprites need this page; the stretched tiles carry their own.
        uiQueueTexturePage(entry, 0);
    }
    _addStretchedTile(entry, innerLeft, top, innerRight, innerTop, TILE_TOP);
    _addStretchedTile(entry, innerLeft, innerBottom, innerRight, bottom, TILE_BOTTOM);
    _addStretchedTile(entry, left, innerTop, innerLeft, innerBottom, TILE_LEFT);
    _addStretchedTile(entry, innerRight, innerTop, right, innerBottom, TILE_RIGHT);
    // The inner rectangle starts 2 pixels inside the bounds and so reaches under the 8 pixel
    // border. It must be added after the border to be drawn beneath it.
    _addBackground(entry, ui::innerRect(bounds), style);
    if (style & UI_STYLE_DIM_SCREEN) {
        // Comes last so that it darkens what is behind the panel and not the panel itself.
        _addScreenDimming(entry, animationTicks);
    }
}

void uiDrawRectFrame(RECT* rect, s32 otIndex, s32 style, const char* title) {
    // Takes back the 3 that drawFrame adds, so the frame lands in the given entry. The title's
    // parts go 2 and 3 entries in front of it, which means the index must be at least 3.
    ui::drawFrame(*rect, otIndex - 3, style, 0);
    if (title) {
        _uiDrawUnderlinedLabel(otIndex - 4, rect->x + 1, rect->y + 1, title, LABEL_TITLE);
    }
}

void uiDrawPanelLabel(UiPanel* panel, const char* label) {
    _drawCornerLabel(panel, label, panel->control == 1 ? LABEL_ACTIVE : LABEL_INACTIVE);
}

void uiDrawTitle(UiPanel* panel, const char* title) {
    _drawCornerLabel(panel, title, LABEL_TITLE);
}

// Keeps the label lit while the first child's panel has control, unless that child is of the
// titled kind. Further children are not looked at.
void uiDrawPanelLabelWithChildFocus(UiPanel* panel, const char* label) {
    const Task* child = uiObjectOf(panel)->owner->firstChild;
    bool isActive = panel->control == 1;
    // The callback is compared before the child is read as a panel object, since a child task may
    // be something else.
    if (!isActive && child && child->callback == _uiDispatchPanelLifecycle) {
        const UiPanel& childPanel = uiObjectOf(child)->panel;
        isActive = childPanel.control == 1 && (childPanel.style & 15) != UI_STYLE_TITLED;
    }
    _drawCornerLabel(panel, label, isActive ? LABEL_ACTIVE : LABEL_INACTIVE);
}

void uiDrawBeveledRect(const UiPanel* panel, s32 left, s32 top, s32 width, s32 height, u32 colorWord,
                       s32 raisedBevel) {
    const s32 entry = panel->otIndex.s + 1;
    const s32 x0 = panel->contentOriginX.s + left;
    const s32 y0 = panel->contentOriginY.s + top;
    const s32 x1 = x0 + width;
    const s32 y1 = y0 + height;
    // Fills the inside without touching the outline, so it cannot cover the lines although it
    // shares their entry and is drawn after them.
    uiFillRectInterior(panel, left, top, width, height, colorWord);
    // Right and bottom edges, then top and left. The ends at x0 + 1 and x1 - 1 keep the two
    // strokes from sharing a corner pixel.
    _addLine(entry, raisedBevel ? BEVEL_DARK : BEVEL_LIGHT, {{x1, y0}, {x1, y1}, {x0 + 1, y1}});
    _addLine(entry, raisedBevel ? BEVEL_LIGHT : BEVEL_DARK, {{x1 - 1, y0}, {x0, y0}, {x0, y1}});
}

void uiDrawRaisedRect(const UiPanel* panel, s32 left, s32 top, s32 width, s32 height, u32 colorWord) {
    uiDrawBeveledRect(panel, left, top, width, height, colorWord, 1);
}

void uiDrawRecessedRect(const UiPanel* panel, s32 left, s32 top, s32 width, s32 height, u32 colorWord) {
    uiDrawBeveledRect(panel, left, top, width, height, colorWord, 0);
}

void uiFillRectInterior(const UiPanel* panel, s32 left, s32 top, s32 width, s32 height, u32 colorWord) {
    // A colour word of 0 means no fill. Black can still be asked for with the semi-transparency
    // bit set, as the word is then not 0.
    if (!colorWord || width < 2) {
        return;
    }
    // Sits above the 24 colour bits, so one word carries both the colour and the choice of
    // blending.
    constexpr u32 SEMI_TRANSPARENT = 0x02000000;
    TILE* tile = allocPrim<TILE>();
    SetTile(tile);
    SetSemiTrans(tile, (colorWord & SEMI_TRANSPARENT) != 0);
    setPrimColor(tile, colorWord);
    tile->x0 = static_cast<s16>(panel->contentOriginX.s + left + 1);
    tile->y0 = static_cast<s16>(panel->contentOriginY.s + top + 1);
    tile->w = static_cast<s16>(width - 1);
    tile->h = static_cast<s16>(height - 1);
    addPrim(otEntry(panel->otIndex.s + 1), tile);
}

void uiDrawHorizontalSeparator(const UiPanel* panel, s32 left, s32 right, s32 centerY) {
    const s32 x = panel->contentOriginX.s;
    _addHorizontalSeparator(panel->otIndex.s + 2, x + left, x + right, panel->contentOriginY.s + centerY);
}

void uiDrawVerticalSeparator(const UiPanel* panel, s32 top, s32 bottom, s32 centerX) {
    const s32 x = panel->contentOriginX.s + centerX;
    const s32 y = panel->contentOriginY.s;
    // Exactly 8 pixels wide, so the tile is stretched along its height only.
    _addStretchedTile(panel->otIndex.s + 2, x - 3, y + top, x + 5, y + bottom, TILE_VERTICAL_SEPARATOR);
}

void uiDrawFlatCaret(const UiPanel* panel, s32 tipX, s32 tipY, u32 colorRgb, s32 pointsDown) {
    const s32 x = panel->contentOriginX.s + tipX;
    const s32 y = panel->contentOriginY.s + tipY;
    POLY_F3* caret = allocPrim<POLY_F3>();
    SetPolyF3(caret);
    // Doubles the three channels at once, so each must stay below 0x80 or it carries into the
    // next: 0x0D287F becomes 0x1A50FE. Textured text treats 0x80 as full brightness, a flat
    // polygon 0xFF.
    setPrimColor(caret, colorRgb * 2);
    caret->x0 = static_cast<s16>(x);
    caret->y0 = static_cast<s16>(y);
    caret->x1 = static_cast<s16>(pointsDown ? x - 3 : x - 4);
    caret->x2 = static_cast<s16>(pointsDown ? x + 4 : x + 5);
    caret->y1 = caret->y2 = static_cast<s16>(pointsDown ? y - 4 : y + 5);
    addPrim(otEntry(panel->otIndex.s + 1), caret);
}

// Call this after the entry's sprites have been added, so that it takes effect before them. The
// blend mode goes into bits 5 and 6.
void uiQueueTexturePage(s32 otIndex, s32 blendMode) {
    _addDrawMode(otIndex, UI_PAGE | (blendMode & 3) << 5);
}
