// What stands in an area: its actors by variant, which of them stay as they were, and the things to take.
#pragma once

#include "main/saves/savedata.h"
#include "main/tasks/task_types.h"
#include "vantic/gte_types.h"

#include <cstddef>
#include <type_traits>

struct Enemy;

constexpr u8 AREA_ENTRY_END = 255; // of entryId, ends a list

/// Where an actor stands.
struct AreaPlacement {
    u8 entryId; // the resource that makes it
    u8 variant; // with the mode passed to the actor
    u16 mode;
    s16 x, y, z, yaw;
    u8 fileIdLow;
    s8 texturePageOffset;
    s8 clutRowOffset;
    u8 rowIndex;
};
static_assert(sizeof(AreaPlacement) == 16);
constexpr bool isListEnd(const AreaPlacement& row) {
    return row.entryId == AREA_ENTRY_END;
}

/// A creature's tasks: an array of them, or the address of a single one.
struct AreaTaskTable {
    TaskDesc* rows; // null places nothing
    u32 count;

    AreaTaskTable() = default;
    constexpr AreaTaskTable(TaskDesc* table, u32 rowCount) : rows(table), count(rowCount) {}
    template <typename Table>
    requires std::is_convertible_v<Table, TaskDesc*>
    constexpr AreaTaskTable(Table&& table)
        : rows(table), count(countRows<std::remove_reference_t<Table>>()) {}

private:
    template <typename Table> static constexpr u32 countRows() {
        if constexpr (std::is_unbounded_array_v<Table>) {
            return 256; // nobody knows: as many as a resource can name
        } else {
            return std::is_array_v<Table> ? static_cast<u32>(std::extent_v<Table>) : 1;
        }
    }
};

constexpr u16 AREA_ENTRY_SCENES = 101; // from here on resources belong to scenes, and nothing places them

/// What makes an actor: its file, and the row of the task table.
struct AreaResource {
    u16 entryId;
    s16 fileNumber;
    u8 fileGroupIndex;
    u8 taskIndex;
    u8 reserved[2];
    AreaTaskTable taskTable;
};
constexpr bool isListEnd(const AreaResource& row) {
    return row.entryId == AREA_ENTRY_END;
}

constexpr size_t AREA_VARIANTS = 24;
struct AreaVariant {
    AreaPlacement* placements;
    AreaResource* resources;
};

/// A room's variants, by number. None has number 0.
struct AreaVariants {
    AreaVariant rows[AREA_VARIANTS];

    constexpr operator AreaVariant*() { return rows; }
};

struct AreaRecord {
    AreaVariant* variants; // by the location's variant
    AreaSavedState* savedState;
};

/// AreaSavedState::spawnFlags
constexpr u8 AREA_SPAWN_PURGE_POSES = 0x1;
constexpr u8 AREA_SPAWN_SAVED_POSES = 0x2; // only those that a saved pose remembers
constexpr u8 AREA_SPAWN_MAP_MARK = 0x4;

/// AreaApplyRec::policy. Some games have other creatures than usual: a row with neither of the last two is
/// for both kinds.
constexpr u8 MARKS_MAP = 0x1, WITH_USUAL_CREATURES = 0x10, WITH_OTHER_CREATURES = 0x20;

/// A story's change of an area that isn't played now.
struct AreaApplyRec {
    u8 stage; // 255 ends the list
    u8 area;
    u8 variant;
    u8 policy;
};
static_assert(sizeof(AreaApplyRec) == 4);
constexpr bool isListEnd(const AreaApplyRec& row) {
    return row.stage == 255;
}

/// By stage; null for a stage without records.
extern AreaRecord* gAreaRecordsByStage[6];

/// By stage; null for stage 0.
extern GameFlagStageHeader* gGameFlagStageHeaders[6];

/// The location's variant; null when the stage, the area or the variant places nothing.
AreaVariant* areaGetVariant(const GameLocationKey* key);
/// Null when the table has no such row.
TaskDesc* areaTaskOf(const AreaResource& resource);
/// The first of the variant's resources with this id, or null.
const AreaResource* areaFindResource(const AreaVariant& variant, u8 entryId);
void areaSyncLocationVariant(GameLocationKey* key);
void areaSetPlacementVariant(const GameLocationKey* key, s32 variant, s32 resetMode);
void areaRequestSavedPoseReset(const GameLocationKey* location);
void areaSetSavedPoseRestoreEnabled(s32 useSavedPoses, const GameLocationKey* key);
s32 areaIsSavedPoseRestoreEnabled(const GameLocationKey* key);
/// After a won battle: from the next visit on only those lie here who died here, until the story changes the
/// area, which it may have done already.
void areaRememberVictory(const GameLocationKey& here);
void areaSaveEnemyPose(Enemy* enemy);
void areaSpawnPlacements(const GameLocationKey* location);
void areaApplySavedUpdates(const AreaApplyRec* records);
void areaSetCurrentMapMark();
void areaClearMapMark(const GameLocationKey* location);

// Things

constexpr u16 AREA_OBJECT_END = 0xFFFF;

enum AreaObjectState : s32 {
    AREA_OBJECT_UNSEEDED = 0,
    AREA_OBJECT_PRESENT = 1,
    AREA_OBJECT_TAKEN = 2,
    AREA_OBJECT_SUPPLY = 3, // never used up
};

struct AreaObjectPlace {
    u16 flagIndex; // the thing's number within its stage; AREA_OBJECT_END ends the table
    u16 kind;      // the high byte says what it is: 0 an item, 1 a key item, 8 a telephone, else a box
    u16 placeKeyHigh;
    u16 state;
    s16 x, y, z;
    u16 yaw;
};
static_assert(sizeof(AreaObjectPlace) == 16);
constexpr bool isListEnd(const AreaObjectPlace& row) {
    return row.flagIndex == AREA_OBJECT_END;
}

/// The model of all things of a kind.
struct AreaObjectSpawn {
    u16 kind; // AREA_OBJECT_END ends the list
    TaskDesc taskDesc;
};
constexpr bool isListEnd(const AreaObjectSpawn& row) {
    return row.kind == AREA_OBJECT_END;
}

struct AreaObjectRoom {
    union {
        AreaObjectPlace* list;
        s64 endMark; // the last row's low half is -1
    } places;
    AreaObjectSpawn* spawns;
};

struct AreaObjectStage {
    AreaObjectRoom* rooms; // by area
    u32* objectStates;
};
/// By stage.
extern AreaObjectStage gAreaObjectStages[6];
void areaSpawnRoomObjects(const GameLocationKey* location);

// Where the engine's own scripts put an actor.
struct ActorTransform {
    VECTOR pos;
    SVECTOR rot;
};
static_assert(sizeof(ActorTransform) == 24);
