// How a glutton moves: body and legs play the same clip, the neck bends and turns on top of it, and the limb
// bends by its length.
#include "main/models/coord_math.h"
#include "main/models/gfx.h"
#include "shared/clips/cues.h"
#include "shared/creatures/glutton/glutton.h"
#include "shared/kit/joints.h"
#include "vantic/libgte.h"

#include <algorithm>

namespace glutton {

// --- Clips

namespace {

// Advances the clips of body and legs and lays the neck's and the limb's own movement over them.
// The states only set wishes: a clip through play() or restart(), goals for the neck, a reach and
// a pose for the limb. animate() then carries them out, so a wish made before it in a tick already
// counts in that tick. Inside animate() the clips go first, because the neck is corrected from the
// angles that they leave.
void _forgetCues(Work& glutton) {
    for (s32 slot = 0; slot != 4; slot++) {
        glutton.cues[slot] = glutton.cuesBefore[slot] = 0;
    }
}

// Slot 0 isn't read and stays 0. The body's rig speaks for the legs as well. The old value is
// saved first, so that a change between two ticks can be seen.
void _readCues(Work& glutton) {
    for (s32 slot = 1; slot != 4; slot++) {
        glutton.cuesBefore[slot] = glutton.cues[slot];
        glutton.cues[slot] = static_cast<s16>(clipPose(glutton.rigs[0].context, slot));
    }
}

} // namespace

// A rig that plays the clip already runs on undisturbed, but the cues are forgotten even then.
void play(Work& glutton, Clip clip) {
    constexpr s32 FRAMES = 5, OUT_OF_GARBAGE = 20;
    _forgetCues(glutton);
    for (ClipRig& rig : glutton.rigs) {
        if (rig.playing != clip) {
            rig.blendTo(clip,
                        rig.playing == CLIP_BURSTS_OUT && clip == CLIP_DRAWS_BACK ? OUT_OF_GARBAGE : FRAMES);
        }
    }
}

// Unlike play(), begins again even if the clip is running.
void restart(Work& glutton, Clip clip) {
    _forgetCues(glutton);
    for (ClipRig& rig : glutton.rigs) {
        rig.restart(clip);
    }
}

// --- Neck

namespace {

// Goes at most one step and never past the goal: from 100 with step 16, a goal of 300 gives 116, a
// goal of 110 gives 110.
s16 _towards(s16 value, s32 goal, s32 step) {
    return static_cast<s16>(std::clamp<s32>(goal, value - step, value + step));
}

/// Whatever its clip does.
void _pitchJoint(GfxCoord& joint, s32 pitch) {
    // Reads the pitch that the joint has now from its matrix and turns it by what is missing: at
    // 100 with 300 wanted, by 200. Turning by the full pitch would add it to the clip's.
    const s32 now = ratan2(-joint.coord.m[1][2], joint.coord.m[2][2]);
    gfxRotMatrixX(&joint.coord, pitch - now, 0);
    joint.composeStamp = 0;
}

/// The neck sinks, and the mouth looks up out of it.
void _nod(const Task* task, Work& glutton) {
    constexpr s32 HIGHEST = 1280, STEP = 16;
    // Goals below 0 count as 0. The whole way up to 1280 takes 80 ticks.
    glutton.neckPitch = _towards(glutton.neckPitch, std::clamp<s32>(glutton.neckPitchGoal, 0, HIGHEST), STEP);
    _pitchJoint(partOf(task, NECK), -glutton.neckPitch / 2);
    _pitchJoint(partOf(task, MOUTH), glutton.neckPitch);
}

void _turn(const Task* task, Work& glutton) {
    constexpr s32 FARTHEST = 512, STEP = 113;
    glutton.neckYaw =
        _towards(glutton.neckYaw, std::clamp<s32>(glutton.neckYawGoal, -FARTHEST, FARTHEST), STEP);
    turnJointInRoom(partOf(task, NECK), glutton.neckYaw);
}

} // namespace

// Sets a goal and moves nothing: the neck follows in animate(), and only while turnsNeck is set.
void watchHer(const Task* task, Work& glutton) {
    glutton.neckYawGoal = static_cast<s16>(turnToHer(rootOf(task)));
}

void moveNeck(Work& glutton, bool nods, bool turns, s16 pitch) {
    glutton.nodsNeck = nods;
    glutton.turnsNeck = turns;
    glutton.neckPitchGoal = pitch;
}

// --- Limb

namespace {

// Not an angle but a mark: the joint stays as the pose before left it.
constexpr s16 KEEPS = INT16_MAX;
constexpr s32 JOINTS = LIMB_PARTS - 1, LENGTHS = 6;
// A reach of 1023 takes row 0, and 1024 already row 1.
constexpr s16 _gLengths[LENGTHS] = {1024, 1540, 1800, 3200, 6400, INT16_MAX}; // below

/// The angles of its joints, from the mouth on, by its length. All are up.
struct LimbBend {
    s16 step;
    s16 angles[LENGTHS][JOINTS];
};
// In the order of the limb's poses, since limbPose is the index. Angles left out are 0, which
// straightens those joints.
constexpr LimbBend _gLimbBends[] = {
    // LIMB_DROOPS
    {16,
     {{128},
      {256, 0, 0, 0, 0, -512},
      {128, 0, 0, 0, -512, -512},
      {128, 0, 0, -512, -512, -512},
      {128, 0, -512, -512, -512, -512},
      {128, -512, -512, -512, -512, -512}}},
    // LIMB_REARS
    {89,
     {{-128},
      {128, 0, 0, 0, 0, 512},
      {128, 0, 0, 0, 512, 512},
      {128, 0, 0, 512, 512, 512},
      {128, 0, 512, 512, 512, 512},
      {128, 512, 512, 512, 512, 512}}},
    // LIMB_LASHES
    {16,
     {{192, 96, 32, KEEPS, KEEPS, KEEPS},
      {192, 96, 32, KEEPS, KEEPS, KEEPS},
      {192, 96, 32, KEEPS, KEEPS, KEEPS},
      {192, 96, 32, KEEPS, KEEPS, KEEPS},
      {192, 96, 32, KEEPS, KEEPS, KEEPS},
      {192, 96, 32, KEEPS, KEEPS, KEEPS}}},
    // LIMB_LIES
    {8,
     {{-128},
      {128, 0, 0, 0, 0, -128},
      {128, 0, 0, 0, 0, -96},
      {128, 0, 0, -64, 400, 400},
      {64, 0, -96, 400, 400, 400},
      {128, -64, -64, -64, -64, -64}}},
    // LIMB_SINKS
    {2, {{384, 32}, {384, 32}, {384, 32}, {384, 32}, {384, 32}, {384, 32}}},
    // LIMB_COMES_DOWN
    {84,
     {{-128},
      {128, 0, 0, 0, 0, -512},
      {128, 0, 0, 0, -512, -512},
      {128, 0, 0, -512, -512, -512},
      {128, 0, -380, -380, -380, -380},
      {128, -380, -380, -380, -380, -380}}},
};

void _poseLimb(Work& glutton) {
    constexpr s16 SHORTEST = 460, TUCKED_IN = 600;
    s16& reach = glutton.reach;
    // Written back through the reference, so the others see the raised reach, too.
    reach = std::max(reach, SHORTEST);
    const LimbBend& bend = _gLimbBends[glutton.limbPose];
    const auto length = std::ranges::upper_bound(_gLengths, reach) - _gLengths;
    const bool isTuckedIn = glutton.limbPose == LIMB_DROOPS && reach < TUCKED_IN;
    for (s32 part = 0; part != LIMB_PARTS; part++) {
        GfxCoord& joint = partOf(glutton.limb, part);
        s16& angle = glutton.limbAngles[part];
        if (part > 0) {
            // At INT16_MAX no bound is greater and the search ends behind the last row; the
            // minimum brings it back.
            const s16 wanted = bend.angles[std::min<s64>(length, LENGTHS - 1)][part - 1];
            const s32 goal = isTuckedIn && part == 1 ? -wanted : wanted;
            angle = wanted == KEEPS ? angle : _towards(angle, goal, bend.step);
            gfxRotMatrixX(&joint.coord, angle, 1);
            joint.coord.t[0] = joint.coord.t[1] = 0;
            // The first joint sits at the mouth. The others share the reach evenly.
            joint.coord.t[2] = part > 1 ? reach / (JOINTS - 1) : 0;
        }
        joint.composeStamp = 0;
    }
}

} // namespace

// The last step may go below 400; _poseLimb lifts the reach to 460 again.
void drawLimbIn(Work& glutton, s16 step) {
    constexpr s16 SHORT = 400;
    if (glutton.reach > SHORT) {
        glutton.reach = static_cast<s16>(glutton.reach - step);
        glutton.limbPose = LIMB_DROOPS;
    }
}

// --- All of it

void animate(const Task* task, Work& glutton) {
    for (ClipRig& rig : glutton.rigs) {
        clipRigBegin(rig);
        clipRigTick(rig, glutton.rate);
    }
    // The trunk's slot stands for all three rigs. States that ask hasEnded after animate() get
    // this tick's answer.
    glutton.hasEnded = glutton.bodySlots[TRUNK].status.fields.flags & ANIMATION_SLOT_REACHED_BOUNDARY;
    _readCues(glutton);
    if (glutton.nodsNeck) {
        _nod(task, glutton);
    }
    if (glutton.turnsNeck) {
        _turn(task, glutton);
    }
    if (glutton.isLimbPosed && glutton.limb) {
        _poseLimb(glutton);
    }
}

} // namespace glutton
