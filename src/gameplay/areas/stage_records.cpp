// The engine's tables of the stages. The data is that of the stages' modules.
#include "gameplay/areas/stage_records.h"

#include "gameplay/areas/area.h"
#include "gameplay/areas/disc_list.h"
#include "gameplay/areas/room.h"
#include "gameplay/collision/collision.h"
#include "gameplay/combat/battle_rewards.h"
#include "gameplay/combat/combat.h"
#include "gameplay/light/lights.h"
#include "gameplay/views/view.h"
#include "port/assets/locations.h"

// The same table of all stages; "Full" is Saltreach by night.
#define OF_STAGES(TABLE)                                                                                     \
    gMeridaneStage##TABLE, gMapSaltreach##TABLE, gMapSaltreachFull##TABLE, gMapShelter##TABLE,               \
        gMapVerdance##TABLE
// The same order as OF_STAGES, for tables that are one object per stage, not an array that decays
// to a pointer. Both lists must keep this order, because a stage's place in it is its number:
// Meridane 1, Saltreach 2, Saltreach by night 3, Shelter 4, Verdance 5.
#define ADDRESSES_OF_STAGES(TABLE)                                                                           \
    &gMeridaneStage##TABLE, &gMapSaltreach##TABLE, &gMapSaltreachFull##TABLE, &gMapShelter##TABLE,           \
        &gMapVerdance##TABLE

// With the brackets inside the alias, one extern statement can declare a whole OF_STAGES list;
// written plainly, each name would need its own [].
template <typename Element> using StageArray = Element[];

// By area - 1
extern StageArray<DirectionWarpEntry*> OF_STAGES(AreaWarpEntries);
extern StageArray<WorldCollisionSurfaceProperties**> OF_STAGES(SurfacePropertiesByArea);
// Written out because Meridane's name has an "Area" that the other four lack, so no single suffix
// fits the macro.
extern StageArray<WorldCoordRoomLighting*> gMeridaneStageAreaRoomLightingTables,
    gMapSaltreachRoomLightingTables, gMapSaltreachFullRoomLightingTables, gMapShelterRoomLightingTables,
    gMapVerdanceRoomLightingTables;
extern WorldCollisionStageResources OF_STAGES(WorldCollisionResources);
extern SpriteAreaTable OF_STAGES(SpriteAreaTable);
extern ViewCountTable OF_STAGES(ViewCountTable);
extern ViewCameraTable OF_STAGES(ViewCameraTable);
extern ViewIndexTable OF_STAGES(ViewIndexTable);

// By area
extern StageArray<AreaRecord> _gAreaMeridaneRecords, _gAreaSaltreachRecords, _gAreaSaltreachNightRecords,
    _gAreaMineShelterRecords, _gAreaVerdanceRecords;
extern StageArray<AreaObjectRoom> OF_STAGES(ObjectRooms);

// With an end row
extern StageArray<TaskDesc> OF_STAGES(RoomTaskDescriptors);

// From here to gViewIndexTables the row is the stage - 1. Stage 3, for example, is row 2,
// Saltreach by night.
DirectionWarpEntry** gDirectionAreaWarpEntriesByStage[] = {OF_STAGES(AreaWarpEntries)};
WorldCollisionSurfaceProperties*** gWorldCollisionSurfacePropertiesTables[] = {
    OF_STAGES(SurfacePropertiesByArea)};
WorldCoordRoomLighting** gWorldCoordRoomLightingTables[] = {
    gMeridaneStageAreaRoomLightingTables, gMapSaltreachRoomLightingTables,
    gMapSaltreachFullRoomLightingTables, gMapShelterRoomLightingTables, gMapVerdanceRoomLightingTables};
WorldCollisionStageResources* gWorldCollisionStageResources[] = {
    ADDRESSES_OF_STAGES(WorldCollisionResources)};
SpriteAreaTable* gSpriteAreaTables[] = {ADDRESSES_OF_STAGES(SpriteAreaTable)};
ViewCountTable* gViewCountTables[] = {ADDRESSES_OF_STAGES(ViewCountTable)};
ViewCameraTable* gViewCameraTables[] = {ADDRESSES_OF_STAGES(ViewCameraTable)};
ViewIndexTable* gViewIndexTables[] = {ADDRESSES_OF_STAGES(ViewIndexTable)};

// From here on a null or empty row 0 comes first, so that the stage itself is the index: stage 3
// is row 3. Mixing up the two kinds of table reads the neighbouring stage's data without any
// error.
TaskDesc* _gObjectTaskStageRoomTables[] = {nullptr, OF_STAGES(RoomTaskDescriptors)};
AreaRecord* gAreaRecordsByStage[] = {nullptr,
                                     _gAreaMeridaneRecords,
                                     _gAreaSaltreachRecords,
                                     _gAreaSaltreachNightRecords,
                                     _gAreaMineShelterRecords,
                                     _gAreaVerdanceRecords};
InventoryBattleReward* gInventoryBattleRewardLists[] = {nullptr, OF_STAGES(BattleRewards)};
InventoryBattleReward* gInventoryHardBattleRewardLists[] = {nullptr, OF_STAGES(HardBattleRewards)};
// Each row points to the header of the stage's first bank. Here the night has banks of its own,
// whereas gAreaObjectStages gives it the object states of the day.
GameFlagStageHeader* gGameFlagStageHeaders[] = {
    nullptr,
    &gGameFlagMeridaneBanks[0].header,
    &gGameFlagSaltreachBanks[0].header,
    &gGameFlagSaltreachNightBanks[0].header,
    &gGameFlagMineShelterBanks[0].header,
    &gGameFlagVerdanceBanks[0].header,
};
/// What was taken by day is gone by night.
AreaObjectStage gAreaObjectStages[] = {
    {},
    {gMeridaneStageObjectRooms, gGameFlagMeridaneBanks[0].header.objectStates},
    {gMapSaltreachObjectRooms, gGameFlagSaltreachBanks[0].header.objectStates},
    {gMapSaltreachFullObjectRooms, gGameFlagSaltreachBanks[0].header.objectStates},
    {gMapShelterObjectRooms, gGameFlagMineShelterBanks[0].header.objectStates},
    {gMapVerdanceObjectRooms, gGameFlagVerdanceBanks[0].header.objectStates},
};

namespace {

// Both numbers count from 1. The stage is tested first because it then indexes areaCounts; stage 0
// would wrap to a huge index. As the arguments are unsigned, a negative number given by a caller
// turns into a large one and fails as well. Every look-up below depends on this test before it
// touches a table.
bool _isArea(u32 stage, u32 area) {
    return stage >= 1 && stage <= LOCATION_STAGES && area >= 1 &&
           area <= cyLocationGameTables()->areaCounts[stage - 1];
}
bool _isArea(const GameLocationKey& location) {
    return _isArea(location.stage, location.area);
}

/// A stage's table of its areas. The pointers stand in the code, so it needs no data.
template <typename Target> Target* _ofArea(Target* const* areas, const GameLocationKey& location) {
    // The location must have passed _isArea, so that area - 1 can't wrap: area 3 reads areas[2]. A
    // stage without such a table gives null.
    return areas ? areas[location.area - 1] : nullptr;
}

/// Counted from 1; null when there is none.
template <typename Element> Element* _element(Element* array, u32 number) {
    // 0 is caught before the subtraction, which would wrap to the largest u32. Number 1 reads
    // index 0.
    return number ? discElement(array, number - 1) : nullptr;
}

} // namespace

// Records are indexed by the area itself, not by area - 1, so record 0 is never handed out.
AreaRecord* stageAreaRecord(u32 stage, u32 area) {
    return _isArea(stage, area) ? discElement(gAreaRecordsByStage[stage], area) : nullptr;
}

// Like the area records, the rooms are indexed by the area itself.
AreaObjectRoom* stageObjectRoom(u32 stage, u32 area) {
    return _isArea(stage, area) ? discElement(gAreaObjectStages[stage].rooms, area) : nullptr;
}

// Stage 2, area 3, warp 1 takes the list at gMapSaltreachAreaWarpEntries[2] and its element 0.
// Warp 0 means none and gives null.
DirectionWarpEntry* stageWarpEntry(const GameLocationKey& location, u32 warp) {
    if (!_isArea(location)) {
        return nullptr;
    }
    return _element(_ofArea(gDirectionAreaWarpEntriesByStage[location.stage - 1], location), warp);
}

// An invalid location becomes a null stage, so one test before the look-up covers it. Room states
// count from 1; state 0 gives null.
WorldCollisionRoomResources* stageRoomCollision(const GameLocationKey& location) {
    const WorldCollisionStageResources* const stage =
        _isArea(location) ? gWorldCollisionStageResources[location.stage - 1] : nullptr;
    return stage ? _element(_ofArea(stage->areaRooms, location), location.roomState) : nullptr;
}

WorldCoordRoomLighting* stageRoomLighting(const GameLocationKey& location) {
    if (!_isArea(location)) {
        return nullptr;
    }
    return _element(_ofArea(gWorldCoordRoomLightingTables[location.stage - 1], location), location.roomState);
}

// A result of 0 covers a wrong location, a missing entry and a stored 0 alike; callers can't tell
// them apart.
s32 stageViewCount(const GameLocationKey& location) {
    const ViewCountTable* const stage = _isArea(location) ? gViewCountTables[location.stage - 1] : nullptr;
    const s16* const count =
        stage ? _element(_ofArea(stage->viewCounts, location), location.roomState) : nullptr;
    return count ? *count : 0;
}

u8 stageMappedView(const GameLocationKey& location, u32 view) {
    if (!_isArea(location)) {
        return 0;
    }
    const ViewIndexTable* const stage = gViewIndexTables[location.stage - 1];
    // The entry found for the room state is itself a pointer to that room's map, hence the two
    // tests that follow: one for the entry, one for the map in it.
    u8** const map = stage ? _element(_ofArea(stage->viewMaps, location), location.roomState) : nullptr;
    if (!map || !*map) {
        // Only the low eight bits of the view survive: view 256 would come back as 0, which means
        // none.
        return static_cast<u8>(view);
    }
    // With a map, view 3 reads its byte 2. View 0 has no element and gives 0, as it does in a room
    // without a map.
    const u8* const mapped = _element(*map, view);
    return mapped ? *mapped : 0;
}

// Takes the result of stageMappedView, not the view itself; its 0 for none becomes null here.
// Cameras are listed by area alone, so all room states of an area share them.
ViewCamera* stageViewCamera(const GameLocationKey& location, u32 mappedView) {
    const ViewCameraTable* const stage = _isArea(location) ? gViewCameraTables[location.stage - 1] : nullptr;
    return stage ? _element(_ofArea(stage->cameras, location), mappedView) : nullptr;
}

SpriteView* stageSpriteView(const GameLocationKey& location, u32 view, u32 spriteVariant) {
    SpriteAreaTable* const stage = _isArea(location) ? gSpriteAreaTables[location.stage - 1] : nullptr;
    // The stage's address is taken as the start of a row of tables, one for each variant: variant
    // 1 is the table at that address, variant 2 the one right behind it. Variant 0 gives null.
    const SpriteAreaTable* const variant = _element(stage, spriteVariant);
    return variant ? _element(_ofArea(variant->areaViews, location), view) : nullptr;
}
