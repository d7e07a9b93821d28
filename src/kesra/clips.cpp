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

// Whoever has no clips yet is held like the M93R. A weapon's own bank takes the place of the one here.
#define LIKE_M93R(name)                                                                                      \
    [[gnu::weak,                                                                                             \
      gnu::alias(                                                                                            \
          "gM93rPlayerAnimationBank")]] extern AnimationSet* g##name##PlayerAnimationBank[KESRA_BANK_SETS]
LIKE_M93R(P08);
LIKE_M93R(M950);
LIKE_M93R(P229);
LIKE_M93R(Mongoose);
LIKE_M93R(GrenadePistol);
LIKE_M93R(Mm1);
LIKE_M93R(Pa3);
LIKE_M93R(Sp12);
LIKE_M93R(As12);
LIKE_M93R(M4a1);
LIKE_M93R(M249);
LIKE_M93R(TonfaBaton);
LIKE_M93R(Hypervelocity);
LIKE_M93R(Gunblade);
LIKE_M93R(M4a1Hammer);
LIKE_M93R(M4a1Bayonet);
LIKE_M93R(M4a1Grenade);
LIKE_M93R(M4a1Pyke);
LIKE_M93R(M4a1Javelin);
LIKE_M93R(Mp5a5);
LIKE_M93R(Unused85);
LIKE_M93R(Unused86);
