// Bank 7: the heroine, her companions, their hands and weapons, and a few loose props.
#include "main/tasks/task_banks.h"

namespace {

constexpr u16 PRIORITY_BODY = TASK_PRIORITY_PLAYER;
// The companions' hands have this priority as well, since _hand gives it to every row. Whatever
// acts on all tasks of this priority reaches both the heroine's and theirs.
constexpr u16 PRIORITY_HAND = TASK_PRIORITY_PLAYER + 1;
/// The item menu ends all tasks of this priority when the weapon has changed.
constexpr u16 PRIORITY_WEAPON = TASK_PRIORITY_PLAYER + 2;
/// So a companion's have one of their own.
constexpr u16 PRIORITY_COMPANION_WEAPON = TASK_PRIORITY_PLAYER + 3;

} // namespace

TaskRoutine actor800100Task, actor800200Task, actor800300Task, darro800102GrenadeShellTask,
    meridaneCafeteriaLoosePropTask, grenadePistolShellTask, hypervelocityWeaponModelTask,
    m4a1GrenadeShellTask, mm1ShellTask, modelObjectChildTask, playerActorWorkTask, tonfaBatonModelTask;

// Bodies by costume, and their hands: open or gripping.
extern TmdSource gKesraBody1, gKesraBody2, gKesraBody3, gKesraBody4;
extern TmdSource gDarro800101Body, gDarro800102Body, gDarro800103Body, gDarro800104Body, gBraskBody,
    gYrelCompanionBody;
// Declares the four models of one owner by pasting the name into them: HANDS(Kesra1) gives
// gKesra1OpenLeftHand and its three fellows. The name is undefined again after use, because the
// table below needs a HANDS of its own that makes rows.
#define HANDS(owner)                                                                                         \
    extern TmdSource g##owner##OpenLeftHand, g##owner##OpenRightHand, g##owner##GripLeftHand,                \
        g##owner##GripRightHand
HANDS(Kesra1);
HANDS(Kesra2);
HANDS(Kesra3);
HANDS(Kesra4);
HANDS(Darro1);
HANDS(Darro2);
HANDS(Darro3);
HANDS(Darro4);
#undef HANDS

extern TmdSource gP08SnailWeaponModel, gM93rWeaponModel, gM950WeaponModel, gP08WeaponModel, gP229WeaponModel,
    gMongooseWeaponModel, gGrenadePistolWeaponModel, gMm1WeaponModel, gPa3WeaponModel, gSp12WeaponModel,
    gAs12WeaponModel, gM4a1WeaponModel, gM249WeaponModel, gTonfaBatonWeaponModel, gM4a1P1WeaponModel,
    gM4a1P2WeaponModel, gHypervelocityRootModel, gGunbladeWeaponModel, gM4a1HammerWeaponModel,
    gM4a1BayonetWeaponModel, gM4a1GrenadeWeaponModel, gM4a1PykeWeaponModel, gM4a1JavelinWeaponModel,
    gMp5a5WeaponModel, gMp5a5P1WeaponModel, gMp5a5P2WeaponModel;
extern TmdSource gDarroWeaponModel1, gDarroWeaponModel2, gDarroWeaponModel3, gDarroWeaponModel4,
    gDarroMm1GrenadeShell;
extern TmdSource gM4a1GrenadeProjectileModel, gGrenadePistolShellModel, gMm1ShellModel,
    gHypervelocitySlideModel, gHypervelocityHingeModel, gTonfaBatonShaftModel;
extern TmdSource gMeridaneCafeteriaLooseProp1Model, gMeridaneCafeteriaLooseProp2Model,
    gMeridaneCafeteriaLooseProp3Model, gMeridaneCafeteriaLooseProp4Model;

namespace {

// Keeps the model's address, not a copy. The model must therefore be a global, or the constinit
// table below would not compile. Companions and loose props pass through here too and so share the
// heroine's priority.
constexpr NumberedTaskRow _body(u16 number, TaskFunc task, TmdSource& model) {
    return {number, taskRowWithModel(PRIORITY_BODY, task, &model)};
}
// A hand has no routine of its own: modelObjectChildTask runs them all, and only the model
// differs.
constexpr NumberedTaskRow _hand(u16 number, TmdSource& model) {
    return {number, taskRowWithModel(PRIORITY_HAND, modelObjectChildTask, &model)};
}
/// A weapon's row is its number plus 63.
constexpr NumberedTaskRow _weapon(u16 weapon, TmdSource& model, TaskFunc task = modelObjectChildTask) {
    // Weapons count from 1: weapon 1 takes row 64, which is PLAYER_TASK_WEAPON itself, and weapon
    // 22 takes row 85. A weapon 0 would land on the row before the first weapon. The sum is an
    // int, and the cast is needed because braces refuse to narrow it to u16.
    return {static_cast<u16>(PLAYER_TASK_WEAPON + weapon - 1),
            taskRowWithModel(PRIORITY_WEAPON, task, &model)};
}
// Takes the row's number as it is, without the shift that _weapon makes. Parts and shells have the
// weapon's priority, so when the item menu ends the weapon's tasks, they end with it.
constexpr NumberedTaskRow _weaponPart(u16 number, TmdSource& model, TaskFunc task) {
    return {number, taskRowWithModel(PRIORITY_WEAPON, task, &model)};
}
// Takes a plain row number as well. Darro's grenade shell goes through here and not through
// _weaponPart, so that a change of the heroine's weapon leaves it alone.
constexpr NumberedTaskRow _companionWeapon(u16 number, TmdSource& model,
                                           TaskFunc task = modelObjectChildTask) {
    return {number, taskRowWithModel(PRIORITY_COMPANION_WEAPON, task, &model)};
}

} // namespace

// Bodies count from 1, so costume 1 is at PLAYER_TASK_BODY + 1, but hands count from 0 in steps of
// four: Kesra2 has PLAYER_TASK_HANDS + 4 to + 7, in the order open left, open right, grip left,
// grip right. Darro's rows follow the same two patterns. Weapons 6 to 8, 10, 18 and 24 get no row
// from this list. Some routines serve several rows: hypervelocityWeaponModelTask runs the root,
// the slide and the hinge, and tonfaBatonModelTask the baton and its shaft, so a change to one
// must suit all its models.
constinit TaskBank<PLAYER_TASK_COUNT> gTaskBank7Descs = taskBank<PLAYER_TASK_COUNT>({
    _body(PLAYER_TASK_BODY + 1, playerActorWorkTask, gKesraBody1),
    _body(PLAYER_TASK_BODY + 2, playerActorWorkTask, gKesraBody2),
    _body(PLAYER_TASK_BODY + 3, playerActorWorkTask, gKesraBody3),
    _body(PLAYER_TASK_BODY + 4, playerActorWorkTask, gKesraBody4),
#define HANDS(first, owner)                                                                                  \
    _hand(first, g##owner##OpenLeftHand), _hand(first + 1, g##owner##OpenRightHand),                         \
        _hand(first + 2, g##owner##GripLeftHand), _hand(first + 3, g##owner##GripRightHand)
    HANDS(PLAYER_TASK_HANDS, Kesra1),
    HANDS(PLAYER_TASK_HANDS + 4, Kesra2),
    HANDS(PLAYER_TASK_HANDS + 8, Kesra3),
    HANDS(PLAYER_TASK_HANDS + 12, Kesra4),

    _weapon(1, gP08SnailWeaponModel),
    _weapon(2, gM93rWeaponModel),
    _weapon(3, gM950WeaponModel),
    _weapon(4, gP08WeaponModel),
    _weapon(5, gP229WeaponModel),
    _weapon(9, gMongooseWeaponModel),
    _weapon(11, gGrenadePistolWeaponModel),
    _weapon(12, gMm1WeaponModel),
    _weapon(13, gPa3WeaponModel),
    _weapon(14, gSp12WeaponModel),
    _weapon(15, gAs12WeaponModel),
    _weapon(16, gM4a1WeaponModel),
    _weapon(17, gM249WeaponModel),
    _weapon(19, gTonfaBatonWeaponModel, tonfaBatonModelTask),
    _weapon(20, gM4a1P1WeaponModel),
    _weapon(21, gM4a1P2WeaponModel),
    _weapon(22, gHypervelocityRootModel, hypervelocityWeaponModelTask),
    _weapon(23, gGunbladeWeaponModel),
    _weapon(25, gM4a1HammerWeaponModel),
    _weapon(26, gM4a1BayonetWeaponModel),
    _weapon(27, gM4a1GrenadeWeaponModel),
    _weapon(28, gM4a1PykeWeaponModel),
    _weapon(29, gM4a1JavelinWeaponModel),
    _weapon(30, gMp5a5WeaponModel),
    _weapon(31, gMp5a5P1WeaponModel),
    _weapon(32, gMp5a5P2WeaponModel),

    _weaponPart(PLAYER_TASK_GRENADE, gM4a1GrenadeProjectileModel, m4a1GrenadeShellTask),
    _weaponPart(PLAYER_TASK_GRENADE + 4, gGrenadePistolShellModel, grenadePistolShellTask),
    _weaponPart(PLAYER_TASK_GRENADE + 8, gMm1ShellModel, mm1ShellTask),
    _companionWeapon(PLAYER_TASK_GRENADE + 9, gDarroMm1GrenadeShell, darro800102GrenadeShellTask),
    _weaponPart(PLAYER_TASK_TONFA_SHAFT, gTonfaBatonShaftModel, tonfaBatonModelTask),
    _weaponPart(PLAYER_TASK_HYPERVELOCITY_SLIDE, gHypervelocitySlideModel, hypervelocityWeaponModelTask),
    _weaponPart(PLAYER_TASK_HYPERVELOCITY_HINGE, gHypervelocityHingeModel, hypervelocityWeaponModelTask),

    _body(PLAYER_TASK_DARRO + 1, actor800100Task, gDarro800101Body),
    _body(PLAYER_TASK_DARRO + 2, actor800100Task, gDarro800102Body),
    _body(PLAYER_TASK_DARRO + 3, actor800100Task, gDarro800103Body),
    _body(PLAYER_TASK_DARRO + 4, actor800100Task, gDarro800104Body),
    _body(PLAYER_TASK_BRASK, actor800200Task, gBraskBody),
    _body(PLAYER_TASK_YREL, actor800300Task, gYrelCompanionBody),
    HANDS(PLAYER_TASK_DARRO_HANDS, Darro1),
    HANDS(PLAYER_TASK_DARRO_HANDS + 4, Darro2),
    HANDS(PLAYER_TASK_DARRO_HANDS + 8, Darro3),
    HANDS(PLAYER_TASK_DARRO_HANDS + 12, Darro4),
#undef HANDS
    _companionWeapon(PLAYER_TASK_DARRO_WEAPON, gDarroWeaponModel1),
    _companionWeapon(PLAYER_TASK_DARRO_WEAPON + 1, gDarroWeaponModel2),
    _companionWeapon(PLAYER_TASK_DARRO_WEAPON + 2, gDarroWeaponModel3),
    _companionWeapon(PLAYER_TASK_DARRO_WEAPON + 3, gDarroWeaponModel4),

    _body(PLAYER_TASK_LOOSE_PROP, meridaneCafeteriaLoosePropTask, gMeridaneCafeteriaLooseProp1Model),
    _body(PLAYER_TASK_LOOSE_PROP + 1, meridaneCafeteriaLoosePropTask, gMeridaneCafeteriaLooseProp2Model),
    _body(PLAYER_TASK_LOOSE_PROP + 2, meridaneCafeteriaLoosePropTask, gMeridaneCafeteriaLooseProp3Model),
    _body(PLAYER_TASK_LOOSE_PROP + 3, meridaneCafeteriaLoosePropTask, gMeridaneCafeteriaLooseProp4Model),
});
