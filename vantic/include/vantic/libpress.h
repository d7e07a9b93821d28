// The console's picture decoder: run-length coded macroblocks in, pixels out.
#pragma once

#include "vantic/kernel.h"
#include "vantic/types.h"

struct DECDCTENV {
    u8 iq_y[64];
    u8 iq_c[64];
    s16 dct[64];
};

void DecDCTReset(s32 mode);
DECDCTENV* DecDCTGetEnv(DECDCTENV* environment);
const DECDCTENV* DecDCTPutEnv(const DECDCTENV* environment);
/// How many 32-bit words follow the buffer's first word.
s32 DecDCTBufSize(const u32* runLengths);
/// Mode bit 0: 24-bit output instead of 15-bit; bit 1: set bit 15 of each 15-bit pixel.
void DecDCTin(u32* runLengths, s32 mode);
void DecDCTout(u32* destination, s32 words);
s32 DecDCTinSync(s32 mode);
s32 DecDCToutSync(s32 mode);
VanticCallback DecDCTinCallback(VanticCallback callback);
VanticCallback DecDCToutCallback(VanticCallback callback);

/// Always -1: the variable-length step is the game's own.
s32 DecDCTvlc(const u32* bitstream, u32* runLengths);

// The decoder unit behind these calls. A packet is a command word and the `words` 32-bit words that follow
// it.
void MDEC_reset(s32 mode);
void MDEC_in(const void* packet, s32 words);
void MDEC_out(void* destination, s32 words);
s32 MDEC_in_sync();
s32 MDEC_out_sync();
u32 MDEC_status();

// The variable-length step; carried out in src/main/pictures/vlc.cpp.
constexpr s32 DECDCT_VLC_TABLE_BYTES = 16384;
void DecDCTvlcBuild(u16* table);
/// Limits a DecDCTvlc2() call to this many output words; 0 lifts the limit. Gives the previous one.
s32 DecDCTvlcSize2(s32 words);
/// Non-zero while more remains; null arguments continue the last picture.
s32 DecDCTvlc2(const u32* bitstream, u32* runLengths, const u16* table);
