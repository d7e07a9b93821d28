// Binds the tables of rooms and stages to the disc, one line a table:
//
//     AreaResource _gCellarVariant1Resources[3] = {{.taskTable = gActor300700RatTaskDesc}};
//     ROOM_TABLE("saltreach_cellar", _gCellarVariant1Resources);
//
// The disc has this one as "room/saltreach_cellar/_gCellarVariant1Resources".
//
// The disc supplies the values and never a pointer: pointers stand in the code, as above, and stay as they
// are. The module is the one under whose name the disc has the table, which may be another room's.
//
// Any record without pointers can be bound. One with pointers needs a RoomRecord, which tells where the disc
// has its values: there each pointer takes four bytes, and nothing is aligned to more than four.
#pragma once

#include "gameplay/areas/area.h"
#include "gameplay/areas/area_tables.h"
#include "gameplay/collision/collision.h"
#include "gameplay/light/lights.h"
#include "gameplay/scripts/script.h"
#include "gameplay/views/view.h"
#include "port/assets/asset_rows.h"

#include <cstddef>
#include <type_traits>

/// Values that lie together in the native record and on the disc.
struct RoomRecordValues {
    u32 discOffset;
    u32 offset;
    u32 bytes;
    /// For what is a number or a pointer, by the record's use: an initial pointer stays, a number fills the
    /// low half.
    enum : u8 { VALUES, NUMBER_OR_POINTER, END_MARK_OR_POINTER } kind;
};

/// The members from `first` to `last`.
#define ROOM_VALUES(Record, discOffset, first, last)                                                         \
    {                                                                                                        \
        discOffset, offsetof(Record, first),                                                                 \
            offsetof(Record, last) + sizeof(Record::last) - offsetof(Record, first),                         \
            RoomRecordValues::VALUES                                                                         \
    }
#define ROOM_NUMBER_OR_POINTER(Record, discOffset, member)                                                   \
    { discOffset, offsetof(Record, member), 4, RoomRecordValues::NUMBER_OR_POINTER }
/// The only number that counts is -1, in the list's last row.
#define ROOM_END_MARK_OR_POINTER(Record, discOffset, member)                                                 \
    { discOffset, offsetof(Record, member), 4, RoomRecordValues::END_MARK_OR_POINTER }

template <typename Record> struct RoomRecord;

/// DISC_BYTES is the record's size on the disc. Behind it stand its values, if it has any.
#define ROOM_RECORD(Record, DISC_BYTES, ...)                                                                 \
    template <> struct RoomRecord<Record> {                                                                  \
        static constexpr u32 discBytes = DISC_BYTES;                                                         \
        static constexpr RoomRecordValues values[] = {__VA_ARGS__ __VA_OPT__(, ){}};                         \
    }

// clang-format off
ROOM_RECORD(WorldCollisionTrigger, 76, ROOM_VALUES(WorldCollisionTrigger, 12, origin, hit));
ROOM_RECORD(WorldCollisionOccluder, 60, ROOM_VALUES(WorldCollisionOccluder, 8, origin, unknown_3B));
ROOM_RECORD(WorldCollisionGrid, 36, ROOM_VALUES(WorldCollisionGrid, 20, xBias, faceCount));
ROOM_RECORD(WorldCollisionRoomResources, 16);
ROOM_RECORD(WorldCollisionSurfaceProperties, 8, ROOM_VALUES(WorldCollisionSurfaceProperties, 0, field_0, suppressPushback));
ROOM_RECORD(WorldCollisionStageResources, 4);

ROOM_RECORD(WorldCoordLight, 88,
            ROOM_VALUES(WorldCoordLight, 0, transform.composeStamp, transform.param),
            ROOM_VALUES(WorldCoordLight, 80, color, color));
ROOM_RECORD(WorldCoordPointLight, 96,
            ROOM_VALUES(WorldCoordPointLight, 0, head.transform.composeStamp, head.transform.param),
            ROOM_VALUES(WorldCoordPointLight, 80, head.color, outer));
ROOM_RECORD(WorldCoordSpotLight, 108,
            ROOM_VALUES(WorldCoordSpotLight, 0, head.transform.composeStamp, head.transform.param),
            ROOM_VALUES(WorldCoordSpotLight, 80, head.color, angle));
ROOM_RECORD(WorldCoordRoomLights, 24,
            ROOM_VALUES(WorldCoordRoomLights, 0, directionalLightCount, directionalLightCount),
            ROOM_VALUES(WorldCoordRoomLights, 8, pointLightCount, pointLightCount),
            ROOM_VALUES(WorldCoordRoomLights, 16, coneLightCount, coneLightCount));
ROOM_RECORD(WorldCoordRoomLighting, 8);

ROOM_RECORD(SpriteView, 12);
ROOM_RECORD(SpriteAreaTable, 4);
ROOM_RECORD(ViewCountTable, 4);
ROOM_RECORD(ViewCameraTable, 4);
ROOM_RECORD(ViewIndexTable, 4);

ROOM_RECORD(AreaVariant, 8);
ROOM_RECORD(AreaResource, 12, ROOM_VALUES(AreaResource, 0, entryId, reserved));
ROOM_RECORD(AreaObjectSpawn, 16,
            ROOM_VALUES(AreaObjectSpawn, 0, kind, kind),
            ROOM_VALUES(AreaObjectSpawn, 4, taskDesc.header, taskDesc.header));
ROOM_RECORD(AreaObjectRoom, 8, ROOM_END_MARK_OR_POINTER(AreaObjectRoom, 0, places));

ROOM_RECORD(EvsCommand, 24,
            ROOM_VALUES(EvsCommand, 0, opcode, opcode),
            ROOM_NUMBER_OR_POINTER(EvsCommand, 4, operand0),
            ROOM_NUMBER_OR_POINTER(EvsCommand, 8, operand1),
            ROOM_NUMBER_OR_POINTER(EvsCommand, 12, operand2),
            ROOM_NUMBER_OR_POINTER(EvsCommand, 16, operand3),
            ROOM_NUMBER_OR_POINTER(EvsCommand, 20, operand4));
ROOM_RECORD(AnimationPlayRequest, 20,
            ROOM_NUMBER_OR_POINTER(AnimationPlayRequest, 0, source),
            ROOM_VALUES(AnimationPlayRequest, 4, animationId, enableWorldCollision));
ROOM_RECORD(AnimationBankCopyRequest, 8, ROOM_VALUES(AnimationBankCopyRequest, 4, count, count));
// clang-format on

/// A table of pointers: the disc only tells that it is there.
template <typename Target> struct RoomRecord<Target*> {
    static constexpr u32 discBytes = 4;
    static constexpr RoomRecordValues values[] = {{}};
};

/// `values` end with an empty one.
void roomTableCopy(u8* records, u32 recordBytes, const u8* source, u32 count, u32 discBytes,
                   const RoomRecordValues* values);

template <typename Record> void roomTableConvert(void* destination, const u8* source, u32 records, u32) {
    roomTableCopy(static_cast<u8*>(destination), sizeof(Record), source, records,
                  RoomRecord<Record>::discBytes, RoomRecord<Record>::values);
}

/// Without a pointer nothing is aligned to more than four bytes, and both sides have the same layout.
template <typename Table> consteval CyAssetBinding roomTableBinding(const char* key, Table& table) {
    using Record = std::remove_all_extents_t<Table>;
    static_assert(!std::is_const_v<Record>, "the disc fills the table: it can't be const");
    if constexpr (alignof(Record) <= 4) {
        return {key, &table, sizeof table, nullptr, nullptr, 0, 0};
    } else {
        static_assert(
            requires { RoomRecord<Record>::discBytes; },
            "a record with pointers: tell with ROOM_RECORD where the disc has its values");
        return {key,
                &table,
                sizeof table,
                nullptr,
                roomTableConvert<Record>,
                sizeof table / sizeof(Record),
                RoomRecord<Record>::discBytes};
    }
}

#define ROOM_TABLE(module, table)                                                                            \
    CY_ROW("cy_assets", CyAssetBinding) = roomTableBinding("room/" module "/" #table, table)
/// A record or a number of the room's, and its line in one.
#define ROOM_TABLE_OF(module, Record, name)                                                                  \
    Record name;                                                                                             \
    ROOM_TABLE(module, name)
