// The rat: rests, wanders, runs at whoever touches its sensor, bites and backs off.
#include "actors/actor_00700/actor_00700.h"
#include "actors/beasts.h"
#include "gameplay/combat/damage.h"
#include "gameplay/combat/object_fields.h"
#include "main/memory/random.h"
#include "main/tasks/task_rows.h"
#include "port/assets/asset_rows.h"
#include "shared/clips/clip_table.h"
#include "shared/kit/creature_states.h"
#include "shared/moves/standing_bodies.h"
#include "vantic/libgte.h"

using namespace actor_00700;

namespace {

constexpr s32 PARTS = 7;
CY_MODEL("actor_100700", _gRatAndMothRatBody, PARTS);

CREATURE_CLIPS("actor_100700", PARTS,                                   //
               (IDLE, _gRatAndMothRatIdleClip, 3),                      //
               (RUN, _gRatAndMothRatRunClip, 3),                        //
               (BACK_OFF, _gRatAndMothRatBackOffClip, 0),               //
               (ATTACK, _gRatAndMothRatBiteClip, 2),                    //
               (HURT, _gRatAndMothRatHurtClip, 0),                      //
               (COLLAPSE, _gRatAndMothRatCollapseClip, 3),              //
               (WALK, _gRatAndMothRatWalkClip, 0),                      //
               (BUILDUP_HOLD, _gRatAndMothRatBuildupHoldClip, 0),       //
               (STAGGER_RECOVER, _gRatAndMothRatStaggerRecoverClip, 0), //
               (STAGGER, _gRatAndMothRatStaggerClip, 0));

// --- Its numbers. Angles have 4096 to the turn, times are in frames, speeds in units a frame.

constexpr DamageAttack _gAttack = {.power = 6, .reaction = GAME_ACTOR_REACTION_POISON};
// Its one attack is _gAttack, whose address _gBite carries too. A killed rat pays the 22 of bp
// into the scene's reward.
constexpr EnemyParams _gParams = {
    .attacks = &_gAttack,
    .hpMax = 18,
    .exp = 4,
    .bp = 22,
    .mp = 1,
    .critChance = 100,
    .buildupSteps = 20,
    .damageOverTimeChance = 100,
};

constexpr s32 TRUNK = 4;
// It carries no attack although it is in the attack list: a touch is only read back in _contacts.
// On its own it covers from 450 to 1050 units ahead (750 - 300 to 750 + 300), so it reaches
// farther than the bite.
constexpr BodySpec _gSensor = {
    .list = WORLD_COLLISION_LIST_ENEMY_ATTACKS,
    .pos = {0, 0, 750, 0},
    .radius = 300,
    .flags = WORLD_COLLISION_BODY_PAIR_ENABLED,
};
// Hangs on the trunk's frame and so follows the clips, while the other three bodies name no frame.
constexpr BodySpec _gHit = {
    .list = WORLD_COLLISION_LIST_ENEMY_BODIES,
    .frame = TRUNK,
    .radius = 150,
    .key = RAT_BODY_KEY,
    .flags = WORLD_COLLISION_BODY_PAIR_ENABLED,
};
constexpr BodySpec _gGrid = {
    .list = WORLD_COLLISION_LIST_ENEMY_BODIES,
    .pos = {0, GROUND_FALL - 250, 0, 0},
    .radius = 250,
    .key = RAT_BODY_KEY,
    .flags = WORLD_COLLISION_BODY_GRID_ENABLED | WORLD_COLLISION_BODY_FLOOR_QUERY,
};
// Covers from 300 to 700 units ahead (500 - 200 to 500 + 200). BITE_DISTANCE is the far end of
// that, so change the two together.
constexpr BodySpec _gBite = {
    .list = WORLD_COLLISION_LIST_ENEMY_ATTACKS,
    .pos = {0, 0, 500, 0},
    .radius = 200,
    .attack = &_gAttack, // it is on only while the jaws close
};

// Chances out of 16, by the row of its placement.
constexpr u8 _gWalkChance[] = {2, 4, 4, 8, 8, 6, 10, 3};
// Drawn only once the walk has been refused, so the real chance is smaller. In row 7 it walks in 3
// of 16 cases, runs in 13/16 * 14/16, about 71 of 100, and rests on in the remaining 10 or so.
constexpr u8 _gRunChance[] = {1, 2, 5, 10, 12, 12, 12, 14};
// Compared with a draw from 0 to 15, so 0 never repeats the attack and 16 always does.
constexpr u8 _gAttackRepeatChance[] = {0, 0, 4, 8, 12, 12, 13, 16};

// This table and the next are indexed with a random number masked to 0..15, so each must keep 16
// entries.
constexpr u8 _gWalkFrames[] = {15, 20, 25, 30, 32, 34, 36, 38, 40, 42, 44, 46, 48, 53, 58, 63};
constexpr u8 _gRunFrames[] = {10, 11, 12, 13, 14, 16, 18, 20, 22, 24, 26, 28, 29, 30, 31, 32};

constexpr s16 REST_FRAMES = 30;
constexpr s16 WALK_SPEED = 20;
constexpr s16 RUN_SPEED = 50;
// Negative, as it backs away without turning round.
constexpr s16 RETREAT_SPEED = -120;
// Negative because staggerDir points towards her: with a vx of 4096, 4096 * -50 >> 12 moves it 50
// units a frame the other way.
constexpr s16 KNOCKBACK_SPEED = -50;
constexpr s16 WANDER_TURN_RATE = 25;
constexpr s32 BITE_DISTANCE = 700;
// In angle units: 50 of 4096 is a little over 4 degrees.
constexpr s32 BITE_AIM = 50; // how far off its aim may be

// --- What it remembers

enum Mode : s16 { MODE_IDLE, MODE_ATTACK, MODE_STAGGER, MODE_BUILDUP, MODE_HURT, MODE_DEAD, MODE_COUNT };
// The steps of each mode; all begin at 0.
enum IdleStep : s16 { IDLE_REST, IDLE_WALK, IDLE_RUN };
enum AttackStep : s16 { ATTACK_APPROACH, ATTACK_BITE, ATTACK_RETREAT };
enum StaggerStep : s16 { STAGGER_BEGIN, STAGGER_KNOCKBACK, STAGGER_RECOVER };
enum BuildupStep : s16 { BUILDUP_BEGIN, BUILDUP_COLLAPSE, BUILDUP_WAIT, BUILDUP_HOLD };
enum HurtStep : s16 { HURT_BEGIN, HURT_RECOVER };

struct Work : WalkingCreature<PARTS> {
    CreatureBody<1> sensor, bite;
    SVECTOR staggerDir; // towards the heroine, of length 4096
    s32 preyKey;        // of whoever touched its sensor
    s16 wanderTimer, idleSoundTimer;
    // attackRequested is set by a touch or by _calmDown and used up in _idle. knockedDown says
    // that it already lies, so that _buildup needn't let it collapse once more.
    bool attackRequested, knockedDown;
    bool buildupHeld; // stunned: hits don't make it flinch
};

// The way back to MODE_IDLE from every other mode it can leave alive. With `attacksAtOnce` the
// next _idle goes straight over to the attack, on the prey already in preyKey; without it, a
// request still pending is dropped.
void _calmDown(Work& rat, bool attacksAtOnce) {
    rat.enter(MODE_IDLE);
    rat.rig.clip = CLIP_IDLE;
    rat.timer = 0;
    rat.attackRequested = attacksAtOnce;
}

// --- It rests and wanders. Replays count the random numbers: each is drawn only where it stands.

void _roam(Work& rat, IdleStep step, CreatureClip clip, s16 frames) {
    // Changes the step within MODE_IDLE. `frames` is counted down while it walks or runs, but a
    // rest counts up from 0.
    rat.step = step;
    rat.rig.clip = clip;
    rat.timer = frames;
}

void _rest(Work& rat, s32 row) {
    // _contacts switches the sensor off at a touch, and only a rest switches it on again. It then
    // stays on through the walks and runs that follow.
    setBodyOn(rat.sensor.body, true);
    if (++rat.timer < REST_FRAMES) {
        return;
    }
    if ((randomNext() & 15) < _gWalkChance[row]) {
        _roam(rat, IDLE_WALK, CLIP_WALK, _gWalkFrames[randomNext() & 15]);
    } else if ((randomNext() & 15) < _gRunChance[row]) {
        _roam(rat, IDLE_RUN, CLIP_RUN, _gRunFrames[randomNext() & 15]);
    } else {
        // Neither chance came up: it rests for another REST_FRAMES before it draws again.
        rat.timer = 0;
    }
}

// Picks a new heading every 0 to 31 frames, whether it rests, walks or runs. The timer is drawn
// before the turn, and swapping the two would change what a replay sees.
void _lookAround(Work& rat) {
    if (--rat.wanderTimer > 0) {
        return;
    }
    rat.gait.turnRate = WANDER_TURN_RATE;
    rat.wanderTimer = randomNext() & 31;
    rat.gait.turnBy(randomSwing(1023));
}

void _idle(Enemy* enemy, Task* task, Work& rat) {
    // Indexed by IdleStep, so both must keep the same order. A step begun below gets its speed in
    // the next frame.
    constexpr s16 SPEEDS[] = {0, WALK_SPEED, RUN_SPEED};
    rat.gait.speed = SPEEDS[rat.step];
    if (rat.step == IDLE_REST) {
        _rest(rat, placementRow(enemy));
    } else if (--rat.timer <= 0) {
        _roam(rat, IDLE_REST, CLIP_IDLE, 0);
    }
    _lookAround(rat);

    // Comes after the rest and the look around, so their random numbers are drawn even in the
    // frame in which it turns to attack.
    if (rat.attackRequested) {
        rat.attackRequested = false;
        rat.enter(MODE_ATTACK);
        rat.rig.clip = CLIP_RUN;
        // From 60 to 91 frames for the approach. Only _approach counts them down, so the time
        // stands still while it bites and backs off.
        rat.timer = (randomNext() & 31) + 60;
        enemySound(enemy, RAT_SOUND_ALERT, rootOf(task));
    }
    if (--rat.idleSoundTimer <= 0) {
        rat.idleSoundTimer = (randomNext() & 127) + 150;
        enemySound(enemy, RAT_SOUND_IDLE, rootOf(task));
    }
}

// --- It attacks

void _approach(const GfxCoord& root, Work& rat) {
    // Aims anew at its prey in each frame, then takes the first case that holds: out of time, it
    // gives up; at 700 units or more, it runs, even while still turning; nearer but badly aimed,
    // it turns on the spot; otherwise it bites.
    sceneEngageBattle();
    const VECTOR3 prey = playerActorPlace(rat.preyKey);
    rat.gait.targetYaw = yawTo(root, prey);
    rat.gait.turnRate = WANDER_TURN_RATE;
    if (--rat.timer <= 0) {
        _calmDown(rat, false);
    } else if (groundDistanceTo(root, prey) >= BITE_DISTANCE) {
        rat.gait.speed = RUN_SPEED;
    } else if (rat.gait.turnLeft() >= BITE_AIM) {
        rat.gait.speed = 0;
    } else {
        rat.gait.stand();
        rat.step = ATTACK_BITE;
        rat.rig.clip = CLIP_ATTACK;
    }
}

void _bite(Work& rat) {
    constexpr s16 SNAPS = 20, HAS_BITTEN = 32;
    // Tests for exactly this frame, so the jaws are switched on once in a bite and whatever
    // switches them off earlier has the last word. The clip must show frame 20 for the bite to
    // hurt at all.
    if (rat.rig.frame == SNAPS) {
        setBodyOn(rat.bite.body, true);
    } else if (rat.rig.frame >= HAS_BITTEN) {
        setBodyOn(rat.bite.body, false);
        rat.step = ATTACK_RETREAT;
        rat.rig.clip = CLIP_BACK_OFF;
    }
}

void _retreat(Enemy* enemy, const GfxCoord& root, Work& rat) {
    constexpr s16 STOPS = 11, HAS_BACKED_OFF = 31;
    // Backs off for the clip's first 11 frames, then stands until frame 31.
    rat.gait.speed = rat.rig.frame < STOPS ? RETREAT_SPEED : s16{0};
    if (rat.rig.frame < HAS_BACKED_OFF) {
        return;
    }
    enemySound(enemy, RAT_SOUND_ATTACK_RECOVER, root);
    if ((randomNext() & 15) < _gAttackRepeatChance[placementRow(enemy)]) {
        rat.step = ATTACK_APPROACH; // in what is left of its time
        rat.rig.clip = CLIP_RUN;
    } else {
        _calmDown(rat, false);
        // An expired timer makes _lookAround choose a new heading in the first idle frame.
        rat.wanderTimer = 0;
    }
}

void _attack(Enemy* enemy, Task* task, Work& rat) {
    switch (rat.step) {
    case ATTACK_APPROACH:
        return _approach(rootOf(task), rat);
    case ATTACK_BITE:
        return _bite(rat);
    case ATTACK_RETREAT:
        return _retreat(enemy, rootOf(task), rat);
    }
}

// --- What hits do to it

void _beginStagger(const GfxCoord& root, Work& rat) {
    rat.gait.stand();
    rat.knockedDown = true;
    rat.step = STAGGER_KNOCKBACK;
    rat.rig.restart(CLIP_STAGGER);
    // From 15 to 46 frames until it gets up or stays down stunned.
    rat.timer = (randomNext() & 31) + 15;
    const VECTOR3 heroine = playerActorPlace();
    const VECTOR towards = {heroine.vx - root.coord.t[0], heroine.vy - root.coord.t[1],
                            heroine.vz - root.coord.t[2], 0};
    // Scales the way to her to a length of 4096. It is taken once, so she can't bend the slide by
    // moving. Height counts in it as well: the more she stands above or below, the shorter the
    // slide over the floor.
    VectorNormalS(&towards, &rat.staggerDir);
}

/// It slides away from her and spins.
void _knockback(const Enemy* enemy, GfxCoord& root, Work& rat) {
    constexpr s16 SPINS = 6, LIES_STILL = 15;
    const s16 frame = rat.rig.frame;
    if (frame < LIES_STILL) {
        // 50 units in each frame before the 15th, so at most about 750 in all.
        root.coord.t[0] += rat.staggerDir.vx * KNOCKBACK_SPEED >> 12;
        root.coord.t[2] += rat.staggerDir.vz * KNOCKBACK_SPEED >> 12;
    }
    rat.gait.turnRate = 0;
    if (frame >= SPINS && frame < LIES_STILL) {
        // The target leaps on by some 130 degrees a frame while it may turn only about 13, so it
        // doesn't arrive and goes on turning. Outside these frames a rate of 0 holds its heading.
        rat.gait.targetYaw = (rat.gait.targetYaw + 1479) & YAW_MASK;
        rat.gait.turnRate = 147;
    }
    if (--rat.timer > 0) {
        return;
    }
    // _reactions leaves a build-up alone during a stagger, so it is picked up here. It lies
    // already, hence the jump straight to BUILDUP_HOLD.
    if (enemy->reactionFlags & ENEMY_REACTION_BUILDUP) {
        rat.enter(MODE_BUILDUP, BUILDUP_HOLD);
        rat.rig.clip = CLIP_BUILDUP_HOLD;
    } else {
        rat.step = STAGGER_RECOVER;
        rat.rig.clip = CLIP_STAGGER_RECOVER;
    }
}

void _stagger(Enemy* enemy, Task* task, Work& rat) {
    constexpr s16 IS_ON_ITS_FEET = 32;
    if (rat.step == STAGGER_BEGIN) {
        _beginStagger(rootOf(task), rat);
    } else if (rat.step == STAGGER_KNOCKBACK) {
        _knockback(enemy, rootOf(task), rat);
    } else if (rat.rig.frame >= IS_ON_ITS_FEET) {
        rat.knockedDown = false;
        _calmDown(rat, true);
    }
}

/// It lies stunned until the build-up wears off.
void _buildup(Enemy* enemy, Task*, Work& rat) {
    constexpr s16 IS_DOWN = 29;
    switch (rat.step) {
    case BUILDUP_BEGIN:
        rat.gait.stand();
        // It was down when the build-up took hold, for instance after a flinch broke into its
        // stun. It starts the current clip over and skips the collapse.
        if (rat.knockedDown) {
            rat.timer = randomNext() & 15;
            rat.step = BUILDUP_WAIT;
            rat.rig.restart(rat.rig.clip);
        } else {
            rat.step = BUILDUP_COLLAPSE;
            rat.rig.restart(CLIP_COLLAPSE);
        }
        rat.knockedDown = true;
        return;
    case BUILDUP_COLLAPSE:
        if (rat.rig.frame >= IS_DOWN) {
            rat.step = BUILDUP_WAIT;
            rat.timer = randomNext() & 15;
        }
        return;
    case BUILDUP_WAIT:
        if (--rat.timer <= 0) {
            rat.step = BUILDUP_HOLD;
            rat.rig.clip = CLIP_BUILDUP_HOLD;
        }
        return;
    case BUILDUP_HOLD:
        if (isStunOver(enemy)) {
            // Both flags must fall together with the stun: the next one would otherwise skip its
            // collapse, and hits would no longer make it flinch.
            rat.knockedDown = rat.buildupHeld = false;
            _calmDown(rat, true);
        }
        return;
    }
}

// A further hit enters the mode anew at HURT_BEGIN, so clip and squeak start over. Once it has
// flinched it attacks.
void _hurt(Enemy* enemy, Task* task, Work& rat) {
    constexpr s16 HAS_FLINCHED = 24;
    if (rat.step == HURT_BEGIN) {
        rat.gait.stand();
        rat.step = HURT_RECOVER;
        rat.rig.restart(CLIP_HURT);
        enemySound(enemy, RAT_SOUND_HURT, rootOf(task));
    } else if (rat.rig.frame >= HAS_FLINCHED) {
        _calmDown(rat, true);
    }
}

/// The task's death state takes over with the next frame.
void _dead(Enemy*, Task*, Work&) {}

// Indexed by Mode, so the order must match the enum.
constexpr CreatureFunc<Work> _gModes[MODE_COUNT] = {_idle, _attack, _stagger, _buildup, _hurt, _dead};

// --- What touches it

void _suffer(const Enemy* enemy, Task* task, Work& rat, bool isFlinching) {
    // Death goes before flinching. Call it after the damage has been taken off, as it looks only
    // at the hp left.
    if (enemy->hp <= 0) {
        rat.enter(MODE_DEAD);
        task->state = TASK_DEATH;
    } else if (isFlinching) {
        rat.enter(MODE_HURT);
    }
}

/// What earlier hits have left it with.
void _reactions(Enemy* enemy, Task* task, Work& rat) {
    // First, because the mode entered here keeps the build-up below waiting until _knockback has
    // ended.
    if (takeReaction(enemy, ENEMY_REACTION_STAGGERED)) {
        rat.enter(MODE_STAGGER);
    }
    if (enemy->reactionFlags & ENEMY_REACTION_BUILDUP && rat.mode != MODE_STAGGER &&
        rat.mode != MODE_BUILDUP) {
        rat.enter(MODE_BUILDUP);
        rat.buildupHeld = true;
    }
    if (takeDamageOverTime(enemy)) {
        // Flinches even while buildupHeld. The build-up flag is still set then, so a later call
        // puts it back into MODE_BUILDUP.
        _suffer(enemy, task, rat, true);
    }
}

void _takeHit(Enemy* enemy, Task* task, Work& rat, const WorldCollisionContact& contact) {
    GfxCoord& root = rootOf(task);
    const CreatureHit hit = sufferHit(enemy, contact, &root);
    _suffer(enemy, task, rat, !rat.buildupHeld);
    // A hit in mid-bite would otherwise leave the jaws switched on, as _bite no longer runs to
    // switch them off.
    setBodyOn(rat.bite.body, false);
    if (hit.reaction == DAMAGE_PLAYER_REACTION_FLASH) {
        damageStartEnemyStagger(enemy);
    } else {
        startReaction(enemy, hit);
    }
    showHit(rat.hits, hit, &root);
}

void _contacts(Enemy* enemy, Task* task, Work& rat) {
    // Hits and pushing apart both use the contacts of rat.hit, so these are cleared only after
    // both, and cleared at all so that none counts again in the next frame.
    takeHits<_takeHit>(enemy, task, rat);
    pushApart(rootOf(task), rat.hit);
    worldCollisionClearContacts(rat.hit.contacts);

    landsOnce(rat.bite);
    if (rat.sensor.contacts[0].parts.kind == WORLD_COLLISION_KIND_PLAYER) {
        rat.preyKey = rat.sensor.contacts[0].key;
        rat.attackRequested = true;
        // One touch asks for one attack. The sensor stays off until the next rest.
        setBodyOn(rat.sensor.body, false);
    }
    worldCollisionClearContacts(rat.sensor.contacts);
}

// --- The states of its task

void _begin(Enemy* enemy, Task* task, Work& rat) {
    enemyBegin(enemy, task, _gParams, {.frame = TRUNK, .contacts = rat.hit.contacts});
    rat.hits.effect = {.coord = &rootOf(task), .spawnArgLo = 256, .spawnArgHi = 1};
    rat.rig.start(_gClips, task, CLIP_IDLE);
    rat.gait.previousPosition = placeOf(rootOf(task).coord);
    linkBody(task, rat.sensor, _gSensor);
    linkBody(task, rat.hit, _gHit);
    linkBody(task, rat.grid, _gGrid);
    // _gBite sets no flags, unlike the other three, so the jaws start switched off.
    linkBody(task, rat.bite, _gBite);
}

constexpr WalkingLife<Work> _gLife = {
    .react = _reactions,
    .touch = _contacts,
    .modes = _gModes,
    .blendFrames = _gBlendFrames,
    .shadow = 448,
    .death = {.sound = RAT_SOUND_DEATH, .fireArgument = 1},
    .lastClip = CLIP_COLLAPSE,
};
// By the state of the task: _begin runs at the spawn, the hooks of _gLife while it lives, and the
// death once _suffer has set TASK_DEATH.
constexpr EnemyTaskFunc _gStates[] = {creatureSpawn<Work, _begin>, creatureWalk<Work, _gLife>,
                                      creatureDeath<Work, _gLife>};
constexpr TaskDesc _gRat = creatureRow<_gStates>(&_gRatAndMothRatBody);

} // namespace

// One name for each disc overlay; the hallway places the last.
TaskDesc gActor00700RatTaskDesc = _gRat;
TaskDesc gActor200700RatTaskDesc = _gRat;
TaskDesc gActor300700RatTaskDesc = _gRat;
