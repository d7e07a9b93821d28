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
/// Gives null for one who isn't there.
Task* castMember(Member who);

/// Whose clip it is, and its number among his own: what one sees.
// clang-format off
enum CastClip : s32 {
    YREL_HANGS = YREL << 8 | 1,
    YREL_LOOKS_UP, YREL_STANDS, YREL_WAITS, YREL_CALLS, // 5
    YREL_KNEELS,

    DARRO_STANDS = DARRO << 8 | 1,
    DARRO_LOOKS_UP, DARRO_WAITS, DARRO_LOOKS_ASIDE, DARRO_LISTENS, // 5
    DARRO_TALKS, DARRO_NODS, DARRO_AIMS_AT_HER, DARRO_HEARS, DARRO_SHAKES_HEAD, // 10
    DARRO_LOOKS_AT_HER, DARRO_ANSWERS, DARRO_AIMS_AT_GOLEM, DARRO_AIMS, DARRO_SHOOTS_GOLEM, // 15
    DARRO_CALLS, DARRO_KNEELS, DARRO_STANDS_UP, DARRO_HALTS, DARRO_POINTS, // 20
    DARRO_AIMS_LONG, DARRO_AGREES, DARRO_EXPLAINS, DARRO_WALKS, DARRO_RESTS, // 25
    DARRO_TELLS, DARRO_SHOWS, DARRO_REFUSES, DARRO_ASKS, DARRO_AIMS_UP, // 30
    DARRO_FIRES, DARRO_OFFERS, DARRO_TURNS_TO_YREL, DARRO_THANKS,

    OSTRANE_STANDS_BEFORE_YREL = OSTRANE << 8 | 1,
    OSTRANE_GUARDS_YREL, OSTRANE_POINTS_AT_YREL, OSTRANE_WAITS_BY_YREL, OSTRANE_WAITS_FOR_DARRO, // 5
    OSTRANE_LOOKS_AT_DARRO, OSTRANE_FACES_DARRO, OSTRANE_NODS, OSTRANE_LISTENS, OSTRANE_TALKS, // 10
    OSTRANE_ASKS, OSTRANE_REFUSES, OSTRANE_WATCHES_DARRO, OSTRANE_TELLS, OSTRANE_HEARS, // 15
    OSTRANE_OFFERS, OSTRANE_ANSWERS, OSTRANE_ORDERS, OSTRANE_STANDS_BY_YREL, OSTRANE_SAYS, // 20
    OSTRANE_QUESTIONS, OSTRANE_LOOKS_AWAY, OSTRANE_AGREES,
    OSTRANE_TALKS_ABOUT_YREL, OSTRANE_HALTS_DARRO, // 25
    OSTRANE_RAISES_HANDS, OSTRANE_RESTS_BY_YREL, OSTRANE_LOWERS_HANDS,
    OSTRANE_POINTS_AT_DARRO, OSTRANE_LOOKS_ROUND, // 30
    OSTRANE_SHOWS_YREL, OSTRANE_STANDS_BEFORE_DARRO, OSTRANE_IS_HIT, OSTRANE_KNEELS, OSTRANE_STANDS_UP, // 35
    OSTRANE_LOOKS_FOR_YREL, OSTRANE_STANDS_ALONE, OSTRANE_HALTS_ALONE,
    OSTRANE_LOOKS_UP_ALONE, OSTRANE_HANDS_UP, // 40
    OSTRANE_TALKS_OVER_YREL, OSTRANE_AIMS_AT_DARRO, OSTRANE_CONVERSES,
};
// clang-format on
/// The clip begins at once with 0 frames to blend, and only then takes on this rate.
void castPlay(CastClip clip, s32 blendFrames = 10, s8 rate = ANIMATION_RATE_ONE);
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
/// Hangs them where the next cut wants them, before its first frame.
void chainsPlace(const ActorTransform& place);

void carrierBegin(Task* scene);
void carrierObey(s32 command);
/// Gives null when there is no carrier.
GfxCoord* carrierRoot();

/// The chains sway by it. Only the carrier lets it go on.
extern s32 gChainSway;

// --- The cuts, and what the script wants besides

/// Each has the name of what happens in it.
// clang-format off
enum Cut : s32 {
    CUT_CHAINS_COME_DOWN = 1,
    CUT_OSTRANE_SHOWS_YREL, CUT_SHE_AIMS, CUT_DARRO_COMES, CUT_SHE_WONDERS, // 5
    CUT_THEY_BARGAIN, CUT_SHE_CALLS, CUT_OSTRANE_OFFERS, CUT_SHE_LISTENS, CUT_OSTRANE_TALKS, // 10
    CUT_OSTRANE_HALTS_DARRO, CUT_SHE_AIMS_ON, CUT_DARRO_LOOKS_ROUND,
    CUT_DARRO_WALKS_IN, CUT_OSTRANE_WATCHES, // 15
    CUT_DARRO_AIMS_AT_HER, CUT_OSTRANE_AIMS, CUT_SHE_BACKS_AWAY, CUT_SHE_REACTS, CUT_DARRO_SHOOTS_HER, // 20
    CUT_SHE_LIES, CUT_DARRO_ANSWERS, CUT_OSTRANE_LOOKS_ROUND,
    CUT_DARRO_SHOOTS_OSTRANE, CUT_DARRO_SHOOTS_CHAINS, // 25
    CUT_OSTRANE_KNEELS, CUT_OSTRANE_IS_TAKEN, CUT_DARRO_TURNS_TO_HER,
    CUT_SHE_BLEEDS, CUT_DARRO_BOWS_HEAD, // 30
    CUT_SHE_LIES_STILL, CUT_YREL_CALLS, CUT_DARRO_KNEELS,
};
// clang-format on
enum Track : s32 { HERS, YRELS, OSTRANES, HIS, TRACKS };
enum HerCue : s32 { SHE_LOWERS_GUN = 35 };
enum HisCue : s32 { HE_AIMS_LONG = 35, HE_SHOOTS_OSTRANE, HE_LOOKS_AWAY, HE_LOOKS_BACK, HE_TURNS_SLOWLY };
std::span<const SceneCue> cutCues();
void cutsBegin();
void cutPlaceAll(s32 cut);

/// Her clips of this scene.
enum KesraClip : s32 {
    SHE_LISTENS = 1,
    SHE_REACTS,
    SHE_IS_SHOT,
    SHE_LIES,
    SHE_LIES_STILL, // 5
    SHE_SLUMPS,
    SHE_STANDS,
    SHE_TALKS,
    SHE_WAITS,
};
void kesraPlays(s32 clip);
/// Begins the clip that follows by itself.
void kesraGoesOn();
/// Hurts her once, whether the scene is watched or skipped.
void kesraIsHurt();
void darroFires();

} // namespace actor_560800

void actor560800SceneTask(Task* task);

/// The tips of the chains flicker by it.
extern s32 gActor560800ChainGlowTick;
