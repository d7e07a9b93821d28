// Data sectors: the drive offers them one by one, and the game copies what it wants of each. CdRead() fetches
// several at once.
#include "cd_state.h"

#include "vantic/audio.h"
#include "vantic/log.h"

#include <algorithm>
#include <cstring>
#include <utility>

namespace libcd {

VanticCdReadCB disk_read_cb;

namespace {

constexpr s32 DMA_CHANNEL_CD = 3;
constexpr s32 SECTORS_PER_PUMP = 4;
constexpr s32 AUDIO_SECTORS_SKIPPED_MAX = 64;

// The game copies a sector from its header on; with the 2048 data bytes taken, the sector is done.
constexpr size_t SECTOR_HEADER_OFFSET = 12;
constexpr size_t SECTOR_DATA_OFFSET = 24;
constexpr size_t SECTOR_DATA_END = SECTOR_DATA_OFFSET + 2048;

CdlCB ready_callback;

bool data_read_active;
s32 data_sector_number;
RawSector data_sector;
bool data_sector_valid;       // data_sector holds data_sector_number
size_t data_getsector_offset; // 0 until the game copies from this sector
s32 unreadable_sector = -1;   // the last one that was reported: the game tries several times

bool _readDataSector() {
    if (disk_read_cb) {
        VanticCdReadRequest request = {
            .sector = data_sector_number, .length = sizeof data_sector, .buffer = &data_sector};
        return disk_read_cb(&request) >= 0;
    }
    // A real-time read with whole sectors leaves the audio among them to the mixer.
    const bool skipsAudio = (CD_mode & CdlModeRT) && (CD_mode & MODE_SIZE_BITS);
    for (s32 skipped = 0; read_raw_sector(data_sector_number, data_sector); skipped++) {
        if (!skipsAudio || !(data_sector.submode & SUBMODE_AUDIO) || skipped == AUDIO_SECTORS_SKIPPED_MAX) {
            return true;
        }
        data_sector_number++;
    }
    return false;
}

/// Makes sure that the current sector is loaded. One that cannot be read ends the reading.
bool _loadDataSector() {
    if (data_sector_valid) {
        return true;
    }
    if (!_readDataSector()) {
        if (std::exchange(unreadable_sector, data_sector_number) != data_sector_number) {
            LOG(VANTIC_ERROR, "cannot read sector %d", data_sector_number);
        }
        stopData();
        return false;
    }
    data_sector_valid = true;
    data_getsector_offset = 0;
    return true;
}

} // namespace

void startData() {
    data_sector_number = positionSector();
    data_sector_valid = false;
    data_read_active = true;
    CD_status |= CdlStatRead;
}

void stopData() {
    data_read_active = false;
    data_sector_valid = false;
}

void callReady(CdlInterrupt interrupt, u8 status) {
    u8 result[8] = {status};
    if (ready_callback) {
        ready_callback(interrupt, result);
    }
}

void offerSectors() {
    for (s32 i = 0; i < SECTORS_PER_PUMP; i++) {
        if (!ready_callback || !data_read_active || sync_irq_pending) {
            return;
        }
        if (!_loadDataSector()) {
            callReady(CdlDiskError, CD_status | CdlStatError);
            return;
        }
        const s32 offered = data_sector_number;
        callReady(CdlDataReady, CD_status);
        if (data_sector_valid && data_sector_number == offered) {
            if (data_getsector_offset == 0) {
                return; // not wanted yet: it comes again with the next pump
            }
            consumeSector();
        }
    }
}

const RawSector* offeredSector() {
    return data_sector_valid ? &data_sector : nullptr;
}

void consumeSector() {
    data_sector_valid = false;
    data_sector_number++;
}

} // namespace libcd

using namespace libcd;

s32 CdReady(s32, u8* result) {
    if (!data_read_active) {
        return CdlNoIntr;
    }
    const bool loaded = _loadDataSector();
    if (result) {
        result[0] = loaded ? CD_status : CD_status | CdlStatError;
    }
    return loaded ? CdlDataReady : CdlDiskError;
}

CdlCB CdReadyCallback(CdlCB callback) {
    return std::exchange(ready_callback, callback);
}

VanticCallback CdDataCallback(VanticCallback callback) {
    return DMACallback(DMA_CHANNEL_CD, callback);
}

s32 CdGetSector(void* destination, s32 words) {
    if (words < 0 || !destination || !data_sector_valid) {
        return 0;
    }
    const size_t start = std::max(data_getsector_offset, SECTOR_HEADER_OFFSET);
    const size_t bytes = static_cast<size_t>(words) * 4;
    if (bytes > sizeof data_sector - start) {
        return 0;
    }
    std::memcpy(destination, reinterpret_cast<const u8*>(&data_sector) + start, bytes);
    data_getsector_offset = start + bytes;
    if (data_getsector_offset >= SECTOR_DATA_END) {
        consumeSector();
    }
    return 1;
}

s32 CdGetSector2(void*, s32) {
    return 0;
}

s32 CdRead(s32 sectors, void* destination, s32 mode) {
    const s32 first = positionSector();
    if (sectors <= 0 || !destination || !trackAt(first)) {
        return 0;
    }
    u8* out = static_cast<u8*>(destination);
    for (s32 i = 0; i < sectors; i++) {
        RawSector sector;
        if (!read_raw_sector(first + i, sector)) {
            return 0;
        }
        size_t offset = SECTOR_DATA_OFFSET;
        size_t bytes = 2328;
        if ((mode & MODE_SIZE_BITS) == CdlModeSize1) {
            offset = SECTOR_HEADER_OFFSET;
            bytes = 2340;
        } else if ((mode & MODE_SIZE_BITS) == 0) {
            offset = sector.mode == 2 ? SECTOR_DATA_OFFSET : 16; // mode 1 has no sub-header
            bytes = 2048;
        }
        std::memcpy(out, reinterpret_cast<const u8*>(&sector) + offset, bytes);
        out += bytes;
    }
    return 1;
}

void Vantic_CdSetReadCB(VanticCdReadCB source) {
    VanticAudioGuard guard;
    disk_read_cb = source;
}
