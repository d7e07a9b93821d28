// How the room's lights fall on the heroine and her companion, and what shines on them besides.
#include "gameplay/areas/stage_records.h"
#include "gameplay/combat/attachment_state.h"
#include "gameplay/heroine/game_actor.h"
#include "gameplay/heroine/player_status.h"
#include "gameplay/light/actor_color.h"
#include "gameplay/light/lights.h"
#include "main/frame/display.h"
#include "main/saves/savedata.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"

// Lights the heroine and her companion from a point above each one's hips. The models in an
// actor's attachment and equipment slots share that actor's pair of matrices, so one calculation
// lights them together. The first state resets the color overrides and the pending flash and runs
// the update at once; the second repeats it. A flash or status glow goes over the heroine's colors
// only after her lighting is written, since that writes the colors anew.
MATRIX gWorldCoordPlayerLightMatrix, gWorldCoordPlayerColorMatrix;
MATRIX gWorldCoordCompanionLightMatrix, gWorldCoordCompanionColorMatrix;
u8 gAttachmentPlayerLightPulsePending;

namespace {

constexpr s32 HEIGHT = 100; // of the lit point above the hips
constexpr u32 GLOW_PERIOD = 3;
constexpr s32 DIM = 1024, BRIGHT = 8192;

// Null for an empty slot or a body of another kind, so callers can pass attachment slots
// unchecked.
TmdObject* _modelOf(const Task* task) {
    return task && task->bodyKind == TASK_BODY_MODEL ? task->extra.tmd : nullptr;
}

// The model keeps the pointers, not copies, so both matrices have to outlive it.
void _useMatrices(const Task* task, MATRIX* light, MATRIX* color) {
    if (TmdObject* const model = _modelOf(task)) {
        model->lightMtx = light;
        model->colorMtx = color;
    }
}

/// What she holds and wears is lit like herself.
void _useMatricesForAll(const Task* actor, MATRIX* light, MATRIX* color) {
    _useMatrices(actor, light, color);
    for (const Task* const part : gameActorOf(actor)->attachmentTasks) {
        _useMatrices(part, light, color);
    }
    for (const Task* const part : gameActorOf(actor)->equipmentTasks) {
        _useMatrices(part, light, color);
    }
}

void _light(const Task* actor, MATRIX* light, MATRIX* color) {
    const TmdObject* const model = _modelOf(actor);
    if (!model) {
        return;
    }
    _useMatricesForAll(actor, light, color);
    // A model with a single part has only coords[0] to go by.
    GfxCoord* const hips = &model->coords[model->partCount > 1 ? 1 : 0];
    actorRenderComposeCoord(hips);
    // Up is toward smaller y: hips at y = -900 put the lit point at -1000.
    const VECTOR place = {hips->workm.t[0], hips->workm.t[1] - HEIGHT, hips->workm.t[2], 0};
    worldCoordSetModelLighting(model, &place, 0, 3);
}

// The first match wins: berserk hides the rest, and both wards together look like running
// metabolism ticks. With none of them the colors stay as the lights made them.
void _glowByStatus(MATRIX* colors) {
    const AttachmentState& powers = gAttachmentState;
    const bool isWarded = powers.mindWard && powers.bodyWard;
    if (playerIsBerserk()) {
        actorColorFill(colors, BRIGHT, DIM, DIM);
    } else if (powers.metabolismTicks > 0 || isWarded) {
        actorColorFill(colors, DIM, BRIGHT, BRIGHT);
    } else if (powers.mindWard) {
        actorColorFill(colors, DIM, DIM, BRIGHT);
    } else if (powers.bodyWard) {
        actorColorFill(colors, BRIGHT, BRIGHT, DIM);
    }
}

void _worldCoordUpdatePlayerLighting(Task*) {
    const Task* const player = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
    if (!player) {
        return;
    }
    _light(player, &gWorldCoordPlayerLightMatrix, &gWorldCoordPlayerColorMatrix);
    // A pending pulse goes before the glow and is spent here, so it flashes for one update.
    if (gAttachmentPlayerLightPulsePending) {
        actorColorFlash(&gWorldCoordPlayerColorMatrix);
        gAttachmentPlayerLightPulsePending = 0;
    } else if (gDisplayState.animFrame % GLOW_PERIOD == 0 && gPlayerStatus.hp > 0 &&
               !gGameSession->eventState) {
        _glowByStatus(&gWorldCoordPlayerColorMatrix);
    }
    if (gPlayerActorTasks[1]) {
        _light(gPlayerActorTasks[1], &gWorldCoordCompanionLightMatrix, &gWorldCoordCompanionColorMatrix);
    }
}

void _worldCoordInitPlayerLighting(Task* task) {
    const WorldCoordRoomLighting* const lighting = stageRoomLighting(gGameSession->location);
    if (!lighting) {
        taskKill(task);
        return;
    }
    task->spawnArg2 = lighting->lights;
    worldCoordSetAmbientColorOverride(nullptr);
    worldCoordSetLightColorScaleOverride(nullptr);
    gAttachmentPlayerLightPulsePending = 0;
    task->state = 1;
    _worldCoordUpdatePlayerLighting(task);
}

constexpr TaskFunc _gStates[] = {_worldCoordInitPlayerLighting, _worldCoordUpdatePlayerLighting};

} // namespace

void worldCoordPlayerLightingTask(Task* task) {
    // The state indexes the table, so it must stay 0 or 1.
    _gStates[task->state](task);
}
