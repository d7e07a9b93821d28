// What all creatures and characters of a room have in common, and how they come and go.
#pragma once

#include "gameplay/combat/combat.h"
#include "gameplay/combat/targets.h"
#include "main/models/coord.h"
#include "main/tasks/task_types.h"

#include <cstddef>

struct AreaPlacement;
struct WorldCollisionContact;

/// One constant row for each kind of creature.
struct EnemyParams {
    const DamageAttack* attacks;
    u16 hpMax;
    u16 exp, bp; // what it pays
    u8 mp;
    u8 critChance;   // 0 for never, 100 for the usual
    u8 buildupSteps; // 0: it can't be stunned
    u8 damageOverTimeChance;
    u8 damageOverTimeTicks; // 0 never wears off
};

constexpr u16 ENEMY_WORK_PLACED = 0x900; // of workType: its high byte marks what a placement spawned

/// reactionFlags
constexpr u8 ENEMY_REACTION_STAGGERED = 0x1;
constexpr u8 ENEMY_REACTION_BUILDUP = 0x2;
constexpr u8 ENEMY_REACTION_DAMAGE_OVER_TIME = 0xC;

struct Enemy {
    Task* task;
    MATRIX* field_4; // for the module: mostly the root's
    /// Area in bits 0 to 7, stage in 8 to 11, number of the placement in 12 to 15; others have a key of their
    /// own.
    u16 placeKey;
    u16 workType;
    s32 waitTicks;
    WorldTargetNode node;
    GfxCoord* coord; // what targets and hits follow
    VECTOR3 bodyPos; // the body's middle in that frame
    VECTOR3 playerRelPos;
    AreaPlacement* place; // null for those that no placement spawned
    s16 hp;
    u16 hpMax;
    u8 spawnState; // 0 fresh, else what its saved pose remembers
    u8 reactionFlags;
    u8 colorMode; // bits 0 and 1 now, 2 and 3 before, 7 a hit's flash
    s8 colorBlend;
    const EnemyParams* param;
    WorldCollisionContact* recs; // what the player's attacks write into
    u8 buildupStep;
    u8 damageOverTimeDelay;
    u8 damageOverTimePulse;
    u8 buildupTimer;
    u8 damageOverTimeGrade;
    u8 buildupGrade;
    u16 keptMark; // by creatureKeep(); 0 for none
};

/// A task's `spawnArg2` holds its record.
inline Enemy* enemyOf(const Task* task) {
    return static_cast<Enemy*>(task->spawnArg2.pointer);
}
inline Enemy* enemyOfTargetNode(const WorldTargetNode* node) {
    const char* const address = reinterpret_cast<const char*>(node) - offsetof(Enemy, node);
    return reinterpret_cast<Enemy*>(const_cast<char*>(address));
}

using EnemyTaskFunc = void (*)(Enemy*, Task*);
using EnemyTaskFuncTable3 = EnemyTaskFunc[3];
using EnemyTaskFuncTable4 = EnemyTaskFunc[4];
using EnemyTaskFuncTable5 = EnemyTaskFunc[5];

/// Under the parent's task, or under the scene manager when there is no parent. Null when memory is out.
Enemy* enemySpawnFromTable(TaskDesc* table, s32 taskIndex, s32 spawnArg, Enemy* parent);
/// What spawning shares: the record of a task that is there already. Null, and the task is gone, when memory
/// is out.
Enemy* enemyAttachRecord(Task* task, Enemy* parent);
void enemyDestroy(Enemy* enemy, Task* task);
void enemyTaskExit(Task* task);
void enemyTeardownDelayTask(Task* task);
