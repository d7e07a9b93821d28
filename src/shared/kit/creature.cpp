// The frame around what a creature does.
#include "shared/kit/creature.h"

#include "gameplay/areas/area.h"
#include "gameplay/effects/effect_draw.h"
#include "gameplay/light/lights.h"
#include "gameplay/sounds/placed_sound.h"
#include "main/models/coord_math.h"
#include "main/sound/sound.h"
#include "shared/kit/relight_at.h"

// Without a placement the row is 0. Only the low three bits count, so a rowIndex of 10 gives row
// 2, and a table read with it needs eight entries.
s32 placementRow(const Enemy* enemy) {
    return enemy->place ? enemy->place->rowIndex & 7 : 0;
}

// Must run while the memory can still be read: creatureRelease() calls it before it hands the
// block on to the record's own release.
void creatureLetGo(const Task* task, const void* memory, size_t bytes) {
    unlinkBodiesIn(memory, bytes);
    // Joints of its own model may hang from a frame in its work, too. Without a model there is no
    // `extra.tmd` to walk through.
    if (task->bodyKind == TASK_BODY_MODEL) {
        for (s32 part = 0; part < task->extra.tmd->partCount; part++) {
            if (memIsInBlock(partOf(task, part).parent, memory, bytes)) {
                gfxReparentCoord(&gGfxViewCoord, &partOf(task, part));
            }
        }
    }
    modelObjectReleaseFramesIn(memory, bytes);
}

void enemyBegin(Enemy* enemy, Task* task, const EnemyParams& params, const EnemyTarget& target) {
    GfxCoord& root = rootOf(task);
    root.composeStamp = 0;
    if (task->bodyKind == TASK_BODY_MODEL) {
        task->extra.tmd->flags = 0;
    }

    enemy->field_4 = &root.coord;
    // Frame 0 means the root itself and not part 0 by way of the model, so a task without a model
    // can be aimed at, too.
    enemy->coord = target.frame ? &partOf(task, target.frame) : &root;
    enemy->bodyPos = target.middle;
    enemy->param = &params;
    // Only the pointer is kept: the contacts must live as long as the record does, as they do in
    // the creature's work.
    enemy->recs = target.contacts;
    enemy->hp = static_cast<s16>(params.hpMax);
    enemy->hpMax = params.hpMax;
    worldTargetLinkNode(&enemy->node);
    // This replaces the whole byte, while setLockable() later changes a single bit of it. So what
    // is given here, such as WORLD_TARGET_HIDE_HP, lasts.
    enemy->node.state.parts.flags = target.lockState;
    if (!target.isOutOfBattle) {
        sceneAcquireBattleRef(0);
    }
}

CreatureGate modelGate(Task* task, u16 look) {
    const u8 control = gSceneCombatState.actorControl;
    // Leaves before the flags are written: a paused model keeps the look of its last frame.
    if (control == SCENE_COMBAT_ACTORS_PAUSED) {
        return CREATURE_PAUSED;
    }
    const bool isHidden = control == SCENE_COMBAT_ACTORS_HIDDEN;
    if (task->bodyKind == TASK_BODY_MODEL) {
        // Assigned, not merged: a flag that was set elsewhere since the last frame is lost unless
        // `look` has it.
        task->extra.tmd->flags = static_cast<u16>(look | (isHidden ? TMD_HIDDEN : 0));
    }
    return isHidden ? CREATURE_HIDDEN : CREATURE_RUNS;
}

namespace {

/// Who has been pushed through a wall would fall for ever, and the battle never end.
void _bringBack(const Enemy* enemy, Task* task) {
    constexpr s32 BELOW_ALL_ROOMS = 15000;
    // y grows downwards, so a larger t[1] lies deeper: 14999 is left alone, 15000 is brought back.
    if (task->bodyKind != TASK_BODY_MODEL || !enemy->place || rootOf(task).coord.t[1] < BELOW_ALL_ROOMS) {
        return;
    }
    placeAt(rootOf(task), enemy->place->x, enemy->place->y, enemy->place->z);
}

} // namespace

CreatureGate creatureGate(Enemy* enemy, Task* task, u16 look) {
    const CreatureGate gate = modelGate(task, look);
    if (gate == CREATURE_RUNS) {
        _bringBack(enemy, task);
    }
    if (gate != CREATURE_PAUSED) {
        setLockable(enemy, gate == CREATURE_RUNS && !(look & TMD_HIDDEN));
    }
    return gate;
}

void relight(Enemy* enemy, Task* task) {
    relightAt(enemy, rootOf(task));
}

void relightAndShadow(Enemy* enemy, Task* task, s32 shadowSize, s16 shadowShade) {
    relight(enemy, task);
    const VECTOR3 place = placeOf(rootOf(task).workm);
    effectDrawGroundShadow(&place, shadowSize, shadowShade);
}

void relightAndShadowBelow(Enemy* enemy, Task* task, s32 shadowSize, s16 shadowShade) {
    relight(enemy, task);
    VECTOR3 place = placeOf(rootOf(task).workm);
    // The point is projected in place, and the height serves twice: 0 draws no shadow, another
    // value fades it.
    if (const s32 height = worldCollisionProjectGroundPoint(&place, &place)) {
        const s32 shade =
            effectGetGroundShadowShade(static_cast<s16>(shadowSize), shadowShade, static_cast<s16>(height));
        effectDrawGroundShadow(&place, shadowSize, static_cast<s16>(shade));
    }
}

void shadowBelow(const GfxCoord& frame, s32 size, s16 shade) {
    VECTOR3 place = placeOf(frame.workm);
    if (worldCollisionProjectGroundPoint(&place, &place)) {
        effectDrawGroundShadow(&place, size, shade);
    }
}

void enemySound(const Enemy* enemy, s32 soundId, const GfxCoord& from, const SoundDepth& depth) {
    // The placement's number moves from bit 12 to bit 8: a placeKey of 0x3000 gives 0x300, which
    // is joined to the sound's id.
    const s32 voice = enemy->placeKey >> 12 << 8;
    sndEvtRequestScriptStart(soundId | voice, worldCoordGetOriginAudioPan(&from),
                             worldCoordGetOriginAudioDepth(&from) / depth.divisor + depth.farther);
}
