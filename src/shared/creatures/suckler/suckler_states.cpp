// How a suckler lives: it walks up and down, lies down, wakes, runs at the heroine, and goes home.
#include "main/memory/random.h"
#include "main/models/angles.h"
#include "shared/creatures/suckler/suckler.h"
#include "shared/kit/joints.h"

namespace suckler {

namespace {

constexpr s32 NOTICES = 2000, NOTICES_BEHIND = 1000;

constexpr s32 PATROL_TURN = 32, PATROL_STEP = 5, PATROL_POINT = 400;
// Compared with the sum of what sucklerWalk returns, not with a count of frames.
constexpr s16 PATROL_PUSHES = 97; // then it turns back
constexpr s32 CHASE_TURN = 16, CHASE_STEP = 20, CHASE_NEAR = 1000;
constexpr s16 CHASE_HASTE = 16, CHASE_GIVES_UP = 240;
constexpr s32 RETURN_TURN = 16, RETURN_STEP = 8, HOME = 80;
constexpr s16 RETURN_FRAMES = 221;

constexpr s16 LEAST_NAPS = 25, LEAST_STEPS = 21; // clips played to their end

/// After so many rounds of its clip, in one round out of eight.
bool _hasEnough(const SucklerWork& suckler, s16 least) {
    return suckler.hasLooped() && suckler.loops >= least && (randomNext() & 7) == 0;
}

} // namespace

// Like the other states here, its first frame only takes up the clip; animation and tests begin
// with the next.
void sucklerSettles(Enemy* enemy, Task* task) {
    SucklerWork& suckler = workOf<SucklerWork>(task);
    if (suckler.isNew) {
        return sucklerTakeUp(enemy, task, SUCKLER_SETTLE);
    }
    sucklerAnimate(suckler);
    if (suckler.hasEnded()) {
        suckler.become(SUCKLER_SLEEPS);
    }
}

void sucklerSleeps(Enemy* enemy, Task* task) {
    SucklerWork& suckler = workOf<SucklerWork>(task);
    if (suckler.isNew) {
        return sucklerTakeUp(enemy, task, SUCKLER_SLEEP);
    }
    sucklerAnimate(suckler);
    if (_hasEnough(suckler, LEAST_NAPS)) {
        suckler.become(SUCKLER_ROUSES);
    }
    // She wakes it at once, however few rounds it has slept.
    if (groundDistanceToHer(rootOf(task)) < NOTICES) {
        sceneEngageBattle();
        suckler.become(SUCKLER_ROUSES);
    }
}

// It does not look for her while it gets up; the patrol that follows does.
void sucklerRouses(Enemy* enemy, Task* task) {
    SucklerWork& suckler = workOf<SucklerWork>(task);
    if (suckler.isNew) {
        return sucklerTakeUp(enemy, task, SUCKLER_ROUSE);
    }
    sucklerAnimate(suckler);
    if (suckler.hasEnded()) {
        suckler.become(SUCKLER_PATROLS);
    }
}

void sucklerPatrols(Enemy* enemy, Task* task) {
    SucklerWork& suckler = workOf<SucklerWork>(task);
    if (suckler.isNew) {
        suckler.patrolPoint = suckler.timer = 0;
        return sucklerTakeUp(enemy, task, SUCKLER_WALK);
    }
    GfxCoord& root = rootOf(task);
    const VECTOR3& goal = suckler.patrol[suckler.patrolPoint];
    // Measured before the step, so arrival is judged by where it stood at the start of the frame.
    const bool isThere = groundDistanceTo(root, goal) < PATROL_POINT;
    suckler.timer += sucklerWalk(task, goal, PATROL_TURN, PATROL_STEP);
    if (isThere || suckler.timer >= PATROL_PUSHES) {
        // Switches between points 0 and 1, whether it has arrived or was held up too long.
        suckler.patrolPoint ^= 1;
        suckler.timer = 0;
    }
    sucklerGiveWay(task);

    // To one side it notices her behind it, too.
    const s32 distance = groundDistanceToHer(rootOf(task));
    // Within 1000 her direction does not matter; from there up to 2000 the turn towards her must
    // be below a quarter.
    if (distance < NOTICES_BEHIND || (distance < NOTICES && turnToHer(root) < QUARTER_TURN)) {
        suckler.become(SUCKLER_CHASES);
    }
    sucklerAnimate(suckler);
    if (_hasEnough(suckler, LEAST_STEPS)) {
        suckler.become(SUCKLER_SETTLES);
    }
}

void sucklerChases(Enemy* enemy, Task* task) {
    SucklerWork& suckler = workOf<SucklerWork>(task);
    if (suckler.isNew) {
        suckler.farFrames = 0;
        sceneEngageBattle();
        return sucklerTakeUp(enemy, task, SUCKLER_RUN, CHASE_HASTE);
    }
    sucklerAnimate(suckler);
    const s32 distance = groundDistanceToHer(rootOf(task));
    sucklerWalk(task, playerActorPlace(), CHASE_TURN, CHASE_STEP);
    // Counts far frames in a row: a single frame within 1000 sets it back to 0, and the 241st
    // without one sends it home.
    suckler.farFrames = static_cast<s16>(distance < CHASE_NEAR ? 0 : suckler.farFrames + 1);
    // Brought up to date before meetsHer, which gets the work and can read how long it has been
    // near.
    suckler.nearFrames = static_cast<s16>(distance < CHASE_NEAR ? suckler.nearFrames + 1 : 0);
    suckler.kind->meetsHer(task, suckler, distance);
    sucklerGiveWay(task);
    if (suckler.farFrames > CHASE_GIVES_UP) {
        suckler.become(SUCKLER_RETURNS);
    }
}

void sucklerReturns(Enemy* enemy, Task* task) {
    SucklerWork& suckler = workOf<SucklerWork>(task);
    if (suckler.isNew) {
        suckler.farFrames = suckler.timer = 0;
        return sucklerTakeUp(enemy, task, SUCKLER_WALK);
    }
    sucklerAnimate(suckler);
    const bool isHome = groundDistanceTo(rootOf(task), suckler.home) < HOME;
    sucklerWalk(task, suckler.home, RETURN_TURN, RETURN_STEP);
    // After 221 frames it takes up its patrol even if it has not got home, so something in its way
    // cannot hold it in this state. The timer is left alone in the frame it arrives.
    if (isHome || ++suckler.timer >= RETURN_FRAMES) {
        suckler.become(SUCKLER_PATROLS);
    }
    sucklerGiveWay(task);
}

} // namespace suckler
