// The burner's arm comes down on the balcony: it swings, or the burner jumps and falls on it. Where the hand
// strikes, the balcony breaks.
#include "actors/actor_403100/actor_403100.h"

#include "gameplay/combat/attachment_state.h"
#include "gameplay/effects/room_effect_ids.h"
#include "main/memory/random.h"
#include "main/tasks/task.h"
#include "shared/kit/limb_shadows.h"

#include <algorithm>

namespace actor_403100 {

namespace {

// What strikes, in their frames
constexpr SVECTOR CLAW_POINT = {352, 328, 704, 0}, HAND_POINT = {352, 328, 384, 0};
// The range is lopsided: a head yaw of -500 gives an arm target of -352, one of 500 gives 208.
constexpr s32 FARTHEST_LEFT = -352, FARTHEST_RIGHT = 208; // that its arm turns

// --- The balcony

struct Section {
    // Both ends of a range belong to the section. The number indexes isBroken and is also what the
    // balcony is told.
    s16 fromX, toX, fromZ, toZ;
    u8 number;
};
// Neighbours overlap, so their order matters, as the first match wins. A hand at x -4500, z 9250
// lies in both 4 and 5, and breaks 4.
constexpr Section _gActor403100BalconySections[] = {
    {-2000, 0, 9200, 11100, 3},    {-5500, -2000, 9200, 11100, 4}, {-7100, -4100, 5900, 9300, 5},
    {-7100, -4100, 2900, 6300, 6}, {-7100, -4100, -100, 2900, 7},  {-7100, -4100, -3400, -100, 8},
};

void _breakAt(Work& burner, GfxCoord& joint, const SVECTOR& point) {
    const VECTOR3 place = jointPlace(joint, point);
    for (const Section& section : _gActor403100BalconySections) {
        if (place.vx >= section.fromX && place.vx <= section.toX && place.vz >= section.fromZ &&
            place.vz <= section.toZ) {
            // Read before breakSection sets it, and passed on so that the effect can tell a first
            // break from a later one. Outside the sections there is no effect at all.
            const bool wasBroken = burner.isBroken[section.number];
            effectSpawn(EFFECT_SALTREACH_NIGHT_MOTEL_BALC_BREAK, &joint, wasBroken, &point);
            if (!wasBroken) {
                breakSection(burner, section.number);
            }
            return;
        }
    }
}

/// The balcony is an L: along the house, and the walkway.
void _keepOnBalcony(SVECTOR (&corners)[4]) {
    constexpr s16 WALKWAY = -5200, HOUSE = 9200;
    // A quad wholly short of the house is pressed onto the walkway's edge, and one wholly off the
    // walkway onto the house's edge. One that has corners on both sides of these limits stays as
    // it is, so the shadow can bend round the corner of the L.
    if (std::all_of(corners, corners + 4, [](const SVECTOR& corner) { return corner.vz < HOUSE; })) {
        for (SVECTOR& corner : corners) {
            corner.vx = std::min(corner.vx, WALKWAY);
        }
    } else if (std::all_of(corners, corners + 4, [](const SVECTOR& corner) { return corner.vx > WALKWAY; })) {
        for (SVECTOR& corner : corners) {
            corner.vz = std::max(corner.vz, HOUSE);
        }
    }
}

void _drawShadow(const Task* task) {
    constexpr LimbShadow ARM[] = {{FOREARM, HAND, 1024}, {HAND, CLAW, 1024}};
    constexpr s32 BALCONY = -3200;
    constexpr u8 DARKEST[3] = {255, 255, 255};
    drawLimbShadowsOn(task, ARM, BALCONY, DARKEST, _keepOnBalcony);
}

// --- She is struck

void _strikeHer(const Enemy* enemy, Work& burner) {
    constexpr s32 STILL_FRAMES = 23;
    // Touches are reported on several frames in a row; while a blow is still on, further ones do
    // nothing, so one swing hurts her once.
    if (burner.blow.isOn() || !burner.blow.hold.whom()) {
        return;
    }
    gAttachmentState.flags |= ATTACHMENT_FLAG_INTERRUPT;
    burner.blow.strike(gActor403100PlayerAnimationSets, HELD_IS_STRUCK, STILL_FRAMES);
    burner.blow.hold.hurtInGrip(enemy, ATTACK_ARM);
}

bool _hasTouched(const Work& burner) {
    return burner.isTouched || burner.isForearmTouched;
}
void _forgetTouch(Work& burner) {
    burner.isTouched = burner.isForearmTouched = false;
}

/// Turns its arm as far as it looks.
void _aimArm(Work& burner, s32 farthestLeft = FARTHEST_LEFT) {
    burner.armYawTarget =
        static_cast<s16>(std::clamp<s32>(burner.headAngles.vy, farthestLeft, FARTHEST_RIGHT));
}
void _turnArm(Work& burner) {
    // An eighth of the way each frame: from 0 towards 208 it goes to 26, then 48. The shift rounds
    // down, so rising values stop up to 7 short, while falling ones arrive exactly.
    burner.armYaw = static_cast<s16>(eased(burner.armYaw, burner.armYawTarget));
}
void _restArm(Work& burner) {
    burner.armPitch = static_cast<s16>(eased(burner.armPitch, 0));
    burner.armYaw = static_cast<s16>(eased(burner.armYaw, 0));
}

// --- It swings its arm, up to four times, until it has struck her

enum SwingStep : u8 { SWING_BEGINS, SWING_FIRST, SWING_AGAIN, SWING_ENDS, SWING_STAMPS, SWING_RESTS };

void _beginSwings(Enemy*, Task*, Work& burner) {
    // Gives 1 to 3, with 2 twice as likely as either other. These are the swings after the first,
    // which is not counted, so a series that misses has two to four.
    burner.swingsLeft = 1;
    burner.swingsLeft += randomNext() & 1;
    burner.swingsLeft += randomNext() & 1;
    burner.walkSpeed = 32;
    burner.walk = WALK_GOES;
    burner.aim = AIM_TURNS_FAST;
    burner.armPitch = burner.armYaw = 0;
    _aimArm(burner);
    restart(burner, CLIP_ARM_ATTACK, 12);
    _forgetTouch(burner);
    burner.jaw.phase = burner.neck.phase = KICK_RESTS;
    burner.hasStruck = false;
    nextStep(burner);
}

/// Its hand comes down in these frames.
void _swingArm(const Enemy* enemy, Task* task, Work& burner, s32 from, s32 to) {
    // Counts frames since the clip was restarted, not positions in the clip. The windows given by
    // the callers therefore belong to the rates 12 and 10 used there, and must change along with
    // them.
    const s32 frame = burner.frame++;
    if (frame >= from && frame <= to) {
        reachForHer(task, burner);
    }
    // The balcony breaks on the last frame of the window, whether or not she was touched.
    if (frame == to) {
        breakBalcony(task, burner);
        sound(enemy, task, SOUND_ARM, HAND);
        quake(burner, 18, 18);
    }
    if (_hasTouched(burner)) {
        burner.walk = WALK_STOPS;
        _strikeHer(enemy, burner);
        _forgetTouch(burner);
        burner.hasStruck = true;
        // The next count down in _swingOn then reaches 0, so no further swing follows a hit.
        burner.swingsLeft = 1;
        kick(burner, VOICE_ATTACK);
    }
    _turnArm(burner);
}

void _endSwings(Work& burner) {
    restart(burner, CLIP_ARM_RECOVERY);
    // Called for clearing frame; the step it sets is replaced at once, because from SWING_FIRST it
    // would lead to SWING_AGAIN.
    nextStep(burner);
    burner.step = SWING_ENDS;
}
void _swingAgain(Work& burner, s32 farthestLeft) {
    restart(burner, CLIP_ARM_SWING, 10);
    _aimArm(burner, farthestLeft);
    burner.frame = 0;
    burner.step = SWING_AGAIN;
}

void _swingFirst(Enemy* enemy, Task* task, Work& burner) {
    _swingArm(enemy, task, burner, 54, 57);
    if (burner.hasEnded) {
        if (burner.hasStruck) {
            _endSwings(burner);
        } else {
            _swingAgain(burner, FARTHEST_LEFT);
        }
    }
}

void _swingOn(Enemy* enemy, Task* task, Work& burner) {
    _swingArm(enemy, task, burner, 60, 68);
    if (burner.hasEnded) {
        // Counts this swing as done. With 3 at the start it swings here three times: 3 to 2, 2 to
        // 1, then 0 ends the series.
        if (--burner.swingsLeft) {
            _swingAgain(burner, -320);
        } else {
            _endSwings(burner);
        }
    }
}

/// When it has struck her, it goes on at once, or stamps one time in four.
void _takeArmBack(Enemy*, Task*, Work& burner) {
    _restArm(burner);
    if (!burner.hasEnded) {
        return;
    }
    if (!burner.hasStruck) {
        become(burner, FIGHT_APPROACHES);
        return;
    }
    // stamps waits for an exact frame, so the count has to start from 0 here.
    burner.frame = 0;
    if (randomNext() & 3) {
        blendTo(burner, CLIP_WALK, 8, 32);
        burner.step = SWING_RESTS;
    } else {
        blendTo(burner, CLIP_IMPACT, 20, 28);
        burner.step = SWING_STAMPS;
    }
}

// Serves both last steps: after a stamp or a stretch of walking, the end of the clip returns it to
// the approach.
void _rest(Enemy* enemy, Task* task, Work& burner) {
    if (burner.step == SWING_STAMPS) {
        burner.frame++;
        stamps(enemy, task, burner);
    }
    if (burner.hasEnded) {
        become(burner, FIGHT_APPROACHES);
    }
}

// By SwingStep
constexpr Step* _gActor403100ArmSwingComboSteps[] = {_beginSwings, _swingFirst, _swingOn,
                                                     _takeArmBack, _rest,       _rest};

// --- It jumps, and comes down on its arm

enum JumpStep : u8 {
    JUMP_STOPS,
    JUMP_STANDS,
    JUMP_CROUCHES,
    JUMP_RISES,
    JUMP_SLOWS,
    JUMP_FALLS,
    JUMP_STRIKES
};

void _stop(Enemy*, Task*, Work& burner) {
    _forgetTouch(burner);
    burner.aim = AIM_TURNS_FAST;
    burner.walk = WALK_STOPS;
    burner.armPitch = burner.armYaw = 0;
    nextStep(burner);
}

void _stand(Enemy*, Task*, Work& burner) {
    if (burner.walk == WALK_STANDS) {
        restart(burner, CLIP_ARM_ATTACK);
        nextStep(burner);
    }
}

void _crouch(Enemy*, Task* task, Work& burner) {
    constexpr s32 FRAMES = 18, STEP = 48;
    // Larger y is lower: 18 frames of 48 sink the root by 864 before it leaps.
    rootOf(task).coord.t[1] += STEP;
    if (++burner.frame == FRAMES) {
        burner.jumpGain = 2;
        burner.jumpSpeed = 0;
        _aimArm(burner);
        nextStep(burner);
    }
}

void _fly(Task* task, Work& burner, s32 gain) {
    _turnArm(burner);
    // The gain changes the speed and the speed the height. Starting from gain 2, the rise brings
    // the speed to 96, and the slowing steps still raise it to 168, because their gain shrinks but
    // stays positive.
    burner.jumpGain = static_cast<s16>(burner.jumpGain + gain);
    burner.jumpSpeed = static_cast<s16>(burner.jumpSpeed + burner.jumpGain);
    rootOf(task).coord.t[1] -= burner.jumpSpeed;
}

void _rise(Enemy*, Task* task, Work& burner) {
    constexpr s32 FRAMES = 6, GAIN = 4;
    // One function plays two steps, told apart by the sign. From a root at 0, the crouch leaves y
    // at 864, six rising frames bring it to 598 and six slowing ones to -300.
    _fly(task, burner, burner.step == JUMP_RISES ? GAIN : -GAIN);
    if (++burner.frame == FRAMES) {
        nextStep(burner);
    }
}

void _fall(Enemy* enemy, Task* task, Work& burner) {
    constexpr s32 GAIN = -4;
    // Acts on what reachForHer foresaw in the previous frame, as that looks one frame ahead.
    if (_hasTouched(burner)) {
        _strikeHer(enemy, burner);
    }
    reachForHer(task, burner);
    _fly(task, burner, GAIN);
    s32& height = rootOf(task).coord.t[1];
    // This relies on the root being above 0 when the fall begins. From -300 it still climbs to
    // -1242, then lands on the 16th frame at 4; a weaker leap could land at once.
    if (height >= 0) {
        _forgetTouch(burner);
        breakBalcony(task, burner);
        land(enemy, task, burner);
        sound(enemy, task, SOUND_ARM, HAND);
        // Takes away the overshoot, so that the next jump starts from the same level.
        height = 0;
        nextStep(burner);
    }
}

void _lift(Enemy*, Task*, Work& burner) {
    if (burner.hasEnded) {
        restart(burner, CLIP_ARM_RECOVERY);
        burner.walk = WALK_GOES;
        nextStep(burner);
    }
}

void _recover(Enemy*, Task*, Work& burner) {
    _restArm(burner);
    if (burner.hasEnded) {
        if (randomNext() & 1) {
            kick(burner, VOICE_ATTACK);
        }
        blendTo(burner, CLIP_WALK, 8);
        nextStep(burner);
    }
}

void _wait(Enemy*, Task*, Work& burner) {
    constexpr s32 FRAMES = 90;
    // The step before cleared frame through nextStep, so this is a full pause of 90 frames.
    if (++burner.frame >= FRAMES) {
        become(burner, FIGHT_APPROACHES);
    }
}

// By JumpStep
constexpr Step* _gActor403100JumpSlamSteps[] = {_stop, _stand, _crouch,  _rise, _rise,
                                                _fall, _lift,  _recover, _wait};

} // namespace

void swing(Enemy* enemy, Task* task, Work& burner) {
    if (!isInterrupted(burner)) {
        runSteps<_gActor403100ArmSwingComboSteps>(enemy, task, burner);
        _drawShadow(task);
    }
}

/// Once it is in the air, nothing takes it out of its jump.
void jump(Enemy* enemy, Task* task, Work& burner) {
    if (burner.step > JUMP_CROUCHES) {
        if (burner.isHit) {
            kick(burner, VOICE_HIT);
        }
    } else if (isInterrupted(burner)) {
        return;
    }
    runSteps<_gActor403100JumpSlamSteps>(enemy, task, burner);
    _drawShadow(task);
}

void reachForHer(Task* task, Work& burner) {
    constexpr s32 REACH = 1024, HIGHEST = 1700;
    // To look one frame ahead, the clip is really ticked and the joints posed. The slots are saved
    // before and put back after, or the animation would run at double speed in these frames.
    AnimationSlot now[PARTS];
    std::copy_n(burner.slots, PARTS, now);
    clipRigTick(burner.rig, burner.rate);
    turnUpperArm(task, burner);
    std::copy_n(now, PARTS, burner.slots);

    const auto touches = [&](s32 joint, const SVECTOR& point) {
        const VECTOR3 place = jointPlace(partOf(task, joint), point);
        const s32 above = burner.her.vy - place.vy;
        const s32 distance = distanceBetween({burner.her.vx, 0, burner.her.vz}, {place.vx, 0, place.vz});
        // The point has to be above her, by less than 1700, and within 1024 on the ground: 1200
        // above and 1000 aside touches, a point level with her does not.
        return distance <= REACH && above > 0 && above < HIGHEST;
    };
    // Touches add up until _forgetTouch clears them, so each attack clears them before it starts.
    burner.isTouched |= touches(CLAW, CLAW_POINT);
    burner.isForearmTouched |= touches(HAND, HAND_POINT);
}

void breakBalcony(Task* task, Work& burner) {
    // The claw goes first. If the hand is in the same section, it finds that broken already and
    // adds just the effect.
    _breakAt(burner, partOf(task, CLAW), CLAW_POINT);
    _breakAt(burner, partOf(task, HAND), {});
}

void breakSection(Work& burner, s32 section) {
    bool& isBroken = burner.isBroken[section];
    // The old flag picks the message, so it must be read before it is set below.
    saltreachNightMotelBalconySetSectionState(
        static_cast<s16>(section), isBroken ? SALTREACH_BALCONY_DAMAGED_AGAIN : SALTREACH_BALCONY_DAMAGED);
    isBroken = true;
}

} // namespace actor_403100
