// The AS12, a shotgun that loads itself and fires on while a button is held.
#include "gameplay/effects/effect_ids.h"
#include "gameplay/heroine/player_actor.h"
#include "port/assets/asset_rows.h"
#include "weapons/shared/shells.h"

// The attack is a chain of phases kept in the actor's statePhase, of which as12AttackState runs
// one for each call. Shared firearm code handles the readying and the pose. From FIREARM_FIRES on,
// the phases here fire a round, resolve its shell a call later, and then either fire again or end
// the attack.
CY_MODEL("as12", gAs12WeaponModel, 1);

namespace {

constexpr Firearm _gAs12 = {
    .flash = EffectRow::effectControlTaskA1,
    .readyBlend = 5,
    .cancelTicks = 22,
    .alternate = FIREARM_ALTERNATE_SECONDARY,
    .shotSound = WEAPON_SOUND_SECOND_SHOT,
    .showsLoad = true,
};
constexpr s16 SHOT_COOLDOWN = 33;

// Numbered on from FIREARM_FIRES, so that one switch takes the shared phases and these without a
// clash.
enum As12Phase : u16 { AS12_HITS = FIREARM_FIRES + 1, AS12_RECOVERS };

void _fire(GameActor& actor, Task* task) {
    actor.statePhase = AS12_HITS;
    actor.attackControl.cooldownTicks = SHOT_COOLDOWN;
    actor.rumblePosted = 0;
    chooseFirearmKey(task, _gAs12);
    fireRound(task, _gAs12);
    playerActorResetChildSlots(task, PLAYER_ANIMATION_FIRE);
}

} // namespace

void as12AttackState(Task* task) {
    GameActor& actor = *gameActorOf(task);
    switch (actor.statePhase) {
    case FIREARM_READIES:
        beginFirearm(task, _gAs12);
        prepareShell(actor);
        break;
    case FIREARM_AWAITS_POSE:
        awaitFirearmPose(actor);
        break;
    case FIREARM_FIRES:
        _fire(actor, task);
        break;
    case AS12_HITS:
        actor.statePhase = AS12_RECOVERS;
        actor.attackCancelTicks = _gAs12.cancelTicks;
        resolveShell(task);
        break;
    case AS12_RECOVERS:
        // The held button would cut her recovery short and cost her the next shot's time.
        if (!playerActorReadAttackButton(task) ||
            !playerActorQueryWeaponLoads(PLAYER_ACTOR_ATTACK_BUTTON_PRIMARY)) {
            endFirearm(task, _gAs12);
        } else if (actor.attackControl.cooldownTicks == 0) {
            // Goes straight back to AS12_HITS without readying again, so a held button repeats as
            // soon as the 33 ticks are over.
            _fire(actor, task);
        }
        break;
    }
}
