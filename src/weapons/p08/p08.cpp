// One round for each pull of the trigger: the P08, with and without its snail drum, and the Mongoose, a heavy
// revolver.
#include "gameplay/effects/effect_ids.h"
#include "gameplay/heroine/player_actor.h"
#include "port/assets/asset_rows.h"
#include "weapons/shared/firearm.h"

CY_MODEL("p08_snail", gP08SnailWeaponModel, 1);
CY_MODEL("p08", gP08WeaponModel, 1);
CY_MODEL("mongoose", gMongooseWeaponModel, 1);

namespace {

constexpr Firearm _gP08 = {
    .flash = EFFECT_HANDGUN_MUZZLE_FLASH,
    .readyBlend = 5,
    .cancelTicks = 11,
    .cooldown = 12,
};
constexpr Firearm _gMongoose = {
    .flash = EFFECT_ACTOR_MUZZLE_FLASH,
    .readyBlend = 5,
    .cancelTicks = 11,
    .cooldown = 15,
};

// P08_HITS lasts a single call; P08_RECOVERS repeats until endFirearm finishes the attack.
enum P08Phase : u16 { P08_HITS = FIREARM_FIRES + 1, P08_RECOVERS };

} // namespace

void p08AttackState(Task* task) {
    const Firearm& firearm = gPlayerStatus.weapon == PLAYER_ACTOR_WEAPON_MONGOOSE ? _gMongoose : _gP08;
    GameActor& actor = *gameActorOf(task);
    switch (actor.statePhase) {
    case FIREARM_READIES:
        beginFirearm(task, firearm);
        // Must come before fireRound arms the body: the shot then stops at the first wall or
        // creature it meets.
        limitShot(actor);
        actor.rumblePosted = 0;
        break;
    case FIREARM_AWAITS_POSE:
        awaitFirearmPose(actor);
        break;
    case FIREARM_FIRES:
        // The body armed by fireRound stays so until the next call, in which resolveShot looks at
        // its contacts and disarms it.
        actor.statePhase = P08_HITS;
        fireRound(task, firearm);
        playerActorResetChildSlots(task, PLAYER_ANIMATION_FIRE);
        break;
    case P08_HITS:
        actor.statePhase = P08_RECOVERS;
        resolveShot(task);
        [[fallthrough]];
    case P08_RECOVERS:
        // Counts attackCancelTicks down by one in each call, the first being the one that resolves
        // the shot. From 11, a held action button can end the attack in the eleventh call; the
        // cooldown is set whether it is cut or the clip runs out.
        endFirearm(task, firearm);
        break;
    }
}
