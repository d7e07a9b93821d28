// Yrel's body and her clips while she goes with the heroine.
#include "gameplay/heroine/heroine_clips.h"
#include "port/assets/asset_rows.h"

// Declares Yrel's companion body and ten clips for it, and sorts the clips into a bank by clip
// number. Numbers without a clip of their own get the idle one, so playing them leaves her
// standing; number 0 is null.
CY_MODEL("actor_800300", gYrelCompanionBody, 19);

namespace {

// Must agree with the count given to CY_MODEL above.
constexpr s32 PARTS = 19;
// CLIP(YrelCompanionIdle) declares _gYrelCompanionIdleClip, the name that the bank uses.
#define CLIP(name) CY_CLIP("actor_800300", _g##name##Clip, PARTS)
CLIP(YrelCompanionIdle);
CLIP(YrelCompanionWalk);
CLIP(YrelCompanionAnim03);
CLIP(YrelCompanionRun);
CLIP(YrelCompanionTurnLeft);
CLIP(YrelCompanionTurnRight);
CLIP(YrelCompanionIdleVariation);
CLIP(ShelterB6NurseryCompanionDistress);
CLIP(ShelterB6NurseryCompanionConversationReaction);
// Stands at 18 in the bank, after the two clips of her fits at 16 and 17.
CLIP(KesraDeath);
#undef CLIP

} // namespace

/// As long as hers: 26 sets, and room for those of scenes.
AnimationSet* gActor800300CompanionAnimationBank[KESRA_BANK_SETS] = {
    nullptr,
    &_gYrelCompanionIdleClip,
    &_gYrelCompanionWalkClip,
    &_gYrelCompanionAnim03Clip,
    &_gYrelCompanionRunClip,
    /*  5 */ &_gYrelCompanionTurnLeftClip,
    &_gYrelCompanionTurnRightClip,
    &_gYrelCompanionIdleClip,
    &_gYrelCompanionIdleClip,
    &_gYrelCompanionIdleClip,
    /* 10 */ &_gYrelCompanionIdleClip,
    &_gYrelCompanionIdleClip,
    &_gYrelCompanionIdleClip,
    &_gYrelCompanionIdleClip,
    &_gYrelCompanionIdleClip,
    /* 15 */ &_gYrelCompanionIdleClip,
    &_gShelterB6NurseryCompanionDistressClip,
    &_gShelterB6NurseryCompanionConversationReactionClip,
    &_gKesraDeathClip,
    &_gYrelCompanionIdleClip,
    /* 20 */ &_gYrelCompanionIdleClip,
    &_gYrelCompanionIdleClip,
    &_gYrelCompanionIdleClip,
    &_gYrelCompanionIdleVariationClip,
    &_gYrelCompanionIdleClip,
    &_gYrelCompanionIdleClip,
};
