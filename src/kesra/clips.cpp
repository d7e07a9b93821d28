// Kesra's clips with the M93R in her hand, and the bank that numbers them.
#include "kesra/clips.h"

#include "port/assets/asset_rows.h"

namespace {

constexpr s32 KESRA_PARTS = 19;

// By number, five in a row; nothing plays those without a clip.
// clang-format off
#define CLIPS(CLIP, NONE)                                                                                    \
    /*  0 */ NONE CLIP(Idle) CLIP(Walk) CLIP(WalkBack) CLIP(Run)                                             \
    /*  5 */ CLIP(TurnLeft) CLIP(TurnRight) CLIP(AimEnter) CLIP(AimExit) CLIP(AimIdle)                       \
    /* 10 */ CLIP(Fire) CLIP(SecondFire) CLIP(AimForward) CLIP(AimBack) CLIP(Reload)                         \
    /* 15 */ CLIP(SecondReload) CLIP(HitHigh) CLIP(HitLow) CLIP(Death) CLIP(UnarmedWalk)                     \
    /* 20 */ CLIP(BattleEndReload) NONE NONE CLIP(HighHealthIdle) CLIP(MidHealthIdle)                        \
    /* 25 */ CLIP(LowHealthIdle) CLIP(Power0Begin) CLIP(Power0Charge) CLIP(Power0Cast) CLIP(Power1Begin)     \
    /* 30 */ CLIP(Power1Charge) CLIP(Power1Cast) CLIP(ExamineEnter) CLIP(ExamineExit) NONE                   \
    /* 35 */ NONE CLIP(StairUp) CLIP(StairDown) CLIP(StairUpEndEven) CLIP(StairUpEndOdd)                     \
    /* 40 */ CLIP(ItemUse) NONE CLIP(Power2Begin) CLIP(Power2Charge) CLIP(Power2Cast)                        \
    /* 45 */ NONE NONE
// clang-format on

#define DECLARED(name) CY_CLIP("m93r", _gM93r##name##Clip, KESRA_PARTS);
#define NOTHING
CLIPS(DECLARED, NOTHING)

} // namespace

#define LISTED(name) &_gM93r##name##Clip,
#define NO_CLIP nullptr,
AnimationSet* gM93rPlayerAnimationBank[KESRA_BANK_SETS] = {CLIPS(LISTED, NO_CLIP)};
