// The weapon in the heroine's hand: its model, its reach, and how an attack begins and ends.
#pragma once

#include "gameplay/heroine/game_actor.h"
#include "main/tasks/messages.h"

/// PlayerStatus::weapon
enum PlayerActorWeapon : u8 {
    PLAYER_ACTOR_WEAPON_NONE = 0,
    PLAYER_ACTOR_WEAPON_P08_SNAIL = 1,
    PLAYER_ACTOR_WEAPON_M93R = 2,
    PLAYER_ACTOR_WEAPON_M950 = 3,
    PLAYER_ACTOR_WEAPON_P08 = 4,
    PLAYER_ACTOR_WEAPON_P229 = 5,
    PLAYER_ACTOR_WEAPON_MONGOOSE = 9,
    PLAYER_ACTOR_WEAPON_GRENADE_PISTOL = 11,
    PLAYER_ACTOR_WEAPON_MM1 = 12,
    PLAYER_ACTOR_WEAPON_PA3 = 13,
    PLAYER_ACTOR_WEAPON_SP12 = 14,
    PLAYER_ACTOR_WEAPON_AS12 = 15,
    PLAYER_ACTOR_WEAPON_M4A1 = 16,
    PLAYER_ACTOR_WEAPON_M249 = 17,
    PLAYER_ACTOR_WEAPON_TONFA_BATON = 19,
    PLAYER_ACTOR_WEAPON_M4A1_PLUS_1 = 20,
    PLAYER_ACTOR_WEAPON_M4A1_PLUS_2 = 21,
    PLAYER_ACTOR_WEAPON_HYPERVELOCITY = 22,
    PLAYER_ACTOR_WEAPON_GUNBLADE = 23,
    // The M4A1 with something below its barrel
    PLAYER_ACTOR_WEAPON_HAMMER = 25,
    PLAYER_ACTOR_WEAPON_BAYONET = 26,
    PLAYER_ACTOR_WEAPON_GRENADE = 27,
    PLAYER_ACTOR_WEAPON_PYKE = 28,
    PLAYER_ACTOR_WEAPON_JAVELIN = 29,
    PLAYER_ACTOR_WEAPON_MP5A5 = 30,
    PLAYER_ACTOR_WEAPON_MP5A5_PLUS_1 = 31,
    PLAYER_ACTOR_WEAPON_MP5A5_PLUS_2 = 32,
};

/// Sets of her banks (PlayerAnimation) that only weapons play.
constexpr s32 PLAYER_ANIMATION_FIRE = 10, PLAYER_ANIMATION_SECOND_FIRE = 11;

// States of GAME_ACTOR_MODE_NORMAL
void _playerActorNormalState4(Task* task); // an attack
void _playerActorNormalState5(Task* task); // a reload

/// In the weapon body's key: the second of a weapon's two attacks.
constexpr s32 PLAYER_ACTOR_WEAPON_ATTACK_ALTERNATE = 0x4000;

/// By weapon + 1; the first row is the second character's. Scenes put sets of their own behind a bank's 47.
constexpr s32 PLAYER_ACTOR_WEAPON_ANIMATION_BANKS = 34;
extern AnimationSet** gPlayerActorWeaponAnimationBanks[PLAYER_ACTOR_WEAPON_ANIMATION_BANKS];
/// By weapon: the length of its line of fire, a signed number; the baton's leads back.
extern const u16 gPlayerActorWeaponReaches[33];
/// By rig, the parts that hold the hands.
extern const u8 gPlayerActorAttachmentParentParts[8][2];

/// Null for weapon 0.
Task* playerActorSpawnWeaponModel(Task* parentTask, s32 characterId, s32 weaponId, s32 spawnArg);
/// A hand: `rigIndex` is 1 for the heroine, 5 for a companion.
Task* playerActorSpawnAttachment(Task* actorTask, s32 attachmentIndex, s32 rigIndex, s32 pairVariant);
void playerActorInitWeaponCollision(Task* actorTask, s32 weaponId, s32 attackRow);
void playerActorUpdateWeaponCollisionKey();
void playerActorSetWeaponAttackFlags(Task* task, s32 attachmentAttack, s32 alternateAttack);

/// In the aim stance: begins an attack when a button asks for one and there is something to fire.
void playerActorTryStartAttack(Task* task);
s8 playerActorReadAttackButton(Task* task);
s32 playerActorQueryWeaponLoads(s32 loadMask);
void playerActorResetWeaponAttack(Task* task, s32 weaponId);
void playerActorFinishWeaponAttack(Task* task);
/// Finds where a shot marks a wall: at the nearest one that shows it, a little aside. False when there is
/// none, or when a creature was hit.
bool weaponFindImpact(const WorldCollisionContact* contacts, const GfxCoord& weapon, GfxCoord* impactOut);
s32 playerActorSpawnWeaponImpact(const WorldCollisionContact* contacts, const GfxCoord* weaponCoord,
                                 GfxCoord* impactCoordOut);
Task* playerActorSpawnGrenadeProjectile(Task* actorTask, s32 actorVariant, s32 launcherIndex, s32 spawnArg);

/// By weapon, shifted by WEAPON_SOUND_SHIFT; the index follows.
constexpr s32 WEAPON_SOUND_BANKS = 0x20000000, WEAPON_SOUND_SHIFT = 16, WEAPON_SOUND_VARIANT_SHIFT = 24;
enum WeaponSoundIndex : s32 {
    WEAPON_SOUND_EMPTY_CLICK = 1,
    WEAPON_SOUND_MAGAZINE_OUT = 2,
    WEAPON_SOUND_MAGAZINE_IN = 3,
    WEAPON_SOUND_SHOT = 4,
    WEAPON_SOUND_SECOND_SHOT = 5,
};
/// A sound of the held weapon.
s32 playerActorWeaponSound(s32 index);
/// A sound of the held weapon, as it is with what is loaded.
s32 playerActorLoadedWeaponSound(s32 index);
constexpr s32 SOUND_BULLET_IMPACT = 23;
/// A sound of the held weapon, where she stands.
void playerActorPlayWeaponSound(const Task* task, s32 index);
void weaponRecordUse(s32 weaponId);

enum PlayerActorReloadSource : s32 {
    PLAYER_ACTOR_RELOAD_AUTOMATIC = 0,
    PLAYER_ACTOR_RELOAD_MENU = 1,
    PLAYER_ACTOR_RELOAD_BATTLE_END = 2,
};
void playerActorEnterReload(Task* task, s16 loadSelection, s32 reloadSource);
s32 _playerActorTryStartAutomaticReload(Task* task, s32 attackButton);
/// Begins the reload of the soldier who goes with her.
void actor800100EnterReload(Task* companionTask, s32 animationVariant);

/// PLAYER_ACTOR_MESSAGE_ENTER_SCRIPTED_ATTACK, and its state of GAME_ACTOR_MODE_SCRIPTED.
s32 _playerActorEnterScriptedAttack(Task* task, s32 messageId, TaskMessageWord unused0,
                                    TaskMessageWord unused1);
void _playerActorTickScriptedAttack(Task* task);
