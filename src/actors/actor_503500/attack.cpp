// What shots and flashes do alike.
#include "actors/actor_503500/attack.h"

#include "main/sound/sound.h"
#include "main/tasks/task.h"

#include <initializer_list>

namespace actor_503500 {

bool attackBegins(Task* task, AttackWork& attack, const AttackLook& look) {
    if (look.effect) {
        EffectWork* const effect = effectSpawn(look.effect, &rootOf(task), look.argument, nullptr);
        // The look has not been stored yet, so the release finds zeroes: it gives back a cost of 0
        // and stops no sound.
        if (!effect) {
            taskKill(task);
            return false;
        }
        attack.effect = effectKeep(effect);
        // As a child of the effect's task, the attack ends when its effect does.
        taskReparent(task, effect->task);
    }
    attack.look = look;
    takeShotEffects(look.cost);
    soundFrom(look.sound, rootOf(task));
    return true;
}

void attackGivesBack(const AttackWork& attack) {
    constexpr s32 BY_ITSELF = 1;
    const AttackLook& look = attack.look;
    giveBackShotEffects(look.cost);
    // The cost has been given back by now; just the stopping of the sounds is skipped.
    if (look.isHeardOut) {
        return;
    }
    for (const s32 sound : {look.sound, look.more[0], look.more[1]}) {
        if (sound) {
            sndEvtRequestScriptStop(sound, BY_ITSELF);
        }
    }
}

} // namespace actor_503500
