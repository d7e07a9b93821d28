// The puddle of a dead scorpion. It poisons the first who steps into it, and dries up.
#include "actors/actor_02500/actor_02500.h"

#include "gameplay/effects/effect.h"
#include "gameplay/sounds/placed_sound.h"
#include "main/tasks/task.h"
#include "shared/kit/creature_states.h"

using namespace actor_02500;

namespace {

constexpr s32 SOUND_TOUCHED = 0x40190007;
constexpr s16 LIFETIME = 240, DRIES = 30; // frames
constexpr s32 STAIN = 0x10280, STAIN_FADES = 3;

constexpr BodySpec _gTouch = {
    .list = WORLD_COLLISION_LIST_ENEMY_ATTACKS,
    .radius = 200,
    .attack = &ATTACKS[ATTACK_POISON],
    .flags = WORLD_COLLISION_BODY_PAIR_ENABLED,
};

struct Work {
    CreatureBody<1> touch;
    KeptEffect stain;
    s16 timer;
};

// Copies the scorpion's place in the room into a frame of its own under the view, so the puddle
// stays put when its parent goes. The stain is spawned on that frame, so the frame has to be set
// up first.
void _begin(Enemy*, Task* task, Work& puddle) {
    GfxCoord& frame = rootOf(task);
    frame.parent = &gGfxViewCoord;
    frame.coord = inRoom(rootOf(task->parent));
    frame.composeStamp = 0;
    puddle.stain =
        effectKeep(effectSpawn(EFFECT_GROUND_DECAL | EFFECT_WITHOUT_LIMIT, &frame, STAIN, nullptr));
    linkBody(task, puddle.touch, _gTouch);
    taskDetachFromParent(task); // it outlasts the scorpion
}

// Lies until the player touches it, the battle ends or the timer passes 240, whichever comes
// first, then hands over to _fade.
void _lie(Enemy*, Task* task) {
    Work& puddle = workOf<Work>(task);
    if (modelGate(task) != CREATURE_RUNS) {
        return;
    }
    const bool isTouched = puddle.touch.contacts[0].parts.kind == WORLD_COLLISION_KIND_PLAYER;
    if (isTouched) {
        worldCoordPlaySound(&rootOf(task), SOUND_TOUCHED);
    }
    worldCollisionClearContacts(puddle.touch.contacts);
    if (++puddle.timer <= LIFETIME && !isTouched && gSceneCombatState.battleRefs) {
        return;
    }
    // Off before it dries, so that the fading puddle no longer poisons.
    worldCollisionUnlinkBody(&puddle.touch.body);
    // The stain may have ended already, so its task is reached only through this check.
    if (const EffectWork* const stain = effectIfAlive(puddle.stain)) {
        stain->task->state = STAIN_FADES;
    }
    // The same timer now counts down: _fade destroys the puddle on its 30th call.
    puddle.timer = DRIES;
    task->state = TASK_DEATH;
}

void _fade(Enemy* enemy, Task* task) {
    if (--workOf<Work>(task).timer <= 0) {
        enemyDestroy(enemy, task);
    }
}

constexpr EnemyTaskFunc _gStates[] = {creatureSpawn<Work, _begin>, _lie, _fade};

} // namespace

void actor_02500::puddleTask(Task* puddle) {
    enemyTask<_gStates>(puddle);
}
