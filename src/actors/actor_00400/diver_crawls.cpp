// The diver ashore: it lies and watches, drags itself along on its hands, and discharges when somebody is
// near.
#include "actors/actor_00400/actor_00400.h"

#include "gameplay/combat/object_fields.h"
#include "shared/kit/joints.h"

namespace actor_00400 {

namespace {

constexpr s32 DISCHARGES_WITHIN = 1250, CRAWLS_UP_TO = 948;

/// Between them it holds on to the ground.
VECTOR3 _betweenHands(const Task* task) {
    const VECTOR3 right = jointPlace(partOf(task, RIGHT_HAND)), left = jointPlace(partOf(task, LEFT_HAND));
    return {(right.vx + left.vx) / 2, 0, (right.vz + left.vz) / 2};
}

/// Its hands stay where they are while its arms pull it after them.
void _pull(const Task* task, Work& diver) {
    constexpr s16 TURN_RATE = 8;
    constexpr s32 DEAD_BAND = 256;
    turnTowards(task, diver, playerActorPlace(), TURN_RATE, DEAD_BAND);
    const VECTOR3 hands = _betweenHands(task), place = placeOf(rootOf(task).coord);
    placeAt(rootOf(task),
            {place.vx + diver.hands.vx - hands.vx, place.vy, place.vz + diver.hands.vz - hands.vz});
}

void _stride(const Enemy* enemy, const Task* task, Work& diver) {
    constexpr s8 FAST = 32;
    constexpr s32 PULLS_FOR = 57 * ANIMATION_RATE_ONE / FAST; // frames, of 57 that the clip has for it
    if (diver.rig.clip != CLIP_CRAWL) {
        diver.play(CLIP_CRAWL, 10, FAST);
        stepClips(diver);
    } else if (diver.isClipOver()) {
        diver.clipFrames = 0;
    }
    if (diver.clipFrames == 0) {
        diver.hands = _betweenHands(task);
        sound(enemy, task, diver.strides++ % 2 ? SOUND_LEFT_STRIDE : SOUND_RIGHT_STRIDE);
    }
    if (diver.clipFrames <= PULLS_FOR) {
        _pull(task, diver);
    }
}

} // namespace

void beginStranded(Enemy* enemy, Task*, Work& diver) {
    setLockable(enemy, true);
    joinBattle(diver);
    diver.restart(CLIP_LIES);
    diver.become(WATCHES);
}

void watch(Enemy*, Task*, Work& diver) {
    if (noticesTarget(diver)) {
        callAll();
        diver.become(DECIDES);
    } else if (reacts(diver)) {
        sceneEngageBattle();
    } else if (diver.isHit) {
        diver.become(DECIDES);
    }
}

void decideAshore(Enemy*, Task*, Work& diver) {
    if (!reacts(diver)) {
        const bool isNear = diver.targetDistance < DISCHARGES_WITHIN;
        diver.become(decide(diver, isNear ? DISCHARGES : APPROACHES, APPROACHES));
    }
}

void crawl(Enemy* enemy, Task* task, Work& diver) {
    if (reacts(diver)) {
        return;
    }
    if (diver.targetDistance < CRAWLS_UP_TO) {
        diver.become(DECIDES);
        return;
    }
    _stride(enemy, task, diver);
    if (diver.step && diver.isClipOver()) {
        diver.become(DECIDES);
    } else {
        diver.step = 1;
    }
}

void dischargeAshore(Enemy*, Task*, Work& diver) {
    constexpr s16 FRAMES = 24;
    if (reacts(diver)) {
        return;
    }
    if (diver.step == 0) {
        diver.play(CLIP_DISCHARGE, 6);
        diver.dischargeFrames = FRAMES;
        diver.step = 1;
    } else if (diver.isClipOver()) {
        diver.become(DECIDES);
    }
}

void flinchAshore(Enemy* enemy, Task* task, Work& diver) {
    if (diver.step == 0) {
        sound(enemy, task, SOUND_HURT);
        diver.play(CLIP_FLINCH, 6);
        diver.step = 1;
    } else if (diver.isHit && diver.reaction == LIGHT_HIT) {
        diver.restart(CLIP_FLINCH);
        sound(enemy, task, SOUND_HURT);
    } else if (!reacts(diver) && diver.isClipOver()) {
        diver.become(DECIDES);
    }
}

void recoilAshore(Enemy* enemy, Task* task, Work& diver) {
    if (diver.step == 0) {
        diver.play(CLIP_RECOIL, 4);
        sound(enemy, task, SOUND_HURT);
        diver.step = 1;
    } else if (diver.isHit && diver.reaction == HEAVY_HIT) {
        sound(enemy, task, SOUND_HURT);
        diver.play(CLIP_RECOIL, 6);
    } else if (!reacts(diver) && diver.isClipOver()) {
        diver.become(DECIDES);
    }
}

void lieStunned(Enemy* enemy, Task*, Work& diver) {
    constexpr s16 OPEN = 100;
    if (diver.step == 0) {
        diver.looksAhead = true;
        diver.play(CLIP_STUNNED, 8);
        diver.critChance = OPEN;
        diver.step = 1;
        return;
    }
    if (diver.isClipOver()) {
        diver.play(CLIP_TWITCH, 8);
    }
    if (damageTickEnemyBuildup(enemy)) {
        diver.critChance = 0;
        diver.looksAhead = false;
        diver.become(DECIDES);
    }
}

} // namespace actor_00400
