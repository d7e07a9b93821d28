// What creatures spit, in the air and where it bursts.
#include "shared/missiles/spit.h"

#include "gameplay/combat/damage.h"
#include "gameplay/effects/projectile_glow.h"
#include "main/memory/random.h"
#include "main/models/coord_math.h"
#include "main/models/gfx.h"
#include "main/tasks/task.h"
#include "shared/kit/creature.h"
#include "vantic/libgte.h"

namespace {

enum State : s32 { SPIT_LAUNCHES, SPIT_FLIES, SPIT_LINGERS };

// Heights grow downwards, so a positive gravity pulls the spit towards the floor.
constexpr s16 GRAVITY = 10, RADIUS = 150, LINGER_FRAMES = 30;
// As 4096 stands for one, this is -0.75: a floor's normal lies within about 41 degrees of straight
// up.
constexpr s16 FLOOR_SLOPE = -3072; // its normal, upwards

struct Work {
    CreatureCapsule<1> strike; // back to where it was in the frame before
    KeptEffect glow;
    SVECTOR velocity;
    // Counts down the lifetime in flight, and from the burst on the frames that it lingers.
    s16 timer;
};

Work* _allocWork(Task* spit) {
    Work* const work = static_cast<Work*>(memCalloc(sizeof(Work), false));
    if (work) {
        spit->work = work;
        spit->release = [](Task* task) { creatureLetGo(task, task->work, sizeof(Work)); };
    }
    return work;
}

// Takes 4096 as one: a way of 4096 at speed 30 gives 30, and a speed of -4096 turns a vector
// round.
SVECTOR _scaled(const SVECTOR& way, s32 speed) {
    return shortVector(way.vx * speed >> 12, way.vy * speed >> 12, way.vz * speed >> 12);
}

/// From the part's frame it only takes its way: from then on it stands upright in the room.
void _leave(Task* spit, Work& work, const SpitKind& kind) {
    MATRIX& frame = rootOf(spit).coord;
    const SVECTOR aim = kind.aim(spit->spawnArg1.value);
    SVECTOR way;
    // The aim is told in the part's frame, so it must be turned into the room before gfxRotMatrixY
    // changes that frame.
    ApplyMatrixSV(&frame, &aim, &way);
    // A slowest of 30 gives a speed of 30 to 61. The order of the random draws is fixed: first the
    // aim's, then this one, then the drop below.
    work.velocity = _scaled(way, kind.slowest + (randomNext() & 31));
    gfxRotMatrixY(&frame, 0, 1);
    moveBy(frame, work.velocity.vx, randomNext() & 127, work.velocity.vz);
}

/// False when there is no memory: it is gone then.
bool _launch(Task* spit, const SpitKind& kind) {
    Work* const work = _allocWork(spit);
    if (!work) {
        taskKill(spit);
        return false;
    }
    // The glow is optional: without one the spit still flies and strikes.
    if (EffectWork* const glow = effectSpawn(EFFECT_PROJECTILE_GLOW_SPRITE, &rootOf(spit), 0, nullptr)) {
        work->glow = effectKeep(glow);
        taskReparent(spit, glow->task);
    }
    _leave(spit, *work, kind);
    linkCapsule(spit, work->strike,
                {.list = WORLD_COLLISION_LIST_ENEMY_ATTACKS,
                 .radii = {RADIUS, RADIUS},
                 .key = damagePackAttackKey(kind.attack, 0),
                 .flags = WORLD_COLLISION_BODY_PAIR_ENABLED | WORLD_COLLISION_BODY_GRID_ENABLED});
    work->timer = kind.lifetime;
    kind.sound(spit, SPIT_LEAVES);
    spit->state = SPIT_FLIES;
    return true;
}

/// Flat on a floor, in all directions from whatever else it meets.
void _burst(Task* spit, Work& work, const SpitKind& kind, const WorldCollisionContact& met) {
    const bool isFloor =
        met.parts.kind == WORLD_COLLISION_KIND_GRID && met.response.direction.vy < FLOOR_SLOPE;
    if (const EffectWork* const glow = effectIfAlive(work.glow)) {
        glow->task->spawnArg1 =
            isFloor ? EFFECT_PROJECTILE_GLOW_QUAD_BURST : EFFECT_PROJECTILE_GLOW_PARTICLE_BURST;
    }
    kind.sound(spit, SPIT_BURSTS);
    // Off the list it can strike nobody else while it lingers. The task itself stays for 30 more
    // steps, and with it the glow, which is its child.
    worldCollisionUnlinkBody(&work.strike.body);
    work.timer = LINGER_FRAMES;
    spit->state = SPIT_LINGERS;
}

void _fly(Task* spit, Work& work, const SpitKind& kind) {
    GfxCoord& root = rootOf(spit);
    // The spit's frame isn't turned, so the negated velocity points to where it was before this
    // move. The capsule thus covers the whole step, and a fast spit doesn't jump over something
    // thin.
    work.strike.shape.ends[1] = _scaled(work.velocity, -4096);
    moveBy(root.coord, work.velocity);
    root.composeStamp = 0;
    // Added after the move, so that the capsule's tail and the step use the same velocity. From a
    // vy of 0 it falls by 0, 10, then 20 units.
    work.velocity.vy += GRAVITY;
    // A hit goes before the end of the lifetime. When time runs out it vanishes without burst or
    // sound; a lifetime of 1 ends in the frame of its launch.
    if (touchesAnything(work.strike)) {
        _burst(spit, work, kind, work.strike.contacts[0]);
    } else if (kind.lifetime && --work.timer <= 0) {
        taskKill(spit);
    }
}

} // namespace

void spitLaunch(Task* thrower, TaskDesc* table, s32 row, s32 part, const SVECTOR& point, s32 bearing) {
    if (Task* const spit = taskSpawnFromTable(table, row, bearing, nullptr)) {
        // Gives the root the part's rotation as well as the place; _leave() reads its direction
        // from there at the first step.
        actorRenderCopyCoordBodyTransform(spit, &partOf(thrower, part), &point);
        taskReparent(thrower, spit);
    }
}

void spitStep(Task* spit, const SpitKind& kind) {
    if (modelGate(spit) != CREATURE_RUNS) {
        return;
    }
    // After a launch the same step goes on to fly. After a failed one there is no work, so nothing
    // below may run.
    if (spit->state == SPIT_LAUNCHES && !_launch(spit, kind)) {
        return;
    }
    Work& work = workOf<Work>(spit);
    if (spit->state == SPIT_FLIES) {
        _fly(spit, work, kind);
    } else if (--work.timer <= 0) {
        taskKill(spit);
    }
}
