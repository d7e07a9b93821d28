// The burner's head looks at her, and its arm swings towards her, whatever its clip does.
#include "actors/actor_403100/actor_403100.h"

#include "main/models/coord_math.h"
#include "shared/kit/joints.h"
#include "vantic/libgte.h"

#include <cstdlib>
#include <cstring>

namespace actor_403100 {

namespace {

// Steers the head and the upper arm on top of the clip. aimHead picks a row of _gAims by
// burner.aim, moves headAngles and the body's yaw a small step towards the target, and writes the
// head joint so that trunk and chest don't matter. turnUpperArm adds the arm's own angles to its
// turn. Both read joints that the clip has posed and then overwrite one, so they belong after the
// animation and before the parts are composed.
struct AimTraits {
    bool tracks;   // else pitch and roll follow its clip
    bool isAsClip; // and so does the yaw
    s16 pitchLow;  // what it can follow
    s16 pitchStep;
    s16 yawStep;  // 0 for Work::aimStep
    s16 bodyStep; // the body turns after the head
    s16 nearStep; // while the head is there
    s16 farStep;  // while she is too far to the side
};
// Indexed by burner.aim, so the rows have to keep the order of the aims. Rows that don't track
// have no pitch values, as _pitch isn't run for them, and the last row leaves yawStep at 0 to take
// burner.aimStep.
constexpr AimTraits _gAims[AIMS] = {
    {.tracks = true,
     .pitchLow = -383,
     .pitchStep = 8,
     .yawStep = 8,
     .bodyStep = 2,
     .nearStep = 1,
     .farStep = 4},
    {.yawStep = 8, .bodyStep = 4, .nearStep = 1, .farStep = 4},
    {.isAsClip = true},
    {.tracks = true,
     .pitchLow = -319,
     .pitchStep = 16,
     .yawStep = 16,
     .bodyStep = 4,
     .nearStep = 2,
     .farStep = 8},
    {.yawStep = 16, .bodyStep = 4, .nearStep = 2, .farStep = 8},
    {.tracks = true, .pitchLow = -319, .pitchStep = 16, .bodyStep = 4, .nearStep = 2, .farStep = 8},
};
// Within this the head counts as there, about 3 degrees of the 4096 to a turn. The steps in the
// table are at most 16 and DECAY is 24, so a step begun outside it can't shoot past the target.
constexpr s32 NEAR = 32;

// Always goes a full step, so it can overshoot when less than that is left. The callers test the
// distance first.
s16 _towards(s32 value, s32 target, s32 step) {
    return static_cast<s16>(value + (target > value ? step : target < value ? -step : 0));
}

/// An eighth of the way, the short one.
s16 _follow(s16 angle, s32 target) {
    // A way of 800 gives 100. The shift rounds down, so from below it stops up to 7 short, while
    // from above it gets all the way.
    return static_cast<s16>(angle + (yawDifference(angle, target) >> 3));
}

void _pitch(Work& burner, const AimTraits& aim, s32 pitch) {
    constexpr s32 HIGHEST = 959, ABOVE = 320, DECAY = 24, LEVEL = 16, ROLL_STEP = 8;
    SVECTOR& head = burner.headAngles;
    // Out of this range the head gives up and sinks back to level. Within it, a pitch of 500 makes
    // the goal 500 - 320 = 180: from 0, in steps of 16, the head stops at 160, as the last 20 are
    // within NEAR.
    if (pitch >= aim.pitchLow && pitch <= HIGHEST) {
        if (std::abs(pitch - ABOVE - head.vx) > NEAR) {
            head.vx = _towards(head.vx, pitch - ABOVE, aim.pitchStep);
        }
    } else if (std::abs(head.vx) > NEAR) {
        head.vx = _towards(head.vx, 0, DECAY);
    }
    // Tracking has no roll of its own, so what a clip has left there fades out.
    if (std::abs(head.vz) > LEVEL) {
        head.vz = _towards(head.vz, 0, ROLL_STEP);
    }
}

void _yaw(Work& burner, const AimTraits& aim, s32 yaw) {
    constexpr s32 FARTHEST = 640;
    s16& head = burner.headAngles.vy;
    // Beyond 640, about 56 degrees, the head waits and the body alone turns, until she is within
    // reach again.
    if (std::abs(yaw) > FARTHEST) {
        burner.yaw = static_cast<s16>(burner.yaw + (yaw > 0 ? aim.farStep : -aim.farStep));
    } else if (std::abs(yaw) < FARTHEST && std::abs(yaw - head) > NEAR) {
        // Taken before the next line moves the head, so that the body turns the same way as the
        // head has.
        const bool isRight = yaw > head;
        head = _towards(head, yaw, aim.yawStep ? aim.yawStep : burner.aimStep);
        burner.yaw = static_cast<s16>(burner.yaw + (isRight ? aim.bodyStep : -aim.bodyStep));
    } else if (std::abs(yaw) < FARTHEST) {
        burner.yaw =
            std::abs(head - burner.yaw) <= aim.nearStep ? head : _towards(burner.yaw, head, aim.nearStep);
    }
}

/// What a joint's angles are against the root, its turns one after the other.
MATRIX _inBody(const Task* task, const GfxCoord* joint) {
    MATRIX turn = joint->coord;
    for (const GfxCoord* parent = joint->parent; parent && parent != &rootOf(task); parent = parent->parent) {
        MATRIX product;
        MulMatrix0(&parent->coord, &turn, &product);
        // Takes the scale out at each joint, so it can't build up along the chain. The root itself
        // is left out.
        MatrixNormal(&product, &turn);
    }
    return turn;
}

void _setTurn(GfxCoord& joint, const MATRIX& turn) {
    // Only the turn is copied; the joint keeps its place. Without the cleared stamp the old
    // composed matrix could stay in use.
    std::memcpy(joint.coord.m, turn.m, sizeof joint.coord.m);
    joint.composeStamp = 0;
}

} // namespace

void aimHead(Task* task, Work& burner) {
    constexpr s32 AIMS_ABOVE = 1536;
    const AimTraits& aim = _gAims[burner.aim];
    GfxCoord& head = partOf(task, HEAD);
    const GfxCoord &chest = partOf(task, CHEST), &trunk = partOf(task, TRUNK);

    const VECTOR3 from = jointPlace(head);
    const VECTOR way = {burner.aimTarget.vx - from.vx, burner.aimTarget.vy - from.vy - AIMS_ABOVE,
                        burner.aimTarget.vz - from.vz, 0};
    VECTOR ahead;
    // Brings the way into the body's space, as a transposed turn is its own inverse. An even scale
    // in the root does no harm, because ratan2 needs only the ratio of two sides.
    ApplyTransposeMatrixLV(&rootOf(task).coord, &way, &ahead);
    if (aim.tracks) {
        // The y axis points down, hence the minus: a target above gives a positive pitch.
        _pitch(burner, aim, yawDifference(0, ratan2(-ahead.vy, ahead.vz)));
    } else {
        SVECTOR angles, wanted;
        gfxExtractEulerAngles(&head.coord, &wanted);
        for (const GfxCoord* joint : {&chest, &trunk}) {
            // Trunk and chest are taken out of the head again at the end, so to look as the clip
            // does their angles have to be added here first.
            if (aim.isAsClip) {
                gfxExtractEulerAngles(&joint->coord, &angles);
                wanted = shortVector(wanted.vx + angles.vx, wanted.vy + angles.vy, wanted.vz + angles.vz);
            }
        }
        SVECTOR& now = burner.headAngles;
        // Without isAsClip the yaw is left alone here, and _yaw moves it below.
        now = {_follow(now.vx, wanted.vx), aim.isAsClip ? _follow(now.vy, wanted.vy) : now.vy,
               _follow(now.vz, wanted.vz), 0};
    }
    if (!aim.isAsClip) {
        _yaw(burner, aim, yawDifference(0, ratan2(ahead.vx, ahead.vz)));
    }

    // Whatever trunk and chest do, the head looks there.
    MATRIX looks, back, upright, turn;
    // Trunk, chest and head one after the other have to give looks. So the head gets looks with
    // the trunk's turn undone first and the chest's after it; the other way round the result would
    // be wrong as soon as both are turned.
    RotMatrixZXY(&burner.headAngles, &looks);
    TransposeMatrix(&trunk.coord, &back);
    MulMatrix0(&back, &looks, &upright);
    TransposeMatrix(&chest.coord, &back);
    MulMatrix0(&back, &upright, &turn);
    _setTurn(head, turn);
}

// Adds to the turn the arm has now and writes the result back, so the clip has to pose the arm
// anew before each call, or the swing would pile up.
void turnUpperArm(Task* task, const Work& burner) {
    GfxCoord& arm = partOf(task, UPPER_ARM);
    MATRIX turn = _inBody(task, &arm), back, local;
    RotMatrixX(burner.armPitch, &turn);
    RotMatrixY(burner.armYaw, &turn);
    // A child of the root already has its turn against the body. Any other parent's turn has to be
    // taken out again, as a joint's own matrix is relative to its parent.
    if (arm.parent == &rootOf(task)) {
        local = turn;
    } else {
        const MATRIX parent = _inBody(task, arm.parent);
        TransposeMatrix(&parent, &back);
        MulMatrix0(&back, &turn, &local);
    }
    _setTurn(arm, local);
}

} // namespace actor_403100
