// The sea diver's neck: folded into its body while it swims its rounds, stretched in the fight, where its
// head follows whom it is after.
#include "actors/actor_206100/sea_diver.h"

#include "main/models/angles.h"
#include "main/models/coord_math.h"
#include "main/models/gfx.h"
#include "shared/kit/joints.h"
#include "vantic/libgte.h"

#include <algorithm>
#include <cstdlib>

namespace actor_206100 {

namespace {

constexpr s16 NECK_FOLDED = ONE / 6, NECK_STRETCHED = 3967;

void _turn(GfxCoord& joint, SVECTOR angles) {
    MATRIX turn = {};
    RotMatrix(&angles, &turn);
    setTurn(joint, turn);
}
/// `turn` is how the body sees it, and `above` the same of the part from which it hangs.
void _turnInBody(GfxCoord& joint, const MATRIX& above, const MATRIX& turn) {
    MATRIX back, own;
    TransposeMatrix(&above, &back);
    MulMatrix0(&back, &turn, &own);
    setTurn(joint, own);
}
SVECTOR _anglesOf(const GfxCoord& joint) {
    SVECTOR angles = {};
    gfxExtractEulerAngles(&joint.coord, &angles);
    return angles;
}

// --- Folded

/// True once it is nearly straight.
bool _straighten(SVECTOR& angles) {
    constexpr s32 STRAIGHT = 47;
    bool isStraight = true;
    for (s16* const angle : {&angles.vx, &angles.vy, &angles.vz}) {
        *angle = static_cast<s16>(*angle + (-*angle >> 3));
        isStraight &= std::abs(*angle) <= STRAIGHT;
    }
    return isStraight;
}

/// A short neck; its head keeps its size.
void _squash(const Task* task, const Work& diver) {
    const MATRIX shorter = {{{ONE, 0, 0}, {0, ONE, 0}, {0, 0, diver.neck}}, {}};
    constexpr MATRIX STRAIGHT = {{{ONE, 0, 0}, {0, ONE, 0}, {0, 0, ONE}}, {}};
    const VECTOR back = {ONE, ONE, ONE * ONE / diver.neck, 0};
    SVECTOR angles = _anglesOf(partOf(task, HEAD));
    MATRIX head = {};
    RotMatrix(&angles, &head);
    ScaleMatrixL(&head, &back);
    setTurn(partOf(task, LOWER_NECK), shorter);
    setTurn(partOf(task, UPPER_NECK), STRAIGHT);
    setTurn(partOf(task, HEAD), head);
}

void _fold(const Task* task, Work& diver) {
    if (diver.neckStep == Work::NECK_BENDS) {
        diver.lowerNeck = _anglesOf(partOf(task, LOWER_NECK));
        diver.upperNeck = _anglesOf(partOf(task, UPPER_NECK));
        diver.neck = ONE;
        diver.neckStep = Work::NECK_STRAIGHTENS;
    }
    if (diver.neckStep == Work::NECK_STRAIGHTENS) {
        const bool isLowerStraight = _straighten(diver.lowerNeck);
        if (_straighten(diver.upperNeck) && isLowerStraight) {
            diver.neckStep = Work::NECK_SHRINKS;
        }
        _turn(partOf(task, LOWER_NECK), diver.lowerNeck);
        _turn(partOf(task, UPPER_NECK), diver.upperNeck);
        return;
    }
    diver.neck = static_cast<s16>(diver.neck + ((NECK_FOLDED - diver.neck) >> 3));
    _squash(task, diver);
}

// --- Stretched

/// Its target's chest, as its body sees it: up and aside, -2048 to 2048.
struct Aim {
    s32 up, aside;
};
Aim _aimOf(const Task* task, const Work& diver) {
    constexpr s32 CHEST = 256;
    const VECTOR3 head = jointPlace(partOf(task, HEAD));
    const VECTOR way = {diver.target.vx - head.vx, diver.target.vy - CHEST - head.vy,
                        diver.target.vz - head.vz, 0};
    VECTOR seen;
    ApplyTransposeMatrixLV(&rootOf(task).coord, &way, &seen);
    return {yawDifference(0, ratan2(-seen.vy, seen.vz)), yawDifference(0, ratan2(seen.vx, seen.vz))};
}

void _follow(const Aim& aim, Work& diver) {
    constexpr s32 IN_SIGHT = 1024, CLOSE_ENOUGH = 32, RATE = 24;
    if (std::abs(aim.aside) >= IN_SIGHT) {
        diver.lookAside = static_cast<s16>(diver.lookAside + (-diver.lookAside >> 4));
        diver.lookUp = static_cast<s16>(diver.lookUp + (-diver.lookUp >> 4));
        return;
    }
    if (std::abs(aim.aside - diver.lookAside) > CLOSE_ENOUGH) {
        diver.lookAside = static_cast<s16>(diver.lookAside + (aim.aside > diver.lookAside ? RATE : -RATE));
    }
    if (std::abs(aim.up) < IN_SIGHT && std::abs(aim.up - diver.lookUp) > CLOSE_ENOUGH) {
        diver.lookUp = static_cast<s16>(diver.lookUp + ((aim.up - diver.lookUp) >> 3));
    }
}

void _lookAtTarget(const Task* task, Work& diver) {
    constexpr s32 DOWN_TO = -512, UP_TO = 768;
    _follow(_aimOf(task, diver), diver);
    // The neck keeps its pitch alone, and each of its joints takes a third of the turn.
    MATRIX above = partOf(task, TRUNK).coord;
    for (const Part part : {LOWER_NECK, UPPER_NECK}) {
        GfxCoord& joint = partOf(task, part);
        MATRIX bent = {}, turn = above;
        gfxRotMatrixX(&bent, _anglesOf(joint).vx + diver.headSwing.angle / 3, 1);
        MulMatrix(&turn, &bent);
        RotMatrixY(diver.lookAside / 3, &turn);
        _turnInBody(joint, above, turn);
        above = turn;
    }
    // However that is bent, its head looks where it aims.
    MATRIX look = {};
    gfxRotMatrixX(&look, std::clamp(diver.headSwing.angle + diver.lookUp, DOWN_TO, UP_TO), 1);
    RotMatrixY(diver.lookAside, &look);
    _turnInBody(partOf(task, HEAD), above, look);
}

void _stretch(const Task* task, Work& diver) {
    diver.neckStep = Work::NECK_BENDS;
    if (diver.neck <= NECK_STRETCHED) {
        diver.neck = static_cast<s16>(diver.neck + ((ONE - diver.neck) >> 2));
        _squash(task, diver);
    } else {
        _lookAtTarget(task, diver);
    }
    GfxCoord& jaw = partOf(task, JAW);
    SVECTOR angles = _anglesOf(jaw);
    angles.vx = static_cast<s16>(angles.vx + diver.jawSwing.angle);
    _turn(jaw, angles);
}

} // namespace

void bendNeck(const Task* task, Work& diver) {
    if (diver.isNeckFolded) {
        _fold(task, diver);
    } else {
        _stretch(task, diver);
    }
}

} // namespace actor_206100
