// The two large chains. Each circles over Oskvar's shoulder, aims at whoever stands on its side, and throws
// an orb down. Half dead it splits into two that lunge.
#include "actors/actor_503500/chain.h"
#include "actors/actor_503500/chain_links.h"
#include "actors/actor_503500/shot.h"
#include "shared/kit/joints.h"
#include "vantic/libgte.h"

#include <algorithm>

namespace actor_503500 {

namespace {

// Chain has to stay the first part, because chainUpdate reads the same work as a plain Chain. Both
// fields of its own are angles with 4096 to a turn: `circling` for the orbit while it idles,
// `breath` for the swelling in _bend.
struct LargeChain : Chain {
    SVECTOR circling;
    s16 breath;
};

constexpr SVECTOR _gSmoke[3] = {{0, -600, 0, 0}, {-600, 0, 0, 0}, {600, 0, 0, 0}};

VECTOR3 _rest(const Task* task) {
    return {isLeft(slotOf(task)) ? -3500 : 3500, -1500, -5200};
}

// --- It waits, and shoots

bool _idle(Enemy* enemy, Task* task, Chain& chain) {
    LargeChain& own = workOf<LargeChain>(task);
    // Looked at before the order, so a chain that is weak enough splits instead of attacking. Of
    // 1000 hit points, 500 still let it fight and 499 make it split.
    if (enemy->hp < enemy->hpMax / 2) {
        chain.tip.goal = _rest(task);
        chainBecome(task, chain, CHAIN_CHANGES);
        return true;
    }
    if (takeOrder(task, ORDER_ATTACK)) {
        chain.tip.goal = _rest(task);
        chainBecome(task, chain, CHAIN_ATTACKS);
        return true;
    }
    constexpr VECTOR ORBIT = {0, 0, 1000, 0};
    MATRIX turn;
    RotMatrix(&own.circling, &turn);
    VECTOR aside;
    // The goal circles at a distance of 1000 around the place of rest. The three angles need 128,
    // 64 and 32 frames for a turn, so the path repeats after 128 frames.
    ApplyMatrixLV(&turn, &ORBIT, &aside);
    chain.tip.goal = moved(_rest(task), aside.vx, aside.vy, aside.vz);
    own.circling = shortVector((own.circling.vx + 32) & YAW_MASK, (own.circling.vy + 64) & YAW_MASK,
                               (own.circling.vz + 128) & YAW_MASK);
    return true;
}

void _throw(const Task* task) {
    constexpr s32 FARTHEST = 2999, SPEED = 3000; // for each unit of the way
    constexpr Launch MOUTH = {.at = {0, 0, 1600, 0}, .turn = {}};
    const GfxCoord& tip = partOf(task, TIP);
    const VECTOR3 from = jointPlace(tip), to = playerActorPlace();
    // Her height is replaced by the tip's, so this is the distance over the floor. It sets the
    // speed of the orb: 1000 away gives 3000000. Beyond 2999 nothing is launched, though the chain
    // recovers as if it had shot.
    const s32 distance = distanceBetween(from, {to.vx, from.vy, to.vz});
    if (distance <= FARTHEST) {
        launchShot(spawnAttack(ATTACK_BALLISTIC_SHOT, BALLISTIC_SHOT_OF_CHAIN, distance * SPEED), tip, MOUTH);
    }
}

bool _shoot(Enemy*, Task* task, Chain& chain) {
    enum Step : s8 { BEGINS, AIMS, TAKES_BREATH, RECOVERS };
    constexpr s16 AIMING_FRAMES = 90, BREATH_FRAMES = 10;
    constexpr s32 OVER_HER = -1000;
    if (isInterrupted()) {
        chainBecome(task, chain, CHAIN_IDLES);
        return true;
    }
    switch (chain.step) {
    case BEGINS:
        // The flag may still be set from idling, and would let it shoot before it has aimed.
        chain.tip.hasArrived = false;
        playTorso(TORSO_CHAIN_SHOOTS);
        chain.go(AIMS);
        [[fallthrough]];
    case AIMS:
        if (chain.tip.hasArrived) {
            chain.go(TAKES_BREATH);
        } else if (++chain.frames > AIMING_FRAMES) {
            // If the tip can't catch up with her in 90 frames, it gives up without a shot.
            chainBecome(task, chain, CHAIN_IDLES);
        } else {
            // The goal follows her for as long as it aims, 1000 above her, since Y grows
            // downwards. From the breath on it stays where it is, which gives her 11 frames to
            // move away.
            chain.tip.goal = chainSees(task, moved(playerActorPlace(), 0, OVER_HER, 0));
        }
        break;
    case TAKES_BREATH:
        if (++chain.frames > BREATH_FRAMES) {
            _throw(task);
            chain.go(RECOVERS);
        }
        break;
    case RECOVERS:
        if (++chain.frames > BREATH_FRAMES) {
            chainBecome(task, chain, CHAIN_IDLES);
        }
        break;
    }
    return true;
}

// --- It stretches, and splits from its root to its tip

void _spawnHalf(Slot slot, s16 hp) {
    if (Enemy* const half = spawnPart(slot)) {
        // Half of 1 hit point is 0, and a half must not begin dead.
        half->hp = std::max<s16>(hp, 1);
        half->task->killCountdown = ORDER_BECOME_TARGET;
    }
}

void _showSeam(const Task* task, s32 frame) {
    constexpr s32 EFFECTS = 4, PUFF = 0x11101800;
    if (reserveEffects(slotOf(task), EFFECTS)) {
        for (const s16 side : {-700, 700}) {
            const SVECTOR at = {static_cast<s16>(frame % 3 * 33), side, 0, 0};
            // The seam runs from the root to the tip in 26 frames, three to a link: frame 7 is at
            // link 2, offset 33, and frame 25 at link 8. A puff appears on either side.
            effectSpawn(EFFECT_HIT_PUFF, &partOf(task, frame / 3), PUFF, &at);
        }
    }
}

bool _split(Enemy* enemy, Task* task, Chain& chain) {
    enum Step : s8 { BEGINS, STRETCHES, TEARS };
    constexpr s16 RATE = 32, LAST_SEAM = 25;
    const Slot slot = slotOf(task);
    switch (chain.step) {
    case BEGINS:
        setPartTarget(enemy, chain.sphere, false);
        enemy->recs = nullptr;
        chain.go(STRETCHES);
        break;
    case STRETCHES:
        // Taking 32 from 4096 lets the pose of its spawning replace the bent one in 128 frames.
        // The test for exactly 0 relies on `grown` being a multiple of 32.
        chain.grown = static_cast<s16>(chain.grown - RATE);
        if (chain.grown == 0) {
            chain.go(TEARS);
        }
        break;
    case TEARS:
        _showSeam(task, chain.frames);
        if (chain.frames++ == LAST_SEAM) {
            const s16 hp = static_cast<s16>(enemy->hp / 2);
            // The slot is emptied and the hit points are read before the enemy is destroyed. False
            // then keeps chainUpdate from posing a chain that is gone.
            emptySlot(slot);
            _spawnHalf(isLeft(slot) ? SLOT_LUNGING_CHAIN_LEFT_1 : SLOT_LUNGING_CHAIN_RIGHT_1, hp);
            _spawnHalf(isLeft(slot) ? SLOT_LUNGING_CHAIN_LEFT_2 : SLOT_LUNGING_CHAIN_RIGHT_2, hp);
            enemyDestroy(enemy, task);
            return false;
        }
        break;
    }
    return true;
}

// --- It rises like a scorpion's tail, and looks down over its goal.

void _bend(const Task* task, Chain& chain) {
    constexpr VECTOR AHEAD = {0, 0, 1000, 0};
    constexpr s32 WHOLE = 1 << 16;
    const MATRIX root = inRoom(rootOf(task));
    VECTOR ahead;
    ApplyMatrixLV(&root, &AHEAD, &ahead);
    const VECTOR3 begin = placeOf(root), goal = chainPlace(task, chain.tip.at);
    // A first curve leaves the root straight ahead and ends 2000 above the goal. The two that
    // carry the links take their control points from it, lifted or lowered by `y`.
    const ChainCurve over = {{begin, moved(begin, ahead.vx, ahead.vy, ahead.vz), moved(goal, 0, -3000, 0),
                              moved(goal, 0, -2000, 0)}};
    const auto overAt = [&over](s32 ninths, s32 y) { return moved(over.at(WHOLE * ninths / 9), 0, y, 0); };

    VECTOR3 points[LINKS] = {begin};
    const ChainCurve rises = {{overAt(1, 0), overAt(3, 1000), overAt(4, -2000), overAt(5, -2000)}};
    for (s32 link = 1; link <= 5; link++) {
        points[link] = rises.at((WHOLE - 1) * link / 5);
    }
    const ChainCurve falls = {{points[5], overAt(6, -2000), moved(goal, 0, -1000, 0), goal}};
    for (s32 link = 6; link <= TIP; link++) {
        // Links 6, 7 and 8 lie at 2/16, 3/16 and 4/16 of the falling curve, so the tip hangs over
        // the goal and doesn't reach it.
        points[link] = falls.at(WHOLE * (link - 4) / 16);
    }

    s16& breath = workOf<LargeChain>(task).breath;
    // The sine gives -64 to 64, so the links' distances swell between 4032 and 4160 of 4096, once
    // in 32 frames.
    chainLay(task, points, 4096 + (rsin(breath) >> 6));
    breath = static_cast<s16>((breath + 128) & YAW_MASK);
}

// In the order of ChainState. Poison leaves it idle, and chainUpdate deals with dying itself.
// There is no entry for CHAIN_REGROWS, so a large chain must not enter that state.
constexpr ChainStateFunc* _gStates[] = {_idle, _shoot, nullptr, nullptr, _split};
constexpr ChainKind _gKind = {
    .part = {.frame = TIP, .middle = {0, 0, 400, 0}, .radius = 800, .isTarget = true, .isHittable = true},
    .showsHitsAt = 800,
    .isThin = false,
    .states = _gStates,
    .bend = _bend,
    .droopsTo = 5000,
    .droopingSpeed = 48 * CHAIN_SPEED,
    .smoke = _gSmoke,
    .sinks = [](s32 rootY) { return rootY <= 990; },
};

// --- Its task

void _spawn(Enemy* enemy, Task* task) {
    if (LargeChain* const chain = allocPart<LargeChain>(enemy, task)) {
        // At full speed the tip goes 128 units a frame.
        chain->tip.begin(_rest(task), 128 * CHAIN_SPEED);
        chainBegin(enemy, task, *chain, _gKind);
    }
}
void _update(Enemy* enemy, Task* task) {
    chainUpdate(enemy, task, _gKind);
}

constexpr EnemyTaskFunc _gTaskStates[] = {_spawn, _update};

} // namespace

void largeChainTask(Task* task) {
    enemyTask<_gTaskStates>(task);
}

} // namespace actor_503500
