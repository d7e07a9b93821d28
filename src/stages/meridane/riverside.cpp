/*
 * Spawns the river's surface as a child of the room and draws the lights that belong to it. The
 * surface's task keeps only a pointer to the room's scenery record and hands it to sceneryRun
 * whenever it runs. The star and the patch of light draw once and kill their own tasks, so a room
 * that wants them to stay has to spawn them anew each frame.
 */
#include "stages/meridane/riverside.h"

#include "gameplay/effects/effect.h"
#include "main/frame/display.h"
#include "main/memory/random.h"
#include "main/tasks/task_rows.h"
#include "port/assets/asset_rows.h"
#include "shared/scene/room_child.h"

namespace {

CY_MODEL("meridane_bridge", _gMeridaneBridgeWaterSurfaceModel, 1);

void _waterTask(Task* task) {
    sceneryRun(task, *static_cast<const RoomScenery*>(task->spawnArg1.pointer));
}
TaskDesc _gWaterTaskDesc =
    taskRowWithModel(TASK_PRIORITY_PROP, _waterTask, &_gMeridaneBridgeWaterSurfaceModel);

constexpr EffectStrip TWINKLE = {704, 0, 0, 16, 16, 6, 6};
constexpr EffectStrip FLARE = {704, 0, 16, 40, 40, 1, 1};
constexpr u16 PALETTE_TWINKLE = 0x4380, PALETTE_FLARE = 0x4381;
constexpr EffectCell _gFlare = effectCell(FLARE, 0, PALETTE_FLARE, BLEND_ADD);

} // namespace

void riverBegin(const RoomScenery& surface) {
    roomChildSpawn(_gWaterTaskDesc, &surface, 0);
}

void riverStarRun(Task* task, s32 flareHalfDiagonal) {
    constexpr s32 NEAREST = 17, TWINKLE_HALF_SIDE = 5760; // over its depth
    const s32 time = task->spawnArg1.value;
    EffectPoint centre;
    effectProject(effectCoordOf(task), &centre);
    // Sizes are divided by the depth, so this keeps out zero and whatever lies behind the camera,
    // and limits the twinkle's half side to 5760 / 17 = 338. The task ends even if nothing was
    // drawn.
    if (centre.depth >= NEAREST) {
        effectAddUprightSprite(centre, TWINKLE_HALF_SIDE / centre.depth,
                               effectCell(TWINKLE, time % TWINKLE.count, PALETTE_TWINKLE, BLEND_ADD),
                               nullptr);
        const u8 level = static_cast<u8>(32 + randomNext() % 96);
        const u8 rgb[3] = {level, level, level};
        effectAddSprite(centre, flareHalfDiagonal / centre.depth,
                        time + static_cast<s32>(gDisplayState.animFrame), _gFlare, rgb);
    }
    effectKillTask(effectWorkOf(task), task);
}

void riverGroundGlowRun(Task* task) {
    constexpr s32 HALF_SIDE = 768;
    const u8 level = static_cast<u8>(randomNext() & 15);
    const u8 rgb[3] = {level, level, level};
    effectAddGroundSprite(effectCoordOf(task)->workm, HALF_SIDE, _gFlare, rgb);
    effectKillTask(effectWorkOf(task), task);
}
