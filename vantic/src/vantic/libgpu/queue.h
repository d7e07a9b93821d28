// The GPU's command queue: one GP0 word in the low half of each entry.
#pragma once

#include "vantic/types.h"

constexpr s32 GPU_QUEUE_ENTRIES = 16384;
/// Turns a record into 32-bit words; stands in records that MargePrim() joined.
constexpr u32 GPU_MERGE_MARKER = 0x005A4D50;

extern u64 queue_buf[GPU_QUEUE_ENTRIES];
extern s32 queue_len;

s32 GPU_Enqueue(const void* list);
s32 Vantic_GpuWriteGP0(u32 word);

// Both are off by default; the queue tests them once for each packet.
extern u8 pgxp_active;
extern bool interpolation_enabled;
void Vantic_GpuCopyInterpolationPacket(const void* source, const void* entry);

struct GpuDriverTable {
    const char* name;
    s32 (*addque)(s32 (*function)(void*, s32), void* param, s32 size);
    s32 (*addque2)(s32 (*function)(void*, s32), void* param, s32 size, s32 argument);
    s32 (*clr)(RECT* rect, u32 colour);
    void (*ctl)(u32 word);
    s32 (*cwb)(const u32* words, s32 count);
    s32 (*cwc)(const void* list);
    s32 (*drs)(const RECT* rect, u16* pixels);
    s32 (*dws)(const RECT* rect, const u16* pixels);
    s32 (*exeque)();
    s32 (*getctl)(s32 index);
    s32 (*otc)(void* ot, s32 entries);
    s32 (*param)(s32 index);
    s32 (*reset)(s32 mode);
    s32 (*status)();
    s32 (*sync)(s32 mode);
};
extern GpuDriverTable _gpucb;
void GPU_cw(GpuDriverTable* table);
