// Records as the disc stores them: each pointer takes four bytes there, and is 0.
#pragma once

#include "discmake/content/tables/array_content.h"
#include "gameplay/areas/room_records.h"

#include <cstring>

/// The way back from what ROOM_RECORD tells the game.
template <typename Record> std::vector<u8> discRecords(const std::vector<Record>& records) {
    if constexpr (alignof(Record) <= 4) {
        return bytesOf(records);
    } else {
        std::vector<u8> bytes(records.size() * RoomRecord<Record>::discBytes);
        for (size_t i = 0; i != records.size(); i++) {
            Record record = records[i];
            clearPadding(record);
            for (const RoomRecordValues* run = RoomRecord<Record>::values; run->bytes; run++) {
                std::memcpy(&bytes[i * RoomRecord<Record>::discBytes + run->discOffset],
                            reinterpret_cast<const u8*>(&record) + run->offset, run->bytes);
            }
        }
        return bytes;
    }
}
