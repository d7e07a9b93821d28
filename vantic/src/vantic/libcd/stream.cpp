// The streaming ring: collects the sectors of movie frames from the drive, each frame in one piece.
//
// The ring lies in the caller's memory: first a header for each slot, then a data area for each slot.
#include "cd_state.h"

#include <algorithm>
#include <cstring>

s32 StCdIntrFlag;

namespace libcd {

s32 StMode;

namespace {

constexpr u16 STREAM_MARKER = 0x0160;
constexpr size_t SLOT_DATA_BYTES = 2016;

enum SlotStatus : u16 {
    SLOT_FREE = 0,
    SLOT_WRAP = 1,     // the frame after the one before this slot lies at slot 0
    SLOT_COMPLETE = 2, // first slot of a frame that the reader may take
    SLOT_STORED = 3,
    SLOT_TAKEN = 4,
};

/// Begins the data of each movie sector on the disc, and is kept as the header of its slot.
struct SlotHeader {
    u16 status; // on the disc: STREAM_MARKER
    u16 type;
    u16 sectorIndex; // inside the frame
    u16 sectorCount; // of the frame
    u32 frameNumber;
    u8 stream[16];
    CdlLOC location; // of this sector; in the first slot of a complete frame, of its last sector
};
static_assert(sizeof(SlotHeader) == 32);

SlotHeader* StRingAddr;
s32 StRingSize;
s32 StRingIdx1; // next slot to write
s32 StRingIdx2; // first slot of the frame being written
s32 StRingIdx3; // next slot to read
VanticCallback StFunc1;
CdlLOC previous_frame_location;
u32 next_frameid;

u8* _slotData(s32 slot) {
    return reinterpret_cast<u8*>(StRingAddr + StRingSize) + static_cast<size_t>(slot) * SLOT_DATA_BYTES;
}

void _setStatus(s32 first, s32 count, SlotStatus status) {
    for (s32 i = first; i < first + count; i++) {
        StRingAddr[i].status = status;
    }
}

bool _areFree(s32 first, s32 count) {
    return std::all_of(StRingAddr + first, StRingAddr + first + count,
                       [](const SlotHeader& slot) { return slot.status == SLOT_FREE; });
}

/// Whether this is the sector that the frame being written waits for.
bool _continuesFrame(const SlotHeader& sector) {
    const s32 stored = StRingIdx1 - StRingIdx2;
    const SlotHeader& first = StRingAddr[StRingIdx2];
    return stored > 0 && sector.sectorIndex == stored && sector.sectorCount == first.sectorCount &&
           sector.frameNumber == first.frameNumber;
}

void _dropUnfinishedFrame() {
    _setStatus(StRingIdx2, StRingIdx1 - StRingIdx2, SLOT_FREE);
    StRingIdx1 = StRingIdx2;
}

/// Finds the place of a new frame, at the ring's start when it does not fit behind the last one. False while
/// the reader still holds that place.
bool _placeFrame(s32 sectors) {
    const bool wraps = StRingIdx1 + sectors > StRingSize;
    if (!_areFree(wraps ? 0 : StRingIdx1, sectors)) {
        return false;
    }
    if (wraps) {
        if (StRingIdx1 < StRingSize && StRingAddr[StRingIdx1].status == SLOT_FREE) {
            StRingAddr[StRingIdx1].status = SLOT_WRAP;
        }
        StRingIdx1 = 0;
    }
    StRingIdx2 = StRingIdx1;
    return true;
}

} // namespace

/// Hands the frame whose last sector was stored to the reader.
void data_ready_callback() {
    SlotHeader& first = StRingAddr[StRingIdx2];
    first.status = SLOT_COMPLETE;
    previous_frame_location = first.location;
    next_frameid = first.frameNumber;
    StRingIdx2 = StRingIdx1;
    if (StFunc1) {
        StFunc1();
    }
}

} // namespace libcd

using namespace libcd;

void StSetRing(void* ring, s32 slots) {
    StRingAddr = static_cast<SlotHeader*>(ring);
    StRingSize = slots;
    StClearRing();
}

void StClearRing() {
    StRingIdx1 = 0;
    StRingIdx2 = 0;
    StRingIdx3 = 0;
    StCdIntrFlag = 0;
    if (StRingAddr) {
        _setStatus(0, StRingSize, SLOT_FREE);
    }
}

// Frames come as the disc has them: colour depth and frame range do not matter to the ring.
void StSetStream(u32, u32, u32, VanticCallback frameReady, VanticCallback) {
    StFunc1 = frameReady;
}

void StSetMask(u32, u32, u32) {}

void StCdInterrupt() {
    const RawSector* sector = offeredSector();
    if (!StRingAddr || StRingSize <= 0 || !sector) {
        return;
    }
    SlotHeader header;
    std::memcpy(&header, sector->data, sizeof header);
    if (header.status != STREAM_MARKER || header.sectorCount == 0 || header.sectorCount > StRingSize) {
        consumeSector();
        return;
    }
    if (!_continuesFrame(header)) {
        _dropUnfinishedFrame();
        if (header.sectorIndex != 0) {
            consumeSector();
            return;
        }
        if (!_placeFrame(header.sectorCount)) {
            return; // the drive offers the sector again
        }
    }
    // A long frame may reach the wrap mark that led to its start: it is free once the reader has passed it.
    if (StRingAddr[StRingIdx1].status != SLOT_FREE) {
        return;
    }
    header.status = SLOT_STORED;
    header.location = {sector->minute, sector->second, sector->sector, 0};
    StRingAddr[StRingIdx1] = header;
    std::memcpy(_slotData(StRingIdx1), sector->data + sizeof header, SLOT_DATA_BYTES);
    consumeSector();
    StRingIdx1++;
    if (header.sectorIndex + 1 == header.sectorCount) {
        StRingAddr[StRingIdx2].location = header.location;
        data_ready_callback();
    }
}

void StCdInterrupt2(u8, u8*) {
    StCdInterrupt();
}

s32 StGetNext(u32** data, u32** header) {
    if (!StRingAddr || StRingSize <= 0) {
        return 1;
    }
    if (StRingAddr[StRingIdx3].status == SLOT_WRAP) {
        StRingAddr[StRingIdx3].status = SLOT_FREE;
        StRingIdx3 = 0;
    }
    SlotHeader& first = StRingAddr[StRingIdx3];
    if (first.status != SLOT_COMPLETE) {
        return 1;
    }
    first.status = SLOT_TAKEN;
    *data = reinterpret_cast<u32*>(_slotData(StRingIdx3));
    *header = reinterpret_cast<u32*>(&first);
    return 0;
}

s32 StFreeRing(u32* data) {
    if (!StRingAddr || StRingSize <= 0) {
        return 1;
    }
    const s64 offset = reinterpret_cast<const u8*>(data) - _slotData(0);
    const s64 slot = offset / static_cast<s64>(SLOT_DATA_BYTES);
    if (offset < 0 || slot >= StRingSize || StRingAddr[slot].status != SLOT_TAKEN) {
        return 1;
    }
    const s32 first = static_cast<s32>(slot);
    const s32 count = std::min<s32>(StRingAddr[first].sectorCount, StRingSize - first);
    _setStatus(first, count, SLOT_FREE);
    StRingIdx3 = (first + count) % StRingSize;
    return 0;
}

s32 StGetBackloc(CdlLOC* position) {
    if (StMode != 0) {
        return -1;
    }
    CdIntToPos(CdPosToInt(&previous_frame_location) + 1, position);
    return static_cast<s32>(next_frameid);
}

void StUnSetRing() {
    Vantic_EnterCriticalSection();
    CdDataCallback(nullptr);
    CdReadyCallback(nullptr);
    Vantic_ExitCriticalSection();
}
