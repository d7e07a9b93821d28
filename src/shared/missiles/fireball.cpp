// What creatures throw: a ball of fire in its flight, and where it bursts.
#include "shared/missiles/fireball.h"

#include "gameplay/effects/effect.h"
#include "main/models/angles.h"
#include "main/models/gfx.h"
#include "main/tasks/task.h"
#include "shared/kit/creature.h"
#include "shared/missiles/flight.h"
#include "shared/missiles/glow.h"
#include "vantic/libgte.h"

#include <cstdlib>

namespace {

// Steps a thrown fireball through its states, one call of fireballStep() at a time. _leave()
// allocates the work, copies the thrower's frame, links the collision bodies and detaches the
// task. _fly() moves, draws and steers it until a contact or the timer ends the flight with a
// burst. _linger() then unlinks the bodies and keeps the task for a while before it is destroyed.
enum State : s32 { FIREBALL_LEAVES, FIREBALL_FLIES, FIREBALL_LINGERS };

constexpr s16 LINGER_FRAMES = 60;

struct Work {
    CreatureBody<1> atHer, atCreatures;
    CreatureCapsule<1> sweep; // back to where it was in the frame before
    // Counts the flight down from the kind's lifetime, then the wait after the burst from
    // LINGER_FRAMES.
    s16 timer;
    bool isUnlinked;
};

BodySpec _strike(const FireballKind& kind, WorldCollisionListId list, s32 key) {
    // A key of 0 leaves the pair flag off, though the body is still linked.
    return {.list = list,
            .radius = static_cast<u16>(kind.radius),
            .key = key,
            .flags = static_cast<u16>(key ? WORLD_COLLISION_BODY_PAIR_ENABLED : 0)};
}

void _leave(Enemy* enemy, Task* task, const FireballKind& kind) {
    Work* const fireball = enemyAllocWork<Work>(enemy, task);
    if (!fireball) {
        return;
    }
    // Read from the parent, so everything taken from the thrower must come before
    // taskDetachFromParent().
    const Task* const thrower = task->parent;
    GfxCoord& coord = rootOf(task);
    VECTOR offset;
    coord.parent = &gGfxViewCoord;
    // The thrower's root coord is copied as it stands and hung under the view, which gives the
    // same place only if the thrower's root hangs there too.
    coord.coord = rootOf(thrower).coord;
    ApplyMatrixLV(&coord.coord, &kind.leaves, &offset);
    moveBy(coord.coord, offset);
    coord.composeStamp = 0;

    const FireballAttack attack = kind.attack(thrower);
    linkBody(task, fireball->atHer, _strike(kind, WORLD_COLLISION_LIST_ENEMY_ATTACKS, attack.onHer));
    linkBody(task, fireball->atCreatures,
             _strike(kind, WORLD_COLLISION_LIST_PLAYER_ATTACKS, attack.onCreatures));
    // Reaches from the fireball's origin back along z, against the way that _fly() moves it.
    linkCapsule(task, fireball->sweep,
                {.list = WORLD_COLLISION_LIST_ENEMY_ATTACKS,
                 .ends = {{}, {0, 0, static_cast<s16>(-kind.probe), 0}},
                 .radii = {1, 1},
                 .flags = WORLD_COLLISION_BODY_GRID_ENABLED | WORLD_COLLISION_BODY_CLIP_TO_GRID_CONTACT});
    fireball->timer = kind.lifetime;
    taskDetachFromParent(task);
    task->state = FIREBALL_FLIES;
}

/// Over the north it may take the long way round: the headings are compared as they are.
void _turnTowardHer(GfxCoord& coord, s32 rate) {
    const s32 wanted = yawTo(coord, playerActorPlace());
    const s32 heading = ratan2(coord.coord.m[0][2], coord.coord.m[2][2]) & YAW_MASK;
    const s32 turn = wanted - heading;
    // Picks the shorter way, also across the end of the circle: from 4000 to 100 the turn is
    // -3900, below minus half a turn, so it goes rightwards. At a rate of 32 the next heading is
    // 4032.
    const bool isRightwards = (turn > 0 && turn <= HALF_TURN) || turn < -HALF_TURN;
    const s32 next = std::abs(turn) <= rate ? wanted : heading + (isRightwards ? rate : -rate);
    gfxRotMatrixY(&coord.coord, next, 1);
}

void _fly(Task* task, const FireballKind& kind) {
    GfxCoord& coord = rootOf(task);
    const CreatureGate gate = modelGate(task);
    if (gate == CREATURE_HIDDEN) {
        return;
    }
    // A pause still draws the glow, but doesn't move the ball or count its timer down.
    if (gate == CREATURE_PAUSED) {
        fireballDrawGlow(coord, kind.glow);
        return;
    }
    Work& fireball = workOf<Work>(task);
    // Column 2 of the matrix is the way ahead, with 4096 as one: at speed 200, a 4096 here moves
    // it 200 units along x. The height isn't touched.
    coord.coord.t[0] += coord.coord.m[0][2] * kind.speed >> 12;
    coord.coord.t[2] += coord.coord.m[2][2] * kind.speed >> 12;
    coord.composeStamp = 0;
    // The glow is drawn from the composed frame, so this has to follow the move.
    actorRenderComposeCoord(&coord);
    fireballDrawGlow(coord, kind.glow);

    // Must be read before the contacts are cleared on the next line.
    const bool isBlocked = stopsFlight(fireball.sweep.contacts[0]);
    worldCollisionClearContacts(fireball.sweep.contacts);
    if (kind.turnRate) {
        _turnTowardHer(coord, kind.turnRate);
    }
    // The countdown stands first, so it runs in every frame of flight, whatever else ends it.
    if (--fireball.timer <= 0 || isBlocked || touchesAnything(fireball.atHer) ||
        touchesAnything(fireball.atCreatures)) {
        effectSpawn(*kind.burst, &coord, 0, nullptr);
        task->state = FIREBALL_LINGERS;
    }
}

/// Its burst still plays at its frame.
void _linger(Enemy* enemy, Task* task) {
    Work& fireball = workOf<Work>(task);
    // The first call takes the bodies out, so the burst strikes nobody, and starts the wait. The
    // 60th call after it destroys the enemy.
    if (!fireball.isUnlinked) {
        unlinkBodiesIn(&fireball, sizeof fireball);
        fireball.isUnlinked = true;
        fireball.timer = LINGER_FRAMES;
    } else if (--fireball.timer <= 0) {
        enemyDestroy(enemy, task);
    }
}

} // namespace

void fireballStep(Task* fireball, const FireballKind& kind) {
    switch (fireball->state) {
    case FIREBALL_LEAVES:
        _leave(enemyOf(fireball), fireball, kind);
        break;
    case FIREBALL_FLIES:
        _fly(fireball, kind);
        break;
    default:
        _linger(enemyOf(fireball), fireball);
    }
}
