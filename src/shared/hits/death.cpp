// The deaths that many creatures share.
#include "shared/hits/death.h"

#include "gameplay/areas/area.h"
#include "gameplay/light/lights.h"

namespace {

// Runs a creature's death one frame per call. creatureDie() takes a squash height of 0 as the sign
// of a new death: it makes the creature fall, stores its standing pose and returns. Later calls go
// on with _burst() or SquashDeath::step(), which count their own frames up to LAST_FRAME and then
// give false, and the creature is destroyed. burnCorpse() stands apart: its caller counts the
// frames, and it destroys nothing.
constexpr s16 CHARS_AFTER = 12, FADES_AFTER = 18; // frames of fire
constexpr s16 FULL_HEIGHT = 4096;
constexpr s16 TRANSLUCENT_FRAME = 10, FIRE_FRAME = 15, LAST_FRAME = 60;
constexpr s16 PIECES_FLY = 2;

/// False when it is over.
bool _burst(Task* task, CreatureDeath& death, const DeathSpec& traits) {
    if (death.frames == LAST_FRAME) {
        return false;
    }
    // At 1 the model is just hidden; at 2 its buffer is freed and the pieces fly. Nothing here
    // resets this count, so it must be 0 when the death begins.
    if (++death.frames == PIECES_FLY) {
        tmdFreePrimitiveBuffer(task->extra.tmd);
        traits.burst(task);
    }
    // The gate shows the model anew in each frame.
    task->extra.tmd->flags = death.frames < PIECES_FLY ? TMD_HIDDEN : TMD_HIDDEN | TMD_NO_BUFFER;
    return true;
}

} // namespace

void creatureFall(Enemy* enemy, Task* task, const void* work, size_t workBytes, const FallRules& rules) {
    enemy->recs = nullptr;
    worldTargetUnlinkNode(&enemy->node);
    unlinkBodiesIn(work, workBytes);
    if (!rules.keepsColor) {
        worldCoordSetActorColorMode(enemy, ACTOR_COLOR_DYING);
    }
    if (!rules.isUnpaid) {
        sceneReleaseBattleRefWithRewards(task, 0);
    }
}

void creatureSaveCorpse(Enemy* enemy, u8 pose) {
    enemy->spawnState = pose;
    areaSaveEnemyPose(enemy);
}

void sinkFlat(GfxCoord& root, const MATRIX& standing, s16& height, const Sinking& how) {
    // The test comes before the step, so the height ends a little under `least`: from 4096 by 80
    // it takes 45 frames and stays at 496.
    if (height > how.least) {
        height = static_cast<s16>(height - how.step);
    }
    // Each frame starts from the standing pose, since flattening the last result again would
    // multiply the heights together. Only the second column shrinks, the root's own y axis.
    root.coord = standing;
    for (s16(&row)[3] : root.coord.m) {
        row[1] = static_cast<s16>(row[1] * height >> 12);
    }
    root.composeStamp = 0;
}

void SquashDeath::begin(const Task* task) {
    standing = rootOf(task).coord;
    height = FULL_HEIGHT;
    frames = 0;
}

bool SquashDeath::step(const Task* task, GfxCoord& fireCoord, s32 fireArgument) {
    if (frames == LAST_FRAME) {
        return false;
    }
    sinkFlat(rootOf(task), standing, height);
    frames++;
    // The gate shows the model anew in each frame.
    task->extra.tmd->flags = frames >= TRANSLUCENT_FRAME ? TMD_SEMI_TRANSPARENT : 0;
    if (frames == FIRE_FRAME) {
        effectSpawn(EFFECT_CORPSE_BURN, &fireCoord, fireArgument, nullptr);
    }
    return true;
}

void burnCorpse(Enemy* enemy, Task* task, s16 frame, const CorpseFire& fire) {
    // The steps below wait for exact values, so no frame may be skipped. With `begins` 30 and
    // `ends` 60, it catches fire at 30, is black at 42, translucent from 48 and hidden from 60.
    const s32 burning = frame - fire.begins;
    if (burning == 0) {
        worldCoordSetActorColorMode(enemy, ACTOR_COLOR_DYING);
        effectSpawn(EFFECT_CORPSE_BURN, &partOf(task, fire.part), fire.size, nullptr);
    } else if (burning == CHARS_AFTER) {
        worldCoordSetActorColorMode(enemy, ACTOR_COLOR_BLACK);
    }
    // The gate, or a scene, may have shown it anew.
    task->extra.tmd->flags = frame >= fire.ends       ? TMD_HIDDEN
                             : burning >= FADES_AFTER ? TMD_SEMI_TRANSPARENT
                                                      : 0;
}

bool creatureDie(Enemy* enemy, Task* task, CreatureDeath& death, const DeathSpec& traits, const void* work,
                 size_t workBytes) {
    // Sinking never brings the height back to 0, so this branch runs once for each death.
    if (death.squash.height == 0) {
        creatureFall(enemy, task, work, workBytes, traits.fall);
        death.squash.begin(task);
        if (death.bursts) {
            task->extra.tmd->flags = TMD_HIDDEN;
        }
        if (traits.sound) {
            enemySound(enemy, traits.sound, rootOf(task));
        }
        return true;
    }
    const bool isThere = death.bursts
                             ? _burst(task, death, traits)
                             : death.squash.step(task, partOf(task, traits.firePart), traits.fireArgument);
    if (!isThere) {
        // The caller must not touch the work after this; creatureDeathState() returns at once on
        // false.
        enemyDestroy(enemy, task);
    }
    return isThere;
}
