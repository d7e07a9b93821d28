/*
 * Draws pieces of the picture page and signed numbers at places relative to a panel's content, by
 * linking primitives into the ordering table one entry past the panel's own.
 */
#include "gameplay/menus/panel_art.h"

#include "main/frame/display.h"
#include "main/frame/ordering_tables.h"
#include "main/frame/prim_fields.h"
#include "main/text/text_draw.h"

void panelDrawArt(const UiPanel* panel, s32 x, s32 y, const PanelArt& art, u32 colorRgb) {
    SPRT* const sprite = allocPrim<SPRT>();
    SetSprt(sprite);
    setPrimColor(sprite, colorRgb);
    sprite->x0 = static_cast<s16>(panel->contentOriginX.s + x);
    sprite->y0 = static_cast<s16>(panel->contentOriginY.s + y);
    sprite->u0 = art.u;
    sprite->v0 = art.v;
    sprite->w = art.width;
    sprite->h = art.height;
    sprite->clut = art.clut;
    addPrim(otEntry(panel->otIndex.s + 1), sprite);
    // A sprite carries no texture page of its own. Primitives linked later into an entry are drawn
    // earlier, so the page has to be queued after the sprite to be set before it.
    uiQueueTexturePage(panel->otIndex.s + 1, 0);
}

void panelDrawStretchedArt(const UiPanel* panel, const RECT& place, const PanelArt& art, u16 tpage) {
    POLY_FT4* const quad = allocPrim<POLY_FT4>();
    SetPolyFT4(quad);
    // Turns shading off, so the texels keep their own colours and the quad needs none set.
    SetShadeTex(quad, 1);
    const s32 left = panel->contentOriginX.s + place.x, top = panel->contentOriginY.s + place.y;
    setPrimCorners(quad, left, top, left + place.w, top + place.h);
    setPrimTexels(quad, art.u, art.v, art.u + art.width, art.v + art.height);
    quad->clut = art.clut;
    quad->tpage = tpage;
    addPrim(otEntry(panel->otIndex.s + 1), quad);
}

void panelDrawBonus(const UiPanel* panel, s32 x, s32 y, s32 bonus, u32 colorRgb,
                    PanelTextAlignment alignment) {
    // Room for the longest case: a sign, ten digits and the closing zero.
    u8 digits[12];
    textItoaSignPrefixed(digits, bonus);
    panelDrawText(panel, x, y, digits, colorRgb, 0, alignment, 3);
}
