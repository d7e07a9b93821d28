// What each weapon is like in the heroine's hand, by PlayerStatus::weapon.
#pragma once

#include "gameplay/collision/collision.h"
#include "main/tasks/task_types.h"

constexpr s32 PLAYER_ACTOR_WEAPONS = 33;

/// One frame of an attack.
extern const TaskFunc _gPlayerActorWeaponAttacks[PLAYER_ACTOR_WEAPONS];
/// True for weapons whose second attack button has a load of its own. Else both use the first.
extern const bool _gPlayerActorWeaponLoadsByButton[PLAYER_ACTOR_WEAPONS];
/// The attacks that need no load, blades and blows, by attack button - 1.
extern const u8 _gPlayerActorWeaponLoadFreeAttacks[PLAYER_ACTOR_WEAPONS][2];
/// How far she turns towards her target in a frame, in 4096ths.
extern const s16 _gPlayerActorWeaponAimYawSteps[PLAYER_ACTOR_WEAPONS];
/// Where the line begins along which it hits, and where it is aimed from: both in the weapon's frame.
extern const VECTOR _gPlayerActorWeaponCapsuleOffsets[PLAYER_ACTOR_WEAPONS];
extern const SVECTOR _gPlayerActorWeaponAimOrigins[PLAYER_ACTOR_WEAPONS];
