// What the heroine holds: her hands, the weapon in one of them, and the line along which it hits.
#include "gameplay/heroine/player_weapon.h"

#include "gameplay/combat/damage_tables.h"
#include "gameplay/effects/effect.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/heroine/player_motion.h"
#include "gameplay/heroine/player_weapon_tables.h"
#include "gameplay/heroine/weapon_effect.h"
#include "gameplay/items/equipment.h"
#include "main/models/gfx.h"
#include "main/models/model_textures.h"
#include "main/saves/savedata.h"
#include "main/sound/sound.h"
#include "main/tasks/task.h"
#include "main/tasks/task_banks.h"

#include <iterator>

namespace {

/// By character; 2 and 3 are companions.
constexpr u16 _gPlayerActorWeaponModelDescriptorBases[] = {0, PLAYER_TASK_WEAPON, PLAYER_TASK_DARRO_WEAPON,
                                                           0};
/// By costume; the companions' follow.
constexpr u16 _gPlayerActorAttachmentDescriptorBases[] = {
    PLAYER_TASK_HANDS,           PLAYER_TASK_HANDS + 4,        PLAYER_TASK_HANDS + 8,
    PLAYER_TASK_HANDS + 12,      PLAYER_TASK_DARRO_HANDS,      PLAYER_TASK_DARRO_HANDS + 4,
    PLAYER_TASK_DARRO_HANDS + 8, PLAYER_TASK_DARRO_HANDS + 12,
};
// With costumes 1 to 4 the companion's looks come out as 5 + 1 - 2 = 4 up to 7, the second half of
// the attachment bases, while the heroine's rig 1 gives 0 to 3.
constexpr s32 RIG_COMPANION = 5;

constexpr s16 LINE_RADIUS = 256, BATON_RADIUS = 640, BUCKSHOT_RADIUS = 2304;

/// Null for a row that has no model.
Task* _spawnHeld(Task* holder, s32 row, TaskSpawnArg spawnArg) {
    // The range must be checked first, because the description is looked up with the row cast to
    // unsigned and a negative row would become a huge one.
    if (row < 0 || row >= PLAYER_TASK_COUNT ||
        !taskGetDesc(TASK_BANK_PLAYER, static_cast<u32>(row))->data.model) {
        return nullptr;
    }
    Task* const held = taskSpawn(TASK_BANK_PLAYER, row, spawnArg, 0);
    // The held thing becomes a child task of its holder here; where it hangs in space is settled
    // separately by _hangFrom, and the two parents may differ.
    if (held) {
        taskReparent(holder, held);
    }
    return held;
}

void _hangFrom(Task* held, GfxCoord& parent, s16 clearFlags) {
    GfxCoord& root = playerActorRoot(held);
    root.parent = &parent;
    root.param.clearFlags = clearFlags;
    root.composeStamp = 0;
}

/// The menu ends weapons by their priority: nobody may find one that is gone.
void _forgetWeapon(Task* weapon) {
    // The owner is found by comparing slots, so a weapon that has already been taken out of its
    // slot matches nobody. playerActorRemoveEquipment empties the slot first and therefore unlinks
    // the collision body itself.
    for (const Task* const owner : gPlayerActorTasks) {
        if (owner && gameActorOf(owner)->equipmentTasks[1] == weapon) {
            GameActor& actor = *gameActorOf(owner);
            actor.equipmentTasks[1] = nullptr;
            // The weapon body must leave its list along with the model, or the line of fire would
            // go on hitting with nothing in her hand.
            worldCollisionUnlinkBody(&actor.collisionBodies[GAME_ACTOR_BODY_WEAPON]);
        }
    }
}

// --- Weapons that glow or burn while they are held

constexpr s32 _gHypervelocityChargeSounds[] = {0x20160003, 0x20160004, 0x20160005};
// The first is the number playerActorWeaponSound(5) builds for weapon 28: 0x20000000, 28 << 16 and
// 5 make 0x201C0005.
constexpr s32 SOUND_PYKE_FLAME = 0x201C0005, SOUND_COMPANION_PYKE_FLAME = 0x40680002;

// One row for each weapon with a lasting effect; a weapon without a row gets none. The argument is
// handed to effectSpawn unchanged.
struct WeaponEffect {
    s32 weapon;
    s32 effect;
    s32 argument;
};
constexpr WeaponEffect _gWeaponEffects[] = {
    {PLAYER_ACTOR_WEAPON_HYPERVELOCITY, static_cast<s32>(0x80060024), 0},
    {PLAYER_ACTOR_WEAPON_PYKE, static_cast<s32>(0x8006002A), PLAYER_ACTOR_WEAPON_PYKE},
    {PLAYER_ACTOR_WEAPON_HAMMER, static_cast<s32>(0x80060029), PLAYER_ACTOR_WEAPON_HAMMER},
};

void _startWeaponEffect(GameActor& actor, Task* player) {
    // An effect that still runs is kept, so a second call does not double it. The weapon model has
    // to be in its slot already, since the effect hangs from that model's root.
    if (actor.weaponEffectTask || !actor.equipmentTasks[1]) {
        return;
    }
    for (const auto& [weapon, effect, argument] : _gWeaponEffects) {
        if (weapon != gPlayerStatus.weapon) {
            continue;
        }
        if (const EffectWork* const work =
                effectSpawn(effect, &playerActorRoot(actor.equipmentTasks[1]), argument, nullptr)) {
            // The slot must be filled before the reset below, because the reset reaches the effect
            // through weaponEffectTask and would otherwise leave it without its resting request.
            actor.weaponEffectTask = work->task;
            // The effect hangs from the weapon's frame but is a child task of the player, so it
            // has a slot of its own to be cleared when the equipment is removed.
            taskReparent(player, work->task);
            playerActorResetWeaponAttack(player, weapon);
        }
    }
}

bool _hasSecondLoad(ItemId weapon) {
    return equipmentConsumeWeaponLoad(weapon, EQUIPMENT_WEAPON_LOAD_QUERY_SECONDARY) > 0;
}

void _restPyke(const GameActor& actor) {
    if (actor.weaponEffectTask) {
        // This is a reference to the effect's request word, so whether the flame was firing has to
        // be read before a new request overwrites it. A firing flame gets a transition, to pilot
        // or to off; any other state is set to its resting value directly.
        s32& flame = actor.weaponEffectTask->spawnArg1.value;
        const bool hasFired = flame == FLAMETHROWER_FIRE;
        if (_hasSecondLoad(INVENTORY_ITEM_M4A1_PYKE)) {
            flame = hasFired ? FLAMETHROWER_TO_PILOT : FLAMETHROWER_PILOT;
        } else {
            flame = hasFired ? FLAMETHROWER_TO_OFF : FLAMETHROWER_OFF;
        }
    }
    // The sound is stopped even when there is no effect task, and companionWork decides which of
    // the two sounds it is.
    sndEvtRequestScriptStop(actor.companionWork ? SOUND_COMPANION_PYKE_FLAME : SOUND_PYKE_FLAME, 0);
}

} // namespace

// --- Hands and weapons

Task* playerActorSpawnWeaponModel(Task* parentTask, s32 characterId, s32 weaponId, s32 spawnArg) {
    // Weapon 0 is refused because rows are counted from weapon 1: it would give the row just
    // before the character's first. Character 1 with weapon 16 takes PLAYER_TASK_WEAPON + 15.
    if (weaponId == 0 || characterId < 0 ||
        characterId >= static_cast<s32>(std::size(_gPlayerActorWeaponModelDescriptorBases))) {
        return nullptr;
    }
    Task* const weapon =
        _spawnHeld(parentTask, _gPlayerActorWeaponModelDescriptorBases[characterId] + weaponId - 1, spawnArg);
    if (weapon) {
        _hangFrom(weapon, playerActorRoot(parentTask), 1);
        // From here on the end of the weapon's task clears the owner's slot through _forgetWeapon,
        // whoever ends it.
        weapon->release = _forgetWeapon;
    }
    return weapon;
}

Task* playerActorSpawnAttachment(Task* actorTask, s32 attachmentIndex, s32 rigIndex, s32 pairVariant) {
    // The bases are looked up by rig and costume together: rig 1 with costume 3 gives look 2. A
    // sum outside the table yields no hand.
    const s32 look = rigIndex + gPlayerStatus.resourceVariant - 2;
    if (look < 0 || look >= static_cast<s32>(std::size(_gPlayerActorAttachmentDescriptorBases))) {
        return nullptr;
    }
    // Each look owns four rows, two pairs of two: attachment 1 of pair variant 1 is the base + 3.
    Task* const hand = _spawnHeld(
        actorTask, _gPlayerActorAttachmentDescriptorBases[look] + attachmentIndex + 2 * pairVariant, 0);
    if (hand) {
        // The part is looked up by the rig alone, not by the look, so all costumes of a rig hold
        // their hands at the same parts.
        const s32 part = gPlayerActorAttachmentParentParts[rigIndex][attachmentIndex];
        _hangFrom(hand, actorTask->extra.tmd->coords[part], 0);
        const bool isCompanion = rigIndex == RIG_COMPANION;
        tmdSetTextureOffsets(hand->extra.tmd, isCompanion ? 4 : 6, isCompanion ? 6 : 0);
    }
    return hand;
}

Task* playerActorSpawnGrenadeProjectile(Task* actorTask, s32 actorVariant, s32 launcherIndex, s32 spawnArg) {
    // Without a weapon there is nothing to hang the grenade from, so nothing is spawned. The
    // grenade is the actor's child task but follows the weapon's frame. Each launcher has four
    // rows, one for each actor variant.
    Task* const weapon = gameActorOf(actorTask)->equipmentTasks[1];
    Task* const grenade =
        weapon ? _spawnHeld(actorTask, PLAYER_TASK_GRENADE + 4 * launcherIndex + actorVariant, spawnArg)
               : nullptr;
    if (grenade) {
        _hangFrom(grenade, playerActorRoot(weapon), 0);
    }
    return grenade;
}

s32 playerActorRemoveEquipment() {
    Task* const player = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
    if (!player || !player->work) {
        return 0;
    }
    GameActor& actor = *gameActorOf(player);
    // The effect goes first, since it hangs from the root of the weapon that is ended last.
    for (Task** const held : {&actor.weaponEffectTask, &actor.equipmentTasks[0], &actor.equipmentTasks[1]}) {
        if (Task* const task = *held) {
            *held = nullptr;
            // The slot is already empty when the task ends, so code that runs during the exit
            // cannot pick up the dying task from it.
            taskCallExit(task);
        }
    }
    // _forgetWeapon no longer finds the weapon in the slot, so the body is unlinked here.
    worldCollisionUnlinkBody(&actor.collisionBodies[GAME_ACTOR_BODY_WEAPON]);
    return 1;
}

Task* playerActorRestoreEquipment() {
    Task* const player = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
    if (!player || !player->work) {
        return nullptr;
    }
    GameActor& actor = *gameActorOf(player);
    if (Task* const before = actor.equipmentTasks[1]) {
        taskCallExit(before);
    }
    // The weapon is spawned on hand 1, so the hands must exist before this is called. Without that
    // hand no new weapon appears and no line of fire is set up.
    if (Task* const hand = actor.attachmentTasks[1]) {
        actor.equipmentTasks[1] =
            playerActorSpawnWeaponModel(hand, gMcSaveData[0].state.characterId, gPlayerStatus.weapon, 0);
        // The line of fire copies the root of the model in the slot, so this has to follow the
        // spawn.
        playerActorInitWeaponCollision(player, gPlayerStatus.weapon, gPlayerStatus.weaponSlotItem);
    }
    _startWeaponEffect(actor, player);
    actor.reloadEffectSuppressed = 0;
    playerActorSelectWeaponBank(actor);
    playerActorInitAnimationContext(player);
    playerActorEnterLocomotion(player, 1);
    // The request is added to those already pending rather than replacing them.
    actor.pendingCollisionUpdates |= PLAYER_ACTOR_WORLD_COLLISION_ENABLE;
    actor.collisionBodies[GAME_ACTOR_BODY_ROOT].flags |= WORLD_COLLISION_BODY_CROSSES_VIEWS;
    return actor.equipmentTasks[1];
}

// --- The line of fire

void playerActorInitWeaponCollision(Task* actorTask, s32 weaponId, s32 attackRow) {
    GameActor& actor = *gameActorOf(actorTask);
    if (!actor.equipmentTasks[1]) {
        return;
    }
    // The line gets its own copy of the weapon's frame, so turning it about X leaves the model as
    // it is.
    actor.weaponCollisionCoord = playerActorRoot(actor.equipmentTasks[1]);
    gfxRotMatrixX(&actor.weaponCollisionCoord.workm, 1024, 0);
    actor.weaponCollisionCoord.param = {};

    const VECTOR& start = _gPlayerActorWeaponCapsuleOffsets[weaponId];
    WorldCollisionCapsule& line = actor.weaponShape;
    line.ends[1] = shortVector(start.vx, start.vy, start.vz);
    line.ends[0] = line.ends[1];
    // The table stores signed lengths in unsigned words, and the cast brings the sign back: 0xFF00
    // becomes -256, so a start at 100 ends at -156, behind the hand.
    line.ends[0].vz = static_cast<s16>(start.vz + static_cast<s16>(gPlayerActorWeaponReaches[weaponId]));
    line.end1Radius = weaponId == PLAYER_ACTOR_WEAPON_TONFA_BATON ? BATON_RADIUS : LINE_RADIUS;
    // Buckshot widens only the far end, from 256 at the weapon to 2304, which makes the capsule a
    // cone. With other loads both ends are equal.
    line.end0Radius = attackRow == WEAPON_ATTACK_BUCKSHOT ? BUCKSHOT_RADIUS : line.end1Radius;
    line.contacts = actor.weaponContacts;
    worldCollisionInitContacts(actor.weaponContacts, std::size(actor.weaponContacts), 0);

    WorldCollisionBody& body = actor.collisionBodies[GAME_ACTOR_BODY_WEAPON];
    // The function may run again for a body that is still linked, so the body leaves its list
    // before it is rewritten and linked anew.
    worldCollisionUnlinkBody(&body);
    body.coord = &actor.weaponCollisionCoord;
    body.context.capsule = &line;
    body.pos = {};
    body.key = weaponAttackKey(weaponId, attackRow);
    body.flags = WORLD_COLLISION_BODY_CAPSULE;
    worldCollisionLinkBody(WORLD_COLLISION_LIST_PLAYER_ATTACKS, &body);
}

void playerActorUpdateWeaponCollisionKey() {
    // The whole key is replaced, so bits set by playerActorSetWeaponAttackFlags are not carried
    // over. Shape, frame and list membership stay as they were, and only the first player actor is
    // touched.
    if (const Task* const player = gPlayerActorTasks[0]) {
        gameActorOf(player)->collisionBodies[GAME_ACTOR_BODY_WEAPON].key =
            weaponAttackKey(gPlayerStatus.weapon, gPlayerStatus.weaponSlotItem);
    }
}

void playerActorSetWeaponAttackFlags(Task* task, s32 attachmentAttack, s32 alternateAttack) {
    constexpr s32 ATTACHMENT_ATTACK = 0x8000;
    s32& key = gameActorOf(task)->collisionBodies[GAME_ACTOR_BODY_WEAPON].key;
    // Both bits are cleared first, so each call states the whole choice: arguments 1 and 0 after
    // an alternate attack leave 0x8000 set and 0x4000 clear. The rest of the key is kept.
    key &= ~(ATTACHMENT_ATTACK | PLAYER_ACTOR_WEAPON_ATTACK_ALTERNATE);
    key |= (attachmentAttack ? ATTACHMENT_ATTACK : 0) |
           (alternateAttack ? PLAYER_ACTOR_WEAPON_ATTACK_ALTERNATE : 0);
}

void weaponAskEffect(const GameActor& actor, s32 request) {
    if (actor.weaponEffectTask) {
        // The request word holds a single value, so a later request replaces one the effect has
        // not read yet.
        actor.weaponEffectTask->spawnArg1 = request;
    }
}

// Brings a weapon to rest: after an effect is spawned and at the start of each reload. Weapons
// without a case skip to the last two steps, which apply to all.
void playerActorResetWeaponAttack(Task* task, s32 weaponId) {
    GameActor& actor = *gameActorOf(task);
    switch (weaponId) {
    case PLAYER_ACTOR_WEAPON_HAMMER:
        weaponAskEffect(actor,
                        _hasSecondLoad(INVENTORY_ITEM_M4A1_HAMMER) ? HAMMER_GLOW_IDLE : HAMMER_GLOW_OFF);
        break;
    case PLAYER_ACTOR_WEAPON_HYPERVELOCITY:
        weaponAskEffect(actor, HYPERVELOCITY_CHARGE_REQUEST_CANCEL);
        // Which charge sound is playing is not tracked here, so all three are stopped.
        for (const s32 sound : _gHypervelocityChargeSounds) {
            sndEvtRequestScriptStop(sound, 0);
        }
        break;
    case PLAYER_ACTOR_WEAPON_PYKE:
        _restPyke(actor);
        break;
    }
    actor.aimTrackingState = GAME_ACTOR_AIM_TRACKING_DECAY;
    playerActorDisarmWeaponBody(actor);
}
