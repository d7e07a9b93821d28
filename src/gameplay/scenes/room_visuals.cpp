// Mirrors, water and other tasks that single rooms show as long as they are played.
#include "gameplay/scenes/room_visuals.h"

#include "actors/shelter_scenes.h"
#include "main/flow/room_hooks.h"
#include "main/saves/savedata.h"
#include "main/tasks/is_here.h"
#include "main/tasks/task.h"
#include "stages/areas.h"

void brinShootingGalleryOpenCarryoverModeMenu();
extern TaskDesc gActor361100StreamWaterTaskDesc;

namespace {

struct RoomVisual {
    // Both have to match, as area numbers are looked up within their stage.
    u8 stage, area;
    TaskDesc* tasks;
    // Index into `tasks`: the submarine tunnel starts the second entry of its table, not the
    // first.
    s32 row;
    s32 spawnArg;
};

// A room may have several rows, one for each task: the submarine gallery has two, for entries 0
// and 1 of the same table. Only the two motel rooms, by day and by night, pass a spawn argument of
// 1.
const RoomVisual _gRoomVisuals[] = {
    {STAGE_SALTREACH, area::SaltreachMotelRoom6, gSaltreachMotelRoom6ReflectionTaskDescs, 0, 1},
    {STAGE_SALTREACH_NIGHT, area::SaltreachMotelRoom6, gSaltreachNightMotelRoom6ReflectionTaskDescs, 0, 1},
    {STAGE_SHELTER, area::ShelterB1ControlRoom, gShelterB1ControlRoomMirrorTaskDesc, 0, 0},
    {STAGE_SHELTER, area::ShelterB2PodBottom, &gActor361100StreamWaterTaskDesc, 0, 0},
    {STAGE_SHELTER, area::ShelterR48, gShelterR48WaterRefractionTaskDesc, 0, 0},
    {STAGE_VERDANCE, area::VerdanceObservatory, gVerdanceObservatoryReflectionTaskDescs, 0, 0},
    {STAGE_VERDANCE, area::VerdanceSubmarineTunnel, gVerdanceSubmarineTunnelWaterRefractionTaskDesc, 1, 0},
    {STAGE_VERDANCE, area::VerdancePavilion, gVerdancePavilionWaterRefractionTaskDesc, 0, 0},
    {STAGE_VERDANCE, area::VerdanceIsland, gVerdanceIslandWaterRefractionTaskDesc, 0, 0},
    {STAGE_VERDANCE, area::VerdanceGarden, gVerdanceGardenWaterRefractionTaskDesc, 0, 0},
    {STAGE_VERDANCE, area::VerdanceBridge, gVerdanceBridgeWaterRefractionTaskDesc, 0, 0},
    {STAGE_VERDANCE, area::VerdanceWoodlandPath, gVerdanceWoodlandPathWaterRefractionTaskDesc, 0, 0},
    {STAGE_VERDANCE, area::VerdanceSubmarineGallery, gVerdanceSubmarineGalleryWaterTaskDescriptors, 0, 0},
    {STAGE_VERDANCE, area::VerdanceSubmarineGallery, gVerdanceSubmarineGalleryWaterTaskDescriptors, 1, 0},
    {STAGE_VERDANCE, area::VerdanceR31, gVerdanceR31FramebufferShiftTaskDesc, 0, 0},
};

} // namespace

// Goes by the location in the save data, which therefore has to name the new room before this is
// called. Each call spawns the tasks again, so it belongs once to each entry into a room.
void sceneStartRoomTasks() {
    const GameLocationKey& location = gMcSaveData[0].state.location;
    if (isAt(location, STAGE_MERIDANE, area::BrinShootingGallery)) {
        brinShootingGalleryOpenCarryoverModeMenu();
    }
    // Runs through to the end instead of stopping at the first match, or the submarine gallery
    // would get only one of its two tasks. A room without a row gets none.
    for (const RoomVisual& visual : _gRoomVisuals) {
        if (visual.stage == location.stage && visual.area == location.area) {
            taskSpawnFromTable(visual.tasks, visual.row, visual.spawnArg, 0);
        }
    }
}
