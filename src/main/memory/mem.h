// The engine's two heaps, and how the console's image memory is laid out.
#pragma once

#include "vantic/types.h"

#include <cstddef>

void* memMalloc(size_t sizeBytes, bool auxHeap);
void* memCalloc(size_t sizeBytes, bool auxHeap);
void memFree(void* allocation);
void memFreeFromHeap(void* allocation, bool auxHeap);
void memFillBytes(void* destination, u32 value, size_t sizeBytes);
/// Source first. Only the low 16 bits of the count matter.
void memCopyBytes(const void* source, void* destination, u32 sizeBytes);

inline bool memIsInBlock(const void* address, const void* block, size_t bytes) {
    const u8* const place = static_cast<const u8*>(address);
    const u8* const begin = static_cast<const u8*>(block);
    return place >= begin && place < begin + bytes;
}

/// Every block of both heaps is void afterwards. What they held is parked, and freed by memReleaseParked().
void memInitHeaps();
void memInitAuxHeap();
/// Called once for each presented frame: a parked generation is freed two frames after its reset, when no
/// running task and no ordering table can reach it any more.
void memReleaseParked();

/// While one of these lives, what is freed is parked, too: its owners may go on until their turn is over.
class MemParkFreed {
public:
    MemParkFreed() { sCount++; }
    ~MemParkFreed() { sCount--; }
    MemParkFreed(const MemParkFreed&) = delete;
    MemParkFreed& operator=(const MemParkFreed&) = delete;

    static bool isActive() { return sCount != 0; }

private:
    static inline s32 sCount;
};

void memSelectAuxHeapRegion(bool configuredAuxHeap);
void memConfigureImageMemory(s32 stageId, s32 areaId);

struct GfxImageSlot {
    u8* regionBase;
    s32 byteExtent;
};

extern u8* gGpuPrimitiveBufferBase;
extern size_t gGpuPrimitiveBufferBytes;
extern void* gMemActiveAuxHeap;
extern size_t gMemActiveAuxHeapBytes;
extern void* gMemSavedImageRegion;
extern size_t gMemSavedImageRegionBytes;
extern void* gMemSavedAuxHeap;
extern size_t gMemSavedAuxHeapBytes;
extern void* gMemPrimaryHeapBase;
/// By stage id; entry 0 is null.
extern GfxImageSlot* _gGfxImageSlotTablesByStage[6];
