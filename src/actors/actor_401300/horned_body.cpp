// What the horned stranger's clips don't tell: where its arms are, how its steps sound, and what they throw
// up.
#include "actors/actor_401300/actor_401300.h"

#include "gameplay/effects/effect.h"
#include "main/frame/display.h"
#include "main/tasks/is_here.h"
#include "rooms/kit/water/water.h"
#include "shared/kit/joints.h"
#include "stages/verdance/verdance_areas.h"
#include "vantic/libgte.h"

#include <algorithm>

namespace actor_401300 {

bool isInBrook(const Task* task) {
    // Both ends belong to the brook. The place is that of the hips, not the root. _land asks the
    // same of the heroine's task, so the joint number has to fit her as well.
    constexpr s32 FROM = -299, TO = 2299;
    const s32 z = jointPlace(partOf(task, STRANGER_HIPS)).vz;
    return isHere(STAGE_VERDANCE, area::VerdanceWoodlandPath) && z >= FROM && z <= TO;
}

namespace {

// --- Its steps are heard, and raise dust or water

constexpr u8 FOOT_15 = 15, FOOT_18 = 18;

// The sound decides the foot: the two sounds of 18 give joint 18, and whatever else is passed
// gives joint 15. So the sound must be one of the four dry steps.
constexpr PoseCue _step(s16 clip, s16 pose, Sound sound) {
    const bool is18 = sound == SOUND_STEP_18 || sound == SOUND_RUNS_18;
    return {.clip = clip,
            .pose = pose,
            .dust = {{is18 ? FOOT_18 : FOOT_15, {0, 350, -100, 0}, is18 ? 0x800022C0 : 0x800022F0}},
            .sound = sound};
}
// Both dust slots hold the same puff at the hips, so a fall raises twice what a step does.
constexpr PoseCue _fall(s16 clip, s16 pose, Sound sound) {
    constexpr CueDust DUST = {STRANGER_HIPS, {}, 0x80004800};
    return {.clip = clip, .pose = pose, .dust = {DUST, DUST}, .sound = sound};
}

struct Cues {
    // As many as _gDryCues lists: a further row there wouldn't compile without raising this, and a
    // row fewer would leave an empty cue at the end. The struct lets _wetCues return the rows by
    // value, which a bare array can't do.
    PoseCue rows[21];
};
constexpr Cues _gDryCues = {{
    _step(STRANGER_WALK, 26, SOUND_STEP_18),
    _step(STRANGER_WALK, 17, SOUND_STEP_15),
    _step(STRANGER_RUN, 21, SOUND_RUNS_18),
    _step(STRANGER_RUN, 15, SOUND_RUNS_15),
    {.clip = STRANGER_NOTICE, .pose = 7, .sound = SOUND_NOTICES},
    _fall(STRANGER_DOWN, 5, SOUND_FALLS),
    _fall(STRANGER_DOWN_ON_FACE, 7, SOUND_FALLS),
    _fall(STRANGER_AGAIN_ON_FACE, 4, SOUND_FALLS),
    _step(STRANGER_STRIKE, 14, SOUND_STEP_18),
    {.clip = STRANGER_STRIKE, .pose = 11, .sound = SOUND_STRIKES},
    {.clip = CLIP_OTHER_STRIKE, .pose = 11, .sound = SOUND_STRIKES},
    _step(CLIP_CHARGE, 20, SOUND_RUNS_18),
    _step(CLIP_CHARGE, 14, SOUND_RUNS_15),
    _step(CLIP_RAM, 18, SOUND_RUNS_15),
    _step(CLIP_SLOW_DOWN, 13, SOUND_STEP_15),
    _step(CLIP_SLOW_DOWN, 15, SOUND_STEP_18),
    _step(CLIP_SLOW_DOWN, 17, SOUND_STEP_15),
    _step(CLIP_SLOW_DOWN, 20, SOUND_STEP_18),
    {.clip = CLIP_RECOIL, .pose = 9, .sound = SOUND_RECOILS},
    {.clip = CLIP_LEAP, .pose = 11, .sound = SOUND_LEAPS},
    _fall(CLIP_LAND, 13, SOUND_LANDS),
}};

/// What its steps set off in the brook.
constexpr Cues _wetCues() {
    Cues cues = _gDryCues;
    for (PoseCue& cue : cues.rows) {
        // Dust marks what touches the ground. Rows without it, such as the roar of
        // STRANGER_NOTICE, keep their dry sound.
        if (cue.dust[0].look) {
            // The joint tells a foot from a fall. Running and walking become alike here:
            // SOUND_RUNS_18 and SOUND_STEP_18 both turn into SOUND_WET_STEP_18.
            cue.sound = cue.dust[0].joint == FOOT_18   ? SOUND_WET_STEP_18
                        : cue.dust[0].joint == FOOT_15 ? SOUND_WET_STEP_15
                                                       : SOUND_SPLASH;
            // Cleared last, since the choice of the sound reads the joint from it.
            cue.dust[0] = cue.dust[1] = {};
        }
    }
    return cues;
}
// Row for row it has the clips and poses of the dry table, so stepping into the brook in the
// middle of a clip doesn't shift a cue.
constexpr Cues _gWetCues = _wetCues();

constexpr SVECTOR _gSole = {0, 450, -100, 0};

void _ripple(const Task* task, u8 foot) {
    effectSpawn(gRoomEffectWaterRippleId, &partOf(task, foot), WATER_RIPPLE_OF_FOOT, &_gSole);
}
void _spray(const Task* task, u8 joint, const SVECTOR* at) {
    effectSpawn(gRoomEffectWaterSprayId, &partOf(task, joint), WATER_SPRAY_OF_FOOT, at);
}

/// Stirs the brook as long as it moves.
void _stirWater(const Task* task, const StrangerWork& stranger) {
    const u32 frame = gDisplayState.animFrame;
    if (stranger.isInClip(STRANGER_RUN)) {
        // Running stirs the water on every frame, with the feet in turn: 18 on odd frames, 15 on
        // even ones.
        const u8 foot = frame % 2 ? FOOT_18 : FOOT_15;
        _spray(task, foot, &_gSole);
        _ripple(task, foot);
    } else if (stranger.isInClip(STRANGER_WALK, STRANGER_NOTICE, STRANGER_STRIKE, CLIP_OTHER_STRIKE)) {
        // In its walk the feet alternate evenly, 18 at frames 0, 6, 12 and 15 at 3, 9, 15. In the
        // other clips 18 comes every fifth frame, so that both may fall together, as at 15.
        if (frame % (stranger.isInClip(STRANGER_WALK) ? 6 : 5) == 0) {
            _ripple(task, FOOT_18);
        }
        if (frame % 6 == 3) {
            _ripple(task, FOOT_15);
        }
    }
}

void _splash(const Task* task, const PoseCue& cue) {
    constexpr s32 BODY_SPRAYS = 3;
    // Told by the wet sounds, so this needs a cue from _gWetCues; one from the dry table would
    // splash nothing.
    if (cue.sound == SOUND_WET_STEP_18 || cue.sound == SOUND_WET_STEP_15) {
        _spray(task, cue.sound == SOUND_WET_STEP_18 ? FOOT_18 : FOOT_15, &_gSole);
    } else if (cue.sound == SOUND_SPLASH) {
        for (s32 i = 0; i < BODY_SPRAYS; i++) {
            _spray(task, STRANGER_HIPS, nullptr);
        }
    }
}

void _soundSteps(const Enemy* enemy, const Task* task, StrangerWork& stranger) {
    const ClipRig& clip = stranger.clips.main;
    // Asked once, so that the table chosen and the splash agree within the frame.
    const bool isWet = isInBrook(task);
    if (isWet) {
        _stirWater(task, stranger);
    }
    const PoseCue* const cue = playCues(enemy, task, isWet ? _gWetCues.rows : _gDryCues.rows, clip.playing,
                                        clip.context, stranger.cues);
    if (cue && isWet) {
        _splash(task, *cue);
    }
}

// --- Its arms

constexpr s32 ARMS[] = {7, 8};
// The first row is the arm spread out, the second the arm hanging; _swingArms blends between them.
constexpr SVECTOR _gActor401300Part7Rotations[] = {{937, 44, 712, 0}, {29, -106, 193, 0}};
constexpr SVECTOR _gActor401300Part8Rotations[] = {{940, -28, -709, 0}, {30, 130, -190, 0}};

/// In each state they go to one place, then perhaps back and forth.
struct ArmSwing {
    s16 state;
    s16 target, back; // 0 to ARMS_HANG
    s16 step, nextStep;
    s16 from; // at once; 0 from where they are
};
// Where target and back are equal, the arms stay once they arrive, and nextStep goes unused. On
// patrol they swing between 96 and 32, eight frames each way at 8 a frame.
constexpr ArmSwing _gSwings[] = {
    {STRANGER_PATROLS, 96, 32, 8, 8},
    {STRANGER_NOTICES, 512, 400, 32, 128},
    {STRANGER_CHASES, 64, 128, 16, 16},
    {STATE_LEAPS_AWAY, 64, 128, 16, 16},
    {STRANGER_ATTACKS, 512, 512, 128},
    {STATE_STRIKES_OTHERWISE, 512, 512, 128},
    {STATE_CHARGES, 0, 0, 64},
    {STATE_LEAPS, 512, 512, 256},
    {STATE_LEAPS_IN, 512, 512, 256},
    {STRANGER_PLAYS_DOWN, 32, 32, 8},
    {STRANGER_LIES, 32, 32, 8},
    {STRANGER_FALLS, 32, 32, 8},
    {STRANGER_FALLS_ON_FACE, 32, 32, 8},
    {STRANGER_FALLS_AGAIN, 64, 64, 64, 0, 200},
    {STRANGER_FALLS_AGAIN_ON_FACE, 64, 64, 64, 0, 200},
    {STRANGER_IS_WOUNDED, 64, 64, 32, 0, 64},
};

void _chooseSwing(Work& horned, s16 state) {
    // A state without a row changes nothing: the arms go on to their last target. As armsOf stays
    // too, coming back from there to the same state doesn't start its swing anew.
    const ArmSwing* const swing = std::ranges::find(_gSwings, state, &ArmSwing::state);
    if (swing == std::end(_gSwings)) {
        return;
    }
    if (horned.armsOf != state) {
        horned.armsOf = state;
        horned.armsTarget = swing->target;
        horned.armsStep = swing->step;
        // As 0 means no jump, a row can't ask for the arms to start at 0 at once.
        horned.arms = swing->from ? swing->from : horned.arms;
    } else if (swing->back != swing->target && horned.arms == horned.armsTarget) {
        // Each arrival turns the swing round, and from the first one on it goes at nextStep. A
        // roar raises the arms' value to 512 by 32 a frame, then swings to 400 and back in a
        // single frame each way.
        horned.armsTarget = horned.arms == swing->target ? swing->back : swing->target;
        horned.armsStep = swing->nextStep;
    }
}

void _swingArms(const Task* task, Work& horned) {
    _chooseSwing(horned, horned.previousState);
    // The clamp lands exactly on the target, from 500 with a step of 32 on 512. _chooseSwing needs
    // that, since it compares for equality.
    horned.arms = static_cast<s16>(
        horned.arms + std::clamp<s32>(horned.armsTarget - horned.arms, -horned.armsStep, horned.armsStep));
    const auto between = [&horned](s16 spread, s16 hanging) {
        // At 512 the hanging angle is left, at 0 the spread one. Halfway, at 256, the 937 and 29
        // of part 7 give 29 + 908 * 256 / 512 = 483.
        return static_cast<s16>(hanging + (spread - hanging) * (ARMS_HANG - horned.arms) / ARMS_HANG);
    };
    for (const s32 part : ARMS) {
        const SVECTOR(&turns)[2] =
            part == ARMS[0] ? _gActor401300Part7Rotations : _gActor401300Part8Rotations;
        const SVECTOR turn = {between(turns[0].vx, turns[1].vx), between(turns[0].vy, turns[1].vy),
                              between(turns[0].vz, turns[1].vz), 0};
        GfxCoord& arm = partOf(task, part);
        // Replaces the arm's rotation instead of adding to it, so nothing of an earlier one is
        // left; the joint's translation stays.
        RotMatrix(&turn, &arm.coord);
        arm.composeStamp = 0;
    }
}

} // namespace

void followClips(Enemy* enemy, Task* task, StrangerWork& stranger) {
    // The arms' fields belong to Work and aren't in StrangerWork, so the work is fetched from the
    // task in its full type.
    _swingArms(task, workOf<Work>(task));
    _soundSteps(enemy, task, stranger);
}

} // namespace actor_401300
