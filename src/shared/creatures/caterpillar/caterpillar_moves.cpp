// What a caterpillar does on the floor: it sleeps, crawls up to the heroine, sprays and pounces.
#include "gameplay/heroine/player_status.h"
#include "main/memory/random.h"
#include "shared/creatures/caterpillar/caterpillar.h"
#include "shared/kit/joints.h"

#include <cstdlib>

namespace caterpillar {

namespace {

enum Sound : s32 { SOUND_CRAWL = 0x401A0001, SOUND_SPRAY = 0x401A0003 };

constexpr u8 ALL_WAKE = 2; // another one's alert
constexpr s16 WAKE_SPEED = 4;
constexpr s32 AIM = 127;

constexpr s16 CRAWL_SPEED = 23, TURN_RATE = 18;
// Frames of its crawl that come again and again
constexpr s16 CRAWL_FIRST = 11, CRAWL_HEARD = 12, CRAWL_LAST = 40;
constexpr s32 SPRAY_RANGE = 1400;

/// How far it goes in each frame of a clip, up to `lastFrame`.
struct StrideStep {
    s16 lastFrame, units;
};
constexpr StrideStep _gPounceStride[] = {{20, 0},  {21, 180}, {22, 300}, {30, 216}, {35, 134},
                                         {38, 13}, {40, 10},  {43, 13},  {50, 3}};
constexpr StrideStep _gReboundStride[] = {{2, 250},   {3, 10},   {5, -30},  {7, -55}, {9, -80},
                                          {10, -300}, {13, -97}, {15, -55}, {18, -10}};

/// False after the last frame.
template <size_t STEPS> bool _stride(CaterpillarWork& worm, const StrideStep (&steps)[STEPS]) {
    for (const StrideStep& step : steps) {
        if (worm.rig.frame <= step.lastFrame) {
            worm.gait.speed = step.units;
            return true;
        }
    }
    return false;
}

void _pounce(CaterpillarWork& worm) {
    worm.gait.stand();
    worm.become(CATERPILLAR_POUNCES, CATERPILLAR_CLIP_POUNCE);
}

/// Straight ahead of it.
void _attack(const GfxCoord& root, CaterpillarWork& worm) {
    const s32 distance = groundDistanceToHer(root);
    const bool isClose = worm.kind->sprays && distance < SPRAY_RANGE;
    if (isClose && !worm.isBurning && !(gPlayerStatus.statusFlags & PLAYER_STATUS_DARKNESS)) {
        worm.gait.stand();
        worm.become(CATERPILLAR_SPRAYS, CATERPILLAR_CLIP_SPRAY);
    } else if (distance < worm.kind->pounceRange) {
        _pounce(worm);
    }
}

void _crawl(const Enemy* enemy, const GfxCoord& root, CaterpillarWork& worm) {
    worm.gait.targetYaw = yawTo(root, playerActorPlace());
    worm.gait.turnRate = TURN_RATE;
    if (worm.rig.frame > CRAWL_LAST) {
        worm.rig.frame = CRAWL_FIRST;
    }
    worm.gait.speed = worm.rig.frame >= CRAWL_FIRST ? CRAWL_SPEED : s16{0};
    if (worm.rig.frame == CRAWL_HEARD) {
        enemySound(enemy, SOUND_CRAWL, root);
    }
    worm.timer -= worm.gait.speed;
    if (worm.timer <= 0) {
        caterpillarRest(enemy, worm);
    } else if (worm.gait.yaw == worm.gait.targetYaw) {
        _attack(root, worm);
    }
}

} // namespace

void caterpillarSleep(Enemy* enemy, Task* task, CaterpillarWork& worm) {
    enum Step { SLEEPS, WAKES };
    const s16 frame = worm.rig.frame;
    if (worm.step == SLEEPS) {
        if (worm.isStruck || gSceneCombatState.signals.parts.enemyAlert == ALL_WAKE ||
            groundDistanceToHer(rootOf(task)) < worm.kind->wakeRange) {
            worm.become(CATERPILLAR_SLEEPS, CATERPILLAR_CLIP_WAKE, WAKES);
            sceneEngageBattle();
        }
        return;
    }
    worm.gait.speed = frame >= 11 && frame <= 60 ? WAKE_SPEED : s16{0};
    if (frame >= 74) {
        caterpillarRest(enemy, worm);
    }
}

void caterpillarAim(Enemy*, Task* task, CaterpillarWork& worm) {
    const GfxCoord& root = rootOf(task);
    const VECTOR3 her = playerActorPlace();
    if (groundDistanceTo(root, her) < worm.kind->pounceRange && std::abs(turnTo(root, her)) <= AIM) {
        _pounce(worm);
        sceneEngageBattle();
    }
}

void caterpillarRoam(Enemy* enemy, Task* task, CaterpillarWork& worm) {
    enum Step { RESTS, CRAWLS };
    if (worm.step == CRAWLS) {
        return _crawl(enemy, rootOf(task), worm);
    }
    worm.gait.stand();
    if (--worm.timer <= 0) {
        worm.become(CATERPILLAR_ROAMS, CATERPILLAR_CLIP_CRAWL, CRAWLS);
        worm.timer = static_cast<s16>((randomNext() & 1023) + worm.kind->crawlUnits[placementRow(enemy)]);
    }
}

void caterpillarSpray(Enemy* enemy, Task* task, CaterpillarWork& worm) {
    const s16 frame = worm.rig.frame;
    if (frame == 40) {
        enemySound(enemy, SOUND_SPRAY, rootOf(task));
    } else if (frame >= 43 && frame <= 49) {
        enemySpawnFromTable(worm.kind->tasks, CATERPILLAR_ROW_PUFF, 0, enemy);
    } else if (frame >= 68) {
        caterpillarRest(enemy, worm);
    }
}

bool caterpillarStride(CaterpillarWork& worm) {
    return _stride(worm, _gPounceStride);
}

void caterpillarPounce(Enemy* enemy, Task* task, CaterpillarWork& worm) {
    constexpr s16 LEAPS = 21, TIRES = 30, LANDS = 39;
    const s16 frame = worm.rig.frame;
    if (frame == LEAPS) {
        worm.isCommitted = worm.isInAir = true;
        caterpillarArm(worm, worm.isBurning ? CATERPILLAR_ATTACK_BURNING_BITE_EARLY
                                            : CATERPILLAR_ATTACK_BITE_EARLY);
    } else if (frame == TIRES && worm.strike.body.flags & WORLD_COLLISION_BODY_PAIR_ENABLED) {
        caterpillarArm(worm,
                       worm.isBurning ? CATERPILLAR_ATTACK_BURNING_BITE_LATE : CATERPILLAR_ATTACK_BITE_LATE);
    }
    if (worm.isInAir && (worm.isBlocked || frame >= LANDS)) {
        if (!caterpillarSettle(enemy, task, worm)) {
            return worm.gait.stand();
        }
        if (worm.isBlocked) {
            return worm.become(CATERPILLAR_REBOUNDS, CATERPILLAR_CLIP_REBOUND);
        }
    }
    if (!caterpillarStride(worm)) {
        caterpillarRest(enemy, worm);
    }
}

void caterpillarRebound(Enemy* enemy, Task*, CaterpillarWork& worm) {
    if (!_stride(worm, _gReboundStride)) {
        caterpillarRest(enemy, worm);
    }
}

} // namespace caterpillar
