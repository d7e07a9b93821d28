/*
 * Queues one flat textured quad whose rectangle on the screen is as wide and high as its rectangle
 * of texels, so the cell appears unscaled. Shading of the texture is switched off, which keeps its
 * colours and makes vertex colours needless.
 */
#include "rooms/kit/panels/screen_cell.h"

#include "main/frame/display.h"
#include "main/frame/ordering_tables.h"

void screenCellDraw(s32 x, s32 y, const ScreenCell& cell, s32 entry) {
    POLY_FT4* const quad = allocPrim<POLY_FT4>();
    SetPolyFT4(quad);
    SetShadeTex(quad, 1);
    quad->x0 = quad->x2 = static_cast<s16>(x);
    quad->x1 = quad->x3 = static_cast<s16>(x + cell.width);
    quad->y0 = quad->y1 = static_cast<s16>(y);
    quad->y2 = quad->y3 = static_cast<s16>(y + cell.height);
    quad->u0 = quad->u2 = cell.u;
    quad->u1 = quad->u3 = static_cast<u8>(cell.u + cell.width);
    quad->v0 = quad->v1 = cell.v;
    quad->v2 = quad->v3 = static_cast<u8>(cell.v + cell.height);
    quad->clut = cell.clut;
    quad->tpage = cell.page;
    addPrim(otEntry(entry), quad);
}
