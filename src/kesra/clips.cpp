// Kesra's clips with a pistol and with a rifle in her hands, and the banks that number them.
#include "kesra/clips.h"

#include "port/assets/asset_rows.h"

namespace {

constexpr s32 KESRA_PARTS = 19;

// By number, five in a row; nothing plays those without a clip. OWN are those in which a weapon differs most
// from others that are held like it.
// clang-format off
#define CLIPS(CLIP, OWN, NONE)                                                                               \
    /*  0 */ NONE CLIP(Idle) CLIP(Walk) CLIP(WalkBack) CLIP(Run)                                             \
    /*  5 */ CLIP(TurnLeft) CLIP(TurnRight) CLIP(AimEnter) CLIP(AimExit) CLIP(AimIdle)                       \
    /* 10 */ OWN(Fire) CLIP(SecondFire) CLIP(AimForward) CLIP(AimBack) OWN(Reload)                           \
    /* 15 */ CLIP(SecondReload) CLIP(HitHigh) CLIP(HitLow) CLIP(Death) CLIP(UnarmedWalk)                     \
    /* 20 */ CLIP(BattleEndReload) NONE NONE CLIP(HighHealthIdle) CLIP(MidHealthIdle)                        \
    /* 25 */ CLIP(LowHealthIdle) CLIP(Power0Begin) CLIP(Power0Charge) CLIP(Power0Cast) CLIP(Power1Begin)     \
    /* 30 */ CLIP(Power1Charge) CLIP(Power1Cast) CLIP(ExamineEnter) CLIP(ExamineExit) NONE                   \
    /* 35 */ NONE CLIP(StairUp) CLIP(StairDown) CLIP(StairUpEndEven) CLIP(StairUpEndOdd)                     \
    /* 40 */ CLIP(ItemUse) NONE CLIP(Power2Begin) CLIP(Power2Charge) CLIP(Power2Cast)                        \
    /* 45 */ NONE NONE
// clang-format on

#define NOTHING
#define DECLARED(name) CY_CLIP("m93r", _gM93r##name##Clip, KESRA_PARTS);
CLIPS(DECLARED, DECLARED, NOTHING)
#undef DECLARED
#define DECLARED(name) CY_CLIP("m4a1", _gM4a1##name##Clip, KESRA_PARTS);
CLIPS(DECLARED, DECLARED, NOTHING)
#undef DECLARED
#define DECLARED(name) CY_CLIP("pa3", _gPa3##name##Clip, KESRA_PARTS);
#define SHARED(name)
CLIPS(SHARED, DECLARED, NOTHING)

} // namespace

#define NO_CLIP nullptr,
#define M93R_CLIP(name) &_gM93r##name##Clip,
#define M4A1_CLIP(name) &_gM4a1##name##Clip,
#define PA3_CLIP(name) &_gPa3##name##Clip,
AnimationSet* gM93rPlayerAnimationBank[KESRA_BANK_SETS] = {CLIPS(M93R_CLIP, M93R_CLIP, NO_CLIP)};
AnimationSet* gM4a1PlayerAnimationBank[KESRA_BANK_SETS] = {CLIPS(M4A1_CLIP, M4A1_CLIP, NO_CLIP)};
AnimationSet* gPa3PlayerAnimationBank[KESRA_BANK_SETS] = {CLIPS(M4A1_CLIP, PA3_CLIP, NO_CLIP)};

// Whoever has no clips yet is held like one of these. A weapon's own bank takes the place of the one here.
#define LIKE(other, name)                                                                                    \
    [[gnu::weak,                                                                                             \
      gnu::alias("g" #other                                                                                  \
                 "PlayerAnimationBank")]] extern AnimationSet* g##name##PlayerAnimationBank[KESRA_BANK_SETS]
LIKE(M93r, P08);
LIKE(M93r, M950);
LIKE(M93r, P229);
LIKE(M93r, Mongoose);
LIKE(M93r, GrenadePistol);
LIKE(M93r, TonfaBaton);
LIKE(M93r, Gunblade);
LIKE(M93r, Unused85);
LIKE(M93r, Unused86);
LIKE(Pa3, Sp12);
LIKE(M4a1, As12);
LIKE(M4a1, Mm1);
LIKE(M4a1, M249);
LIKE(M4a1, Mp5a5);
LIKE(M4a1, M4a1Hammer);
LIKE(M4a1, M4a1Bayonet);
LIKE(M4a1, M4a1Grenade);
LIKE(M4a1, M4a1Pyke);
LIKE(M4a1, M4a1Javelin);
LIKE(M4a1, Hypervelocity);
