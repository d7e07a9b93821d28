// The hanging pool: all blood sucklers of a room hang from its ceiling. Once the battle has begun two of them
// are on the floor at any time, and whoever hangs farthest from the heroine comes next.
#include "actors/actor_04000/actor_04000.h"

#include "actors/beasts.h"
#include "gameplay/scenes/scene.h"
#include "gameplay/scripts/script.h"
#include "gameplay/views/wanted_view.h"
#include "main/models/angles.h"
#include "main/models/gfx.h"
#include "main/tasks/is_here.h"
#include "main/tasks/task.h"
#include "main/tasks/task_rows.h"
#include "shared/kit/others.h"
#include "stages/saltreach/saltreach_areas.h"

#include <algorithm>

namespace actor_04000 {

namespace {

using namespace suckler;

// Heights grow downwards from the floor at 0, so the ceiling is negative and falling adds to t[1].
constexpr s32 CEILING = -3000;
// Indexed by placement number. The pool has eight places but six hooks, so numbers 6 and 7 join
// without being moved.
constexpr struct {
    s16 x, z;
} _gHooks[] = {{278, 1700}, {700, 1386}, {-30, 1280}, {178, 558}, {542, -242}, {-70, -523}};

constexpr u16 HANG_COMMANDS = 0x1003, COMMAND_HANG = 1;
constexpr u8 BATTLE_VIEW = 5; // she is among them

/// Cleared by the pool's first step. By the number of their placement.
KeptCreature _gActor04000HangingTasksByPlacement[8];
// One slot for each suckler on the floor. _refill fills a slot again once its suckler is dead or
// gone.
KeptCreature _gActor04000ActiveDropTasks[2];

// --- One of them

constexpr s16 WAITS = 50;
constexpr s16 FALL_GROWTH = 10, FALL_GROWTH_STEP = 4;
constexpr s32 NEAR_FLOOR = -299;
constexpr s32 ROLL = 146;
constexpr s16 SHADOW = 96;
constexpr s32 SOUND_ON_TILES = 0x53100006;

// Hands gfxRotMatrixZ at most `most` of the roll still owed, in either direction, and takes that
// off the debt. Once nothing is owed, further calls turn by 0.
void _roll(GfxCoord& root, Work& suckler, s32 most) {
    const s32 roll = std::clamp<s32>(suckler.roll, -most, most);
    gfxRotMatrixZ(&root.coord, roll, 0);
    suckler.roll = static_cast<s16>(suckler.roll - roll);
}

// A limit of HALF_TURN lets _roll pay off all that is left, so it stands upright however long it
// fell. The height snaps to 0 because the fall ends in leaps of a few hundred units.
void _land(Enemy* enemy, GfxCoord& root, Work& suckler) {
    if (isHere(STAGE_SALTREACH_NIGHT, area::SaltreachToilet)) {
        enemySound(enemy, SOUND_ON_TILES, root);
    }
    root.coord.t[1] = 0;
    _roll(root, suckler, HALF_TURN);
    suckler.isAirborne = false;
    suckler.become(SUCKLER_ROUSES);
}

} // namespace

// The number is what stands above the low 12 bits of placeKey: 0x3000 gives 3. From 8 upwards a
// suckler is not kept, so the pool never calls it down. Joining must follow _callAll, which
// empties the table.
void joinPool(Enemy* enemy, Task* task) {
    const u32 number = enemy->placeKey >> 12;
    if (number < std::size(_gActor04000HangingTasksByPlacement)) {
        _gActor04000HangingTasksByPlacement[number] = creatureKeep(enemy);
    }
    enemy->node.state.parts.flags = WORLD_TARGET_NOT_LOCKABLE;
    if (number < std::size(_gHooks)) {
        placeAt(rootOf(task), _gHooks[number].x, CEILING, _gHooks[number].z);
    }
}

void hangs(Enemy* enemy, Task* task) {
    Work& suckler = workOf<Work>(task);
    if (suckler.isNew) {
        sucklerTakeUp(enemy, task, SUCKLER_HANG);
        enemy->node.state.parts.flags = WORLD_TARGET_NOT_LOCKABLE | WORLD_TARGET_KEEP_SCANNED;
        suckler.isAirborne = true;
        gfxRotMatrixZ(&rootOf(task).coord, HALF_TURN, 0);
        return;
    }
    sucklerAnimate(suckler);
}

// Waits WAITS frames, then falls until NEAR_FLOOR. The shadow is drawn before any of that, so it
// already shows during the wait.
void drops(Enemy* enemy, Task* task) {
    Work& suckler = workOf<Work>(task);
    GfxCoord& root = rootOf(task);
    shadowBelow(root, SHADOW, gRoomEffectState->groundShadowShade);
    if (suckler.isNew) {
        sucklerTakeUp(enemy, task, SUCKLER_SLEEP);
        suckler.fallGrowth = FALL_GROWTH;
        // The half turn that hangs() gave it, to be undone on the way down.
        suckler.roll = HALF_TURN;
        suckler.fallSpeed = suckler.timer = 0;
        suckler.isAirborne = true;
        return;
    }
    if (suckler.timer < WAITS) {
        suckler.timer++;
        return;
    }
    // The growth grows too: speeds run 14, 32, 54. From -3000 the 13th step reaches -270 and
    // lands; 12 rolls have then undone 1752 of 2048, and _land turns the other 296.
    suckler.fallGrowth += FALL_GROWTH_STEP;
    suckler.fallSpeed += suckler.fallGrowth;
    root.coord.t[1] += suckler.fallSpeed;
    if (root.coord.t[1] < NEAR_FLOOR) {
        _roll(root, suckler, ROLL);
    } else {
        _land(enemy, root, suckler);
    }
    sucklerAnimate(suckler);
}

// --- The pool

namespace {

/// Null for those that have dropped, burst or gone.
Enemy* _hanging(const KeptCreature& kept) {
    Enemy* const enemy = creatureIfAlive(kept);
    return enemy && workOf<Work>(enemy->task).state == HANGS ? enemy : nullptr;
}

void _callAll(Task* pool) {
    std::ranges::fill(_gActor04000HangingTasksByPlacement, KeptCreature{});
    std::ranges::fill(_gActor04000ActiveDropTasks, KeptCreature{});
    sceneCommandActors({.context = {.key = HANG_COMMANDS}, .command = COMMAND_HANG});
    pool->state++;
}

void _awaitBattle(Task* pool) {
    // Read once, so engaging the battle within the loop cannot release only some of them. All
    // become lockable in one later step, which also moves the pool on.
    const bool isEngaged = gSceneCombatState.signals.parts.battlePhase == SCENE_COMBAT_BATTLE_ENGAGED;
    for (const KeptCreature& kept : _gActor04000HangingTasksByPlacement) {
        Enemy* const enemy = _hanging(kept);
        if (enemy && isEngaged) {
            enemy->node.state.parts.flags = 0;
        } else if (enemy && wantedView() == BATTLE_VIEW) {
            sceneEngageBattle();
        }
    }
    pool->state += isEngaged;
}

Enemy* _farthest() {
    const VECTOR3 her = playerActorPlace();
    Enemy* farthest = nullptr;
    // Below any distance, so one hanging right above her still counts. Empty places score -1 and
    // never win; of equals the lower number stays.
    s32 most = -1;
    for (const KeptCreature& kept : _gActor04000HangingTasksByPlacement) {
        Enemy* const enemy = _hanging(kept);
        const s32 distance = enemy ? groundDistanceTo(rootOf(enemy->task), her) : -1;
        if (distance > most) {
            most = distance;
            farthest = enemy;
        }
    }
    return farthest;
}

// A suckler that drops no longer counts as hanging, so the second slot gets another one. When
// nobody hangs any more, the pool goes on to taskKill, even if one still fights.
void _refill(Task* pool) {
    for (KeptCreature& fighting : _gActor04000ActiveDropTasks) {
        const Enemy* const enemy = creatureIfAlive(fighting);
        if (enemy && enemy->hp > 0) {
            continue;
        }
        Enemy* const next = _farthest();
        fighting = creatureKeep(next);
        if (!next) {
            pool->state++;
            return;
        }
        workOf<Work>(next->task).become(DROPS);
    }
}

void _pool(Task* pool) {
    constexpr TaskFunc PHASES[] = {_callAll, _awaitBattle, _refill, taskKill};
    PHASES[pool->state](pool);
}

} // namespace

} // namespace actor_04000

TaskDesc gActor04000HangingPoolTaskDesc = taskRow(TASK_PRIORITY_CREATURE, actor_04000::_pool);
