/*
 * Runs a generator outside its plant by wrapping its own task callback: before each pass it starts
 * the battle or, once the generator no longer answers as present, sends the order that lets it go,
 * and it empties the life support's hit points.
 */
#include "actors/actor_105300/generator_fixture.h"

#include "actors/actor_105300/generator.h"
#include "actors/bosses.h"
#include "gameplay/scripts/script.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/messages.h"
#include "main/tasks/task_children.h"

namespace {

using namespace actor_105300;

void _task(Task* task) {
    constexpr ActorCommand GO = {.context = {}, .command = 3};
    if (task->state == TASK_SPAWN) {
        sceneEngageBattle(); // she aims at it
    } else if (!taskMessageDispatch(task, ACTOR_MESSAGE_IS_PRESENT, 0, 0)) {
        taskMessageDispatch(task, ACTOR_COMMAND_MESSAGE_APPLY, taskMessageWord(&GO), 0);
    }
    Task* const support = taskChild(task, gActor105300GeneratorTasks[ROW_LIFE_SUPPORT].callback);
    // Only a life support past its spawn and not yet burst is emptied, so it bursts once.
    if (support && support->state == TASK_UPDATE) {
        enemyOf(support)->hp = 0;
    }
    gActor105300GeneratorTasks[ROW_GENERATOR].callback(task);
}

TaskDesc _here() {
    TaskDesc here = gActor105300GeneratorTasks[ROW_GENERATOR];
    here.callback = _task;
    return here;
}

} // namespace

TaskDesc gTestRoomGenerator = _here();
