// The hypervelocity's three pieces: while it charges, its slide is drawn back, then its hinge opens.
#include "gameplay/heroine/player_actor.h"
#include "main/models/gfx.h"
#include "main/sound/sound.h"
#include "main/tasks/task.h"
#include "main/tasks/task_banks.h"
#include "port/assets/asset_rows.h"
#include "weapons/hypervelocity/hypervelocity.h"
#include "weapons/shared/moving_model.h"

// Moves the weapon's root, slide and hinge, which all run the same task function. The low four
// bits of the spawn argument tell which piece a task is, and on the root the bits above them carry
// what the attack wants. The root spawns the other two; they read its argument each frame and move
// step by step, so a dropped request brings them back gradually.
CY_MODEL("hypervelocity", gHypervelocityRootModel, 1);
CY_MODEL("hypervelocity", gHypervelocitySlideModel, 1);
CY_MODEL("hypervelocity", gHypervelocityHingeModel, 1);

namespace {

constexpr s16 HYPERVELOCITY_MODEL_SLIDE_MAX_TICKS = 60, HYPERVELOCITY_MODEL_SLIDE_UNITS_PER_TICK = 4;
constexpr s16 HYPERVELOCITY_MODEL_HINGE_STEP = 272, HYPERVELOCITY_MODEL_HINGE_LIMIT = -1024;

void _addPart(Task* weapon, s32 row, HypervelocityModelRequest component) {
    if (Task* const part = taskSpawn(TASK_BANK_PLAYER, row, component, 0)) {
        // Two links are needed: the coord's parent makes the piece move with the weapon, and the
        // task's parent is where _requestOf finds the request.
        playerActorRoot(part).parent = &playerActorRoot(weapon);
        taskReparent(weapon, part);
    }
}

/// What the first piece asks of the others.
s32 _requestOf(const Task* part) {
    return part->parent ? part->parent->spawnArg1.value : s32{HYPERVELOCITY_MODEL_ROOT};
}

/// `drawnBack` counts frames.
void _moveSlide(const Task* part, MATRIX& frame, s16& drawnBack) {
    // Each frame is worth 4 units, up to 240. The way home takes as many frames as the slide was
    // drawn back, and its end stops the cancel sound.
    if (_requestOf(part) & HYPERVELOCITY_MODEL_CHARGE_SLIDE) {
        drawnBack += drawnBack < HYPERVELOCITY_MODEL_SLIDE_MAX_TICKS;
    } else if (drawnBack > 0 && --drawnBack == 0) {
        sndEvtRequestScriptStop(hypervelocitySound(HYPERVELOCITY_SOUND_CANCEL), 0);
    }
    placeAt(frame, 0, -HYPERVELOCITY_MODEL_SLIDE_UNITS_PER_TICK * drawnBack, -22);
}

void _moveHinge(const Task* part, MATRIX& frame, s16& angle) {
    if (_requestOf(part) & HYPERVELOCITY_MODEL_CHARGE_OPEN) {
        // The limit is compared before the step, so the angle goes -272, -544, -816, -1088 and
        // stays there. Four equal steps bring it back to exactly 0.
        angle -= angle > HYPERVELOCITY_MODEL_HINGE_LIMIT ? HYPERVELOCITY_MODEL_HINGE_STEP : 0;
    } else {
        angle += angle < 0 ? HYPERVELOCITY_MODEL_HINGE_STEP : 0;
    }
    gfxRotMatrixX(&frame, angle, 1);
    placeAt(frame, -20, -348, 168);
}

} // namespace

void hypervelocityWeaponModelTask(Task* task) {
    const s32 component = task->spawnArg1.value & HYPERVELOCITY_MODEL_COMPONENT_MASK;
    GfxCoord& frame = playerActorRoot(task);
    // The pieces run this function too; without the component check they would spawn pieces of
    // their own.
    if (task->state == 0 && component == HYPERVELOCITY_MODEL_ROOT) {
        _addPart(task, PLAYER_TASK_HYPERVELOCITY_SLIDE, HYPERVELOCITY_MODEL_SLIDE);
        _addPart(task, PLAYER_TASK_HYPERVELOCITY_HINGE, HYPERVELOCITY_MODEL_HINGE);
        placeAt(frame.coord, -6, -60, -22);
    }
    if (!followHeroine(task)) {
        return;
    }
    if (component == HYPERVELOCITY_MODEL_SLIDE) {
        // The piece's own rot.vy keeps its progress between frames: a frame count for the slide,
        // an angle for the hinge.
        _moveSlide(task, frame.coord, frame.param.rot.vy);
    } else if (component == HYPERVELOCITY_MODEL_HINGE) {
        _moveHinge(task, frame.coord, frame.param.rot.vy);
    } else if (!isHeroineAttacking()) {
        // An attack broken off without _cancel or _fire leaves its request set. Dropping it here
        // lets the pieces close.
        task->spawnArg1 = HYPERVELOCITY_MODEL_ROOT;
    }
}
