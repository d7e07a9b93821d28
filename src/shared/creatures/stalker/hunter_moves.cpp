// How hunting stalkers crawl, what hits do to them, and how they change between floor and ceiling.
#include "gameplay/effects/effect.h"
#include "main/memory/random.h"
#include "main/models/angles.h"
#include "shared/creatures/stalker/hunter.h"

#include <algorithm>

namespace stalker {

namespace {

constexpr s16 CROUCHES = 16; // frames before it leaves the ground: hits still stop it
constexpr s16 SHADOW = 255;

/// Of two clips, the one for how it lies.
s16 _lying(const Hunter& hunter, Clip onBack, Clip upright) {
    return hunter.isOnBack ? onBack : upright;
}

// Gives 30 to 157 frames. It must not be zero: crawlOnBack() decrements before it compares with 0,
// so the unsigned count would wrap around to 65535.
void _seedBackFrames(Hunter& hunter) {
    hunter.backFrames = static_cast<u16>((randomNext() & 127) + 30);
}

/// Once it has landed: a hit that it has taken in the air counts now.
void _recoverFromLanding(Hunter& hunter) {
    if (takeAnswer(hunter)) {
        return;
    }
    if (hunter.hasEnded()) {
        // `more` works as a mask: with a pause of 60 and a mask of 31 it waits 60 to 91 frames.
        // With a mask of 0 no random number is drawn at all.
        const s16 more = hunter.rules->climbPauseMore;
        hunter.climbPause = static_cast<s16>(hunter.rules->climbPause + (more ? randomNext() & more : 0));
        hunter.enter(WALKS);
    }
}

// Goes half of the remaining way each frame. Upwards from 0 it runs 127, 191, 223 and so on, but
// the shift rounds down, so it stops at 254; the moves therefore set SHADOW themselves on landing.
// Downwards it does reach 0. While it fades out, the shadow keeps its old height, and jumps to `y`
// only once it is near.
void _fadeShadow(Hunter& hunter, bool isNear, s16 y) {
    hunter.shade = static_cast<s16>(hunter.shade + (((isNear ? SHADOW : 0) - hunter.shade) >> 1));
    hunter.shadowY = isNear ? y : hunter.shadowY;
}

} // namespace

// --- It crawls

void stepOn(const Enemy* enemy, const Task* task, Hunter& hunter, s16 rate) {
    constexpr s32 RIPPLE = 64;
    constexpr s16 SURFACE = -420;
    // crawl() goes by `clipFrames`, which animate() resets for a new clip, so that has to happen
    // before the first step. `rate` is handed over as the pace of the next round and doesn't
    // change the one that is running.
    if (hunter.clips.clip != CLIP_WALK) {
        hunter.restart(CLIP_WALK);
        animate(hunter);
    }
    if (crawl(enemy, task, hunter, CRAWL, static_cast<s8>(rate)) && hunter.isInWater) {
        ripple(task, RIPPLE, SURFACE);
    }
}

// Clearing `isHurried` lets walkOn() choose a faster pace anew.
void startWalk(const Enemy* enemy, const Task* task, Hunter& hunter) {
    constexpr s16 SLOWLY = 24;
    hunter.isHurried = false;
    hunter.walkRate = ANIMATION_RATE_ONE;
    hunter.turnStep = SLOWLY;
    stepOn(enemy, task, hunter, hunter.walkRate);
}

void walkOn(const Enemy* enemy, const Task* task, Hunter& hunter) {
    constexpr s32 FAR = 3000;
    // One coin toss decides both turning and pace, and `isHurried` keeps it from being tossed
    // again every frame. The hurry outlasts the distance: coming nearer than FAR doesn't slow it
    // down, only startWalk() does.
    if (hunter.distance > FAR && !hunter.isHurried) {
        const bool isFast = randomNext() & 1;
        hunter.turnStep = isFast ? 36 : 30;
        hunter.walkRate = std::max<s16>(hunter.walkRate, isFast ? 24 : 20);
        hunter.isHurried = true;
    }
    turnTowards(task, hunter, hunter.target, hunter.turnStep);
    stepOn(enemy, task, hunter, hunter.walkRate);
}

void crawlOnBack(Enemy* enemy, Task* task, Hunter& hunter) {
    constexpr s32 TURNS = 24;
    hunter.foldBlades();
    // A hit goes before the countdown, so a frame in which it is answered takes nothing from
    // `backFrames`.
    if (takeHitAnswer(hunter)) {
        return;
    }
    if (--hunter.backFrames == 0) {
        hunter.enter(RIGHTS_ITSELF);
        return;
    }
    turnTowards(task, hunter, hunter.target, TURNS);
    if (hunter.clips.clip != CLIP_CRAWL_ON_BACK) {
        hunter.blendTo(CLIP_CRAWL_ON_BACK, 4);
        animate(hunter);
    }
    crawl(enemy, task, hunter, CRAWL_ON_BACK, hunter.rate);
}

void rightItself(Enemy*, Task* task, Hunter& hunter) {
    const bool isOnFoot = hunter.rules->rightsItselfOnFoot;
    hunter.foldBlades();
    if (hunter.step == 0) {
        if (isOnFoot) {
            hunter.blendTo(CLIP_RIGHT_ITSELF, 2);
        } else {
            hunter.restart(CLIP_RIGHT_ITSELF);
        }
        plant(task, hunter, RIGHT_FOOT);
        hunter.step++;
        return;
    }
    // The root follows the foot planted in step 0. Kinds that don't right themselves on a foot
    // leave that anchor unused.
    if (isOnFoot) {
        stayPlanted(task, hunter, RIGHT_FOOT);
    }
    if (!hunter.hasEnded()) {
        return;
    }
    // The clip ends with its head where its feet were.
    hunter.angles.vy = static_cast<s16>(hunter.angles.vy + HALF_TURN);
    // The walking pose and the new yaw must be in place before the hand's position is remembered.
    // LEFT_HAND is the one that CRAWL holds first, and stepOn() won't restart the clip, since it
    // is already CLIP_WALK.
    hunter.restart(CLIP_WALK);
    applyAngles(task, hunter);
    animate(hunter);
    plant(task, hunter, LEFT_HAND);
    hunter.isOnBack = false;
    hunter.enter(WALKS);
}

// --- It is hit

void flinch(Enemy* enemy, Task* task, Hunter& hunter) {
    constexpr s8 TWICE_AS_FAST = 32;
    const s16 clip = _lying(hunter, CLIP_FLINCH_ON_BACK, CLIP_FLINCH);
    hunter.foldBlades();
    if (hunter.step == 0) {
        hunter.blendTo(clip, 2, TWICE_AS_FAST);
        hunter.rules->show(enemy, task, hunter);
        hunter.step++;
    } else if (hunter.isHit && hunter.answer == ANSWER_FLINCH) {
        // A further flinch starts the clip over at once, without a blend or another show(). It is
        // tested before takeHitAnswer(), which gets only the other answers.
        hunter.restart(clip, TWICE_AS_FAST);
    } else if (!takeHitAnswer(hunter) && hunter.hasEnded()) {
        goOn(hunter);
    }
}

void recoil(Enemy* enemy, Task* task, Hunter& hunter) {
    hunter.foldBlades();
    if (hunter.step == 0) {
        hunter.blendTo(_lying(hunter, CLIP_RECOIL_ON_BACK, CLIP_RECOIL), 3);
        hunter.rules->show(enemy, task, hunter);
        // Unlike flinch(), this looks at no further answer: the clip plays to its end first.
        hunter.step++;
    } else if (hunter.hasEnded()) {
        goOn(hunter);
    }
}

void stayStunned(Enemy* enemy, Task* task, Hunter& hunter) {
    constexpr s16 SHORT = 21;
    hunter.foldBlades();
    switch (hunter.step) {
    case 0:
        hunter.blendTo(_lying(hunter, CLIP_STUN_ON_BACK, CLIP_STUN), hunter.isOnBack ? 3 : 8);
        hunter.rules->show(enemy, task, hunter);
        hunter.frames = 0;
        hunter.step++;
        return;
    case 1:
        // Only a short stun counts `frames`, up to 21; any other lasts until isStunOver() says so.
        if (hunter.stun == STUN_IS_SHORT ? ++hunter.frames == SHORT : isStunOver(enemy)) {
            hunter.blendTo(_lying(hunter, CLIP_RECOVER_ON_BACK, CLIP_RECOVER), 8);
            hunter.step++;
        }
        return;
    default:
        if (hunter.hasEnded()) {
            hunter.stun = STUN_NONE;
            goOn(hunter);
        }
    }
}

void lieFelled(Enemy* enemy, Task* task, Hunter& hunter) {
    constexpr s8 HALF_AS_FAST = 8;
    hunter.foldBlades();
    // Only a fall or a stun gets through to one that lies on the floor. Whatever else comes in is
    // wiped below each frame, so that it can't take effect later; on the ceiling that goes for
    // falls and stuns, too.
    if (hunter.isHit && !hunter.isOnCeiling &&
        (hunter.answer == ANSWER_FALL || hunter.answer == ANSWER_STUN)) {
        takeAnswer(hunter);
        return;
    }
    hunter.answer = ANSWER_NONE;
    switch (hunter.step) {
    case 0:
        hunter.blendTo(_lying(hunter, CLIP_KNOCKDOWN_ON_BACK, CLIP_KNOCKDOWN), 3);
        hunter.rules->show(enemy, task, hunter);
        hunter.step++;
        return;
    case 1:
        if (hunter.hasEnded()) {
            hunter.blendTo(_lying(hunter, CLIP_REST_ON_BACK, CLIP_RECOVER), 30,
                           hunter.isOnBack ? HALF_AS_FAST : ANIMATION_RATE_ONE);
            hunter.step++;
        }
        return;
    default:
        if (hunter.hasEnded()) {
            goOn(hunter);
        }
    }
}

// --- Between floor and ceiling

void leapUp(Enemy* enemy, Task* task, Hunter& hunter) {
    constexpr s16 BEYOND = 400; // it aims there, and so gets through to the ceiling
    constexpr s16 SHADOW_LEAVES = 20;
    hunter.foldBlades();
    if (hunter.step == 0) {
        hunter.blendTo(CLIP_LEAP, 4);
        hunter.frames = 0;
        hunter.step++;
        return;
    }
    if (hunter.step == 2) {
        _recoverFromLanding(hunter);
        return;
    }
    // Frames 1 to 16 still answer hits. Walls and `mayNotDie` are untouched until frame 17, so a
    // leap that is broken off here has nothing to put back.
    if (++hunter.frames <= CROUCHES) {
        takeHitAnswer(hunter);
        return;
    }
    // Runs once, on frame 17. Both switches are turned back when it reaches the ceiling. An answer
    // that comes later in the air is left standing for _recoverFromLanding().
    if (hunter.frames == CROUCHES + 1) {
        hunter.answer = ANSWER_NONE;
        hunter.mayNotDie = true;
        setWallsOn(*hunter.walls, false);
    }
    // A fading shadow pales on the floor up to frame 20, and from frame 21 darkens on the ceiling.
    // Otherwise it changes sides at once.
    if (hunter.rules->shadowFadesInAir) {
        _fadeShadow(hunter, hunter.frames > SHADOW_LEAVES, hunter.ceilingY);
    } else {
        hunter.shadowY = hunter.ceilingY;
    }
    GfxCoord& root = rootOf(task);
    s32& y = root.coord.t[1];
    // Up is towards smaller values. It covers an eighth of the way to a point 400 above the
    // ceiling: with the ceiling at -3000, it goes from 0 to -425 in the first frame. Even close to
    // the ceiling a step is thus at least 50, instead of dwindling away.
    y += (hunter.ceilingY - y - BEYOND) >> 3;
    hunter.angles.vx = static_cast<s16>(hunter.angles.vx + ((HALF_TURN - hunter.angles.vx) >> 3));
    root.composeStamp = 0;
    if (y <= hunter.ceilingY) {
        sound(enemy, task, hunter, SOUND_LANDS);
        setWallsOn(*hunter.walls, true);
        y = hunter.ceilingY;
        flip(task, hunter, true);
        hunter.shade = hunter.rules->shadowFadesInAir ? SHADOW : hunter.shade;
        hunter.blendTo(CLIP_LAND, 2);
        hunter.mayNotDie = false;
        hunter.step++;
    }
}

void drop(Enemy* enemy, Task* task, Hunter& hunter) {
    constexpr s16 PULL = 64, SHADOW_LEAVES = 7;
    const bool fades = hunter.rules->shadowFadesInAir;
    hunter.foldBlades();
    switch (hunter.step) {
    case 0:
        stopAsking(hunter);
        hunter.blendTo(CLIP_DROP, 4);
        // dropOntoFeet() adds 2 to this before each use, so the first two falling frames go down
        // by 66 and 134.
        hunter.faster = PULL;
        hunter.speed = hunter.frames = 0;
        hunter.leap = placeOf(rootOf(task).coord);
        hunter.shadowY = fades ? hunter.shadowY : hunter.floorY;
        hunter.mayNotDie = true;
        hunter.step++;
        return;
    case 1: {
        const bool stands = dropOntoFeet(task, hunter, hunter.leap, hunter.floorY);
        if (fades) {
            // dropOntoFeet() counts `frames` up but sets it back to 0 on landing, hence the
            // separate test of `stands`. Without it the shadow would pale for a frame just as the
            // feet touch down.
            _fadeShadow(hunter, stands || hunter.frames > SHADOW_LEAVES, hunter.floorY);
        }
        if (stands) {
            hunter.shade = fades ? SHADOW : hunter.shade;
            hunter.blendTo(CLIP_LAND, 2);
            hunter.step++;
        }
        return;
    }
    default:
        // `frames` was left at 0 by the landing, so this happens once, in the frame after it.
        if (hunter.frames == 0) {
            hunter.frames++;
            sound(enemy, task, hunter, SOUND_LANDS);
            hunter.mayNotDie = false;
        }
        _recoverFromLanding(hunter);
    }
}

void fallDown(Enemy* enemy, Task* task, Hunter& hunter) {
    hunter.foldBlades();
    switch (hunter.step) {
    case 0:
        hunter.rules->show(enemy, task, hunter);
        hunter.blendTo(CLIP_FLINCH, 2);
        hunter.mayNotDie = true;
        // It starts from rest, without the pull that drop() has: the first frames go down by 2, 6
        // and 12.
        hunter.faster = hunter.speed = 0;
        hunter.shadowY = hunter.floorY;
        hunter.step++;
        return;
    case 1:
        fall(task, hunter);
        if (rootOf(task).coord.t[1] > hunter.floorY) {
            landOnBack(task, hunter, hunter.floorY);
            hunter.step++;
        }
        return;
    case 2:
        // landOnBack() set `frames` to 0, so only the first frame on the ground gets here.
        if (hunter.frames++ == 0) {
            hunter.mayNotDie = false;
            sound(enemy, task, hunter, SOUND_LANDS_ON_BACK);
        }
        if (!hunter.hasEnded()) {
            return;
        }
        // A stun cuts in as soon as the landing clip ends; other answers wait for the next step.
        // Each way out of the fall seeds `backFrames`, because from now on it lies on its back and
        // crawlOnBack() will count them down.
        if (hunter.answer == ANSWER_STUN) {
            hunter.answer = ANSWER_NONE;
            _seedBackFrames(hunter);
            hunter.enter(IS_STUNNED);
        } else {
            hunter.blendTo(CLIP_REST_ON_BACK, 2);
            hunter.step++;
        }
        return;
    default:
        if (takeAnswer(hunter)) {
            _seedBackFrames(hunter);
        } else if (hunter.hasEnded()) {
            _seedBackFrames(hunter);
            hunter.enter(CRAWLS_ON_BACK);
        }
    }
}

void leaveCeiling(Enemy*, Task*, Hunter& hunter) {
    constexpr s32 REACHES = 2000;
    hunter.foldBlades();
    // The first frame only passes; the choice is made in the second, by the distance at that time.
    if (hunter.step == 0) {
        hunter.step++;
        return;
    }
    stopAsking(hunter);
    hunter.enter(hunter.distance <= REACHES ? SEIZES : DROPS);
}

} // namespace stalker
