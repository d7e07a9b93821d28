// Each weapon in the heroine's hand, in numbers.
#include "gameplay/heroine/player_weapon_tables.h"

#include "gameplay/heroine/player_weapon.h"
#include "kesra/kesra_clips.h"
#include "main/tasks/task_rows.h"

// Keeps one list, WEAPONS, with a row for each weapon number, and spreads its columns over eight
// arrays. Each picker macro takes all twelve columns of a row and leaves one column or one group
// of them, so the arrays can't fall out of step with each other. A weapon's number is the index
// into them, except for the clips, which stand one place further on. The row's position alone
// decides the number; the figures in the comments beside the rows are for the reader. The attack
// routines are only declared here, so that the first array can point to them.
TaskRoutine p08AttackState, m93rAttackState, m950AttackState, p229AttackState, grenadePistolAttackState,
    pa3AttackState, as12AttackState, m4a1AttackState, m249AttackState, tonfaBatonAttackState,
    hypervelocityAttackState, gunbladeAttackState, m4a1HammerAttackState, m4a1BayonetAttackState,
    m4a1GrenadeAttackState, m4a1PykeAttackState, m4a1JavelinAttackState, mp5a5AttackState;

namespace {

// Does nothing for a frame. Rows whose weapon has no attack still need an entry that can be
// called, so callers find a routine here and not a null pointer.
void _playerActorNoWeaponAttack(Task*) {}
// The ATTACK macro glues "AttackState" to the first column, so "no" in a row becomes this name. It
// has to be a constant, because the table of attacks is constinit.
constexpr TaskFunc noAttackState = _playerActorNoWeaponAttack;

} // namespace

// The columns: the attack, the clips; whether the second button has a load of its own; which button needs
// none; the turn towards the target; height and depth where the line of fire begins, and how far it leads;
// the point that is aimed with.
//
// Weapons of one family share their attack. The unused ones have numbers, too.
// clang-format off
#define WEAPONS(W)                                                                                           \
    /*  0 */ W(no,            P08,           false, 0, 0,  96,   0,   0,   256,    0,   0,    0)             \
    /*  1 */ W(p08,           P08,           false, 0, 0, 144, -96,   0,  8704,    0, 320,   96)             \
    /*  2 */ W(m93r,          M93r,          false, 0, 0, 112, -96,   0,  8704,    0, 320,  -96)             \
    /*  3 */ W(m950,          M950,          false, 0, 0,  96, -96,   0,  8704, -256, 448,  -96)             \
    /*  4 */ W(p08,           P08,           false, 0, 0, 144, -96,   0,  8704,    0, 320,   96)             \
    /*  5 */ W(p229,          P229,          true,  0, 0, 128, -96,   0,  8704,    0, 448,  128)             \
    /*  6 */ W(no,            Unused85,      false, 0, 0,  96, -96,   0,  8704,    0, 288,  128)             \
    /*  7 */ W(no,            Unused86,      false, 0, 0,  96, -96,   0,  8704,    0, 288,   96)             \
    /*  8 */ W(no,            Unused86,      false, 0, 0,  96, -96,   0,  8704,    0,   0,    0)             \
    /*  9 */ W(p08,           Mongoose,      false, 0, 0, 112, -96,   0,  8704,    0, 256,  -96)             \
    /* 10 */ W(no,            Unused86,      false, 0, 0,  96, -96,   0,  8704,    0,   0,    0)             \
    /* 11 */ W(grenadePistol, GrenadePistol, false, 0, 0,  96, -96,   0,  7680,    0, 448,  -96)             \
    /* 12 */ W(grenadePistol, Mm1,           false, 0, 0,  64, -96,   0,  7680,    0, 640,  -96)             \
    /* 13 */ W(pa3,           Pa3,           false, 0, 0,  80, -96,   0,  8704,    0, 560,   96)             \
    /* 14 */ W(pa3,           Sp12,          false, 0, 0,  80, -96,   0,  8704,    0, 672, -224)             \
    /* 15 */ W(as12,          As12,          false, 0, 0,  72, -96,   0,  8704,    0, 752, -224)             \
    /* 16 */ W(m4a1,          M4a1,          false, 0, 0,  96, -96,   0, 11776, -224, 672,  -96)             \
    /* 17 */ W(m249,          M249,          false, 0, 0,  48, -96,   0,  8704, -256, 864, -320)             \
    /* 18 */ W(no,            Unused86,      false, 0, 0,  96, -96,   0,   256,    0,   0,    0)             \
    /* 19 */ W(tonfaBaton,    TonfaBaton,    false, 1, 1, 192, 104, 128,  -736,    0,   0,    0)             \
    /* 20 */ W(m4a1,          M4a1,          false, 0, 0,  96, -96,   0, 11776,    0, 672,   96)             \
    /* 21 */ W(m4a1,          M4a1,          false, 0, 0,  96, -96,   0, 11776,    0, 672,   96)             \
    /* 22 */ W(hypervelocity, Hypervelocity, false, 0, 0,  32, -96,   0,  8704,    0,   0,    0)             \
    /* 23 */ W(gunblade,      Gunblade,      false, 1, 0,  80,  32,   0,  1024, -288,  32,  768)             \
    /* 24 */ W(no,            Unused86,      false, 0, 0,  96, -96,   0,   256,    0,   0,    0)             \
    /* 25 */ W(m4a1Hammer,    M4a1Hammer,    true,  0, 0,  72, -96,   0, 11776,    0,   0,    0)             \
    /* 26 */ W(m4a1Bayonet,   M4a1Bayonet,   false, 0, 1,  96, -96,   0, 11776,    0,   0,    0)             \
    /* 27 */ W(m4a1Grenade,   M4a1Grenade,   true,  0, 0,  72, -96,   0, 11776,    0, 560,  128)             \
    /* 28 */ W(m4a1Pyke,      M4a1Pyke,      true,  0, 0,  72, -96,   0, 11776,    0,   0,    0)             \
    /* 29 */ W(m4a1Javelin,   M4a1Javelin,   true,  0, 0,  72, -96,   0, 11776,    0,   0,    0)             \
    /* 30 */ W(mp5a5,         Mp5a5,         true,  0, 0,  96, -96,   0,  8704, -256, 496,  -96)             \
    /* 31 */ W(mp5a5,         Mp5a5,         true,  0, 0,  96, -96,   0,  8704, -256, 496,  -96)             \
    /* 32 */ W(mp5a5,         Mp5a5,         true,  0, 0,  96, -96,   0,  8704, -256, 496,  -96)
// clang-format on

#define ATTACK(attack, clips, loads, free1, free2, turn, startY, startZ, reach, aimX, aimY, aimZ)            \
    attack##AttackState,
// Like its neighbours it names all twelve columns, since WEAPONS hands over all of them. A new
// column has to be added to all eight macros and to every row.
#define LOADS(attack, clips, loads, free1, free2, turn, startY, startZ, reach, aimX, aimY, aimZ) loads,
// The first number belongs to attack button 1, the second to button 2. Row 23 gives {1, 0}: its
// first attack needs no load, its second does.
#define FREE(attack, clips, loads, free1, free2, turn, startY, startZ, reach, aimX, aimY, aimZ)              \
    {free1, free2},
#define TURN(attack, clips, loads, free1, free2, turn, startY, startZ, reach, aimX, aimY, aimZ) turn,
// The line starts in the middle of the weapon's frame sideways, so x is 0 in every row. Row 19
// gives {0, 104, 128, 0}.
#define START(attack, clips, loads, free1, free2, turn, startY, startZ, reach, aimX, aimY, aimZ)             \
    {0, startY, startZ, 0},
// A negative reach wraps around: -736 in row 19 is stored as 64800. Added to the row's startZ of
// 128 and cut to 16 signed bits it is -608 again, the far end that the test of the reaches
// expects.
#define REACH(attack, clips, loads, free1, free2, turn, startY, startZ, reach, aimX, aimY, aimZ)             \
    static_cast<u16>(reach),
#define AIMED(attack, clips, loads, free1, free2, turn, startY, startZ, reach, aimX, aimY, aimZ)             \
    {aimX, aimY, aimZ, 0},
#define CLIPS(attack, clips, loads, free1, free2, turn, startY, startZ, reach, aimX, aimY, aimZ)             \
    g##clips##PlayerAnimationBank,

// Constinit has the tables filled before any code runs, so no other initializer can find them
// empty. The header fixes their size: a 34th row doesn't compile until PLAYER_ACTOR_WEAPONS grows
// with it.
constinit const TaskFunc _gPlayerActorWeaponAttacks[] = {WEAPONS(ATTACK)};
constinit const bool _gPlayerActorWeaponLoadsByButton[] = {WEAPONS(LOADS)};
constinit const u8 _gPlayerActorWeaponLoadFreeAttacks[][2] = {WEAPONS(FREE)};
// In 4096ths of a full turn, a quarter turn is 1024: row 19 with 192 needs six frames for it, row
// 22 with 32 needs 32.
constinit const s16 _gPlayerActorWeaponAimYawSteps[] = {WEAPONS(TURN)};
constinit const VECTOR _gPlayerActorWeaponCapsuleOffsets[] = {WEAPONS(START)};
constinit const u16 gPlayerActorWeaponReaches[] = {WEAPONS(REACH)};
constinit const SVECTOR _gPlayerActorWeaponAimOrigins[] = {WEAPONS(AIMED)};
// One P08 bank stands before the rows, so the clips of weapon n are at n + 1, and this array is
// one longer than the others. Row 19's TonfaBaton bank has index 20.
constinit AnimationSet** gPlayerActorWeaponAnimationBanks[] = {gP08PlayerAnimationBank, WEAPONS(CLIPS)};

// Written by hand and not made from WEAPONS: it has eight rows, so a weapon's number is no index
// into it.
constinit const u8 gPlayerActorAttachmentParentParts[8][2] = {{0, 0},  {12, 8}, {12, 8}, {12, 8},
                                                              {12, 8}, {12, 8}, {12, 8}, {12, 8}};
