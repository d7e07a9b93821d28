// What hangs from the flying boss: a chain behind it, and two long limbs. They follow it a little late.
#include "actors/actor_403600/flying_boss.h"
#include "main/models/gfx.h"
#include "shared/kit/joints.h"
#include "vantic/libgte.h"

#include <cstring>

namespace actor_403600 {

namespace {

constexpr s32 LINKS = 3;
constexpr s32 LINK = 1157, LIMB = 2200; // their lengths
constexpr u8 LIMBS[] = {LEFT_LIMB, RIGHT_LIMB};

struct Loose {
    VECTOR3 chain[LINKS + 1]; // from its root to its end
    VECTOR3 tips[2];          // of the limbs
};

SVECTOR _wayFrom(const VECTOR3& from, const VECTOR3& to, const VECTOR& pull) {
    const VECTOR way = {to.vx - from.vx + pull.vx, to.vy - from.vy + pull.vy, to.vz - from.vz + pull.vz, 0};
    SVECTOR unit;
    VectorNormalS(&way, &unit);
    return unit;
}
VECTOR3 _along(const VECTOR3& from, const SVECTOR& way, s32 length) {
    return {from.vx + (way.vx * length >> 12), from.vy + (way.vy * length >> 12),
            from.vz + (way.vz * length >> 12)};
}
VECTOR _inRoom(const GfxCoord& part, const SVECTOR& vector) {
    const MATRIX frame = inRoom(part);
    VECTOR turned;
    ApplyMatrix(&frame, &vector, &turned);
    return turned;
}

/// `facing` is the part as it is to lie in the room.
void _turn(GfxCoord& part, const MATRIX& facing) {
    const MATRIX parent = inRoom(*part.parent);
    MATRIX back, turned;
    TransposeMatrix(&parent, &back);
    MulMatrix0(&back, &facing, &turned);
    std::memcpy(part.coord.m, turned.m, sizeof turned.m);
    part.composeStamp = 0;
}

/// A link lies along its z axis, backwards.
void _swingChain(const Task* boss, Loose& loose) {
    constexpr SVECTOR DOWN = {0, 4096, 0, 0}, BACKWARDS = {0, 0, -512, 0};
    VECTOR pull = _inRoom(partOf(boss, CHAIN), BACKWARDS);
    loose.chain[0] = jointPlace(partOf(boss, CHAIN));
    for (s32 link = 1; link <= LINKS; link++) {
        const VECTOR3& from = loose.chain[link - 1];
        const SVECTOR way = _wayFrom(from, loose.chain[link], pull);
        loose.chain[link] = _along(from, way, LINK);
        pull = {pull.vx / 2, pull.vy / 2, pull.vz / 2, 0};
        const SVECTOR ahead = shortVector(-way.vx, -way.vy, -way.vz);
        MATRIX facing = {};
        gfxBuildOrthonormalBasis(&facing, &ahead, &DOWN);
        _turn(partOf(boss, CHAIN + link - 1), facing);
    }
}

/// A limb lies along its y axis. In a rush both are swept back.
void _swingLimbs(const Task* boss, Loose& loose) {
    constexpr SVECTOR DOWNWARDS = {0, 512, 0, 0}, BACKWARDS = {0, 0, -512, 0};
    const s32 sweep = workOf<Boss>(boss).sweep;
    const VECTOR back = _inRoom(partOf(boss, CHAIN), BACKWARDS);
    for (s32 limb = 0; limb != 2; limb++) {
        GfxCoord& part = partOf(boss, LIMBS[limb]);
        const MATRIX frame = inRoom(part);
        VECTOR pull;
        ApplyMatrix(&frame, &DOWNWARDS, &pull);
        pull = {pull.vx + back.vx * sweep / 4096, pull.vy + back.vy * sweep / 4096,
                pull.vz + back.vz * sweep / 4096, 0};
        const VECTOR3 from = placeOf(frame);
        const SVECTOR way = _wayFrom(from, loose.tips[limb], pull);
        loose.tips[limb] = _along(from, way, LIMB);
        // Its front stays where it was as far as it can.
        SVECTOR front;
        gfxReadMatrixZAxis(&frame, &front);
        MATRIX lying = {}, facing;
        gfxBuildOrthonormalBasis(&lying, &way, &front);
        for (s32 row = 0; row != 3; row++) {
            facing.m[row][0] = static_cast<s16>(-lying.m[row][0]);
            facing.m[row][1] = lying.m[row][2];
            facing.m[row][2] = lying.m[row][1];
        }
        _turn(part, facing);
    }
}

void _placeAll(const Task* boss, Loose& loose) {
    for (s32 link = 0; link <= LINKS; link++) {
        loose.chain[link] = jointPlace(partOf(boss, CHAIN), {0, 0, static_cast<s16>(-LINK * link), 0});
    }
    for (s32 limb = 0; limb != 2; limb++) {
        loose.tips[limb] = jointPlace(partOf(boss, LIMBS[limb]), {0, LIMB, 0, 0});
    }
}

} // namespace

void limbsTask(Task* task) {
    if (gSceneCombatState.actorControl != SCENE_COMBAT_ACTORS_RUNNING || !task->parent) {
        return;
    }
    if (task->state == 0) {
        if (Loose* const loose = enemyAllocWork<Loose>(nullptr, task)) {
            _placeAll(task->parent, *loose);
            task->state = 1;
        }
        return;
    }
    Loose& loose = workOf<Loose>(task);
    _swingChain(task->parent, loose);
    _swingLimbs(task->parent, loose);
}

} // namespace actor_403600
