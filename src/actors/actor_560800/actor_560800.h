// The chain scene above the pod: what its files share of the figures, the chains and their carrier. All of
// them are children of the scene's task, and end with it.
#pragma once

#include "gameplay/areas/area.h"
#include "shared/figures/figure.h"
#include "shared/scene/scene_task.h"

namespace actor_560800 {

// --- Figures

enum Member : s32 { YREL, DARRO, OSTRANE, MEMBERS };

constexpr s32 CAST_PARTS = 20; // Darro's; the others have one less

struct CastWork : Figure<CAST_PARTS> {
    s16 clipFrames; // since the clip was asked for
    s16 headYaw, headPitch, waistRoll;
};

void castBegin(Task* scene);
/// Null for who isn't there.
Task* castMember(Member who);

/// At once with 0 frames to blend, and from then on at this rate.
void castPlay(Member who, s16 clip, s32 blendFrames = 10, s8 rate = ANIMATION_RATE_ONE);
/// He holds his pose, in which his head can still be turned.
void castFreeze(Member who, bool isFrozen);
void castLoseShadow(Member who);

/// Where Yrel's body is another one, without the mask.
inline constexpr ActorTransform gYrelUnmaskedPlace = {{8130, 0, 2850, 0}, {0, 1024, 0, 0}};
void castUnmaskYrel();

// --- Eight chains over Yrel, and what comes down for them

enum ChainCommand : s32 {
    CHAINS_HANG_HIGH = 1, // from the next cut on, as do all that name a place
    CHAINS_COME_DOWN = 2,
    CHAINS_HANG_CLOSE = 3,
    CHAINS_HANG_WIDE = 4,
    CHAINS_HANG_FREE = 5,
    CHAINS_HANG_ON_CARRIER = 6,
    CHAIN_SNAPS = 8, // the next one
};
enum CarrierCommand : s32 {
    CARRIER_HIDES = 1,
    CARRIER_COMES = 2,
    CARRIER_SINKS = 3,
    CARRIER_RISES = 4,
    CARRIER_COMES_AGAIN = 5,
    CARRIER_TAKES_OSTRANE = 6,
};

void chainsBegin(Task* scene);
void chainsObey(s32 command);
void chainsShow(bool isShown);
/// With each cut, before the first of its frames.
void chainsPlace(const ActorTransform& place);

void carrierBegin(Task* scene);
void carrierObey(s32 command);
/// Null when there is none.
GfxCoord* carrierRoot();

/// The chains sway by it. Only the carrier lets it go on.
extern s32 gChainSway;

// --- The cuts, 1 to 33, and what the script wants besides

enum Track : s32 { HERS, YRELS, OSTRANES, HIS, TRACKS };
enum HerCue : s32 { SHE_LOWERS_GUN = 35 };
enum HisCue : s32 { HE_AIMS_LONG = 35, HE_SHOOTS_OSTRANE, HE_LOOKS_AWAY, HE_LOOKS_BACK, HE_TURNS_SLOWLY };
std::span<const SceneCue> cutCues();
void cutsBegin();
void cutPlaceAll(s32 cut);

/// A clip of the scene's own.
void kesraPlays(s32 clip);
/// The clip that follows by itself.
void kesraGoesOn();
/// Once, whether the scene is watched or skipped.
void kesraIsHurt();
void darroFires();

} // namespace actor_560800

void actor560800SceneTask(Task* task);

/// By which the tips of the chains flicker.
extern s32 gActor560800ChainGlowTick;
