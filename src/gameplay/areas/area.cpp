// The variants of an area: which actors stand there, and which of them stay as the player left them.
#include "gameplay/areas/area.h"

#include "gameplay/areas/disc_list.h"
#include "gameplay/areas/stage_records.h"
#include "gameplay/scenes/enemy.h"
#include "main/models/gfx.h"
#include "main/models/model_object.h"
#include "main/models/model_textures.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "stages/saltreach/saltreach_areas.h"
#include "vantic/libgte.h"

#include <algorithm>
#include <iterator>

namespace {

// --- What the saved game knows of an area

/// Null for an area that remembers nothing.
AreaSavedState* _savedStateOf(const GameLocationKey& location) {
    const AreaRecord* const record = stageAreaRecord(location.stage, location.area);
    return record ? record->savedState : nullptr;
}

constexpr u16 PLACE_KEY_AREA = 0xFFF; // its stage and area

// Packs the index into the top four bits, the stage into the next four and the area into the low
// byte: placement 2 of stage 3, area 5 gives 0x2305. The enemy carries this key, and its saved
// pose is found by it.
u16 _placeKey(const GameLocationKey& location, u32 placementIndex) {
    return static_cast<u16>(placementIndex << 12 | u32{location.stage} << 8 | location.area);
}
bool _isOfArea(const AreaSavedEnemyPose& pose, const GameLocationKey& location) {
    return (pose.placeKey & PLACE_KEY_AREA) == _placeKey(location, 0);
}

AreaSavedEnemyPose (&_poses())[32] {
    return gMcSaveData[0].state.enemyPoses;
}

/// Used entries stand at the front: the later ones move up.
void _removePose(AreaSavedEnemyPose* pose) {
    // The later entries move one forward and overwrite `pose`; for the last entry the copy is
    // empty. A resumeState of 0 then marks the freed entry at the end.
    AreaSavedEnemyPose* const last = std::end(_poses()) - 1;
    std::copy(pose + 1, last + 1, pose);
    last->resumeState = 0;
    last->placeKey = 0;
}

void _purgePoses(const GameLocationKey& location) {
    // Runs from the back, since each removal moves the later entries up: those have been checked
    // already, so none is skipped.
    for (s32 i = std::size(_poses()) - 1; i >= 0; i--) {
        if (_isOfArea(_poses()[i], location)) {
            _removePose(&_poses()[i]);
        }
    }
}

AreaSavedEnemyPose* _findPose(u16 placeKey) {
    AreaSavedEnemyPose* const found = std::ranges::find(_poses(), placeKey, &AreaSavedEnemyPose::placeKey);
    return found != std::end(_poses()) ? found : nullptr;
}

/// The next free entry. When all are taken, the oldest of another area makes room.
AreaSavedEnemyPose* _takePose() {
    AreaSavedEnemyPose* const last = std::end(_poses()) - 1;
    for (AreaSavedEnemyPose& pose : _poses()) {
        if (pose.resumeState == 0) {
            return &pose;
        }
    }
    const GameLocationKey& here = gMcSaveData[0].state.location;
    // Reached only with a full list. With entries 4 and 9 of other areas, 4 goes, 9 becomes 8 and
    // entry 31 is free. If the first 31 all belong here, nothing moves and the caller overwrites
    // the last.
    for (AreaSavedEnemyPose* pose = _poses(); pose != last; pose++) {
        if (!_isOfArea(*pose, here)) {
            _removePose(pose);
            break;
        }
    }
    return last;
}

// Both flags go together: with AREA_SPAWN_SAVED_POSES still set and the poses gone, the area would
// place nobody.
void _purgeIfRequested(AreaSavedState& state, const GameLocationKey& location) {
    if (state.spawnFlags & AREA_SPAWN_PURGE_POSES) {
        state.spawnFlags &= ~(AREA_SPAWN_PURGE_POSES | AREA_SPAWN_SAVED_POSES);
        _purgePoses(location);
    }
}

/// An area that nobody has been to begins with variant 1.
void _beginVariant(AreaSavedState& state) {
    if (state.variant == 0) {
        state.variant = 1;
        state.spawnFlags |= AREA_SPAWN_PURGE_POSES;
    }
}

// --- The actors

void _place(GfxCoord& frame, const AreaPlacement& placement) {
    placeAt(frame.coord, placement.x, placement.y, placement.z);
    frame.param.rot.vy = placement.yaw;
    gfxRotMatrixY(&frame.coord, placement.yaw, 1);
    frame.composeStamp = 0;
}

// A saved angle is the top byte of 16 bits, so it comes back in steps of 256, a sixteenth of a
// turn: 1024 was saved as 4 and returns exactly, 1100 returns as 1024.
void _placeAsSaved(GfxCoord& frame, const AreaSavedEnemyPose& pose) {
    placeAt(frame.coord, pose.x, pose.y, pose.z);
    frame.param.rot = shortVector(pose.pitch << 8, pose.yaw << 8, pose.roll << 8);
    RotMatrix_gte(&frame.param.rot, &frame.coord);
    frame.composeStamp = 0;
}

/// `pose` is null for an actor that begins afresh.
void _spawnPlaced(const AreaResource& resource, AreaPlacement& placement, u16 placeKey,
                  const AreaSavedEnemyPose* pose) {
    Task* const task =
        taskSpawnFromTable(areaTaskOf(resource), 0, placement.variant << 16 | placement.mode, nullptr);
    Enemy* const enemy = task ? enemyAttachRecord(task, nullptr) : nullptr;
    if (!enemy) {
        return;
    }
    enemy->workType = ENEMY_WORK_PLACED;
    enemy->place = &placement;
    enemy->placeKey = placeKey;
    if (pose) {
        enemy->spawnState = static_cast<u8>(pose->resumeState);
    }
    if (task->bodyKind == TASK_BODY_MODEL) {
        tmdSetTextureOffsets(task->extra.tmd, placement.texturePageOffset, placement.clutRowOffset);
    }
    if (GfxCoord* const frame = modelObjectFrameOf(task)) {
        if (pose) {
            _placeAsSaved(*frame, *pose);
        } else {
            _place(*frame, placement);
        }
    }
}

} // namespace

AreaVariant* areaGetVariant(const GameLocationKey* key) {
    const AreaRecord* const record = stageAreaRecord(key->stage, key->area);
    return record ? discElement(record->variants, key->variant) : nullptr;
}

const AreaResource* areaFindResource(const AreaVariant& variant, u8 entryId) {
    for (const AreaResource& resource : discList(variant.resources)) {
        if (resource.entryId == entryId) {
            return &resource;
        }
    }
    return nullptr;
}

TaskDesc* areaTaskOf(const AreaResource& resource) {
    const AreaTaskTable& table = resource.taskTable;
    TaskDesc* const row =
        table.rows && resource.taskIndex < table.count ? &table.rows[resource.taskIndex] : nullptr;
    return row && row->callback ? row : nullptr;
}

void areaSyncLocationVariant(GameLocationKey* key) {
    key->variant = 1;
    const AreaRecord* const record = stageAreaRecord(key->stage, key->area);
    if (record && record->variants && record->savedState) {
        _beginVariant(*record->savedState);
        key->variant = static_cast<u8>(record->savedState->variant);
    }
}

// A resetMode of 0 keeps the poses, -1 forgets them only if the variant changes, and other values
// forget them in any case. A new variant also switches AREA_SPAWN_SAVED_POSES off, so that
// everybody stands there again.
void areaSetPlacementVariant(const GameLocationKey* key, s32 variant, s32 resetMode) {
    constexpr s32 RESET_IF_CHANGED = -1;
    AreaSavedState* const state = _savedStateOf(*key);
    if (!state) {
        return;
    }
    if (resetMode == RESET_IF_CHANGED && state->variant == variant) {
        state->spawnFlags &= ~AREA_SPAWN_PURGE_POSES;
    } else {
        state->variant = static_cast<s8>(variant);
        state->spawnFlags &= ~(AREA_SPAWN_PURGE_POSES | AREA_SPAWN_SAVED_POSES);
        state->spawnFlags |= resetMode ? AREA_SPAWN_PURGE_POSES : 0;
    }
    // A requested variant 0 ends as 1 here and asks for a purge, even with a resetMode of 0. So
    // the purge comes last.
    _beginVariant(*state);
    _purgeIfRequested(*state, *key);
}

// Only leaves a request, which the next areaSpawnPlacements() fulfils; until then
// areaRememberVictory() can withdraw it. One area is exempt and keeps its poses.
void areaRequestSavedPoseReset(const GameLocationKey* location) {
    const bool keepsPoses =
        location->stage == STAGE_SALTREACH_NIGHT && location->area == area::SaltreachUnderpass;
    AreaSavedState* const state = _savedStateOf(*location);
    if (state && !keepsPoses) {
        state->spawnFlags |= AREA_SPAWN_PURGE_POSES;
    }
}

void areaSetSavedPoseRestoreEnabled(s32 useSavedPoses, const GameLocationKey* key) {
    AreaSavedState* const state = _savedStateOf(*key);
    // If the story has given the area another variant meanwhile, the saved poses belong to the old
    // one and the flag stays as it is.
    if (state && state->variant == key->variant) {
        state->spawnFlags &= ~AREA_SPAWN_SAVED_POSES;
        state->spawnFlags |= useSavedPoses ? AREA_SPAWN_SAVED_POSES : 0;
    }
}

void areaRememberVictory(const GameLocationKey& here) {
    AreaSavedState* const state = _savedStateOf(here);
    if (state && state->variant == here.variant) {
        // Withdraws the request that areaSetCurrentMapMark() made; left standing, it would clear
        // the restore flag again at the next spawn.
        state->spawnFlags &= ~AREA_SPAWN_PURGE_POSES;
        areaSetSavedPoseRestoreEnabled(1, &here);
    }
}

s32 areaIsSavedPoseRestoreEnabled(const GameLocationKey* key) {
    const AreaSavedState* const state = _savedStateOf(*key);
    return state && state->spawnFlags & AREA_SPAWN_SAVED_POSES;
}

void areaSaveEnemyPose(Enemy* enemy) {
    // 0 marks a free entry, so an enemy saved in that state is raised to 1, or its entry would
    // look unused.
    if (enemy->spawnState == 0) {
        enemy->spawnState = 1;
    }
    // The first pose stays: an enemy restored from one and saved again takes no second entry.
    if (_findPose(enemy->placeKey)) {
        return;
    }
    AreaSavedEnemyPose* const pose = _takePose();
    *pose = {.resumeState = static_cast<s8>(enemy->spawnState), .placeKey = enemy->placeKey};
    if (const GfxCoord* const frame = modelObjectFrameOf(enemy->task)) {
        SVECTOR angles;
        // The angles come from the matrix. Of each one only the top byte is kept, so -1024 becomes
        // 252; without a frame, position and angles remain 0.
        gfxMatrixToEuler(&frame->coord, &angles);
        const auto topBits = [](s16 angle) { return static_cast<u8>(angle >> 8); };
        pose->pitch = topBits(angles.vx);
        pose->yaw = topBits(angles.vy);
        pose->roll = topBits(angles.vz);
        pose->x = static_cast<s16>(frame->coord.t[0]);
        pose->y = static_cast<s16>(frame->coord.t[1]);
        pose->z = static_cast<s16>(frame->coord.t[2]);
    }
}

void areaSpawnPlacements(const GameLocationKey* location) {
    worldTargetResetAreaTracking();
    AreaVariant* const variant = areaGetVariant(location);
    if (!variant) {
        return;
    }
    bool onlySaved = false;
    if (AreaSavedState* const state = _savedStateOf(*location)) {
        // The order counts: a first visit asks for a purge, the purge clears the restore flag, and
        // only then is that flag read.
        _beginVariant(*state);
        _purgeIfRequested(*state, *location);
        onlySaved = state->spawnFlags & AREA_SPAWN_SAVED_POSES;
    }
    u32 index = 0;
    for (AreaPlacement& placement : discList(variant->placements)) {
        // Counts placements that make nobody too, so a key depends only on the row's position in
        // the list and still fits after others were left out.
        const u16 placeKey = _placeKey(*location, index++);
        const AreaResource* const resource = areaFindResource(*variant, placement.entryId);
        const AreaSavedEnemyPose* const pose = onlySaved ? _findPose(placeKey) : nullptr;
        if (resource && areaTaskOf(*resource) && (pose || !onlySaved)) {
            _spawnPlaced(*resource, placement, placeKey, pose);
        }
    }
}

// --- The story's changes

void areaApplySavedUpdates(const AreaApplyRec* records) {
    // The lowest bit of gameMode picks the kind: mode 3 takes rows with WITH_OTHER_CREATURES and
    // passes over those with WITH_USUAL_CREATURES.
    const u8 creatures = gMcSaveData[0].state.gameMode & 1 ? WITH_OTHER_CREATURES : WITH_USUAL_CREATURES;
    for (const AreaApplyRec& record : discList(records)) {
        const u8 onlyWith = record.policy & (WITH_USUAL_CREATURES | WITH_OTHER_CREATURES);
        if (onlyWith && onlyWith != creatures) {
            continue;
        }
        const GameLocationKey area = {
            .view = gGameSession->location.view, .roomState = 1, .area = record.area, .stage = record.stage};
        // Resets even if the variant stays the same, so the dead of an earlier victory stand
        // again.
        areaSetPlacementVariant(&area, record.variant, 1);
        if (AreaSavedState* const state = _savedStateOf(area)) {
            // Cleared first, so a row without MARKS_MAP takes an older mark away.
            state->spawnFlags &= ~AREA_SPAWN_MAP_MARK;
            state->spawnFlags |= record.policy & MARKS_MAP ? AREA_SPAWN_MAP_MARK : 0;
        }
    }
}

void areaSetCurrentMapMark() {
    const GameLocationKey& here = gGameSession->location;
    if (AreaSavedState* const state = _savedStateOf(here)) {
        state->spawnFlags |= AREA_SPAWN_MAP_MARK;
    }
    // Unless the area is exempt or areaRememberVictory() withdraws it, this request makes the next
    // visit place everybody afresh.
    areaRequestSavedPoseReset(&here);
}

// Leaves the poses and the variant alone.
void areaClearMapMark(const GameLocationKey* location) {
    if (AreaSavedState* const state = _savedStateOf(*location)) {
        state->spawnFlags &= ~AREA_SPAWN_MAP_MARK;
    }
}
