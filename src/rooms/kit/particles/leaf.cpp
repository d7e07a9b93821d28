/*
 * Runs a leaf through three stages: it tumbles down, lies still, then fades out as a shine.
 * leafFall() moves it and tells when it has passed the ground, leafDraw() shows it as a flat
 * square in its own frame, and leafRun() joins them with the task's state. Speed, turns and
 * counters are kept in fields of the effect's record, some of them under names that say something
 * else.
 */
#include "rooms/kit/particles/leaf.h"

#include "gameplay/effects/effect.h"
#include "gameplay/effects/effect_motion.h"
#include "main/memory/random.h"
#include "main/models/gfx.h"

namespace {

enum LeafState : s32 { LEAF_FALLS, LEAF_LIES, LEAF_FADES };

// The fall gains 1 a frame up to this speed, then swings between 29 and 28.
constexpr s16 TERMINAL_SPEED = 29;

/// What an effect's record holds of a leaf. Angles and steps are those of one frame.
struct Leaf {
    SVECTOR& speed;
    // These are references into the record, so what leafFall() changes is still there in the next
    // frame. `turnX` is kept in `period` and `turnZ` in `step`.
    s16 &turnX, &turnZ;
};
Leaf _leafOf(EffectWork& work) {
    return {work.move, work.period, work.step};
}

// Replays count the random numbers: each is drawn only where it stands.

void _shakeOff(Leaf leaf) {
    // From -15 to 16.
    const auto anyWay = [] { return static_cast<s16>(16 - (randomNext() & 31)); };
    // Steps of 16 from -240 to 256; the turn about z below goes from -112 to 128.
    leaf.turnX = static_cast<s16>(256 - (randomNext() & 0x1F0));
    leaf.turnZ = static_cast<s16>(128 - (randomNext() & 0xF0));
    leaf.speed.vx = anyWay();
    leaf.speed.vy = anyWay();
    leaf.speed.vz = anyWay();
}

/// It slows down, then drifts another way.
s16 _drift(s16 speed, s32 bias) {
    if (speed != 0) {
        return static_cast<s16>(speed - (speed > 0 ? 1 : -1));
    }
    // Without a bias this is -16, -8, 0, 8 or 16. A result of 0 means a new draw in the next
    // frame; 16 takes 16 frames to die down.
    return static_cast<s16>(bias + 16 - randomNext() % 5 * 8);
}

} // namespace

bool leafFall(Task* task, s32 ground) {
    EffectWork& work = *effectWorkOf(task);
    const Leaf leaf = _leafOf(work);
    // A record of age 0 marks a leaf that hasn't been shaken off yet, so the caller must not touch
    // the age.
    if (work.age++ == 0) {
        _shakeOff(leaf);
    }
    GfxCoord* const frame = effectCoordOf(task);
    gfxRotMatrixX(&frame->coord, leaf.turnX, 0);
    gfxRotMatrixZ(&frame->coord, leaf.turnZ, 0);
    effectMoveBy(frame, leaf.speed);
    leaf.speed.vy += leaf.speed.vy < TERMINAL_SPEED ? 1 : -1;
    leaf.speed.vx = _drift(leaf.speed.vx, 0);
    // The remainder has the sign of `turnZ`, so the leaf tends to slide to the side it is turning
    // to.
    leaf.speed.vz = _drift(leaf.speed.vz, leaf.turnZ % 32);
    leaf.turnX += 16 - randomNext() % 3 * 16;
    leaf.turnZ += 8 - randomNext() % 3 * 8;
    // y grows downwards: a larger value is lower.
    return frame->coord.t[1] <= ground;
}

void leafDraw(const Task* task, const EffectCell& cell, u8 brightness) {
    constexpr s16 HALF_SIDE = 32;
    constexpr SVECTOR CORNERS[4] = {{-HALF_SIDE, 0, HALF_SIDE},
                                    {HALF_SIDE, 0, HALF_SIDE},
                                    {-HALF_SIDE, 0, -HALF_SIDE},
                                    {HALF_SIDE, 0, -HALF_SIDE}};
    GfxCoord* const frame = effectCoordOf(task);
    actorRenderComposeCoord(frame);
    const u8 rgb[3] = {brightness, brightness, brightness};
    POLY_FT4* const picture = effectAddQuad(frame->workm, CORNERS, cell, brightness ? rgb : nullptr);
    if (picture && !brightness) {
        // The cell may ask for blending; the plain picture is made opaque. The quad can be
        // missing, hence the check.
        SetSemiTrans(picture, 0);
    }
}

// `framesOnGround` must be at least 1, as one is taken off before the comparison with 0.
void leafRun(Task* task, const EffectCell& cell, s16 framesOnGround) {
    constexpr s16 BRIGHTEST = 112, STEP = 16;
    s16& left = effectWorkOf(task)->angle; // frames on the ground, then brightness
    switch (task->state) {
    case LEAF_FALLS:
        if (!leafFall(task, 0)) {
            left = framesOnGround;
            task->state = LEAF_LIES;
        }
        break;
    case LEAF_LIES:
        if (--left == 0) {
            left = BRIGHTEST;
            task->state = LEAF_FADES;
        }
        break;
    default:
        if (left == 0) {
            effectKillTask(effectWorkOf(task), task);
            return;
        }
        leafDraw(task, cell, static_cast<u8>(left));
        // Seven frames of shine, from 112 down to 16; the turn after that finds 0 and kills the
        // task. BRIGHTEST must be a multiple of STEP, or 0 would be skipped.
        left -= STEP;
        return;
    }
    leafDraw(task, cell);
}
