// What the large chains and those that lunge do alike.
#include "actors/actor_503500/chain_links.h"

#include "actors/actor_503500/part_life.h"
#include "main/frame/display.h"
#include "main/models/angles.h"
#include "main/models/coord_math.h"
#include "main/models/gfx.h"
#include "main/tasks/session.h"
#include "vantic/libgte.h"

#include <algorithm>
#include <cstdlib>

namespace actor_503500 {

namespace {

constexpr s16 SLOW_FRAMES = 8;

// --- What earlier hits have left

void _feel(Enemy* enemy, Task* task, Chain& chain) {
    // Poison that still works doesn't call back one that dies or splits.
    if (!(enemy->reactionFlags & 0xF) || isDefeated() || gGameSession->eventState ||
        chain.state >= CHAIN_DIES) {
        return;
    }
    // This is taken so that it doesn't stay pending; a chain does nothing about it.
    takeReaction(enemy, ENEMY_REACTION_BUILDUP);
    if (takeReaction(enemy, ENEMY_REACTION_STAGGERED)) {
        chainBecome(task, chain, CHAIN_IDLES);
        chain.tip.slowFrames = SLOW_FRAMES;
    }
    if (!(enemy->reactionFlags & ENEMY_REACTION_DAMAGE_OVER_TIME)) {
        return;
    }
    const bool hurts = takeDamageOverTime(enemy);
    // Read again, because the damage just taken may have been the last.
    const bool goesOn = enemy->reactionFlags & ENEMY_REACTION_DAMAGE_OVER_TIME;
    if (hurts) {
        chain.tip.slowFrames = SLOW_FRAMES;
    }
    // Poison begins a state anew in each frame it works, which breaks off an attack and drops
    // orders. Between two doses the chain is held in CHAIN_IS_POISONED; a dose, or the end of the
    // poison, puts it back to idling.
    chainBecome(task, chain, enemy->hp < 1 ? CHAIN_DIES : hurts || !goesOn ? CHAIN_IDLES : CHAIN_IS_POISONED);
}

void _takeHits(Enemy* enemy, Task* task, Chain& chain, const ChainKind& kind) {
    takePartHits(enemy, chain.hits, chain.sphere, kind.showsHitsAt, [&](const PartHit& hit) {
        applyHit(enemy, hit);
        // A chain that already dies or changes must not be sent back to an earlier state by a late
        // hit.
        if (chain.state >= CHAIN_DIES) {
            return;
        }
        if (enemy->hp < 1) {
            chainBecome(task, chain, CHAIN_DIES);
            return;
        }
        startReaction(enemy, hit);
        if (kind.isThin && chain.state == CHAIN_ATTACKS) {
            chainBecome(task, chain, CHAIN_IDLES);
        }
    });
}

// --- Its end: the tip droops, the chain comes off, straightens as it sinks, and burns.

enum DyingStep : s8 { ENDS, DROOPS, SINKS, BURNS };

void _straighten(const Task* task) {
    constexpr s16 RATE = 2;
    // Brings each angle nearer to 0 by at most 2 a frame without passing it: 5 becomes 3, 1 and
    // then 0. The links keep their distances, as RotMatrix writes the rotation alone.
    for (s32 link = 1; link != LINKS; link++) {
        MATRIX& own = partOf(task, link).coord;
        SVECTOR angles;
        gfxExtractSmallestEuler(&angles, &own);
        for (s16* const angle : {&angles.vx, &angles.vy, &angles.vz}) {
            *angle = static_cast<s16>(*angle - std::clamp(*angle, static_cast<s16>(-RATE), RATE));
        }
        RotMatrix(&angles, &own);
    }
}

void _squash(GfxCoord& root, Chain& chain) {
    constexpr s16 RATE = 32, LEAST = 512;
    if (chain.height > LEAST) {
        chain.height = static_cast<s16>(chain.height - RATE);
    }
    const VECTOR scale = {ONE, chain.height, ONE, 0};
    // Starts again from the stored pose each time, as scaling the last result would multiply the
    // factors. Scaling from the left flattens it along the outer Y axis, however the root is
    // turned. From 4096 to 512 takes 112 frames.
    root.coord = chain.standing;
    ScaleMatrixL(&root.coord, &scale);
}

void _smoke(const Task* task, const ChainKind& kind) {
    constexpr s32 EFFECTS = 4, EVERY = 12;
    constexpr u32 GREY = 0xB0008600;
    // The effects are reserved in every frame, though puffs come in one of 12.
    if (!reserveEffects(slotOf(task), EFFECTS) || gDisplayState.animFrame % EVERY != 0) {
        return;
    }
    for (s32 link = TIP; link != 0; link--) {
        effectSpawn(EFFECT_SMOKE_PUFF, &partOf(task, link), GREY, &kind.smoke[(TIP - link) % 3]);
    }
}

/// False when nothing is left.
bool _burn(Enemy* enemy, Task* task, Chain& chain) {
    constexpr s16 FIRE = 15;
    if (chain.frames == FIRE) {
        effectSpawn(EFFECT_CORPSE_BURN, &rootOf(task), 1, nullptr);
    }
    _squash(rootOf(task), chain);
    return partBurns(enemy, task, chain.frames++);
}

/// False when it is gone.
bool _die(Enemy* enemy, Task* task, Chain& chain, const ChainKind& kind) {
    GfxCoord& root = rootOf(task);
    bool isThere = true;
    switch (chain.step) {
    case ENDS:
        partDies(enemy, task, chain);
        // Just the height of the goal changes, so the tip sinks from where it was heading.
        // hasArrived is cleared because an old value would end the drooping at once; the glide in
        // _pose sets it afresh.
        chain.tip.goal.vy = kind.droopsTo;
        chain.tip.topSpeed = kind.droopingSpeed;
        chain.tip.hasArrived = false;
        chain.go(DROOPS);
        break;
    case DROOPS:
        if (chain.tip.hasArrived) {
            partComesOff(root);
            soundFrom(SOUND_PART_DIES, root);
            // From here _pose neither glides nor bends, which would undo what _straighten does to
            // the links.
            chain.isLoose = true;
            chain.go(SINKS);
        }
        break;
    case SINKS: {
        constexpr s32 RATE = 10;
        _straighten(task);
        // Asked before the root moves, so it still sinks by 10 in the frame that ends the sinking.
        // The pose stored for _squash includes that.
        const bool goesOn = kind.sinks(root.coord.t[1]);
        root.coord.t[1] += RATE;
        if (!goesOn) {
            chain.standing = root.coord;
            chain.height = ONE;
            chain.go(BURNS);
        }
        break;
    }
    case BURNS:
        isThere = _burn(enemy, task, chain);
        break;
    }
    if (chain.step != BURNS) {
        _smoke(task, kind);
    }
    if (!isThere || isClearedByScene()) {
        enemyDestroy(enemy, task);
        return false;
    }
    return true;
}

// --- Its pose

/// Blends out of another pose into its own.
void _grow(const Task* task, const Chain& chain) {
    // `grown` is the weight of its own pose, with 4096 as the whole: from 100 to 300 at 1024 gives
    // 150. The root is left out, and from[0] is not filled in either.
    for (s32 link = 1; link != LINKS; link++) {
        const MATRIX& from = chain.from[link];
        MATRIX& own = partOf(task, link).coord;
        gfxBlendOrthonormalRotation(&from, &own, &own, chain.grown);
        for (s32 i = 0; i != 3; i++) {
            own.t[i] = from.t[i] + ((own.t[i] - from.t[i]) * chain.grown >> 12);
        }
    }
}

void _pose(const Task* task, Chain& chain, const ChainKind& kind) {
    if (!chain.isLoose) {
        chain.tip.glide(kind.isThin);
        kind.bend(task, chain);
    }
    if (chain.grown < ONE) {
        _grow(task, chain);
    }
    for (s32 link = 0; link != LINKS; link++) {
        // The links' matrices have been written directly, so the stamps of all nine parts are
        // cleared, even when just the root has moved.
        partOf(task, link).composeStamp = 0;
    }
}

} // namespace

void chainBegin(Enemy* enemy, Task* task, Chain& chain, const ChainKind& kind) {
    const s16 side = isLeft(slotOf(task)) ? -1 : 1;
    const SVECTOR angles = {-364, static_cast<s16>(1479 * side), 0, 0};
    RotMatrix(&angles, &rootOf(task).coord);
    for (s32 link = 1; link != LINKS; link++) {
        // Must be stored before the first bend overwrites it. With `grown` at 4096 it has no
        // effect until a state lowers that.
        chain.from[link] = partOf(task, link).coord;
    }
    chain.grown = ONE;
    beginPart(enemy, task, chain.sphere, chain.hits, kind.part);
    task->state = 1;
}

void chainBecome(Task* task, Chain& chain, ChainState state) {
    chain.state = state;
    // Each state's steps therefore have to begin at 0, as ENDS does for dying.
    chain.go(0);
    dropOrder(task);
    setBusy(slotOf(task), state != CHAIN_IDLES);
}

void chainUpdate(Enemy* enemy, Task* task, const ChainKind& kind) {
    Chain& chain = workOf<Chain>(task);
    if (!partRuns(enemy, task)) {
        return;
    }
    // Hits come after the reactions, so what a hit starts is felt in the next frame. The state is
    // looked up after both, so a chain that loses its last hit points begins to die in the same
    // frame.
    _feel(enemy, task, chain);
    _takeHits(enemy, task, chain, kind);
    ChainStateFunc* const step = kind.states[chain.state];
    const bool isThere =
        chain.state == CHAIN_DIES ? _die(enemy, task, chain, kind) : !step || step(enemy, task, chain);
    // When a state gives false the chain's memory is gone, so neither the pose nor the light may
    // be touched.
    if (isThere) {
        _pose(task, chain, kind);
        relight(enemy, task);
    }
}

void ChainTip::glide(bool endsThere) {
    const VECTOR way = {goal.vx - at.vx, goal.vy - at.vy, goal.vz - at.vz, 0};
    const bool isSlow = slowFrames > 0;
    slowFrames = static_cast<s16>(slowFrames - isSlow);
    // Near means less than one frame's way at full speed, summed over the axes: at 128 units a
    // frame, (60, 40, 20) has arrived. Without this the tip would shoot past its goal and back.
    hasArrived = std::abs(way.vx) + std::abs(way.vy) + std::abs(way.vz) < topSpeed / CHAIN_SPEED;
    if (hasArrived) {
        at = endsThere ? goal : at;
        return;
    }
    speed = std::min(speed + topSpeed / 32, topSpeed);
    // The speed grows by 1/32 of the top speed a frame. A top speed of 128 << 16 gives a step of
    // 2048, and a unit of 4096 times that, >> 16, is 128 units; shifting by 14 makes it 32.
    const s32 step = speed >> (isSlow ? 14 : 12);
    SVECTOR unit;
    VectorNormalS(&way, &unit);
    at = moved(at, unit.vx * step >> 16, unit.vy * step >> 16, unit.vz * step >> 16);
}

VECTOR3 chainSees(const Task* task, const VECTOR3& place) {
    const MATRIX joint = inRoom(*rootOf(task).parent);
    const VECTOR way = {place.vx - joint.t[0], place.vy - joint.t[1], place.vz - joint.t[2], 0};
    VECTOR seen;
    // The transposed rotation undoes the joint's, provided that the joint isn't scaled. The
    // joint's place has to be taken off first, the reverse of the order in chainPlace.
    ApplyTransposeMatrixLV(&joint, &way, &seen);
    return {seen.vx, seen.vy, seen.vz};
}

VECTOR3 chainPlace(const Task* task, const VECTOR3& seen) {
    const MATRIX joint = inRoom(*rootOf(task).parent);
    const VECTOR way = {seen.vx, seen.vy, seen.vz, 0};
    VECTOR turned;
    ApplyMatrixLV(&joint, &way, &turned);
    return moved(placeOf(joint), turned.vx, turned.vy, turned.vz);
}

void chainLay(const Task* task, const VECTOR3 (&points)[LINKS], s32 length) {
    constexpr SVECTOR UP = {0, ONE, 0, 0};
    MATRIX turn = inRoom(rootOf(task));
    for (s32 link = 1; link != LINKS; link++) {
        const VECTOR3 &from = points[link - 1], &to = points[link];
        const VECTOR way = {to.vx - from.vx, to.vy - from.vy, to.vz - from.vz, 0};
        VECTOR seen;
        // `turn` holds the rotations of all links before this one, so a way in the room becomes
        // one that the previous link sees. That is why the links must be laid from the root on,
        // and `turn` multiplied at the end of each round.
        ApplyTransposeMatrixLV(&turn, &way, &seen);
        SVECTOR ahead;
        VectorNormalS(&seen, &ahead);
        MATRIX& own = partOf(task, link).coord;
        gfxBuildOrthonormalBasis(&own, &ahead, &UP);
        // The length scales the distance and not the direction: at 4160 a link 1000 away is put at
        // 1015.
        placeAt(own, seen.vx * length >> 12, seen.vy * length >> 12, seen.vz * length >> 12);
        MulMatrix(&turn, &own);
    }
}

VECTOR3 ChainCurve::at(s32 share) const {
    const auto along = [share](s64 a, s64 b, s64 c, s64 d) {
        // Works in 64 bits, as a coefficient times a share of up to 65536 can overflow 32. Ends of
        // 0, 0, 1000, 1000 give -2000, 3000 and 0, and a share of 32768 leads over 2000 and 1000
        // to 500.
        const s64 cubic = 3 * b - a + d - 3 * c, square = 3 * (a + c) - 6 * b, straight = 3 * (b - a);
        return static_cast<s32>(
            ((((((cubic * share) >> 16) + square) * share >> 16) + straight) * share >> 16) + a);
    };
    const auto& [a, b, c, d] = ends;
    return {along(a.vx, b.vx, c.vx, d.vx), along(a.vy, b.vy, c.vy, d.vy), along(a.vz, b.vz, c.vz, d.vz)};
}

} // namespace actor_503500
