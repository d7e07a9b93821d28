// A cloaked golem comes out of thin air behind her, lifts her and squeezes, until she presses buttons often
// enough, hits it, or dies.
#include "gameplay/scripts/pad_script.h"
#include "main/memory/random.h"
#include "shared/creatures/cloaked_golem/cloaked_golem.h"

#include <algorithm>

namespace cloaked_golem {

using namespace golem;

namespace {

enum SeizeStep : s16 {
    SEIZE_BEGINS,
    SEIZE_SHOWS,
    SEIZE_LIFTS,
    SEIZE_SQUEEZES,
    SEIZE_CLOSES_FIST,
    SEIZE_BACKS_AWAY,
    SEIZE_DROPS_HER
};

// Frames from the end of the lift to the first squeeze. Freeing herself within them makes it drop
// her and stay exposed, where later it backs away unseen.
constexpr s16 GRACE_FRAMES = 30;

void _play(Work& golem, HeldClip clip) {
    golem.hold.play(golem.kind->heldClips, clip);
}

/// It comes again from another place while something else has her.
void _begin(const Enemy* enemy, const Task* task, Work& golem) {
    constexpr s32 PRESSES = 25;
    constexpr s32 SOUND_SEIZES = 6; // of all who seize her
    constexpr s32 DISTANCE = 1450;
    const Task* const heroine = golem.hold.whom();
    // The step stays SEIZE_BEGINS, so it asks again on the next frame.
    if (!heroine || gPlayerStatus.hp <= 0) {
        return;
    }
    // The script is asked about first, so that she isn't claimed while one has her. If either test
    // fails, nothing of the golem has been changed yet.
    if (gameActorOf(heroine)->mode == GAME_ACTOR_MODE_SCRIPTED || !golem.hold.seize(PRESSES)) {
        golem.enter(WAITS);
        return;
    }
    golem.rig.clip = CLIP_SEIZE;
    golem.step = SEIZE_SHOWS;
    golem.holdState = HOLD_LASTS;
    golem.holdBreak = BREAK_NONE;
    golem.decoyIsTorn = golem.isAttacking = false;
    standAt(task, golem.comesTo, golem.comesFacing);
    const GfxCoord& root = rootOf(task);
    // Column 2 of the matrix is the way it faces, with 4096 for 1. Facing along z, 4096 * 1450 >>
    // 12 puts her 1450 ahead of it on z and moves her nowhere on x.
    golem.hold.place({root.coord.t[0] + (root.coord.m[0][2] * DISTANCE >> 12), root.coord.t[1],
                      root.coord.t[2] + (root.coord.m[2][2] * DISTANCE >> 12)},
                     golem.comesFacing);
    padScriptSpawnVariableMotorRamp(10, 255, 128);
    enemySound(enemy, SOUND_SEIZES, rootOf(heroine));
}

void _lift(Work& golem) {
    constexpr s16 FRAMES = 41;
    if (golem.rig.frame < FRAMES) {
        return;
    }
    golem.rig.clip = CLIP_HOLD;
    golem.step = SEIZE_SQUEEZES;
    // With the timer at 0 the first squeeze comes as soon as the grace is over. Damage taken
    // during the lift is dropped, but a break by hit isn't: it is answered in the squeezing step.
    golem.timer = golem.squeezes = golem.attackDamage = 0;
    golem.graceFrames = GRACE_FRAMES;
    _play(golem, HELD_HANGS);
    sceneEngageBattle();
    showBody(golem);
}

/// The weaker she is, and the longer it has her.
bool _kills(Work& golem) {
    if (gPlayerStatus.hp <= golemFatalHp()) {
        return true;
    }
    if (!golem.hasSqueezed) {
        golem.hasSqueezed = true;
        return false;
    }
    // With 100 of 500 hit points after 2 squeezes: (50 - 20) * 2 = 60, halved to 30, so numbers
    // below 1228 of 4096 kill, about 30 in 100. At half her hit points or more the chance is never
    // above 0. Below 2 the half would be 0 anyway.
    const s32 chance = (50 - gPlayerStatus.hp * 100 / std::max<s32>(gPlayerStatus.hpMax, 1)) * golem.squeezes;
    return chance >= 2 && (randomNext() & 4095) < chance / 2 * 4095 / 100;
}

void _squeeze(const Enemy* enemy, Work& golem) {
    if (golem.graceFrames > 0) {
        golem.graceFrames--;
        return;
    }
    // One frame ahead of the squeeze: the timer goes from 2 to 1 now, and to 0 on the next frame.
    if (golem.timer == 2) {
        padScriptSpawnVariableMotorRamp(5, 192, 128);
    }
    if (--golem.timer > 0) {
        return;
    }
    // Asked before every squeeze, so a deadly one closes the fist instead of hurting her once
    // more.
    if (_kills(golem)) {
        golem.rig.clip = CLIP_CLOSE_FIST;
        golem.step = SEIZE_CLOSES_FIST;
        golem.fist = GRIP_CLOSES;
        _play(golem, HELD_DIES);
    } else {
        golem.timer = golem.kind->squeezePause;
        golem.squeezes++;
        golem.hold.hurt(enemy, ATTACK_SQUEEZE);
    }
}

void _backAway(const Enemy* enemy, const Task* task, Work& golem) {
    golem.rig.clip = CLIP_BACK_AWAY;
    golem.step = SEIZE_BACKS_AWAY;
    // The 75 and 30 frames of vanishing together.
    golem.timer = 105;
    vanish(enemy, task, golem, 75, 30);
}

/// Whoever frees herself at once has it drop her, and sees it for a while. Out of its closing fist it lets
/// her go and backs away, whatever has freed her, unless that has killed it.
void _letGoWhenBroken(const Enemy* enemy, const Task* task, Work& golem) {
    if (golem.holdBreak == BREAK_NONE) {
        return;
    }
    // React() was put off while the hold lasted, so it gets the damage gathered since the lift.
    // With the fist closing, only a dead golem comes this way.
    if (golem.holdBreak == BREAK_BY_HIT && (golem.step == SEIZE_SQUEEZES || enemy->hp <= 0)) {
        react(enemy, golem, golem.attackDamage);
    } else if (golem.step == SEIZE_SQUEEZES && golem.graceFrames > 0 && !golem.isCountering) {
        golem.rig.clip = CLIP_DROP_HER;
        golem.step = SEIZE_DROPS_HER;
        cutOff(golem.appearSound);
        golem.cloak.fail();
    } else {
        _backAway(enemy, task, golem);
    }
    // From here finishRelease takes over her side of it, whatever the golem does meanwhile.
    golem.holdState = HOLD_ENDS;
    golem.holdBreak = BREAK_NONE;
    golem.releaseFrames = 0;
    _play(golem, HELD_IS_RELEASED);
}

} // namespace

void seize(Enemy* enemy, Task* task, Work& golem) {
    constexpr s16 BACKS = -10, SAVED_UNTIL = 25, STANDS_FROM = 95;
    switch (golem.step) {
    case SEIZE_BEGINS:
        return _begin(enemy, task, golem);
    case SEIZE_SHOWS:
        _play(golem, HELD_IS_SEIZED);
        golem.step = SEIZE_LIFTS;
        return appear(enemy, task, golem, 60, 30);
    case SEIZE_LIFTS:
        return _lift(golem);
    case SEIZE_SQUEEZES:
        _squeeze(enemy, golem);
        // After _squeeze, so a break noted by now still counts in the frame in which the fist
        // begins to close.
        return _letGoWhenBroken(enemy, task, golem);
    case SEIZE_CLOSES_FIST:
        // Up to frame 25 of the closing fist she can still be saved; after that a break is no
        // longer looked at.
        if (golem.rig.frame <= SAVED_UNTIL) {
            _letGoWhenBroken(enemy, task, golem);
        }
        return golemCloseFist(golem.fist, golem.hold, golem.rig.frame);
    case SEIZE_BACKS_AWAY:
        // It steps back until frame 95 of the clip and stands for what is left of the 105 frames.
        golem.gait.speed = golem.rig.frame < STANDS_FROM ? BACKS : s16{0};
        if (--golem.timer <= 0) {
            golem.enter(WAITS);
        }
        return;
    case SEIZE_DROPS_HER:
        golem.gait.speed = BACKS;
        // Waits for finishRelease, so it doesn't recover before she is out of the hold.
        if (golem.holdState == HOLD_NONE) {
            golem.gait.stand();
            golem.enter(RECOVERS);
        }
        return;
    }
}

// Depends on holdState and not on the step, because react() may have put the golem into another
// behavior by now. It takes at least 95 calls, and longer if her clip still plays; ending the hold
// sooner would cut that clip short.
void finishRelease(const Enemy* enemy, const Task* task, Work& golem) {
    constexpr s16 SHE_FALLS = 20, LAST = 95;
    if (golem.holdState != HOLD_ENDS) {
        return;
    }
    // Tested before the count goes up, so the sound comes on the 21st call.
    if (golem.releaseFrames == SHE_FALLS) {
        sound(enemy, task, golem, SOUND_DROPS_HER);
    }
    if (++golem.releaseFrames >= LAST && !golem.hold.isPlaying()) {
        golem.hold.end(PLAYER_ACTOR_END_SCRIPTED_DEFAULT);
        golem.holdState = HOLD_NONE;
    }
}

} // namespace cloaked_golem
