// Darro's clips with a handgun or a long gun in his hands, and the banks that number them.
#include "darro/darro_clips.h"

#include "port/assets/asset_rows.h"

namespace {

// Holds for the borrowed walk as well: every clip here is declared for the 20 parts of his body.
constexpr s32 DARRO_PARTS = 20;

// What he does with any weapon of a kind, and what only with this one.
// clang-format off
#define BODY_CLIPS(CLIP)                                                                                     \
    CLIP(Idle) CLIP(WalkBack) CLIP(Run) CLIP(TurnLeft) CLIP(TurnRight) CLIP(HitHigh) CLIP(HitLow)            \
    CLIP(Death) CLIP(IdleVariation)
#define WEAPON_CLIPS(CLIP)                                                                                   \
    CLIP(AimEnter) CLIP(AimExit) CLIP(AimIdle) CLIP(Fire) CLIP(AimForward) CLIP(AimBack) CLIP(Reload)
// clang-format on

#define ROW_1(name) CY_CLIP("darro_800101", _gDarro800101##name##Clip, DARRO_PARTS);
// The name is pasted in: ROW_2(Fire) declares _gDarro800102FireClip, and CLIP_2(Fire) below is its
// address.
#define ROW_2(name) CY_CLIP("darro_800102", _gDarro800102##name##Clip, DARRO_PARTS);
#define ROW_3(name) CY_CLIP("darro_800103", _gDarro800103##name##Clip, DARRO_PARTS);
// Variants 3 and 4 declare no body clips, so CLIP_3(Idle) or CLIP_4(Run) would name something that
// doesn't exist.
#define ROW_4(name) CY_CLIP("darro_800104", _gDarro800104##name##Clip, DARRO_PARTS);
BODY_CLIPS(ROW_1)
WEAPON_CLIPS(ROW_1)
BODY_CLIPS(ROW_2)
WEAPON_CLIPS(ROW_2)
WEAPON_CLIPS(ROW_3)
WEAPON_CLIPS(ROW_4)
ROW_2(Walk)
ROW_4(PykeEnd)
CY_CLIP("darro_800101", _gOrskWalkClip, DARRO_PARTS);

} // namespace

// clang-format off
#define BANK(name, BODY, walk, WEAPON, eleventh)                                                             \
    AnimationSet* name[DARRO_BANK_SETS] = {                                                                  \
        nullptr, BODY(Idle), &walk, BODY(WalkBack), BODY(Run),                                               \
        /*  5 */ BODY(TurnLeft), BODY(TurnRight), WEAPON(AimEnter), WEAPON(AimExit), WEAPON(AimIdle),        \
        /* 10 */ WEAPON(Fire), &eleventh, WEAPON(AimForward), WEAPON(AimBack), WEAPON(Reload),               \
        /* 15 */ BODY(Idle), BODY(HitHigh), BODY(HitLow), BODY(Death), &_gOrskWalkClip,                      \
        /* 20 */ WEAPON(Reload), BODY(Idle), BODY(Idle), BODY(IdleVariation), BODY(Idle),                    \
        /* 25 */ BODY(Idle)}
// clang-format on
#define CLIP_1(name) &_gDarro800101##name##Clip
#define CLIP_2(name) &_gDarro800102##name##Clip
#define CLIP_3(name) &_gDarro800103##name##Clip
#define CLIP_4(name) &_gDarro800104##name##Clip
// A clip's place in the bank is its number, so the order must be the same in all four. The
// initializer fills places 0 to 25; the other 53 of the 79 start as null, like place 0.
BANK(gDarro800101DarroCalderAnimationBank, CLIP_1, _gOrskWalkClip, CLIP_1, _gDarro800101IdleClip);
// The second variant has a walk of its own at place 2, where the first uses the one it also has at
// place 19.
BANK(gDarro800102CompanionAnimationBank, CLIP_2, _gDarro800102WalkClip, CLIP_2, _gDarro800102IdleClip);
// Body clips of variant 1 with weapon clips of variant 3: place 1 is _gDarro800101IdleClip, place
// 10 is _gDarro800103FireClip.
BANK(gDarro800103DarroCalderAnimationBank, CLIP_1, _gOrskWalkClip, CLIP_3, _gDarro800101IdleClip);
// Body and walk come from variant 2. Place 11 has a real ending here, while the other banks repeat
// an idle clip there.
BANK(gDarro800104DarroCalderAnimationBank, CLIP_2, _gDarro800102WalkClip, CLIP_4, _gDarro800104PykeEndClip);
