/*
 * Turns the packed records of a disc table into native ones by copying the runs of bytes that the
 * record's description names, up to the run of zero bytes. Whatever no run covers stays as the
 * code initialised it.
 */
#include "gameplay/areas/room_records.h"

#include <cstring>

namespace {

bool _isSet(const u8* pointer) {
    u64 value;
    std::memcpy(&value, pointer, sizeof value);
    return value != 0;
}

bool _isEndMark(const u8* number) {
    s32 value;
    std::memcpy(&value, number, sizeof value);
    return value == -1;
}

// Slots that may hold a pointer must start out zero where none stands: one set bit among the eight
// bytes keeps the disc's number out.
bool _isTaken(const RoomRecordValues& values, const u8* place, const u8* source) {
    switch (values.kind) {
    case RoomRecordValues::NUMBER_OR_POINTER:
        return !_isSet(place);
    case RoomRecordValues::END_MARK_OR_POINTER:
        return !_isSet(place) && _isEndMark(source);
    default:
        return true;
    }
}

} // namespace

void roomTableCopy(u8* records, u32 recordBytes, const u8* source, u32 count, u32 discBytes,
                   const RoomRecordValues* values) {
    for (u32 i = 0; i < count; i++) {
        for (const RoomRecordValues* run = values; run->bytes; run++) {
            u8* const place = records + run->offset;
            if (_isTaken(*run, place, source + run->discOffset)) {
                std::memcpy(place, source + run->discOffset, run->bytes);
            }
        }
        records += recordBytes;
        source += discBytes;
    }
}
