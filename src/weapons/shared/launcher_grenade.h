// Grenades that a launcher fires: they fall, slow down, and burst on a creature, on most walls and floors, or
// in the air when their time is over.
#pragma once

#include "gameplay/combat/damage_tables.h"
#include "main/models/coord.h"
#include "main/tasks/task_types.h"

// The task's first spawn argument: the round's WeaponAttack, the launcher's PlayerActorWeapon from bit 8 on,
// and:
constexpr s32 PLAYER_ACTOR_GRENADE_MUZZLE_ROW_SHIFT = 16; // 0 or 1, a longer barrel
constexpr s32 PLAYER_ACTOR_GRENADE_COMPANION_SHOT = 0x100000;

struct LauncherGrenade {
    SVECTOR muzzle;              // where it leaves the launcher, whose barrel leads along y
    s32 slowness;                // its first step is 4096 / this, and a frame later it is slower
    bool liesAlongZ;             // else its model lies along y, as the launcher does
    s32 tailShift;               // how long a line behind it meets walls, from its slowness
    s32 fuse;                    // it bursts when it is slower than this, in 65536ths
    s32 burstSound;              // of the launcher's
    s32 (*roundNow)() = nullptr; // what bursts; null for the round that was fired
};
/// One frame of the grenade's task.
void flyGrenade(Task* task, const LauncherGrenade& grenade);
/// One frame of a grenade whose launcher the spawn argument tells.
void flyGrenade(Task* task);
