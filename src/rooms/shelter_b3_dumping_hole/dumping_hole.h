// What the dumping hole's files share: its scenes, its dust, and the slime that rains there.
#pragma once

#include "gameplay/effects/effect_shapes.h"
#include "gameplay/scripts/script.h"

struct Task;

/// The first argument of EFFECT_GLUTTON_RAIN_BLOB's task, which its creature sets.
enum GluttonRainBlob : s32 {
    EFFECT_GLUTTON_RAIN_BLOB_APPEARS,
    EFFECT_GLUTTON_RAIN_BLOB_FLIES,
    EFFECT_GLUTTON_RAIN_BLOB_BURST,
    EFFECT_GLUTTON_RAIN_BLOB_ENDS,
};

namespace dumping_hole {

constexpr u8 VARIANT_GLUTTON = 1, VARIANT_WAVES = 2;
constexpr u8 STATE_BURNS = 2;

/// Cues of the glutton and of the garbage that rises.
enum ActorCue : u16 {
    CUE_HIDE = 0,
    CUE_GARBAGE_RISES = 1,
    CUE_GLUTTON_BURSTS_OUT = 2,
    CUE_GLUTTON_COMES = 3,
    CUE_FIGHT = 5,
    CUE_GLUTTON_BREAKS_DOWN = 10,
    CUE_GLUTTON_FALLS_ON = 11,
    CUE_GLUTTON_LIES = 12,
    CUE_GLUTTON_LIES_AT_ONCE = 19,
};
void tellActors(s32 cue);

/// Where something is on the screen. False when it lies beside it.
bool findInPicture(const GfxCoord& frame, EffectPoint* middle);

// --- arrival.cpp: she falls in

extern EvsCommand gArrivalScript[], gArrivalSkipScript[];

// --- wreckage.cpp: the glutton bursts out of the garbage. A row of the room's placements

void wreckageTask(Task* task);

// --- collapse.cpp: once it is dead, a wall gives way

void startCollapse();

/// The wall at the way out, in all views that show it.
enum WallLook : u8 { WALL_IS_WHOLE, WALL_FLICKERS, WALL_IS_BROKEN };
void showWall(WallLook look);

// --- dust.cpp

enum DustKind : u8 { DUST_OF_HER, DUST_OF_GARBAGE, DUST_OF_WRECKAGE, DUSTS };
/// `aside` is how fast it drifts away from the middle.
void raiseDust(DustKind kind, const VECTOR3& place, s16 aside = 0);
void settleDust(s32 kind);
/// Lets the dust rise that wreckage holds back until it flies.
void releaseDust(DustKind kind);
void clearDust();

} // namespace dumping_hole
