/*
 * Wraps the diver's own task callback and, in the frame in which it spawns, skips the entrance:
 * pool at height 0, neck stretched, bodies on, phase and state set to the fight. Later frames pass
 * straight through.
 */
#include "actors/actor_206100/sea_diver_fixture.h"

#include "actors/actor_206100/sea_diver.h"
#include "actors/beasts.h"

namespace {

using namespace actor_206100;

void _task(Task* task) {
    // Read before the callback runs, as that may change the state.
    const bool isNew = task->state == SPAWNS;
    gActor206100SeaDiverTaskDescriptors[0].callback(task);
    if (!isNew || !task->release) {
        return;
    }
    Work& diver = workOf<Work>(task);
    diver.waterY = diver.goalY = 0;
    diver.isNeckFolded = false;
    diver.angles = {};
    placeAt(rootOf(task), {});
    setBodyOn(diver.trunk, true);
    setBodyOn(diver.head, true);
    diver.become(ATTACKS);
    task->state = FIGHTS;
    sceneEngageBattle();
}

TaskDesc _here() {
    TaskDesc here = gActor206100SeaDiverTaskDescriptors[0];
    here.callback = _task;
    return here;
}

} // namespace

TaskDesc gTestRoomSeaDiver = _here();
