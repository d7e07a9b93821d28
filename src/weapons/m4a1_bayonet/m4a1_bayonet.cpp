// The M4A1 with its bayonet, which she thrusts forwards.
#include "gameplay/effects/effect_ids.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/sounds/placed_sound.h"
#include "port/assets/asset_rows.h"
#include "weapons/shared/rifle_addon.h"
#include "weapons/shared/swing_trail.h"
#include "weapons/shared/weapon_glow.h"

// Runs the bayonet's thrust as two hooks for addOnAttack: one starts the thrust, the other counts
// its frames. A single counter, actionValue, times first the draw back and then the stab. The
// weapon body is armed when the draw back runs out and disarmed when the stab does. The trail is a
// task of its own, spawned onto the weapon as the stab begins.
CY_MODEL("m4a1_bayonet", gM4a1BayonetWeaponModel, 1);

namespace {

// Counted on from the shared phase, so BAYONET_STABS must not coincide with ADD_ON_RECOVERS.
enum BayonetPhase : u16 { BAYONET_DRAWS_BACK = ADD_ON_WORKS, BAYONET_STABS };

constexpr s8 M4A1_BAYONET_THRUST_CANCEL_FRAMES = 10;
constexpr s16 M4A1_BAYONET_THRUST_WINDUP_FRAMES = 18, M4A1_BAYONET_THRUST_CONTACT_FRAMES = 10,
              M4A1_BAYONET_THRUST_COOLDOWN_FRAMES = 28;
constexpr s32 M4A1_BAYONET_THRUST_REACH = 832;
constexpr s16 THRUST_RADIUS = 256;
constexpr s32 M4A1_BAYONET_SOUND_CONTACT = 5, M4A1_BAYONET_SOUND_THRUST = 6;

constexpr SwingTrail _gTrail = {{{0, 768, 64, 0}, {0, 384, 64, 0}}, {1, 1, 2}, 13};

void _thrust(Task* task) {
    GameActor& actor = *gameActorOf(task);
    actor.attackCancelTicks = M4A1_BAYONET_THRUST_CANCEL_FRAMES;
    actor.attackControl.cooldownTicks = M4A1_BAYONET_THRUST_COOLDOWN_FRAMES;
    actor.actionValue = M4A1_BAYONET_THRUST_WINDUP_FRAMES;
    weaponRecordUse(PLAYER_ACTOR_WEAPON_BAYONET);
    aimAddOn(actor, WEAPON_ATTACK_BAYONET, M4A1_BAYONET_THRUST_REACH, THRUST_RADIUS);
    playerActorPlayChildSlotsWithBlend(task, PLAYER_ANIMATION_SECOND_FIRE, 0, 3);
}

void _stab(Task* task) {
    GameActor& actor = *gameActorOf(task);
    // Lowered before the test, so the 18 from _thrust run out on the 18th call and the 10 of the
    // stab ten calls later.
    if (--actor.actionValue == 0) {
        if (actor.statePhase == BAYONET_DRAWS_BACK) {
            actor.statePhase = BAYONET_STABS;
            actor.actionValue = M4A1_BAYONET_THRUST_CONTACT_FRAMES;
            armWeaponBody(actor);
            playerActorPlayWeaponSound(task, M4A1_BAYONET_SOUND_THRUST);
            spawnOnWeapon(actor.equipmentTasks[1], EffectRow::m4a1BayonetTrailTask,
                          PLAYER_ACTOR_WEAPON_BAYONET);
        } else {
            actor.statePhase = ADD_ON_RECOVERS;
            playerActorDisarmWeaponBody(actor);
        }
    }
    // It grates on as long as the blade is in there.
    if (worldCollisionCountContactsByKind(actor.weaponContacts, WORLD_COLLISION_KIND_ENEMY << 16)) {
        // Asked in both phases and after any phase change, so the sound is requested again for
        // each frame of contact.
        playerActorPlayWeaponSound(task, M4A1_BAYONET_SOUND_CONTACT);
    }
}

} // namespace

void m4a1BayonetAttackState(Task* task) {
    addOnAttack(task, {.begin = _thrust, .work = _stab});
}

void m4a1BayonetTrailTask(Task* task) {
    stepSwingTrail(task, _gTrail);
}
