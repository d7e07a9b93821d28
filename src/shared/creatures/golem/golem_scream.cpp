// A rook's shield, and its scream: unless it is hurt enough while it gathers it, the heroine can't use her
// powers for a while.
#include "gameplay/heroine/player_state.h"
#include "gameplay/heroine/player_status.h"
#include "gameplay/scripts/pad_script.h"
#include "main/tasks/task.h"
#include "shared/creatures/golem/golem.h"
#include "shared/kit/attach.h"

namespace golem {

namespace {

// Steps the scream through gathering, release, silencing and recovery, and runs the task of the
// shield. golem.scream holds the flash while the scream gathers, so that breaking it can end the
// flash too. Enough damage in golem.attackDamage breaks the gathering; otherwise the scream goes
// through and silences her. The shield is a child task that learns through golem.shieldBursts when
// it has to go.
constexpr s16 GATHERS_FOR = 150, SCREAMS_FOR = 8, RECOVERS_FOR = 79;
constexpr s16 BREAKS_SCREAM = 41; // of its hit points

enum ScreamStep : s16 { SCREAM_GATHER, SCREAM_RELEASE, SCREAM_SILENCES, SCREAM_RECOVER };

void _beginScream(const Enemy* enemy, Task* task, GolemWork& golem) {
    golem.scream =
        effectKeep(effectSpawn(gRoomEffectFlashId, &partOf(task, GOLEM_HEAD), GATHERS_FOR, nullptr));
    // The effect may not have been spawned or may have ended by itself, so the handle is checked
    // before its task is touched.
    if (const EffectWork* const flash = effectIfAlive(golem.scream)) {
        taskReparent(task, flash->task); // it ends with the golem
    }
    golemSound(enemy, golem, GOLEM_SOUND_SCREAM, rootOf(task));
}

void _breakScream(GolemWork& golem) {
    golem.isShieldUp = false;
    golemEndScream(golem);
    // A broken scream costs one of those left: from 2 to 1 it recovers for 79 frames, from 1 to 0
    // it recoils instead.
    if (--golem.screamsLeft > 0) {
        golem.step = SCREAM_RECOVER;
        golem.rig.clip = GOLEM_CLIP_SCREAM_BROKEN;
        golem.timer = RECOVERS_FOR;
    } else {
        golem.enter(GOLEM_RECOILS, golem.rig.clip);
    }
}

void _gather(const Enemy* enemy, Task* task, GolemWork& golem) {
    // Relies on _chooseAttack, which sets the timer and attackDamage to 0 on entering. Otherwise
    // the flash and sound would not start.
    if (golem.timer == 0) {
        _beginScream(enemy, task, golem);
    }
    golem.isShieldUp = golem.shieldHp > 0;
    if (golem.timer % 10 == 0) {
        padScriptSpawnVariableMotorRamp(5, 128, 8);
    }
    // Checked before the timer, so a break in the last frame still prevents the scream.
    if (golem.attackDamage >= BREAKS_SCREAM) {
        _breakScream(golem);
    } else if (++golem.timer == GATHERS_FOR) {
        golem.timer = SCREAMS_FOR;
        golem.step = SCREAM_RELEASE;
        golem.rig.clip = GOLEM_CLIP_SCREAM;
        golem.isShieldUp = false;
        // Dropping the handle keeps a later golemEndScream from cutting the flash short.
        golem.scream = {}; // it fades by itself
        padScriptSpawnVariableMotorRamp(15, 255, 8);
    }
}

/// Its sound comes from the shield, which is gone with the next frame.
void _burstShield(Task* shield, GolemWork& golem) {
    GfxCoord& root = rootOf(shield);
    for (const u32 look : {0x10002600u, 0x01002600u, 0x01002600u, 0x02002600u}) {
        effectSpawn(EFFECT_EXPLOSION, &root, look, nullptr);
    }
    golemSound(enemyOf(shield->parent), golem, GOLEM_SOUND_SHIELD_BURSTS, root);
}

} // namespace

void golemScream(Enemy* enemy, Task* task, GolemWork& golem) {
    constexpr s32 SPARK = 256;
    switch (golem.step) {
    case SCREAM_GATHER:
        return _gather(enemy, task, golem);
    case SCREAM_RELEASE:
        if (--golem.timer <= 0) {
            golem.step = SCREAM_SILENCES;
        }
        return;
    case SCREAM_SILENCES:
        playerStateSetStatusEffects(0, PLAYER_STATUS_SILENCE);
        // Leaves the scream in the same frame, so the silence is set once.
        golem.pursue();
        golemSound(enemy, golem, GOLEM_SOUND_SILENCES_HER, rootOf(task));
        return;
    case SCREAM_RECOVER:
        if ((golem.rig.frame & 3) == 0) {
            golemSpark(task, SPARK);
        }
        if (--golem.timer <= 0) {
            golem.pursue();
        }
        return;
    }
}

void golemEndScream(GolemWork& golem) {
    constexpr s32 FLASH_ENDS = 3;
    if (const EffectWork* const flash = effectIfAlive(golem.scream)) {
        flash->task->state = FLASH_ENDS;
    }
    // With the handle empty, a second call does nothing.
    golem.scream = {};
}

void golemShieldTask(Task* shield) {
    enum ShieldState : s32 { SHIELD_HANGS, SHIELD_IS_GONE };
    // Follows the golem first, so that the explosions appear where the shield is now.
    attachedPartFollow(shield);
    GolemWork& golem = workOf<GolemWork>(shield->parent);
    if (shield->state == SHIELD_IS_GONE) {
        taskKill(shield);
    } else if (golem.shieldBursts) {
        // Cleared at once, so that one break gives one burst. The task lives one more frame
        // because the sound is placed at its root.
        golem.shieldBursts = false;
        _burstShield(shield, golem);
        shield->state = SHIELD_IS_GONE;
    }
}

} // namespace golem
