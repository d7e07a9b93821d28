// The flying boss's double: it comes after her and claws at her, faster and faster, until it is shot or its
// time is over. Then it sinks away.
#include "actors/actor_403600/flying_boss.h"
#include "actors/bosses.h"
#include "gameplay/effects/effect.h"
#include "main/memory/random.h"
#include "port/assets/asset_rows.h"
#include "shared/kit/creature_states.h"

#include <algorithm>

CY_MODEL_FLAT("actor_403600_model_199B8", gActor403600Model199B8, actor_403600::PARTS);

namespace actor_403600 {

namespace {

enum Step : u8 { APPEARS, RESTS, CHASES, SWIPES_FIRST, SWIPES_SECOND };
enum Life : s32 { SPAWNS, LIVES, SINKS };

struct Double : Flyer {
    Step step;
    s16 age, lifetime;
    s16 chaseSpeed;
    s16 fadeLine; // in lines from the bottom: all below is dark. It grows while the double sinks
};

// _swipe picks by index: the first for SWIPES_FIRST, the second for SWIPES_SECOND.
constexpr DamageAttack _gActor403600DoubleAttacks[] = {{25, GAME_ACTOR_REACTION_POISON},
                                                       {25, GAME_ACTOR_REACTION_DARKNESS}};
constexpr EnemyParams _gActor403600DoubleParams = {
    .attacks = _gActor403600DoubleAttacks, .hpMax = 350, .exp = 300, .bp = 1000, .critChance = 100};

// With 4096 to a full turn, this is just under a quarter turn to either side.
constexpr s32 AHEAD = 1023;

/// Its spawnArg1: who aims at the boss. The placement is that of the boss.
void _begin(Enemy* enemy, Task* task, Double& work) {
    constexpr s16 FIRST_SPEED = 20, LIFETIME = 3000;
    flyerBegin(enemy, task, work,
               {.params = &_gActor403600DoubleParams,
                .strike = &_gActor403600DoubleAttacks[0],
                .clip = CLIP_APPEARS,
                .lockState = WORLD_TARGET_HIDE_HP});
    work.cutsToClip = true;
    work.chaseSpeed = FIRST_SPEED;
    // _growOld counts the age only in frames in which the double runs, so a pause doesn't shorten
    // its life.
    work.lifetime = static_cast<s16>(LIFETIME + randomNext() % 50);
    if (task->spawnArg1.value) {
        worldTargetSetPlayerLock(&enemy->node);
    }
}

/// Its first claw out of the chase comes at once, the next ones flow on.
void _become(Double& work, Step step) {
    // Has to be worked out before the step is overwritten, since it compares the step that is left
    // with the one that is entered.
    work.cutsToClip = work.step == CHASES && step == SWIPES_SECOND;
    work.step = step;
}

void _swipe(const Enemy* enemy, Double& work) {
    constexpr s32 STILL_NEAR = 2000;
    const bool isFirst = work.step == SWIPES_FIRST;
    work.halt();
    // The key is set before flyerSwipe turns the strike body on, so that a hit carries the
    // reaction of this claw.
    work.strike.body.key = damagePackAttackKey(_gActor403600DoubleAttacks, isFirst ? 0 : 1);
    const s16 frame = work.play(isFirst ? CLIP_SWIPES : CLIP_SWIPES_AGAIN);
    flyerSwipe(enemy, work, frame, isFirst ? FIRST_SWIPE : SECOND_SWIPE);
    if (frame >= (isFirst ? FIRST_SWIPE_ENDS : SECOND_SWIPE_ENDS)) {
        // Whether it goes on is decided only when the clip has reached its end frame. While she
        // stays within 2000 and ahead, the two swipes take turns; otherwise it rests and then
        // chases again.
        const bool goesOn = flyerReachesHer(work, STILL_NEAR, AHEAD);
        _become(work, !goesOn ? RESTS : isFirst ? SWIPES_SECOND : SWIPES_FIRST);
    }
}

void _act(const Enemy* enemy, Double& work) {
    constexpr s16 IS_THERE = 70, RESTS_FOR = 29;
    switch (work.step) {
    case APPEARS:
        work.halt();
        if (work.play(CLIP_APPEARS) >= IS_THERE) {
            _become(work, CHASES);
        }
        return;
    case RESTS:
        work.halt();
        if (work.play(CLIP_HANGS) > RESTS_FOR) {
            _become(work, CHASES);
        }
        return;
    case CHASES:
        flyerTurnLevel(work, 32);
        work.play(CLIP_FLIES);
        work.speed = work.chaseSpeed;
        // Y grows downwards, so -1000 makes it head for a height above her.
        work.climb = flyerClimbToHer(work, -1000);
        if (flyerReachesHer(work, SWIPE_REACH, AHEAD)) {
            // The chase goes into the second swipe, the one change for which _become cuts without
            // a blend.
            _become(work, SWIPES_SECOND);
        }
        return;
    case SWIPES_FIRST:
    case SWIPES_SECOND:
        return _swipe(enemy, work);
    }
}

void _growOld(Double& work) {
    constexpr s16 FASTER_EACH = 42, FASTEST = 100;
    // One faster every 42 frames: after 3000 frames that is 71 steps, so 20 has become 91.
    if (++work.age % FASTER_EACH == 0) {
        work.chaseSpeed = std::min<s16>(work.chaseSpeed + 1, FASTEST);
    }
}

void _live(Enemy* enemy, Task* task) {
    constexpr s16 SINKS_FROM = 300;
    Double& work = workOf<Double>(task);
    const CreatureGate gate = creatureGate(enemy, task, TMD_SEMI_TRANSPARENT);
    if (gate == CREATURE_HIDDEN) {
        return;
    }
    if (gate == CREATURE_RUNS) {
        // _act chooses speed, climb and clip, which flyerMove and flyerStepClip then use. The nod
        // follows the clip because it turns the chest on top of the pose. Hits are taken before
        // the check below, so a deadly one makes it sink in the same frame.
        _act(enemy, work);
        flyerMove(work);
        takeHitsOfDouble(enemy, task, work);
        flyerStepClip(work);
        flyerNod(task, work);
        _growOld(work);
        if (work.isDefeated || work.age >= work.lifetime) {
            // With both bodies and the lock off, it can neither hurt her nor be hit or aimed at
            // while it sinks.
            setBodyOn(work.hit.body, false);
            setBodyOn(work.strike.body, false);
            worldTargetDisableNodeLockOn(&enemy->node);
            work.fadeLine = SINKS_FROM;
            task->state = SINKS;
        }
    }
    flyerShow(enemy, work);
}

/// It pays when it has gone, however that came.
void _sink(Enemy* enemy, Task* task) {
    constexpr s16 SINKS_BY = 3, IS_GONE = 480;
    Double& work = workOf<Double>(task);
    const CreatureGate gate = modelGate(task);
    if (gate == CREATURE_RUNS) {
        work.fadeLine = static_cast<s16>(work.fadeLine + SINKS_BY);
        task->extra.tmd->shading.word = static_cast<u32>(work.fadeLine);
        if (work.fadeLine >= IS_GONE) {
            sceneReleaseBattleRefWithRewards(task, 0);
            // The rewards are released while the enemy still exists, and the return keeps
            // flyerShow away from it once it is destroyed.
            enemyDestroy(enemy, task);
            return;
        }
        flyerStepClip(work);
    }
    flyerShow(enemy, work);
}

// Indexed by task->state, so the order has to be that of Life.
constexpr EnemyTaskFunc _gActor403600DoubleStates[] = {creatureSpawn<Double, _begin>, _live, _sink};

} // namespace

KeptCreature summonDouble(const Enemy* enemy, const Boss& boss) {
    constexpr s32 ROW_DOUBLE = 1;
    Enemy* const summoned = enemySpawnFromTable(gActor403600TaskTable, ROW_DOUBLE,
                                                worldTargetGetActorLockMask(&enemy->node), nullptr);
    if (summoned) {
        GfxCoord& root = rootOf(summoned->task);
        // The double starts where the boss is and faces as she does: flyerBegin reads place and
        // yaw from this root, so it has to be written before the first state runs.
        root.coord = boss.frame.coord;
        root.composeStamp = 0;
    }
    return creatureKeep(summoned);
}

// Ends the double at once, without letting it sink, but pays for it all the same. Does nothing if
// it is already gone.
void endDouble(const KeptCreature& summoned) {
    if (Enemy* const enemy = creatureIfAlive(summoned)) {
        sceneReleaseBattleRefWithRewards(enemy->task, 0);
        enemyDestroy(enemy, enemy->task);
    }
}

} // namespace actor_403600

void actor_403600::doubleTask(Task* task) {
    enemyTask<_gActor403600DoubleStates>(task);
}
