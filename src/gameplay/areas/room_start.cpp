// Starts a room: puts together what its location consists of, once the files are loaded.
#include "gameplay/areas/room_start.h"

#include "gameplay/areas/area.h"
#include "gameplay/areas/disc_list.h"
#include "gameplay/areas/stage_records.h"
#include "gameplay/collision/collision.h"
#include "gameplay/combat/targets.h"
#include "gameplay/doors/direction.h"
#include "gameplay/effects/effect_ids.h"
#include "gameplay/heroine/companion.h"
#include "gameplay/heroine/pad_input.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/scenes/scene.h"
#include "gameplay/views/view.h"
#include "gameplay/views/wanted_view.h"
#include "main/flow/room_hooks.h"
#include "main/frame/display.h"
#include "main/sound/sound.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "main/tasks/task_banks.h"
#include "port/start/host.h"

static bool isListLast(const WorldCollisionOccluder& occluder) {
    return occluder.flags & WORLD_COLLISION_TRIGGER_LAST;
}

namespace {

constexpr u8 PRIORITY_OBJECTS = 98;

/// What the session keeps for one room only.
void _forgetLastRoom() {
    GameSession& session = *gGameSession;
    // A mark left over from the last room would make the room task build the new room's collision
    // and objects a second time.
    session.roomObjsDirty = session.freezeRoomObjs = 0;
    // A room may be left in the middle of a hold, whose owner then never lifts it.
    session.suppressViewTriggers = session.suppressDeathChecks = session.sceneUpdatesPaused = 0;
    session.dirActionBusy = session.battleResetPending = 0;
}

Task* _spawnRow(s32 bank, u16 row) {
    return taskSpawn(bank, row, 0, 0);
}

// --- Collision

void _startGrid(WorldCollisionGrid* grid) {
    // Null is stored too: a refresh doesn't reset the grid beforehand, so a state without one
    // would otherwise keep the old walls.
    gWorldCollisionActiveGrid = grid;
    if (grid) {
        worldCollisionCheckGrid(grid);
        grid->viewCoord = &gGfxViewCoord;
    }
}

/// The mesh, triggers and occluders of the room state. The lists are empty.
void _startCollision() {
    const WorldCollisionRoomResources* const room = stageRoomCollision(gGameSession->location);
    // The grid and the pushback flags are dealt with even when the room has no record; only the
    // lists need one.
    _startGrid(room ? room->grid : nullptr);
    worldCollisionLoadSurfacePushbackFlags();
    if (!room) {
        return;
    }
    for (WorldCollisionTrigger& boundary : discList(room->viewBoundaryTriggers)) {
        worldCollisionLinkRoomTrigger(WORLD_COLLISION_TRIGGERS_VIEW_BOUNDARY, &boundary);
    }
    for (WorldCollisionTrigger& action : discList(room->actionTriggers)) {
        worldCollisionLinkRoomTrigger(WORLD_COLLISION_TRIGGERS_ACTION, &action);
    }
    for (WorldCollisionOccluder& occluder : discList(room->occluders)) {
        worldCollisionLinkRoomOccluder(&occluder);
    }
}

// --- The heroine and her companion

struct Arrival {
    ActorSpawnTransform player, companion;
};

/// A loaded game goes on where it was saved. Saves without a place, as those of a cleared game, begin at the
/// warp.
bool _isAtSavedPlace() {
    const PlayerPosition& saved = gPlayerStatus.pos;
    // One value other than zero is enough for a place; only all four at zero mean that there is
    // none.
    return gDisplayState.control.flags.pendingPlayerPos && (saved.x || saved.y || saved.z || saved.yaw);
}

// Decides where both stand, and on the way sets the view and starts the sound that belong to the
// warp. The warp is looked up even for a loaded game, because the companion's place comes from it.
Arrival _arrive() {
    GameLocationKey& location = gGameSession->location;
    const DirectionWarpEntry* const warp = stageWarpEntry(location, location.warp);
    // This way out comes before the warp's view and sound, so a loaded game keeps the view its
    // location already has.
    if (_isAtSavedPlace()) {
        const PlayerPosition& saved = gPlayerStatus.pos;
        const ActorSpawnTransform place = {saved.yaw, saved.x, saved.y, saved.z};
        return {place, warp ? warp->companion : place}; // his own isn't saved; hers is taken
    }
    if (!warp) {
        return {};
    }
    if (warp->initialView) {
        // The current and the wanted view get the same number, so no change of view is pending
        // when the room begins. Zero means that the warp names none.
        location.view = wantedView() = warp->initialView;
    }
    if (warp->arrivalSound) {
        sndEvtRequestScriptStart(warp->arrivalSound);
    }
    return {warp->player, warp->companion};
}

void _spawnHeroines() {
    // Their tasks read it in their first frame.
    static ActorSpawnOptions options[2];
    // The array outlives the call and still holds the last room's options, so both are written
    // anew.
    options[0] = {};
    options[1] = {.initialAnimationId = PLAYER_ANIMATION_IDLE, .startScripted = 0};
    const Arrival arrival = _arrive();
    if (!playerActorSpawn(&arrival.player, static_cast<u16>(gMcSaveData[0].state.characterId), 0,
                          &options[0])) {
        cyHostReportDamagedDisc("the heroine's model");
    }
    // Has to run before companionType is read below, where zero means that she goes alone.
    companionSelectForArea();
    if (const s8 companion = gGameSession->companionType) {
        companionSpawnActor(&arrival.companion, static_cast<u16>(companion), companionSchedule(companion),
                            &options[1]);
    }
}

// --- Who else is there

void _markVisited(const GameLocationKey& location) {
    // Only the stages 0 to 5 have an entry in the table; for a later one nothing is marked.
    GameFlagStageHeader* const flags = location.stage <= 5 ? gGameFlagStageHeaders[location.stage] : nullptr;
    if (flags && location.area >= 1 && location.area <= 64) {
        // Areas count from 1 and bits from 0: area 33 gives bit 32, which is the lowest bit of the
        // second word. The 64 areas fill two words.
        const u32 bit = location.area - 1u;
        flags->visitedAreas[bit / 32] |= static_cast<s32>(1u << bit % 32);
    }
}

void _spawnActors() {
    GameLocationKey& location = gGameSession->location;
    areaSpawnRoomObjects(&location);
    areaSyncLocationVariant(&location);
    // The saved location may still have the variant of an earlier room, so it gets the one just
    // synced. The placements come afterwards and see that variant as well.
    gMcSaveData[0].state.location.variant = location.variant;
    areaSpawnPlacements(&location);
    _markVisited(location);
}

void _spawnServices() {
    gameSetTaskSlot(_spawnRow(TASK_BANK_SCRIPT, SCRIPT_TASK_CAPTION_CONTROL), GAME_TASK_SLOT_CAP_CONTROL);
    _spawnRow(TASK_BANK_SCRIPT, SCRIPT_TASK_ROOM);
    _spawnRow(TASK_BANK_EFFECT, static_cast<u16>(EffectRow::_roomEffectControllerTask));
    _spawnRow(TASK_BANK_WORLD, WORLD_TASK_COLLISION);
    directionStart();
    _spawnRow(TASK_BANK_OBJECT, OBJECT_TASK_ROOM_LIGHTS);
    _spawnRow(TASK_BANK_OBJECT, OBJECT_TASK_PLAYER_LIGHTS);
    taskSpawnFromTable(gViewDrawTaskDesc, 0, 0, 0);
}

} // namespace

// Clears before it builds: targets, collision lists and session marks of the last room must be
// gone before the new ones are added. The heroines are spawned ahead of the objects and
// placements, and _arrive has by then settled the location's view.
void areaStartRoomRuntime() {
    worldTargetResetAreaTracking();
    worldCollisionResetListsAndGrid();
    _forgetLastRoom();
    padInputResetSuppression();
    _startCollision();
    _spawnHeroines();
    gameSetTaskSlot(_spawnRow(TASK_BANK_OBJECT, OBJECT_TASK_SCENE_MANAGER), GAME_TASK_SLOT_SCENE);
    _spawnActors();
    _spawnServices();
}

// Replaces only what depends on the room state. The heroines, the placed creatures and the
// services aren't spawned again. The three lists are emptied first because _startCollision adds to
// them and expects them empty.
void areaRefreshRoomState() {
    worldCollisionClearTriggerList(WORLD_COLLISION_TRIGGERS_VIEW_BOUNDARY);
    worldCollisionClearTriggerList(WORLD_COLLISION_TRIGGERS_ACTION);
    worldCollisionClearOccluderList();
    _startCollision();
    // Comes before the spawn, so that it can't remove the objects of the new state along with the
    // old ones.
    sceneExitOthersOfPriority(PRIORITY_OBJECTS);
    areaSpawnRoomObjects(&gGameSession->location);
}
