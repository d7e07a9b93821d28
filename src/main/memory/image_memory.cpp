// Where the primitive buffer and the auxiliary heap lie in the console's memory, for each stage and area.
#include "main/frame/display.h"
#include "main/memory/image_slots.h"
#include "vantic/host_memory.h"

#include <cstring>

GfxImageSlot* _gGfxImageSlotTablesByStage[6] = {nullptr, gMeridaneStageImageSlots};

u8* gGpuPrimitiveBufferBase;
size_t gGpuPrimitiveBufferBytes;
void* gMemActiveAuxHeap;
size_t gMemActiveAuxHeapBytes;
void* gMemSavedImageRegion;
size_t gMemSavedImageRegionBytes;
void* gMemSavedAuxHeap;
size_t gMemSavedAuxHeapBytes;
void* gMemPrimaryHeapBase = gHostRam + 0x1699D0;

namespace {

// The primitive buffer takes these first bytes of a slot, and the auxiliary heap begins right
// behind them.
constexpr size_t PRIMITIVE_BUFFER_BYTES = 0x10000;
/// What a mode that takes the whole image memory over has beyond an area's own region.
constexpr size_t TAKEOVER_BYTES = 0x26000;

// Falls back to one fixed region for stage 0, when videoMode is 0, for a stage without a table and
// for a row with a null base. The table has six entries, so stageId must stay below 6; areaId is
// not checked either.
GfxImageSlot _memImageSlot(s32 stageId, s32 areaId) {
    if (stageId && gDisplayState.videoMode && _gGfxImageSlotTablesByStage[stageId]) {
        const GfxImageSlot slot = _gGfxImageSlotTablesByStage[stageId][areaId];
        if (slot.regionBase) {
            return slot;
        }
    }
    return {gHostRam + 0x179950, 0x5D6B0};
}

} // namespace

void memConfigureImageMemory(s32 stageId, s32 areaId) {
    const GfxImageSlot slot = _memImageSlot(stageId, areaId);
    const size_t slotBytes = slot.byteExtent;

    gMemSavedImageRegion = slot.regionBase;
    gMemSavedImageRegionBytes = slotBytes + TAKEOVER_BYTES;
    gGpuPrimitiveBufferBase = slot.regionBase;
    gGpuPrimitiveBufferBytes = PRIMITIVE_BUFFER_BYTES;
    gMemActiveAuxHeap = slot.regionBase + PRIMITIVE_BUFFER_BYTES;
    // With the fallback slot of 0x5D6B0 bytes this heap gets 0x4D6B0, and the saved one below
    // 0x736B0. An extent under 0x10000 would wrap to a huge unsigned size.
    gMemActiveAuxHeapBytes = slotBytes - PRIMITIVE_BUFFER_BYTES;
    gMemSavedAuxHeap = gMemActiveAuxHeap;
    gMemSavedAuxHeapBytes = slotBytes + TAKEOVER_BYTES - PRIMITIVE_BUFFER_BYTES;

    std::memset(gGpuPrimitiveBufferBase + gGpuPrimitiveBufferBytes - 10, 0, 10);
}

// False gives the heap the whole region from its base, primitive buffer included. True starts it
// behind the buffer, but with the takeover bytes still counted, so it is larger than what
// memConfigureImageMemory() made active.
void memSelectAuxHeapRegion(bool configuredAuxHeap) {
    gMemActiveAuxHeap = configuredAuxHeap ? gMemSavedAuxHeap : gMemSavedImageRegion;
    gMemActiveAuxHeapBytes = configuredAuxHeap ? gMemSavedAuxHeapBytes : gMemSavedImageRegionBytes;
}
