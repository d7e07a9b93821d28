/*
 * Copies the values of disc records into native ones, run by run until a run of zero bytes. A slot
 * marked as a possible pointer is filled only while all its eight bytes are zero.
 */
#include "gameplay/areas/room_tables.h"

#include <cstring>

namespace {

bool _isSet(const u8* pointer) {
    u64 value;
    std::memcpy(&value, pointer, sizeof value);
    return value != 0;
}

} // namespace

void roomTableCopy(u8* records, u32 recordBytes, const u8* source, u32 count, u32 discBytes,
                   const RoomRecordValues* values) {
    for (u32 i = 0; i < count; i++) {
        for (const RoomRecordValues* run = values; run->bytes; run++) {
            u8* const place = records + run->offset;
            if (!run->maybePointer || !_isSet(place)) {
                std::memcpy(place, source + run->discOffset, run->bytes);
            }
        }
        records += recordBytes;
        source += discBytes;
    }
}
