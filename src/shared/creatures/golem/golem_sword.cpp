// A golem with a sword: it charges from afar and swings from close by.
#include "main/tasks/task.h"
#include "shared/creatures/golem/golem.h"
#include "shared/kit/attach.h"

namespace golem {

namespace {

// Runs the two sword attacks and the task of the sword itself. A charge winds up, runs at her and
// slashes, each step setting the next; damage summed in golem.attackDamage can break it until the
// slash strikes. After a slash with her still near, it goes straight on to a swing. The swing uses
// golem.step as a flag: 0 while it swings, 1 while the end clip plays out. The sword task follows
// the hand and starts the trail.
constexpr s16 RUN_SPEED = 132;
constexpr s32 TOO_CLOSE = 1000;   // to step nearer
constexpr s16 BREAKS_CHARGE = 76; // of its hit points

/// Whether it has taken so much damage that it breaks off its charge.
bool _isStopped(GolemWork& golem) {
    // Damage of 75 lets it go on, 76 stops it. On true the golem is already staggering, so a
    // caller must not set a step or clip after that.
    if (golem.attackDamage < BREAKS_CHARGE) {
        return false;
    }
    golem.enter(GOLEM_STAGGERS, golem.rig.clip);
    golem.gait.stand();
    golem.isShieldUp = false;
    setBodyOn(golem.strike.body, false);
    return true;
}

enum ChargeStep : s16 { CHARGE_WIND_UP, CHARGE_RUN, CHARGE_SLASH };

void _windUp(const Task* task, GolemWork& golem) {
    constexpr s16 SETS_OFF = 70, RUNS = 90;
    const s16 frame = golem.rig.frame;
    golem.gait.stand();
    if (frame == SETS_OFF) {
        // Damage from before frame 70 doesn't count against the charge.
        golem.attackDamage = 0;
    } else if (frame > SETS_OFF) {
        golem.isShieldUp = golem.shieldHp > 0;
        golem.gait.speed = groundDistanceToHer(rootOf(task)) < TOO_CLOSE ? s16{0} : RUN_SPEED;
        // _isStopped comes first so that it is asked in each frame after 70, not only from 90 on.
        if (!_isStopped(golem) && frame >= RUNS) {
            golem.step = CHARGE_RUN;
            golem.rig.clip = GOLEM_CLIP_CHARGE;
        }
    }
}

void _run(const Task* task, GolemWork& golem) {
    constexpr s32 REACH = 1500, IS_PAST = 256;
    const s32 distance = groundDistanceToHer(rootOf(task));
    const s32 turn = golemFaceHer(task, golem);
    golem.gait.speed = RUN_SPEED;
    golem.gait.turnRate = 15;
    // Asked after the gait is set, since a stop makes the golem stand and a later speed would undo
    // that.
    if (_isStopped(golem)) {
        return;
    }
    if (distance < REACH) {
        golem.step = CHARGE_SLASH;
        golem.rig.clip = GOLEM_CLIP_SLASH;
        // Reach is tested first: within 1500 it slashes even if she is off to the side.
        golem.gait.speed = 0;
    } else if (turn > IS_PAST) { // she has stepped aside
        golem.isShieldUp = false;
        golem.listen();
    }
}

void _slash(const Enemy* enemy, const Task* task, GolemWork& golem) {
    constexpr s16 STRIKES = 13, HAS_STRUCK = 30, LAST = 58;
    constexpr s32 OUT_OF_REACH = 3000;
    const s16 frame = golem.rig.frame;
    golem.gait.stand();
    if (frame < STRIKES) {
        // The result isn't needed, as nothing follows in this frame. From frame 13 on, damage no
        // longer breaks the slash.
        _isStopped(golem);
    } else if (frame == STRIKES) {
        golemArm(golem, GOLEM_ATTACK_SLASH);
        golemSound(enemy, golem, GOLEM_SOUND_WEAPON, rootOf(task));
    } else if (frame == HAS_STRUCK) {
        // The blade is live from frame 13 until here.
        setBodyOn(golem.strike.body, false);
    } else if (frame > LAST) {
        golem.isShieldUp = false;
        if (groundDistanceToHer(rootOf(task)) >= OUT_OF_REACH) {
            golem.listen();
        } else {
            golem.enter(GOLEM_SWINGS, GOLEM_CLIP_SWING);
        }
    }
}

} // namespace

void golemCharge(Enemy* enemy, Task* task, GolemWork& golem) {
    switch (golem.step) {
    case CHARGE_WIND_UP:
        return _windUp(task, golem);
    case CHARGE_RUN:
        return _run(task, golem);
    case CHARGE_SLASH:
        return _slash(enemy, task, golem);
    }
}

void golemSwing(Enemy* enemy, Task* task, GolemWork& golem) {
    constexpr s16 BLEND = GOLEM_BLEND_FRAMES[GOLEM_CLIP_SWING];
    constexpr s16 STRIKES = BLEND + 32, IS_HEARD = BLEND + 33, STEPS = BLEND + 34, HAS_STRUCK = BLEND + 39;
    constexpr s16 RECOVERS = 93;
    const s16 frame = golem.rig.frame;
    golem.gait.stand();
    // In the end clip it neither turns nor strikes, it only waits for the clip to pass frame 93.
    if (golem.step) {
        if (frame > RECOVERS) {
            golem.listen();
        }
        return;
    }
    golemFaceHer(task, golem);
    golem.gait.turnRate = 20;
    if (frame == STRIKES) {
        golemArm(golem, GOLEM_ATTACK_SWING);
    } else if (frame == IS_HEARD) {
        // Must stand before the test for STEPS, which this frame doesn't reach. The step forward
        // is for frames 34 to 38 after the blend, since HAS_STRUCK is tested earlier and ends the
        // swing at 39.
        golemSound(enemy, golem, GOLEM_SOUND_WEAPON, rootOf(task));
    } else if (frame >= HAS_STRUCK) {
        setBodyOn(golem.strike.body, false);
        golem.step = 1;
        golem.rig.clip = GOLEM_CLIP_SWING_END;
    } else if (frame >= STEPS && groundDistanceToHer(rootOf(task)) >= TOO_CLOSE) {
        golem.gait.speed = RUN_SPEED;
    }
}

/// It draws its trail from the tenth frame on, for as long as there is a sword.
void golemSwordTask(Task* sword) {
    constexpr s32 ALWAYS = INT32_MIN; // however many effects there are
    attachedPartFollow(sword);
    Task* const body = sword->parent;
    GolemWork& golem = workOf<GolemWork>(body);
    // A delay of 10 counts down through nine calls and spawns in the tenth. It then stays at 0, so
    // the trail starts once, and a failed spawn isn't tried again.
    if (golem.trailDelay == 0 || --golem.trailDelay) {
        return;
    }
    if (const EffectWork* const trail =
            effectSpawn(gRoomEffectTwinTrailId | ALWAYS, &partOf(body, GOLEM_WEAPON_HAND), 0, nullptr)) {
        taskReparent(sword, trail->task);
    }
}

} // namespace golem
