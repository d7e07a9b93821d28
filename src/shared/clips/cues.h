// What a clip's poses set off: feet that raise dust and are heard. Either the creature has a row a pose, or
// the clip's own marks tell when a foot stands: playFloorCues().
//
//     constexpr PoseCue _gChaserCues[] = {
//         {.clip = CHASER_WALK, .pose = 6, .dust = {{14, {0, 600, 0}, 0x80002220}}, .sound = 0x40010001},
//     };
#pragma once

#include "gameplay/animation/animation.h"

#include <span>

struct Enemy;
struct Task;

struct CueDust {
    u8 joint;   // of the model
    SVECTOR at; // in its frame
    u32 look;   // as EFFECT_DUST_PUFF takes it; 0 for none
};
struct PoseCue {
    s16 clip;
    u8 slot = 1; // whose pose counts
    s16 pose;    // its number, counted through all tracks of the clip; not 0
    CueDust dust[4];
    s32 sound; // 0 for none
};

constexpr s32 CUE_SLOTS = 20;
/// Which pose each slot was heard in last: a cue counts once, however long its pose lasts.
struct CueLatch {
    s16 poses[CUE_SLOTS];
};

enum CueGround : u8 {
    CUE_GROUND_OF_VIEW = 0, // the view tells whether feet raise dust
    CUE_GROUND_IS_DUSTY = 1,
};
struct CueRules {
    CueGround ground;
    bool hasNoVoice;    // its sounds are the same for all placements
    bool countsSkipped; // a pose that is passed over counts, too; the last of several
};

/// The pose that a slot has left last; 0 while it leaves another clip's.
s32 clipPose(const AnimationContext& clips, s32 slot = 1);

void spawnDust(const Task* task, const CueDust& dust, CueGround ground = CUE_GROUND_OF_VIEW);
/// Plays what a pose sets off: once a frame, after the clip's tick. One cue a frame at most; a frame without
/// any lets all of them count again. `cues` must outlive the dust. Clear the latch when a clip begins. Gives
/// the cue, or null.
const PoseCue* playCues(const Enemy* enemy, const Task* task, std::span<const PoseCue> cues, s32 clip,
                        const AnimationContext& clips, CueLatch& latch, const CueRules& rules = {});

/// The sounds of poses that a clip marks with ANIMATION_RECORD_CUE_1 and ANIMATION_RECORD_CUE_2.
struct FloorSounds {
    s32 cue1, cue2;
};
/// Plays them: once a frame, after the clip's tick. Each is heard when its pose is over. `marks` lies in the
/// creature's work.
void playFloorCues(const Enemy* enemy, const Task* task, const FloorSounds& sounds,
                   const AnimationContext& clips, u8& marks);
