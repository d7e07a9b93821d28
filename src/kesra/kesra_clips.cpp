// Kesra's clips with each kind of weapon in her hands, and the banks that number them.
#include "kesra/kesra_clips.h"
#include "gameplay/heroine/heroine_clips.h"

#include "port/assets/asset_rows.h"

namespace {

// By number, five in a row; nothing plays those without a clip. The others are what she does with any weapon
// of a kind, how she aims it, and its two attacks with what belongs to them.
// clang-format off
#define CLIPS(BODY, AIM, FIRST, SECOND, NONE)                                                                \
    /*  0 */ NONE BODY(Idle) BODY(Walk) BODY(WalkBack) BODY(Run)                                             \
    /*  5 */ BODY(TurnLeft) BODY(TurnRight) AIM(AimEnter) AIM(AimExit) AIM(AimIdle)                          \
    /* 10 */ FIRST(Fire) SECOND(SecondFire) AIM(AimForward) AIM(AimBack) FIRST(Reload)                       \
    /* 15 */ SECOND(SecondReload) BODY(HitHigh) BODY(HitLow) BODY(Death) BODY(UnarmedWalk)                   \
    /* 20 */ SECOND(BattleEndReload) NONE NONE BODY(HighHealthIdle) BODY(MidHealthIdle)                      \
    /* 25 */ BODY(LowHealthIdle) BODY(Power0Begin) BODY(Power0Charge) BODY(Power0Cast) BODY(Power1Begin)     \
    /* 30 */ BODY(Power1Charge) BODY(Power1Cast) BODY(ExamineEnter) BODY(ExamineExit) NONE                   \
    /* 35 */ NONE BODY(StairUp) BODY(StairDown) BODY(StairUpEndEven) BODY(StairUpEndOdd)                     \
    /* 40 */ BODY(ItemUse) NONE BODY(Power2Begin) BODY(Power2Charge) BODY(Power2Cast)                        \
    /* 45 */ NONE NONE
// clang-format on

#define NOTHING
// For a group in which the weapon has no clips of its own. Its bank must then name another weapon
// for that group, or it would refer to a clip that isn't defined.
#define SHARED(name)
// Defines one clip for each name in the list: M93R_ROW(Idle) gives _gM93rIdleClip from "m93r". The
// pasted name must match the one in the address macro of the same weapon further down.
#define M93R_ROW(name) CY_CLIP("m93r", _gM93r##name##Clip, KESRA_PARTS);
#define M4A1_ROW(name) CY_CLIP("m4a1", _gM4a1##name##Clip, KESRA_PARTS);
#define MONGOOSE_ROW(name) CY_CLIP("mongoose", _gMongoose##name##Clip, KESRA_PARTS);
#define MM1_ROW(name) CY_CLIP("mm1", _gMm1##name##Clip, KESRA_PARTS);
#define PA3_ROW(name) CY_CLIP("pa3", _gPa3##name##Clip, KESRA_PARTS);
#define M249_ROW(name) CY_CLIP("m249", _gM249##name##Clip, KESRA_PARTS);
#define BATON_ROW(name) CY_CLIP("tonfa_baton", _gTonfaBaton##name##Clip, KESRA_PARTS);
#define CANNON_ROW(name) CY_CLIP("hypervelocity", _gHypervelocity##name##Clip, KESRA_PARTS);
#define BLADE_ROW(name) CY_CLIP("gunblade", _gGunblade##name##Clip, KESRA_PARTS);
#define BAYONET_ROW(name) CY_CLIP("m4a1_bayonet", _gM4a1Bayonet##name##Clip, KESRA_PARTS);
#define GRENADE_ROW(name) CY_CLIP("m4a1_grenade", _gM4a1Grenade##name##Clip, KESRA_PARTS);
#define PYKE_ROW(name) CY_CLIP("m4a1_pyke", _gM4a1Pyke##name##Clip, KESRA_PARTS);
// The M93R, the M4A1 and the gunblade define all 39 clips. The other lists define just what
// differs: two for a first attack, three for a second one, five for aiming.
CLIPS(M93R_ROW, M93R_ROW, M93R_ROW, M93R_ROW, NOTHING)
CLIPS(M4A1_ROW, M4A1_ROW, M4A1_ROW, M4A1_ROW, NOTHING)
CLIPS(SHARED, SHARED, MONGOOSE_ROW, SHARED, NOTHING)
CLIPS(SHARED, SHARED, MM1_ROW, SHARED, NOTHING)
CLIPS(SHARED, SHARED, PA3_ROW, SHARED, NOTHING)
CLIPS(SHARED, M249_ROW, M249_ROW, M249_ROW, NOTHING)
CLIPS(SHARED, BATON_ROW, BATON_ROW, BATON_ROW, NOTHING)
CLIPS(SHARED, CANNON_ROW, CANNON_ROW, CANNON_ROW, NOTHING)
CLIPS(BLADE_ROW, BLADE_ROW, BLADE_ROW, BLADE_ROW, NOTHING)
CLIPS(SHARED, SHARED, SHARED, BAYONET_ROW, NOTHING)
CLIPS(SHARED, SHARED, SHARED, GRENADE_ROW, NOTHING)
CLIPS(SHARED, SHARED, SHARED, PYKE_ROW, NOTHING)

} // namespace

// The null holds the place of a number without a clip: 0, 21, 22, 34, 35, 41, 45 and 46. Left out,
// it would move all later clips down by one.
#define NO_CLIP nullptr,
// The comma belongs to the entry, since CLIPS puts none between its items.
#define M93R(name) &_gM93r##name##Clip,
#define M4A1(name) &_gM4a1##name##Clip,
#define MONGOOSE(name) &_gMongoose##name##Clip,
#define MM1(name) &_gMm1##name##Clip,
#define PA3(name) &_gPa3##name##Clip,
#define M249(name) &_gM249##name##Clip,
#define BATON(name) &_gTonfaBaton##name##Clip,
#define CANNON(name) &_gHypervelocity##name##Clip,
#define BLADE(name) &_gGunblade##name##Clip,
#define BAYONET(name) &_gM4a1Bayonet##name##Clip,
#define GRENADE(name) &_gM4a1Grenade##name##Clip,
#define PYKE(name) &_gM4a1Pyke##name##Clip,
// The size is fixed from outside: too many entries don't compile, while missing ones at the end
// would silently be null.
#define BANK(name) AnimationSet* g##name##PlayerAnimationBank[KESRA_BANK_SETS]

// In one hand, with the other one below it
BANK(M93r) = {CLIPS(M93R, M93R, M93R, M93R, NO_CLIP)};
// This bank repeats the pointers, not the clips, so a change to an M93R clip reaches it too.
BANK(P08) = {CLIPS(M93R, M93R, M93R, M93R, NO_CLIP)};
BANK(M950) = {CLIPS(M93R, M93R, M93R, M93R, NO_CLIP)};
BANK(P229) = {CLIPS(M93R, M93R, M93R, M93R, NO_CLIP)};
// Only numbers 10 and 14, firing and reloading, are the Mongoose's own.
BANK(Mongoose) = {CLIPS(M93R, M93R, MONGOOSE, M93R, NO_CLIP)};
BANK(GrenadePistol) = {CLIPS(M93R, M93R, MONGOOSE, M93R, NO_CLIP)};
// No such weapons are in the game.
BANK(Unused85) = {CLIPS(M93R, M93R, M93R, M93R, NO_CLIP)};
BANK(Unused86) = {CLIPS(M93R, M93R, M93R, M93R, NO_CLIP)};

// At her shoulder
BANK(M4a1) = {CLIPS(M4A1, M4A1, M4A1, M4A1, NO_CLIP)};
// The same entries as the M4A1's bank.
BANK(Mp5a5) = {CLIPS(M4A1, M4A1, M4A1, M4A1, NO_CLIP)};
// The hammer and the javelin bring no clips for the second attack, so numbers 11, 15 and 20 stay
// the M4A1's.
BANK(M4a1Hammer) = {CLIPS(M4A1, M4A1, M4A1, M4A1, NO_CLIP)};
BANK(M4a1Javelin) = {CLIPS(M4A1, M4A1, M4A1, M4A1, NO_CLIP)};
// Fires and reloads with the MM1's clips, having none of its own.
BANK(As12) = {CLIPS(M4A1, M4A1, MM1, M4A1, NO_CLIP)};
BANK(Mm1) = {CLIPS(M4A1, M4A1, MM1, M4A1, NO_CLIP)};
BANK(Pa3) = {CLIPS(M4A1, M4A1, PA3, M4A1, NO_CLIP)};
// Borrows the PA3's first attack in the same way.
BANK(Sp12) = {CLIPS(M4A1, M4A1, PA3, M4A1, NO_CLIP)};
// Aiming and both attacks are its own; the M4A1 gives only the body.
BANK(M249) = {CLIPS(M4A1, M249, M249, M249, NO_CLIP)};
// Differs from the M4A1 only at numbers 11, 15 and 20, the second attack.
BANK(M4a1Bayonet) = {CLIPS(M4A1, M4A1, M4A1, BAYONET, NO_CLIP)};
BANK(M4a1Grenade) = {CLIPS(M4A1, M4A1, M4A1, GRENADE, NO_CLIP)};
BANK(M4a1Pyke) = {CLIPS(M4A1, M4A1, M4A1, PYKE, NO_CLIP)};

// No common firearms
BANK(TonfaBaton) = {CLIPS(M93R, BATON, BATON, BATON, NO_CLIP)};
// Moves like the M4A1, whereas the baton above moves like the M93R.
BANK(Hypervelocity) = {CLIPS(M4A1, CANNON, CANNON, CANNON, NO_CLIP)};
// Shares no clip with another weapon, so changes to the M93R's or M4A1's body don't reach it.
BANK(Gunblade) = {CLIPS(BLADE, BLADE, BLADE, BLADE, NO_CLIP)};
