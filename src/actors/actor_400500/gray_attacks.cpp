// How the gray stalker strikes with a blade, and picks her up from the ceiling.
#include "actors/actor_400500/actor_400500.h"
#include "gameplay/combat/attachment_state.h"
#include "gameplay/heroine/heroine_clips.h"
#include "gameplay/scripts/pad_script.h"
#include "main/memory/random.h"
#include "port/assets/asset_rows.h"
#include "vantic/libgte.h"

namespace actor_400500 {

namespace {

// Runs the stalker's two attacks and the heroine's side of the grab. A strike draws the blade,
// plays its clip while frame counts switch the blade on and fold it, then goes back to crawling or
// a leap. A grab has one frame in which it can catch her; after that the same frame count carries,
// hurts and drops her. Her own clips follow holdPhase in followHold, which live calls ahead of the
// state, so her release or death plays on after the stalker has gone back to crawling.
enum HeldClip : s16 { HELD_IS_CAUGHT = 1, HELD_IS_RELEASED, HELD_DIES };
CY_CLIP("actor_400500", _gStalkerPlayerGrabbedClip, KESRA_PARTS);
CY_CLIP("actor_400500", _gStalkerPlayerReleasedClip, KESRA_PARTS);
CY_CLIP("actor_400500", _gStalkerPlayerGrabDeathClip, KESRA_PARTS);
// Indexed by HeldClip, so the order must match it; slot 0 is empty because the enum begins at 1.
AnimationSet* _gHeldClips[KESRA_BANK_SETS] = {nullptr, &_gStalkerPlayerGrabbedClip,
                                              &_gStalkerPlayerReleasedClip, &_gStalkerPlayerGrabDeathClip};

// --- A strike

/// Frames since it began.
struct BladeStrike {
    Side side;
    Clip clip;
    s16 hurts, folds;
};
// On the floor one blade serves both sides: whoever is far to its right goes free.
constexpr BladeStrike FROM_CEILING = {RIGHT, CLIP_STRIKE_RIGHT, 11, 18},
                      ON_FLOOR = {LEFT, CLIP_STRIKE_LEFT, 13, 16};

// The blade opens by 128 a frame, so it is out at 512 after four frames.
constexpr s16 SWINGS = 128, IS_OUT = 512; // the blade

// A strike from the ceiling goes from STRIKE_SWINGS straight to _endStrike; the last two steps
// belong to the one on the floor.
enum StrikeStep : s16 { STRIKE_BEGINS, STRIKE_DRAWS, STRIKE_SWINGS, STRIKE_FOLDS, STRIKE_ENDS };

void _endStrike(Work& stalker) {
    stalker.foldBlades();
    stalker.cloak.hide();
    stalker.pause = ATTACK_PAUSE;
    stalker.enter(CRAWLS);
}

// Frames count from the start of the blow's clip. On the floor the blade turns on at frame 13, and
// from frame 16 swing drops 512, 384, 256, 128, 0 by frame 19; foldBlades follows from frame 20
// on. If the clip ends sooner, STRIKE_FOLDS works off what is left.
void _swing(const Enemy* enemy, const Task* task, Work& stalker, const BladeStrike& blow) {
    if (++stalker.frames == blow.hurts) {
        setBladeOn(stalker, blow.side, true);
        sound(enemy, task, stalker, SOUND_STRIKES);
    }
    if (stalker.frames >= blow.folds) {
        if (stalker.swing) {
            stalker.swing -= SWINGS;
        } else {
            stalker.foldBlades();
        }
    }
    if (!stalker.hasEnded()) {
        return;
    }
    if (stalker.isOnCeiling) {
        _endStrike(stalker);
    } else {
        setBladeOn(stalker, blow.side, false);
        stalker.step = STRIKE_FOLDS;
    }
}

void _stepStrike(const Enemy* enemy, const Task* task, Work& stalker, const BladeStrike& blow) {
    switch (stalker.step) {
    case STRIKE_BEGINS:
        stalker.cloak.show();
        stalker.restart(CLIP_IDLE);
        stalker.swing = 0;
        stalker.step = STRIKE_DRAWS;
        return;
    case STRIKE_DRAWS:
        stalker.swing += SWINGS;
        stalker.isOut[blow.side] = true;
        turnBlade(task, blow.side, stalker.swing);
        // The equality holds because swing starts at 0 and IS_OUT is a multiple of SWINGS; change
        // them together.
        if (stalker.swing == IS_OUT) {
            stalker.restart(blow.clip);
            stalker.frames = 0;
            stalker.step = STRIKE_SWINGS;
        }
        return;
    case STRIKE_SWINGS:
        return _swing(enemy, task, stalker, blow);
    case STRIKE_FOLDS: // a recoil may have ended the strike before
        stalker.swing -= SWINGS;
        if (stalker.swing > 0) {
            turnBlade(task, blow.side, stalker.swing);
        } else {
            stalker.foldBlades();
            stalker.step = STRIKE_ENDS;
        }
        return;
    default:
        if (stalker.hasEnded()) {
            _endStrike(stalker);
            // Three of four values leap. This enter comes after _endStrike and so replaces the
            // CRAWLS set there.
            if (randomNext() & 3) {
                stalker.enter(LEAPS_UP);
            }
        }
    }
}

// --- It picks her up

enum GrabStep : s16 { GRAB_BEGINS, GRAB_REACHES, GRAB_MISSES };

// Goes an eighth of the remaining way each frame: from 0 towards 512 it reaches 64, then 120. The
// shift rounds down, so a positive rest below 8 adds nothing.
void _turnShoulders(const Task* task, Work& stalker, s32 aim) {
    stalker.aim = static_cast<s16>(stalker.aim + (yawDifference(stalker.aim, aim) >> 3));
    turnJointInRoom(partOf(task, RIGHT_SHOULDER), stalker.aim);
    turnJointInRoom(partOf(task, LEFT_SHOULDER), stalker.aim);
}

/// The angle to where she is beside its way, as seen from above her.
s32 _aimAtHer(const Work& stalker) {
    constexpr s32 HER_CHEST = 1696; // below the ceiling
    // rsin gives 4096 for 1, hence the shift by 12. With her 3000 below it, 1304 away and a
    // quarter turn aside, aside is 1304 and the height 3000 - 1696 = 1304, which makes an aim of
    // 512, an eighth of a turn.
    const s32 aside = stalker.distance * rsin(stalker.turn) >> 12;
    return ratan2(aside, stalker.toTarget.vy - HER_CHEST);
}

// _reach calls this on one frame, so each early return here means a miss. hasCaughtHer is set once
// the hold has really started.
void _catchHer(const Task* task, Work& stalker) {
    constexpr s32 REACHES = 1280, HER_HEAD = 4;
    const Task* const heroine = gPlayerActorTasks[0];
    if (!heroine || gameActorOf(heroine)->mode == GAME_ACTOR_MODE_SCRIPTED) {
        return;
    }
    const VECTOR3 hand = jointPlace(partOf(task, RIGHT_HAND)), head = jointPlace(partOf(heroine, HER_HEAD));
    // Heights are zeroed: the hand hangs from the ceiling, and just the distance across the floor
    // decides. At exactly 1280 it misses.
    if (distanceBetween({hand.vx, 0, hand.vz}, {head.vx, 0, head.vz}) >= REACHES) {
        return;
    }
    stalker.hold.passesWalls = true;
    if (stalker.hold.playWithoutPresses(_gHeldClips, HELD_IS_CAUGHT)) {
        gAttachmentState.flags |= ATTACHMENT_FLAG_INTERRUPT;
        stalker.holdPhase = HOLDS_HER;
        stalker.hasCaughtHer = true;
        // followHold reads this to choose between release and death, so a former grab must not
        // leave it set.
        stalker.hasKilledHer = false;
    }
}

/// Her feet stay on the floor.
void _carryHer(const Task* task, bool isExact) {
    constexpr SVECTOR IN_ARM = {352, 328, 704, 0}; // of its right hand
    if (const Task* const heroine = gPlayerActorTasks[0]) {
        const VECTOR3 at = jointPlace(partOf(task, RIGHT_HAND), IN_ARM);
        GfxCoord& hers = rootOf(heroine);
        // A quarter of the way on frames 7 to 10, then exactly in the hand up to frame 30. A gap
        // of 1024 to a hand at rest shrinks to 768, 576, 432 and 324 before it closes.
        const s32 shift = isExact ? 0 : 2;
        hers.coord.t[0] += (at.vx - hers.coord.t[0]) >> shift;
        hers.coord.t[2] += (at.vz - hers.coord.t[2]) >> shift;
        hers.composeStamp = 0;
    }
}

// Each case matches one value of frames, which _reach raises by one a call, so nothing here
// happens twice in a grab.
void _squeezeHer(const Enemy* enemy, const Task* task, Work& stalker) {
    constexpr s16 SHE_CRIES = 12, SQUEEZES = 30, HURTS = 31, LETS_GO = 42;
    constexpr s32 SOUND_SQUEEZES = 7, SOUND_LETS_GO = 8;
    switch (stalker.frames) {
    case SHE_CRIES:
        return enemySound(enemy, SOUND_OF_WHOM_IT_HOLDS, rootOf(task));
    case SQUEEZES:
        return sound(enemy, task, stalker, SOUND_SQUEEZES);
    case HURTS:
        padScriptSpawnVariableMotorRamp(6, 255, 128);
        stalker.hasKilledHer = stalker.hold.hurtInGrip(enemy, ATTACK_SQUEEZE);
        return;
    case LETS_GO:
        padScriptSpawnVariableMotorRamp(8, 192, 8);
        return sound(enemy, task, stalker, SOUND_LETS_GO);
    }
}

void _reach(const Enemy* enemy, const Task* task, Work& stalker) {
    constexpr s16 CATCHES = 7, HAS_HER = 11, AIMS = 14, CARRIES = 30;
    stalker.frames++;
    // After frame 14 the aim is 0, and the shoulders ease back to the pose of the clip.
    _turnShoulders(task, stalker, stalker.frames <= AIMS ? _aimAtHer(stalker) : 0);
    if (stalker.frames == CATCHES) {
        _catchHer(task, stalker);
    }
    if (stalker.hasCaughtHer) {
        if (stalker.frames <= CARRIES) {
            _carryHer(task, stalker.frames >= HAS_HER);
        }
        _squeezeHer(enemy, task, stalker);
    } else if (stalker.frames == AIMS) {
        stalker.blendTo(CLIP_MISSES, 2);
        stalker.cloak.hide();
        stalker.step = GRAB_MISSES;
        return;
    }
    // The stalker crawls off when its own clip ends, while holdPhase may still be busy with her.
    if (stalker.hasEnded()) {
        stalker.pause = ATTACK_PAUSE;
        stalker.enter(CRAWLS);
    }
}

} // namespace

void strike(Enemy* enemy, Task* task, Work& stalker) {
    if (enemy->hp <= 0) {
        stalker.foldBlades();
        fallDead(enemy, task, stalker);
    } else {
        // Felled, it leaves before the strike can step on or animate.
        if (isFelled(stalker)) {
            return;
        }
        _stepStrike(enemy, task, stalker, stalker.state == STRIKES ? ON_FLOOR : FROM_CEILING);
        recoils(stalker);
    }
    animate(stalker);
}

void grab(Enemy* enemy, Task* task, Work& stalker) {
    if (stalker.step == GRAB_BEGINS) {
        stalker.cloak.show();
        stalker.restart(CLIP_GRABS);
        stalker.frames = stalker.aim = 0;
        stalker.hasCaughtHer = false;
    }
    // Animated ahead of _reach, which measures from the hand's joint and turns the shoulders over
    // the pose. The step changes after this, so _reach counts its frame 1 on the next call.
    animate(stalker);
    if (stalker.step == GRAB_BEGINS) {
        stalker.step = GRAB_REACHES;
    } else if (stalker.step == GRAB_REACHES) {
        _reach(enemy, task, stalker);
    } else {
        _turnShoulders(task, stalker, 0);
        if (stalker.hasEnded()) {
            stalker.cloak.hide();
            stalker.pause = ATTACK_PAUSE;
            stalker.enter(CRAWLS);
        }
    }
    stalker.forgetHit();
}

// HOLDS_HER lasts as long as her clip, LETS_HER_GO for one call that picks the outcome. SHE_DIES
// has no way out here, and since _act wants HOLDS_NOBODY, the stalker cannot die in that phase.
void followHold(Work& stalker) {
    PlayerHold& hold = stalker.hold;
    switch (stalker.holdPhase) {
    case HOLDS_HER:
        stalker.holdPhase = hold.isPlaying() ? HOLDS_HER : LETS_HER_GO;
        return;
    case LETS_HER_GO:
        if (stalker.hasKilledHer) {
            hold.play(_gHeldClips, HELD_DIES);
            stalker.holdPhase = SHE_DIES;
        } else {
            hold.playWithoutPresses(_gHeldClips, HELD_IS_RELEASED);
            stalker.holdPhase = SHE_GETS_UP;
        }
        return;
    case SHE_GETS_UP:
        if (!hold.isPlaying()) {
            hold.end(PLAYER_ACTOR_END_SCRIPTED_DEFAULT);
            stalker.holdPhase = HOLDS_NOBODY;
        }
        return;
    case HOLDS_NOBODY:
    case SHE_DIES:
        return;
    }
}

} // namespace actor_400500
