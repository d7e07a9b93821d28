// The operations that GPU commands become. The back end carries them out; without a GPU it forwards each to
// the software rasterizer's operation of the same name.
#pragma once

#include "vantic/types.h"

/// A coordinate as commands hold it: the word's lowest 11 bits, with their sign.
constexpr s32 commandCoordinate(u32 word) {
    return static_cast<s32>(word << 21) >> 21;
}

// clang-format off
void Draw_Reset();
void Draw_DisplayEnable(s32 on);
void Draw_DisplayArea(s32 x, s32 y);
void Draw_DisplayHorizontalRange(s32 x1, s32 x2);
void Draw_DisplayVerticalRange(s32 y1, s32 y2);
void Draw_SetDisplayMode(u32 mode);
void Draw_SetTexpageMode(u32 word);
void Draw_SetTextureWindow(u32 maskX, u32 maskY, u32 offsetX, u32 offsetY);
void Draw_SetAreaStart(s32 x, s32 y);
void Draw_SetAreaEnd(s32 x, s32 y);
void Draw_SetOffset(s32 x, s32 y);
void Draw_SetMask(s32 setBit, s32 checkBit);
s32  Draw_SetHorizontalGrid(u32 source, u32 target);
void Draw_ClearImage(const RECT* rect, u8 red, u8 green, u8 blue);
void Draw_MoveImage(const RECT* rect, s32 x, s32 y);
void Draw_LoadImage(const RECT* rect, const u16* pixels);
/// False leaves the buffer untouched.
[[nodiscard]] bool Draw_StoreImage(const RECT* rect, u16* pixels);
/// `words` is the queue entry of the command; gives how many entries the primitive took, at least 1.
s32  Draw_PushPrim(const u64* words, s32 remaining);
void Draw_ResetBuffer();
void Draw_FlushBuffer();
s32  Draw_ExequeSync();

void SoftwareRasterizer_Reset();
u16* SoftwareRasterizer_GetVram();
void Software_Reset();
s32  Software_SetTexpageMode(u32 word);
void Software_SetTextureWindow(u32 maskX, u32 maskY, u32 offsetX, u32 offsetY);
void Software_SetAreaStart(s32 x, s32 y);
void Software_SetAreaEnd(s32 x, s32 y);
void Software_SetOffset(s32 x, s32 y);
s32  Software_SetHorizontalGrid(u32 source, u32 target);
void Software_SetMask(s32 setBit, s32 checkBit);
u16  Software_ClearImage(const RECT* rect, u8 red, u8 green, u8 blue);
void Software_LoadImage(const RECT* rect, const u16* pixels);
void Software_StoreImage(const RECT* rect, u16* pixels);
void Software_MoveImage(const RECT* rect, s32 x, s32 y);
s32  Software_PushPrim(const u64* words, s32 remaining);
void Software_ResetBuffer();
void Software_FlushBuffer();
s32  Software_ExequeSync();
// clang-format on
