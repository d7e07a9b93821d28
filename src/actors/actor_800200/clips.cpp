// Brask's body and his clips.
#include "gameplay/heroine/heroine_clips.h"
#include "port/assets/asset_rows.h"

// Declares the dog's body of 19 parts and his clips, and gathers the clips in one bank. A clip's
// place there is the number by which it is played, so the order must agree with the clip enums;
// numbers without a motion of their own show him standing or walking.
CY_MODEL("actor_800200", gBraskBody, 19);

namespace {

constexpr s32 PARTS = 19;
#define CLIP(name) CY_CLIP("actor_800200", _gBrask##name##Clip, PARTS)
CLIP(Stand);
CLIP(Walk);
CLIP(Run);
CLIP(TurnLeft);
CLIP(TurnRight);
CLIP(LieDown);
CLIP(GetUp);
CLIP(Lie);
CLIP(Bark);
CLIP(BarkAtTarget);
CLIP(Sniff);
CLIP(HitHigh);
CLIP(HitLow);
// Written out, because its name doesn't have the form that CLIP builds.
CY_CLIP("actor_800200", _gSaltreachNightMainStreetCompanionAnim05Clip, PARTS);
#undef CLIP

} // namespace

/// As long as hers: 26 sets, and room for those of scenes.
AnimationSet* gActor800200CompanionAnimationBank[KESRA_BANK_SETS] = {
    nullptr,
    &_gBraskStandClip,
    &_gBraskWalkClip,
    &_gBraskWalkClip,
    &_gBraskRunClip,
    /*  5 */ &_gBraskTurnLeftClip,
    &_gBraskTurnRightClip,
    &_gBraskLieDownClip,
    &_gBraskGetUpClip,
    &_gBraskLieClip,
    /* 10 */ &_gBraskBarkClip,
    &_gBraskBarkAtTargetClip,
    &_gBraskStandClip,
    &_gBraskStandClip,
    &_gBraskSniffClip,
    /* 15 */ &_gBraskStandClip,
    &_gBraskHitHighClip,
    &_gBraskHitLowClip,
    &_gSaltreachNightMainStreetCompanionAnim05Clip,
    &_gBraskWalkClip,
    /* 20 */ &_gBraskStandClip,
    &_gBraskStandClip,
    &_gBraskStandClip,
    &_gBraskStandClip,
    &_gBraskStandClip,
    &_gBraskStandClip,
};
