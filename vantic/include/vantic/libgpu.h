// The console's graphics library: environments, primitive setters, ordering tables and video-memory
// transfers.
#pragma once

#include "vantic/libgpu_prims.h"

struct DRAWENV {
    RECT clip;
    s16 ofs[2];
    RECT tw;
    u16 tpage;
    u8 dtd;
    u8 dfe;
    u8 isbg;
    u8 r0, g0, b0;
    DR_ENV dr_env;
};
static_assert(sizeof(DRAWENV) == 168);

struct DISPENV {
    RECT disp;
    RECT screen;
    u8 isinter;
    u8 isrgb24;
    u8 pad0, pad1;
};
static_assert(sizeof(DISPENV) == 20);

struct GsOT {
    u32 length; // the table has 2 to this power entries
    GsOT_TAG* org;
    u32 offset;
    u32 point;
    GsOT_TAG* tag;
};

constexpr s32 VRAM_WIDTH = 1024;
constexpr s32 VRAM_HEIGHT = 512;

void* NextPrim(void* p);
s32 IsEndPrim(const void* p);
void AddPrim(void* ot, void* p);
void AddPrims(void* ot, void* first, void* last);
void CatPrim(void* p0, void* p1);
void TermPrim(void* p);
s32 MargePrim(void* p0, void* p1);
void SetSemiTrans(void* p, s32 on);
void SetShadeTex(void* p, s32 on);

void SetPolyF3(POLY_F3* p);
void SetPolyFT3(POLY_FT3* p);
void SetPolyG3(POLY_G3* p);
void SetPolyGT3(POLY_GT3* p);
void SetPolyF4(POLY_F4* p);
void SetPolyFT4(POLY_FT4* p);
void SetPolyG4(POLY_G4* p);
void SetPolyGT4(POLY_GT4* p);
void SetSprt8(SPRT_8* p);
void SetSprt16(SPRT_16* p);
void SetSprt(SPRT* p);
void SetTile1(TILE_1* p);
void SetTile8(TILE_8* p);
void SetTile16(TILE_16* p);
void SetTile(TILE* p);
void SetLineF2(LINE_F2* p);
void SetLineG2(LINE_G2* p);
void SetLineF3(LINE_F3* p);
void SetLineG3(LINE_G3* p);
void SetLineF4(LINE_F4* p);
void SetLineG4(LINE_G4* p);

void SetDrawTPage(DR_TPAGE* p, s32 dfe, s32 dtd, s32 tpage);
void SetDrawMode(DR_MODE* p, s32 dfe, s32 dtd, s32 tpage, const RECT* tw);
void SetTexWindow(DR_TWIN* p, const RECT* tw);
void SetDrawArea(DR_AREA* p, const RECT* r);
void SetDrawOffset(DR_OFFSET* p, const u16* ofs);
void SetPriority(DR_PRIO* p, s32 checkMask, s32 setMask);
void SetDrawMove(DR_MOVE* p, const RECT* r, s32 x, s32 y);
void SetDrawLoad(DR_LOAD* p, const RECT* r);
void SetDrawEnv(DR_ENV* p, const DRAWENV* env);
void SetDrawEnv2(DR_ENV* p, const DRAWENV* env);

DRAWENV* SetDefDrawEnv(DRAWENV* env, s32 x, s32 y, s32 w, s32 h);
DISPENV* SetDefDispEnv(DISPENV* env, s32 x, s32 y, s32 w, s32 h);
DRAWENV* PutDrawEnv(DRAWENV* env);
void DrawOTagEnv(void* ot, DRAWENV* env);
DRAWENV* GetDrawEnv(DRAWENV* env);
DISPENV* PutDispEnv(DISPENV* env);
DISPENV* GetDispEnv(DISPENV* env);
s32 get_dx(const DISPENV* env);
s32 GetODE();
s32 SetVideoMode(s32 mode);
s32 GetVideoMode();

s32 ResetGraph(s32 mode);
s32 SetGraphDebug(s32 level);
s32 SetGraphReverse(s32 mode);
s32 SetGraphQueue(s32 mode);
s32 GetGraphType();
s32 GetGraphDebug();
s32 DrawSync(s32 mode);
using DrawSyncProc = void (*)();
DrawSyncProc DrawSyncCallback(DrawSyncProc callback);
void SetDispMask(s32 on);

OT_TYPE* ClearOTag(OT_TYPE* ot, s32 entries);
OT_TYPE* ClearOTagR(OT_TYPE* ot, s32 entries);
/// Copies the list into the command queue; DrawSync() and the image transfers run it.
s32 DrawOTag(void* ot);
/// Draws one record at once, after everything queued.
void DrawPrim(void* p);

/// Fills the rectangle, after cutting the caller's record to 1023 by 511.
s32 ClearImage(RECT* r, u8 red, u8 green, u8 blue);
s32 ClearImage2(RECT* r, u8 red, u8 green, u8 blue);
s32 LoadImage(const RECT* r, const void* pixels);
/// -1 when the pixels can't be read back; the buffer is then untouched.
s32 StoreImage(const RECT* r, void* pixels);
/// -1 for an empty rectangle.
s32 MoveImage(const RECT* r, s32 x, s32 y);
u16 LoadTPage(const void* pixels, s32 tp, s32 abr, s32 x, s32 y, s32 w, s32 h);
u16 LoadClut(const void* clut, s32 x, s32 y);
u16 LoadClut2(const void* clut, s32 x, s32 y);
/// GetTPage()'s first argument.
enum TexelDepth : s32 { TEXELS_4_BIT = 0, TEXELS_8_BIT = 1, TEXELS_15_BIT = 2 };
u16 GetTPage(s32 tp, s32 abr, s32 x, s32 y);
u16 GetClut(s32 x, s32 y);

/// Where traces and dumps go: standard output at first.
[[gnu::format(printf, 1, 2)]] extern s32 (*GPU_printf)(const char* format, ...);
void DumpTPage(u16 tpage);
void DumpClut(u16 clut);
void DumpDrawEnv(const DRAWENV* env);
void DumpDispEnv(const DISPENV* env);

void gpu_init(s32 w, s32 h, s32 mode, s32 dither, s32 vram);
void GsInitGraph(s32 w, s32 h, s32 mode, s32 dither, s32 vram);
void GsDefDispBuff(s32 x0, s32 y0, s32 x1, s32 y1);
s32 GsSwapDispBuff();
s32 GsGetActiveBuff();
GsOT_TAG* GsClearOt(u16 offset, u16 point, GsOT* ot);
void GsSortClear(u8 r, u8 g, u8 b, GsOT* ot);
void GsDrawOt(GsOT* ot);
s32 GsGetVcount();
void GsClearVcount();
void GsInitVcount();
void GsSetDrawBuffClip();
void GsSetDrawBuffOffset();
void GsSetWorkBase(void* base);

// Carried out for the engine in src/main/sdkfunc.
void SetDrawStp(DR_STP* p, s32 on);
s32 LoadImage2(const RECT* r, const void* pixels);
s32 StoreImage2(const RECT* r, void* pixels);
/// Runs the queue; 1 because the unit is then idle.
s32 BreakDraw();

/// Extends the command set: the handler gets its words in the queue and gives how many it consumed.
using VanticGpuHandler = s32 (*)(const u64* words, s32 remaining, void* userData);
s32 Vantic_GpuRegisterCommandHandler(u32 code, VanticGpuHandler handler, void* userData);

// High-definition pictures for single primitives, in atlases known by their keys. Loading gives 1 when the
// atlas is there, 0 without a picture or a device, and -1 when it is unusable or too much.
s32 Vantic_GpuLoadSpriteAtlas(u64 key, const char* path);
/// Loads an atlas from a decoded picture, four bytes a pixel: red, green, blue, alpha.
s32 Vantic_GpuStoreSpriteAtlas(u64 key, const u8* pixels, u32 width, u32 height);
s32 Vantic_GpuHasSpriteAtlas(u64 key);
/// How many cells further atlases may have; 0 also without a device.
u32 Vantic_GpuGetSpriteAtlasRoom();
/// Forgets every atlas.
void Vantic_GpuResetSpriteAtlases();
/// Chooses a cell for the next primitive; `word` holds its number and flags.
void Vantic_GpuSelectSpriteAtlas(u64 key, u32 word);
s32 Vantic_GpuGetSpriteAtlasesEnabled();
void Vantic_GpuSetSpriteAtlasesEnabled(s32 on);

s32 Vantic_GpuExeque();
void Vantic_GpuDisplayCommand(u32 word);
s32 Vantic_GpuSetHorizontalGrid(u32 source, u32 target);
s32 Vantic_GpuSetVramCopy(s32 enable);
const u16* Vantic_GpuGetVramCopy(const u8** known);
