// The stinger's fireball: flies ahead at the height of its head, turns a little after the heroine, and
// bursts.
#include "actors/actor_00300/actor_00300.h"
#include "gameplay/combat/damage.h"
#include "gameplay/effects/effect.h"
#include "main/models/gfx.h"
#include "main/tasks/task.h"
#include "shared/actor/glow.h"
#include "vantic/libgte.h"

#include <cstdlib>

namespace actor_00300 {

namespace {

constexpr VECTOR LAUNCH_OFFSET = {0, -1500, 800, 0};
constexpr s16 FLIGHT_FRAMES = 30, LINGER_FRAMES = 60;
constexpr s32 TURN_RATE = 12, HALF_TURN = 2048;
constexpr s32 GLOW_EXTENT = 1536;

struct FireballWork {
    CreatureBody<1> strike;
    CreatureCapsule<1> sweep; // back to where it was in the frame before
    s16 timer;
    bool isUnlinked;
};

constexpr CapsuleSpec _gSweep = {
    .list = WORLD_COLLISION_LIST_ENEMY_ATTACKS,
    .ends = {{}, {0, 0, -420, 0}},
    .radii = {1, 1},
    .flags = WORLD_COLLISION_BODY_GRID_ENABLED | WORLD_COLLISION_BODY_CLIP_TO_GRID_CONTACT,
};

/// From its thrower, whom it outlives.
void _spawn(Enemy* enemy, Task* task) {
    FireballWork* const fireball = enemyAllocWork<FireballWork>(enemy, task);
    if (!fireball) {
        return;
    }
    const Task* const thrower = task->parent;
    GfxCoord& coord = rootOf(task);
    VECTOR offset;
    coord.parent = &gGfxViewCoord;
    coord.coord = rootOf(thrower).coord;
    ApplyMatrixLV(&coord.coord, &LAUNCH_OFFSET, &offset);
    coord.coord.t[0] += offset.vx;
    coord.coord.t[1] += offset.vy;
    coord.coord.t[2] += offset.vz;
    coord.composeStamp = 0;
    linkBody(task, fireball->strike,
             {.list = WORLD_COLLISION_LIST_ENEMY_ATTACKS,
              .radius = 450,
              .key = damagePackEnemyAttackKey(enemyOf(thrower), workOf<Work>(thrower).fireballAttack),
              .flags = WORLD_COLLISION_BODY_PAIR_ENABLED});
    linkCapsule(task, fireball->sweep, _gSweep);
    fireball->timer = FLIGHT_FRAMES;
    taskDetachFromParent(task);
    task->state = TASK_UPDATE;
}

/// Over the north it may take the long way round: the headings are compared as they are.
void _turnTowardHer(GfxCoord& coord) {
    const s32 wanted = yawTo(coord, playerActorPlace());
    const s32 heading = ratan2(coord.coord.m[0][2], coord.coord.m[2][2]) & YAW_MASK;
    const s32 turn = wanted - heading;
    const bool isRightwards = (turn > 0 && turn <= HALF_TURN) || turn < -HALF_TURN;
    const s32 next = std::abs(turn) <= TURN_RATE ? wanted : heading + (isRightwards ? TURN_RATE : -TURN_RATE);
    gfxRotMatrixY(&coord.coord, next, 1);
}

bool _isBlocked(const WorldCollisionContact& contact) {
    if (!contact.key) {
        return false;
    }
    const WorldCollisionSurfaceProperties* const surface =
        worldCollisionSurfaceProperties(worldCollisionSurfaceClassFromKey(contact.key));
    return !surface || !surface->probePassThrough;
}

void _fly(Enemy*, Task* task) {
    GfxCoord& coord = rootOf(task);
    if (gSceneCombatState.actorControl == SCENE_COMBAT_ACTORS_HIDDEN) {
        return;
    }
    if (gSceneCombatState.actorControl == SCENE_COMBAT_ACTORS_PAUSED) {
        fireballDrawGlow(coord, GLOW_EXTENT);
        return;
    }
    FireballWork& fireball = workOf<FireballWork>(task);
    coord.coord.t[0] += coord.coord.m[0][2] * 25 >> 8;
    coord.coord.t[2] += coord.coord.m[2][2] * 25 >> 8;
    coord.composeStamp = 0;
    actorRenderComposeCoord(&coord);
    fireballDrawGlow(coord, GLOW_EXTENT);

    const bool isBlocked = _isBlocked(fireball.sweep.contacts[0]);
    worldCollisionClearContacts(fireball.sweep.contacts);
    _turnTowardHer(coord);
    if (--fireball.timer <= 0 || isBlocked || touchesAnything(fireball.strike)) {
        effectSpawn(gRoomEffectOrangeBurstId, &coord, 0, nullptr);
        task->state = TASK_DEATH;
    }
}

/// Its burst still plays at its frame.
void _linger(Enemy* enemy, Task* task) {
    FireballWork& fireball = workOf<FireballWork>(task);
    if (!fireball.isUnlinked) {
        unlinkBodiesIn(&fireball, sizeof fireball);
        fireball.isUnlinked = true;
        fireball.timer = LINGER_FRAMES;
    } else if (--fireball.timer <= 0) {
        enemyDestroy(enemy, task);
    }
}

constexpr EnemyTaskFunc _gStates[] = {_spawn, _fly, _linger};

} // namespace

void fireballTask(Task* task) {
    enemyTask<_gStates>(task);
}

} // namespace actor_00300
