// The few functions of the extended graphics library that the game links: two display buffers and their
// clearing.
#include "vantic/libgpu/library.h"
#include "vantic/libgte.h"

namespace {

DRAWENV GsDRAWENV;
DISPENV GsDISPENV;
u16 PSDIDX;                 // the buffer being drawn, 0 or 1
u16 PSDOFSX[2], PSDOFSY[2]; // where the buffers lie
s16 HWD0, VWD0;             // the screen's size
TILE tile_bg_clear[2];

} // namespace

void gpu_init(s32 w, s32 h, s32 mode, s32 dither, s32 vram) {
    ResetGraph((mode & 0x30) == 0x30 ? 3 : 0);
    GsDRAWENV.dtd = static_cast<u8>(dither);
    PutDrawEnv(&GsDRAWENV);
    GsDISPENV.disp.w = static_cast<s16>(w);
    GsDISPENV.disp.h = static_cast<s16>(h);
    if (GetVideoMode() == 1) {
        GsDISPENV.screen.y = 24;
        GsDISPENV.pad0 = 1;
    }
    GsDISPENV.isrgb24 = static_cast<u8>(vram);
    GsDISPENV.isinter = mode & 1;
    PutDispEnv(&GsDISPENV);
}

void GsInitGraph(s32 w, s32 h, s32 mode, s32 dither, s32 vram) {
    gpu_init(w, h, mode, dither, vram);
    InitGeom();
    SetFarColor(0, 0, 0);
    SetGeomOffset(0, 0);
    PSDIDX = 0;
    HWD0 = static_cast<s16>(w);
    VWD0 = static_cast<s16>(h);
    for (TILE& tile : tile_bg_clear) {
        SetTile(&tile);
    }
}

void GsDefDispBuff(s32 x0, s32 y0, s32 x1, s32 y1) {
    PSDOFSX[0] = static_cast<u16>(x0);
    PSDOFSY[0] = static_cast<u16>(y0);
    PSDOFSX[1] = static_cast<u16>(x1);
    PSDOFSY[1] = static_cast<u16>(y1);
}

s32 GsSwapDispBuff() {
    GsDISPENV.disp.x = static_cast<s16>(PSDOFSX[PSDIDX]);
    GsDISPENV.disp.y = static_cast<s16>(PSDOFSY[PSDIDX]);
    PutDispEnv(&GsDISPENV);
    SetDispMask(1);
    PSDIDX ^= 1;
    return PSDIDX;
}

s32 GsGetActiveBuff() {
    return PSDIDX;
}

GsOT_TAG* GsClearOt(u16 offset, u16 point, GsOT* ot) {
    const s32 entries = 1 << ot->length;
    ot->offset = offset;
    ot->point = point;
    ClearOTagR(ot->org, entries);
    ot->tag = ot->org + entries - 1;
    return ot->tag;
}

void GsSortClear(u8 r, u8 g, u8 b, GsOT* ot) {
    TILE& tile = tile_bg_clear[PSDIDX];
    tile.r0 = r;
    tile.g0 = g;
    tile.b0 = b;
    tile.x0 = static_cast<s16>(PSDOFSX[PSDIDX]);
    tile.y0 = static_cast<s16>(PSDOFSY[PSDIDX]);
    // 24-bit pixels take one and a half columns each.
    tile.w = static_cast<s16>(GsDISPENV.isrgb24 ? HWD0 + HWD0 / 2 : HWD0);
    tile.h = VWD0;
    AddPrim(ot->tag, &tile);
}

void GsDrawOt(GsOT* ot) {
    DrawOTag(ot->tag);
}

// Kept for callers; there is nothing for them to do here.
s32 GsGetVcount() {
    return 1;
}

void GsClearVcount() {}

void GsInitVcount() {}

void GsSetDrawBuffClip() {}

void GsSetDrawBuffOffset() {}

void GsSetWorkBase(void*) {}
