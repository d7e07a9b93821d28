// How mad chasers end: they lie down and shrink, or burst; or their room sends them away.
#include "gameplay/effects/effect.h"
#include "gameplay/light/lights.h"
#include "main/memory/random.h"
#include "main/tasks/session.h"
#include "shared/creatures/mad_chaser/mad_chaser.h"
#include "shared/hits/death.h"
#include "stages/shelter/shelter_areas.h"

namespace mad_chaser {

namespace {

// Takes a chaser from its death to the end of its task. die goes through these steps by
// chaser.step: it settles, lies, fades and shrinks, or bursts after a blast, and both ways lead to
// the state LEAVES. There leave counts some frames and destroys the enemy. vanish is a way of its
// own, which hides the model at once and destroys the enemy itself. chaser.death picks rewards,
// fire and smoke along the way, and chaser.timer is shared, so it is reset before a new count
// begins.
enum DeathStep : s16 {
    DEATH_BEGINS,
    DEATH_SETTLES,
    DEATH_ENDS_CLIP,
    DEATH_LIES,
    DEATH_FADES,
    DEATH_SHRINKS,
    DEATH_BURSTS,
    DEATH_IS_CORPSE,
};
constexpr s16 SMOKES_EACH = 32;

void _settleDown(Task* task, Work& chaser) {
    // Rewards are paid here for a battle, and the place in it is given up without them for
    // DEATH_UNPAID. _burst doesn't come this way, and its creatureFall leaves out isUnpaid.
    if (chaser.death == DEATH_IN_BATTLE) {
        sceneReleaseBattleRefWithRewards(task, 0);
    } else if (chaser.death == DEATH_UNPAID) {
        sceneReleaseBattleRef(task, 0);
    }
    settle(chaser);
    animate(chaser);
}

void _lieDown(Enemy* enemy, Task* task, Work& chaser) {
    creatureFall(enemy, task, chaser, {.keepsColor = chaser.death == DEATH_STAYS, .isUnpaid = true});
    chaser.timer = 0;
    // _shrink scales this copy each time, so that rounding doesn't add up from frame to frame.
    chaser.standing = rootOf(task).coord;
    chaser.height = ONE;
}

void _shrink(Enemy* enemy, Task* task, Work& chaser) {
    constexpr s16 STEP = 64, BURNS = 3, CHARS = 15, FRAMES = 32;
    GfxCoord& root = rootOf(task);
    // From 4096 it loses 64 a frame. After the 33rd frame it is at 1984, a little under half its
    // height, and is hidden.
    chaser.height -= STEP;
    root.coord = chaser.standing;
    // The second column is the model's own y axis, so it gets flatter but not narrower. In the
    // first frame 1000 becomes 1000 * 4032 >> 12 = 984.
    for (s16(&row)[3] : root.coord.m) {
        row[1] = static_cast<s16>(row[1] * chaser.height >> 12);
    }
    root.composeStamp = 0;
    if (chaser.timer == BURNS && chaser.death == DEATH_IN_BATTLE) {
        effectSpawn(EFFECT_CORPSE_BURN, &root, 3, nullptr);
    } else if (chaser.timer == CHARS) {
        worldCoordSetActorColorMode(enemy, ACTOR_COLOR_BLACK);
    }
    if (++chaser.timer > FRAMES) {
        chaser.modelFlags = TMD_HIDDEN;
        enter(task, chaser, LEAVES);
    }
}

void _burst(Enemy* enemy, Task* task, Work& chaser) {
    constexpr s32 SPLINTERS = 512;
    constexpr s16 PAUSE = 1;
    // The model has been hidden since DEATH_BEGINS. Two more frames pass before its buffer is
    // freed in the third.
    if (chaser.timer++ <= PAUSE) {
        return;
    }
    tmdFreePrimitiveBuffer(task->extra.tmd);
    chaser.modelFlags = TMD_HIDDEN | TMD_NO_BUFFER;
    const BodyPiece* const pieces = chaser.kind->pieces;
    throwPieces(task, {&pieces[PIECE_HEAD], 1}, EFFECT_BODY_CHUNK, 0);
    // The head flies off in any case; an odd number adds an arm, an even one the tail.
    throwPieces(task, {&pieces[randomNext() & 1 ? PIECE_ARM : PIECE_TAIL], 1}, EFFECT_BODY_CHUNK, 0);
    for (const s32 part : {1, 3, 4}) {
        effectSpawn(EFFECT_030, &partOf(task, part), SPLINTERS, nullptr);
    }
    creatureFall(enemy, task, chaser, {.keepsColor = true});
    enter(task, chaser, LEAVES);
}

} // namespace

void die(Enemy* enemy, Task* task, Work& chaser) {
    constexpr s16 FADES_AFTER = 24;
    switch (chaser.step) {
    case DEATH_BEGINS: {
        // A room's order never bursts it, whatever the last hit was.
        const bool bursts = chaser.death == DEATH_IN_BATTLE && chaser.answer == ANSWER_BLAST;
        // Death may come during a cry or a leap, so sound, call, target mark and striking body are
        // all ended here.
        silence(enemy);
        endCall(enemy);
        worldTargetUnlinkNode(&enemy->node);
        setBodyOn(chaser.leap.body, false);
        chaser.modelFlags = bursts ? TMD_HIDDEN : 0;
        chaser.timer = 0;
        chaser.step = bursts ? DEATH_BURSTS : DEATH_SETTLES;
        break;
    }
    case DEATH_SETTLES:
        _settleDown(task, chaser);
        chaser.step = DEATH_ENDS_CLIP;
        break;
    case DEATH_ENDS_CLIP:
        animate(chaser);
        // Adds 1 once the clip has ended, and 0 before.
        chaser.step += chaser.hasEnded();
        break;
    case DEATH_LIES:
        _lieDown(enemy, task, chaser);
        // DEATH_IS_CORPSE has no case below, so a body that stays remains in that step and goes on
        // smoking.
        chaser.step = chaser.death == DEATH_STAYS ? DEATH_IS_CORPSE : DEATH_FADES;
        break;
    case DEATH_FADES:
        if (++chaser.timer > FADES_AFTER) {
            chaser.modelFlags = TMD_SEMI_TRANSPARENT;
            chaser.hasShadow = false;
            chaser.timer = 0;
            chaser.step = DEATH_SHRINKS;
        }
        break;
    case DEATH_SHRINKS:
        _shrink(enemy, task, chaser);
        break;
    case DEATH_BURSTS:
        _burst(enemy, task, chaser);
        break;
    }
    // age isn't reset at death, so the first smoke may come at any time within 32 frames.
    if (chaser.death != DEATH_IN_BATTLE && chaser.age % SMOKES_EACH == 0) {
        effectSpawnHit(EFFECT_HIT_KIND_BLAST, &partOf(task, TRUNK), nullptr, &chaser.hits.effect);
    }
}

constexpr s16 LEAVE_FRAMES = 35;

void leave(Enemy* enemy, Task* task, Work& chaser) {
    // The timer still holds the count of the state before, so the first call sets it to 1. The
    // 36th call destroys it.
    chaser.timer = chaser.step++ == 0 ? s16{1} : static_cast<s16>(chaser.timer + 1);
    if (chaser.timer <= LEAVE_FRAMES) {
        return;
    }
    const GameLocationKey& here = gGameSession->location;
    if (here.stage == STAGE_SHELTER &&
        (here.area == area::ShelterB3DumpingHole || here.area == area::ShelterB3GarbageIncinerator) &&
        here.variant == 1) {
        tellRuler(EVENT_GONE);
    }
    enemyDestroy(enemy, task);
}

/// Its room has no more use for it, and ends the battle itself.
void vanish(Enemy* enemy, Task* task, Work& chaser) {
    constexpr s16 FREES_BUFFER = 3;
    if (chaser.step == 0) {
        chaser.timer = 0;
        silenceAll();
        endCall(enemy);
        creatureFall(enemy, task, chaser, {.keepsColor = true, .isUnpaid = true});
        chaser.modelFlags = TMD_HIDDEN;
        chaser.step = 1;
    } else if (++chaser.timer == FREES_BUFFER) {
        tmdFreePrimitiveBuffer(task->extra.tmd);
        chaser.modelFlags |= TMD_NO_BUFFER;
    } else if (chaser.timer > LEAVE_FRAMES) {
        enemyDestroy(enemy, task);
    }
}

} // namespace mad_chaser
