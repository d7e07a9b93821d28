// The console's sound unit: registers, 512 KiB of sound memory and the mixer.
#pragma once

#include "vantic/types.h"

constexpr u32 SPU_RAM_BYTES = 0x80000;
constexpr s32 SPU_VOICES = 24;

/// The register file, addressed by byte offset / 2. Write through Vantic_SpuWrite(), which has the side
/// effects.
extern u16* _spu_RXX;

void Vantic_SpuInit();
/// Silences everything; `keepRam` leaves sound memory as it is.
void Vantic_SpuReset(s32 keepRam);
u8* Vantic_SpuGetRam();

// Addresses in sound memory are in bytes and go on at 0 behind its end. Fifo writes move the transfer
// address.
void Vantic_SpuSetTransferAddr(u32 address);
u32 Vantic_SpuGetTransferAddr();
void Vantic_SpuFifoWrite(u16 word);
void Vantic_SpuFifoWriteBulk(const void* source, u32 bytes);
void Vantic_SpuMemWrite(u32 address, const void* source, u32 bytes);
void Vantic_SpuMemRead(u32 address, void* destination, u32 bytes);

void Vantic_SpuWrite(u32 offset, u16 value);
u16 Vantic_SpuRead(u32 offset);
/// Drops the CD audio that waits to be mixed.
void Vantic_SpuFlushCdSamples();
/// The mixer: writes `count` stereo frames at 44,100 Hz, left before right. Holds the audio lock all the
/// while. Where `destination` is null, time passes for all that plays, but nothing is mixed.
void Vantic_SpuPullSamples(s16* destination, s32 count);
