// The rat: rests, wanders, runs at whoever touches its sensor, bites and backs off.
#include "actors/actor_00700/actor_00700.h"
#include "actors/actors.h"
#include "gameplay/combat/damage.h"
#include "gameplay/combat/object_fields.h"
#include "main/memory/random.h"
#include "main/tasks/task_rows.h"
#include "port/assets/asset_rows.h"
#include "shared/actor/creature.h"
#include "shared/actor/death.h"
#include "vantic/libgte.h"

#include <cstdlib>

using namespace actor_00700;

namespace {

constexpr s32 RAT_PARTS = 7;
CY_MODEL("actor_100700", _gRatAndMothRatBody, RAT_PARTS);

#define CREATURE_DATA "actor_100700"
#define CREATURE_PARTS RAT_PARTS
#define CREATURE_CLIPS(CLIP)                                                                                 \
    CLIP(IDLE, _gRatAndMothRatIdleClip, 3)                                                                   \
    CLIP(RUN, _gRatAndMothRatRunClip, 3)                                                                     \
    CLIP(BACK_OFF, _gRatAndMothRatBackOffClip, 0)                                                            \
    CLIP(ATTACK, _gRatAndMothRatBiteClip, 2)                                                                 \
    CLIP(HURT, _gRatAndMothRatHurtClip, 0)                                                                   \
    CLIP(COLLAPSE, _gRatAndMothRatCollapseClip, 3)                                                           \
    CLIP(WALK, _gRatAndMothRatWalkClip, 0)                                                                   \
    CLIP(BUILDUP_HOLD, _gRatAndMothRatBuildupHoldClip, 0)                                                    \
    CLIP(STAGGER_RECOVER, _gRatAndMothRatStaggerRecoverClip, 0)                                              \
    CLIP(STAGGER, _gRatAndMothRatStaggerClip, 0)
#include "shared/actor/clip_table.h"

// --- Its numbers. Angles have 4096 to the turn, times are in frames, speeds in units a frame.

constexpr DamageAttack _gRatAttack = {.power = 6, .reaction = 3}; // poison
constexpr EnemyParams _gRatParams = {
    .attacks = &_gRatAttack,
    .hpMax = 18,
    .exp = 4,
    .bp = 22,
    .mp = 1,
    .critChance = 100,
    .buildupSteps = 20,
    .damageOverTimeChance = 100,
};

constexpr s32 RAT_HIT_COORD_INDEX = 4; // its body
constexpr BodySpec _gRatSensor = {
    .list = WORLD_COLLISION_LIST_ENEMY_ATTACKS,
    .pos = {0, 0, 750, 0},
    .radius = 300,
    .flags = WORLD_COLLISION_BODY_PAIR_ENABLED,
};
constexpr BodySpec _gRatHit = {
    .list = WORLD_COLLISION_LIST_ENEMY_BODIES,
    .frame = RAT_HIT_COORD_INDEX,
    .radius = 150,
    .key = RAT_BODY_KEY,
    .flags = WORLD_COLLISION_BODY_PAIR_ENABLED,
};
constexpr BodySpec _gRatGrid = {
    .list = WORLD_COLLISION_LIST_ENEMY_BODIES,
    .pos = {0, -250, 0, 0},
    .radius = 250,
    .key = RAT_BODY_KEY,
    .flags = WORLD_COLLISION_BODY_GRID_ENABLED | WORLD_COLLISION_BODY_FLOOR_QUERY,
};
constexpr BodySpec _gRatBite = {
    .list = WORLD_COLLISION_LIST_ENEMY_ATTACKS,
    .pos = {0, 0, 500, 0},
    .radius = 200,
    .attack = &_gRatAttack, // it is on only while the jaws close
};

// Chances out of 16, by the row of its placement.
constexpr u8 _gRatWalkChance[] = {2, 4, 4, 8, 8, 6, 10, 3};
constexpr u8 _gRatRunChance[] = {1, 2, 5, 10, 12, 12, 12, 14};
constexpr u8 _gRatAttackRepeatChance[] = {0, 0, 4, 8, 12, 12, 13, 16};

constexpr u8 _gRatWalkFrames[] = {15, 20, 25, 30, 32, 34, 36, 38, 40, 42, 44, 46, 48, 53, 58, 63};
constexpr u8 _gRatRunFrames[] = {10, 11, 12, 13, 14, 16, 18, 20, 22, 24, 26, 28, 29, 30, 31, 32};

constexpr s16 RAT_REST_FRAMES = 30;
constexpr s16 RAT_WALK_SPEED = 20;
constexpr s16 RAT_RUN_SPEED = 50;
constexpr s16 RAT_RETREAT_SPEED = -120;
constexpr s16 RAT_KNOCKBACK_SPEED = -50;
constexpr s16 RAT_WANDER_TURN_RATE = 25;
constexpr s32 RAT_BITE_DISTANCE = 700;
constexpr s32 RAT_BITE_AIM = 50; // how far off its aim may be

// --- What it remembers

enum RatTaskState : s32 { RAT_TASK_SPAWN, RAT_TASK_UPDATE, RAT_TASK_DEATH };

enum RatMode : s16 {
    RAT_MODE_IDLE,
    RAT_MODE_ATTACK,
    RAT_MODE_STAGGER,
    RAT_MODE_BUILDUP,
    RAT_MODE_HURT,
    RAT_MODE_DEAD,
    RAT_MODE_COUNT
};
// The steps of each mode; all begin at 0.
enum RatIdleStep : s16 { RAT_IDLE_STEP_REST, RAT_IDLE_STEP_WALK, RAT_IDLE_STEP_RUN };
enum RatAttackStep : s16 { RAT_ATTACK_STEP_APPROACH, RAT_ATTACK_STEP_BITE, RAT_ATTACK_STEP_RETREAT };
enum RatStaggerStep : s16 { RAT_STAGGER_STEP_BEGIN, RAT_STAGGER_STEP_KNOCKBACK, RAT_STAGGER_STEP_RECOVER };
enum RatBuildupStep : s16 {
    RAT_BUILDUP_STEP_BEGIN,
    RAT_BUILDUP_STEP_COLLAPSE,
    RAT_BUILDUP_STEP_WAIT,
    RAT_BUILDUP_STEP_HOLD
};
enum RatHurtStep : s16 { RAT_HURT_STEP_BEGIN, RAT_HURT_STEP_RECOVER };

struct RatWork {
    ClipPlayer<RAT_PARTS> rig;
    ModelLight light;
    CreatureBody<1> sensor, bite;
    CreatureBody<3> hit;
    CreatureBody<4> grid;
    HitMemory hits;
    CreatureDeath death;
    VECTOR3 previousPosition;
    SVECTOR staggerDir; // towards the heroine, of length 4096
    s32 preyKey;        // of whoever touched its sensor
    s16 mode, step, timer;
    s16 forwardSpeed, turnRate, yaw, targetYaw;
    s16 wanderTimer, idleSoundTimer;
    bool attackRequested;
    bool knockedDown;
    bool buildupHeld; // stunned: hits don't make it flinch
};

void _ratEnter(RatWork& rat, RatMode mode, s16 step = 0) {
    rat.mode = mode;
    rat.step = step;
}

void _ratStand(RatWork& rat) {
    rat.forwardSpeed = 0;
    rat.turnRate = 0;
}

void _ratCalmDown(RatWork& rat, bool attacksAtOnce) {
    _ratEnter(rat, RAT_MODE_IDLE);
    rat.rig.clip = CLIP_IDLE;
    rat.timer = 0;
    rat.attackRequested = attacksAtOnce;
}

// --- It rests and wanders. Replays count the random numbers: each is drawn only where it stands.

void _ratRoam(RatWork& rat, RatIdleStep step, CreatureClip clip, s16 frames) {
    rat.step = step;
    rat.rig.clip = clip;
    rat.timer = frames;
}

void _ratRest(RatWork& rat, s32 row) {
    setBodyOn(rat.sensor.body, true);
    if (++rat.timer < RAT_REST_FRAMES) {
        return;
    }
    if ((randomNext() & 15) < _gRatWalkChance[row]) {
        _ratRoam(rat, RAT_IDLE_STEP_WALK, CLIP_WALK, _gRatWalkFrames[randomNext() & 15]);
    } else if ((randomNext() & 15) < _gRatRunChance[row]) {
        _ratRoam(rat, RAT_IDLE_STEP_RUN, CLIP_RUN, _gRatRunFrames[randomNext() & 15]);
    } else {
        rat.timer = 0;
    }
}

void _ratLookAround(RatWork& rat) {
    if (--rat.wanderTimer > 0) {
        return;
    }
    rat.turnRate = RAT_WANDER_TURN_RATE;
    rat.wanderTimer = randomNext() & 31;
    rat.targetYaw = static_cast<s16>((rat.yaw + randomSwing(1023)) & YAW_MASK);
}

void _ratIdle(Enemy* enemy, Task* task, RatWork& rat) {
    constexpr s16 SPEEDS[] = {0, RAT_WALK_SPEED, RAT_RUN_SPEED};
    rat.forwardSpeed = SPEEDS[rat.step];
    if (rat.step == RAT_IDLE_STEP_REST) {
        _ratRest(rat, placementRow(enemy));
    } else if (--rat.timer <= 0) {
        _ratRoam(rat, RAT_IDLE_STEP_REST, CLIP_IDLE, 0);
    }
    _ratLookAround(rat);

    if (rat.attackRequested) {
        rat.attackRequested = false;
        _ratEnter(rat, RAT_MODE_ATTACK);
        rat.rig.clip = CLIP_RUN;
        rat.timer = (randomNext() & 31) + 60;
        enemySound(enemy, RAT_SOUND_ALERT, rootOf(task));
    }
    if (--rat.idleSoundTimer <= 0) {
        rat.idleSoundTimer = (randomNext() & 127) + 150;
        enemySound(enemy, RAT_SOUND_IDLE, rootOf(task));
    }
}

// --- It attacks

void _ratApproach(const GfxCoord& root, RatWork& rat) {
    sceneEngageBattle();
    const VECTOR3 prey = playerActorPlace(rat.preyKey);
    rat.targetYaw = yawTo(root, prey);
    rat.turnRate = RAT_WANDER_TURN_RATE;
    if (--rat.timer <= 0) {
        _ratCalmDown(rat, false);
    } else if (groundDistanceTo(root, prey) >= RAT_BITE_DISTANCE) {
        rat.forwardSpeed = RAT_RUN_SPEED;
    } else if (std::abs(yawDifference(rat.yaw, rat.targetYaw)) >= RAT_BITE_AIM) {
        rat.forwardSpeed = 0;
    } else {
        _ratStand(rat);
        rat.step = RAT_ATTACK_STEP_BITE;
        rat.rig.clip = CLIP_ATTACK;
    }
}

void _ratBite(RatWork& rat) {
    if (rat.rig.frame == 20) {
        setBodyOn(rat.bite.body, true);
    } else if (rat.rig.frame >= 32) {
        setBodyOn(rat.bite.body, false);
        rat.step = RAT_ATTACK_STEP_RETREAT;
        rat.rig.clip = CLIP_BACK_OFF;
    }
}

void _ratRetreat(Enemy* enemy, const GfxCoord& root, RatWork& rat) {
    rat.forwardSpeed = rat.rig.frame < 11 ? RAT_RETREAT_SPEED : s16{0};
    if (rat.rig.frame < 31) {
        return;
    }
    enemySound(enemy, RAT_SOUND_ATTACK_RECOVER, root);
    if ((randomNext() & 15) < _gRatAttackRepeatChance[placementRow(enemy)]) {
        rat.step = RAT_ATTACK_STEP_APPROACH; // in what is left of its time
        rat.rig.clip = CLIP_RUN;
    } else {
        _ratCalmDown(rat, false);
        rat.wanderTimer = 0;
    }
}

void _ratAttack(Enemy* enemy, Task* task, RatWork& rat) {
    switch (rat.step) {
    case RAT_ATTACK_STEP_APPROACH:
        return _ratApproach(rootOf(task), rat);
    case RAT_ATTACK_STEP_BITE:
        return _ratBite(rat);
    case RAT_ATTACK_STEP_RETREAT:
        return _ratRetreat(enemy, rootOf(task), rat);
    }
}

// --- What hits do to it

void _ratBeginStagger(const GfxCoord& root, RatWork& rat) {
    _ratStand(rat);
    rat.knockedDown = true;
    rat.step = RAT_STAGGER_STEP_KNOCKBACK;
    rat.rig.restart(CLIP_STAGGER);
    rat.timer = (randomNext() & 31) + 15;
    const VECTOR3 heroine = playerActorPlace();
    const VECTOR towards = {heroine.vx - root.coord.t[0], heroine.vy - root.coord.t[1],
                            heroine.vz - root.coord.t[2], 0};
    VectorNormalS(&towards, &rat.staggerDir);
}

/// It slides away from her and spins.
void _ratKnockback(const Enemy* enemy, GfxCoord& root, RatWork& rat) {
    const s16 frame = rat.rig.frame;
    if (frame <= 14) {
        root.coord.t[0] += rat.staggerDir.vx * RAT_KNOCKBACK_SPEED >> 12;
        root.coord.t[2] += rat.staggerDir.vz * RAT_KNOCKBACK_SPEED >> 12;
    }
    rat.turnRate = 0;
    if (frame >= 6 && frame <= 14) {
        rat.targetYaw = (rat.targetYaw + 1479) & YAW_MASK;
        rat.turnRate = 147;
    }
    if (--rat.timer > 0) {
        return;
    }
    if (enemy->reactionFlags & ENEMY_REACTION_BUILDUP) {
        _ratEnter(rat, RAT_MODE_BUILDUP, RAT_BUILDUP_STEP_HOLD);
        rat.rig.clip = CLIP_BUILDUP_HOLD;
    } else {
        rat.step = RAT_STAGGER_STEP_RECOVER;
        rat.rig.clip = CLIP_STAGGER_RECOVER;
    }
}

void _ratStagger(Enemy* enemy, Task* task, RatWork& rat) {
    if (rat.step == RAT_STAGGER_STEP_BEGIN) {
        _ratBeginStagger(rootOf(task), rat);
    } else if (rat.step == RAT_STAGGER_STEP_KNOCKBACK) {
        _ratKnockback(enemy, rootOf(task), rat);
    } else if (rat.rig.frame >= 32) {
        rat.knockedDown = false;
        _ratCalmDown(rat, true);
    }
}

/// It lies stunned until the build-up wears off.
void _ratBuildup(Enemy* enemy, Task*, RatWork& rat) {
    switch (rat.step) {
    case RAT_BUILDUP_STEP_BEGIN:
        _ratStand(rat);
        if (rat.knockedDown) {
            rat.timer = randomNext() & 15;
            rat.step = RAT_BUILDUP_STEP_WAIT;
            rat.rig.restart(rat.rig.clip);
        } else {
            rat.step = RAT_BUILDUP_STEP_COLLAPSE;
            rat.rig.restart(CLIP_COLLAPSE);
        }
        rat.knockedDown = true;
        return;
    case RAT_BUILDUP_STEP_COLLAPSE:
        if (rat.rig.frame >= 29) {
            rat.step = RAT_BUILDUP_STEP_WAIT;
            rat.timer = randomNext() & 15;
        }
        return;
    case RAT_BUILDUP_STEP_WAIT:
        if (--rat.timer <= 0) {
            rat.step = RAT_BUILDUP_STEP_HOLD;
            rat.rig.clip = CLIP_BUILDUP_HOLD;
        }
        return;
    case RAT_BUILDUP_STEP_HOLD:
        if (damageTickEnemyBuildup(enemy)) {
            enemy->reactionFlags &= static_cast<u8>(~ENEMY_REACTION_BUILDUP);
            rat.knockedDown = rat.buildupHeld = false;
            _ratCalmDown(rat, true);
        }
        return;
    }
}

void _ratHurt(Enemy* enemy, Task* task, RatWork& rat) {
    if (rat.step == RAT_HURT_STEP_BEGIN) {
        _ratStand(rat);
        rat.step = RAT_HURT_STEP_RECOVER;
        rat.rig.restart(CLIP_HURT);
        enemySound(enemy, RAT_SOUND_HURT, rootOf(task));
    } else if (rat.rig.frame >= 24) {
        _ratCalmDown(rat, true);
    }
}

/// The task's death state takes over with the next frame.
void _ratDead(Enemy*, Task*, RatWork&) {}

using RatModeFunc = void (*)(Enemy*, Task*, RatWork&);
constexpr RatModeFunc _gRatModes[RAT_MODE_COUNT] = {_ratIdle,    _ratAttack, _ratStagger,
                                                    _ratBuildup, _ratHurt,   _ratDead};

// --- What touches it

void _ratSuffer(const Enemy* enemy, Task* task, RatWork& rat, bool isFlinching) {
    if (enemy->hp <= 0) {
        _ratEnter(rat, RAT_MODE_DEAD);
        task->state = RAT_TASK_DEATH;
    } else if (isFlinching) {
        _ratEnter(rat, RAT_MODE_HURT);
    }
}

/// What earlier hits have left it with.
void _ratReactions(Enemy* enemy, Task* task, RatWork& rat) {
    if (enemy->reactionFlags & ENEMY_REACTION_STAGGERED) {
        enemy->reactionFlags &= static_cast<u8>(~ENEMY_REACTION_STAGGERED);
        _ratEnter(rat, RAT_MODE_STAGGER);
    }
    if (enemy->reactionFlags & ENEMY_REACTION_BUILDUP && rat.mode != RAT_MODE_STAGGER &&
        rat.mode != RAT_MODE_BUILDUP) {
        _ratEnter(rat, RAT_MODE_BUILDUP);
        rat.buildupHeld = true;
    }
    if (takeDamageOverTime(enemy)) {
        _ratSuffer(enemy, task, rat, true);
    }
}

void _ratTakeHit(Enemy* enemy, Task* task, RatWork& rat, const WorldCollisionContact& contact) {
    GfxCoord& root = rootOf(task);
    CreatureHit hit = readHit(enemy, contact);
    rollCriticalHit(enemy, hit, &root);
    applyHit(enemy, hit);
    _ratSuffer(enemy, task, rat, !rat.buildupHeld);
    setBodyOn(rat.bite.body, false);
    switch (hit.reaction) {
    case DAMAGE_PLAYER_REACTION_STAGGER:
    case HIT_REACTION_HEAVY_STAGGER:
        damageStartEnemyStagger(enemy);
        break;
    case DAMAGE_PLAYER_REACTION_BUILDUP:
        damageStartEnemyBuildup(enemy, hit.key, 0);
        break;
    case DAMAGE_PLAYER_REACTION_POISON:
        damageTryStartEnemyDamageOverTime(enemy, hit.key, 0);
        break;
    }
    showHit(rat.hits, hit, &root);
}

void _ratContacts(Enemy* enemy, Task* task, RatWork& rat) {
    takeHits(rat.hits, rat.hit,
             [&](const WorldCollisionContact& contact) { _ratTakeHit(enemy, task, rat, contact); });
    pushApart(rootOf(task), rat.hit);
    worldCollisionClearContacts(rat.hit.contacts);

    if (touchesAnything(rat.bite)) { // a bite lands once
        setBodyOn(rat.bite.body, false);
        worldCollisionClearContacts(rat.bite.contacts);
    }
    if (rat.sensor.contacts[0].parts.kind == WORLD_COLLISION_KIND_PLAYER) {
        rat.preyKey = rat.sensor.contacts[0].key;
        rat.attackRequested = true;
        setBodyOn(rat.sensor.body, false);
    }
    worldCollisionClearContacts(rat.sensor.contacts);
}

// --- The states of its task

void _ratSpawn(Enemy* enemy, Task* task) {
    RatWork* const rat = enemyAllocWork<RatWork>(enemy, task);
    if (!rat) {
        return;
    }
    enemyBegin(enemy, task, _gRatParams, {.frame = RAT_HIT_COORD_INDEX, .contacts = rat->hit.contacts});
    rat->hits.effect = {.coord = &rootOf(task), .spawnArgLo = 256, .spawnArgHi = 1};
    rat->rig.start(_gClips, task, CLIP_IDLE);
    rat->previousPosition = placeOf(rootOf(task).coord);
    linkBody(task, rat->sensor, _gRatSensor);
    linkBody(task, rat->hit, _gRatHit);
    linkBody(task, rat->grid, _gRatGrid);
    linkBody(task, rat->bite, _gRatBite);
    task->state = RAT_TASK_UPDATE;
}

void _ratUpdate(Enemy* enemy, Task* task) {
    RatWork& rat = workOf<RatWork>(task);
    GfxCoord& root = rootOf(task);
    const CreatureGate gate = creatureGate(enemy, task);
    if (gate == CREATURE_HIDDEN) {
        return;
    }
    if (gate == CREATURE_RUNS) {
        _ratReactions(enemy, task, rat);
        settleOnGrid(root, rat.grid, rat.previousPosition);
        _ratContacts(enemy, task, rat);
        _gRatModes[rat.mode](enemy, task, rat);
        turnToward(root, rat.yaw, rat.targetYaw, rat.turnRate);
        stepGround(root, rat.forwardSpeed, rat.previousPosition);
        rat.rig.step(_gBlendFrames);
    }
    relightAndShadow(enemy, task, 448, 128);
}

void _ratDeath(Enemy* enemy, Task* task) {
    constexpr DeathSpec DEATH = {.sound = RAT_SOUND_DEATH, .fireArgument = 1};
    creatureDeathState<RatWork>(enemy, task, DEATH, CLIP_COLLAPSE, _gBlendFrames);
}

constexpr EnemyTaskFunc _gRatStateHandlers[] = {_ratSpawn, _ratUpdate, _ratDeath};
constexpr TaskDesc _gRat =
    taskRowWithModel(TASK_PRIORITY_CREATURE, enemyTask<_gRatStateHandlers>, &_gRatAndMothRatBody);

} // namespace

// One name for each disc overlay; the hallway places the last.
TaskDesc gActor00700RatTaskDesc = _gRat;
TaskDesc gActor200700RatTaskDesc = _gRat;
TaskDesc gActor300700RatTaskDesc = _gRat;
