// What shots and flashes do alike: an effect of their own shows them and ends with them, and counts among
// those that the whole body may show.
#pragma once

#include "actors/actor_503500/oskvar.h"
#include "shared/kit/creature.h"

namespace actor_503500 {

struct AttackLook {
    s32 effect;              // 0 for none
    s32 argument;            // of the effect
    s32 cost;                // in effects
    s32 sound;               // begins with it
    s32 more[2];             // other sounds that end with it
    bool isHeardOut = false; // its sounds go on without it
};

/// An attack's work begins with this.
struct AttackWork {
    KeptEffect effect;
    AttackLook look; // zeroes before it has begun
};

void attackGivesBack(const AttackWork& attack);
template <typename Work> void attackRelease(Task* task) {
    attackGivesBack(workOf<Work>(task));
    creatureRelease<Work>(task);
}
/// Zeroed. Null when there is no memory: the task is gone then.
template <typename Work> Work* allocAttack(Task* task) {
    Work* const work = enemyAllocWork<Work>(nullptr, task);
    if (work) {
        task->release = attackRelease<Work>;
    }
    return work;
}
/// False when its effect can't be shown: the task is gone then, and nothing was taken or is heard.
bool attackBegins(Task* task, AttackWork& attack, const AttackLook& look);

template <s32 CONTACTS> bool touchesPlayer(const CreatureBody<CONTACTS>& body) {
    for (const WorldCollisionContact& contact : body.contacts) {
        if (contact.parts.kind == WORLD_COLLISION_KIND_PLAYER) {
            return true;
        }
    }
    return false;
}

} // namespace actor_503500
