// Mirrors, water and other tasks that single rooms show as long as they are played.
#include "main/flow/room_hooks.h"
#include "main/memory/places.h"
#include "main/saves/savedata.h"
#include "main/tasks/task.h"

void brinShootingGalleryOpenCarryoverModeMenu();
template <typename Element> using TaskTable = Element[];
extern TaskTable<TaskDesc> gSaltreachMotelRoom6ReflectionTaskDescs,
    gSaltreachNightMotelRoom6ReflectionTaskDescs, gVerdanceObservatoryReflectionTaskDescs,
    gActor361100StreamWaterTaskDesc;
[[gnu::weak]] extern TaskTable<TaskDesc> gShelterB1ControlRoomMirrorTaskDesc,
    gShelterR48WaterRefractionTaskDesc, gVerdanceSubmarineTunnelWaterRefractionTaskDesc,
    gVerdancePavilionWaterRefractionTaskDesc, gVerdanceIslandWaterRefractionTaskDesc,
    gVerdanceGardenWaterRefractionTaskDesc, gVerdanceBridgeWaterRefractionTaskDesc,
    gVerdanceWoodlandPathWaterRefractionTaskDesc, gVerdanceSubmarineGalleryWaterTaskDescriptors,
    gVerdanceR31FramebufferShiftTaskDesc;

namespace {

struct RoomVisual {
    u8 stage, area;
    TaskDesc* tasks;
    s32 row;
    s32 spawnArg;
};

const RoomVisual _gRoomVisuals[] = {
    {2, 30, gSaltreachMotelRoom6ReflectionTaskDescs, 0, 1},
    {3, 30, gSaltreachNightMotelRoom6ReflectionTaskDescs, 0, 1},
    {4, 18, gShelterB1ControlRoomMirrorTaskDesc, 0, 0},
    {4, 22, gActor361100StreamWaterTaskDesc, 0, 0},
    {4, 48, gShelterR48WaterRefractionTaskDesc, 0, 0},
    {5, 7, gVerdanceObservatoryReflectionTaskDescs, 0, 0},
    {5, 12, gVerdanceSubmarineTunnelWaterRefractionTaskDesc, 1, 0},
    {5, 13, gVerdancePavilionWaterRefractionTaskDesc, 0, 0},
    {5, 14, gVerdanceIslandWaterRefractionTaskDesc, 0, 0},
    {5, 15, gVerdanceGardenWaterRefractionTaskDesc, 0, 0},
    {5, 27, gVerdanceBridgeWaterRefractionTaskDesc, 0, 0},
    {5, 29, gVerdanceWoodlandPathWaterRefractionTaskDesc, 0, 0},
    {5, 30, gVerdanceSubmarineGalleryWaterTaskDescriptors, 0, 0},
    {5, 30, gVerdanceSubmarineGalleryWaterTaskDescriptors, 1, 0},
    {5, 31, gVerdanceR31FramebufferShiftTaskDesc, 0, 0},
};

} // namespace

void sceneStartRoomTasks() {
    const GameLocationKey& location = gMcSaveData[0].state.location;
    if (location.stage == STAGE_MERIDANE && location.area == 20) {
        brinShootingGalleryOpenCarryoverModeMenu();
    }
    for (const RoomVisual& visual : _gRoomVisuals) {
        if (visual.stage == location.stage && visual.area == location.area && visual.tasks) {
            taskSpawnFromTable(visual.tasks, visual.row, visual.spawnArg, 0);
        }
    }
}
