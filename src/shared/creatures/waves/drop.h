// A creature that a room drops in from above. It is there from the beginning, but nobody sees or touches it
// until its room names a spot; then it falls, bounces once, and goes on by itself. Its work has `drop`,
// `mode`, which is 0 at rest, and as bodies `sensor`, `hit` and `grid`; its task's states have the numbers
// below.
//
//     constexpr TaskMessageEntry _gMessages[] = {
//         {ACTOR_COMMAND_MESSAGE_APPLY, onMessage<dropMsgCommand<Work, _puff>>},
//         {TASK_MESSAGE_TABLE_END, nullptr},
//     };
#pragma once

#include "gameplay/scripts/script.h"
#include "shared/kit/creature_states.h"

#include <iterator>

enum DropTaskState : s32 { DROP_TASK_SPAWNS, DROP_TASK_FIGHTS, DROP_TASK_DIES, DROP_TASK_WAITS };

struct Drop {
    s16 speed, fallSpeed; // units a frame
    bool isFalling, hasBounced;
    VECTOR3 previousPosition;
};

enum DropEvent : u8 { DROP_GOES_ON, DROP_BOUNCES, DROP_LANDS };

void dropHideModel(Enemy* enemy, Task* task);
/// Lets it fall from a spot of the room, or from where it is when the room has no such spot.
void dropBegin(Enemy* enemy, Task* task, Drop& drop, s32 spot);
/// Moves it for a frame. `bounce` is its speed upwards when it bounces.
DropEvent dropFall(GfxCoord& root, Drop& drop, WorldCollisionContact* contacts, s32 contactCount, s16 bounce);

template <typename Work> void dropSetBodies(Work& work, bool areOn) {
    setBodyOn(work.sensor.body, areOn);
    setBodyOn(work.hit.body, areOn);
    setGridOn(work.grid.body, areOn);
}
/// Hides it until its room calls it.
template <typename Work> void dropHide(Enemy* enemy, Task* task) {
    Work& work = workOf<Work>(task);
    dropSetBodies(work, false);
    dropHideModel(enemy, task);
    work.drop.isFalling = false;
    work.mode = 0;
    task->state = DROP_TASK_WAITS;
}
/// Moves it for a frame while it falls. Nothing can hurt it there.
template <typename Work> DropEvent dropStep(Task* task, s16 bounce) {
    Work& work = workOf<Work>(task);
    worldCollisionClearContacts(work.hit.contacts);
    return dropFall(rootOf(task), work.drop, work.grid.contacts, std::size(work.grid.contacts), bounce);
}

/// The state in which it waits: from the moment that it is called on `FALL` is its frame.
template <typename Work, CreatureFunc<Work> FALL> void dropWait(Enemy* enemy, Task* task) {
    if (workOf<Work>(task).drop.isFalling) {
        creatureLive<Work, FALL>(enemy, task);
    }
}

/// What is seen of one that its room sends away, now and then.
void dropPuff(const Task* task);

enum DropCommand : u16 {
    DROP_COMMAND_COME = 1, // the high byte names the spot
    DROP_COMMAND_HIDE = 3,
    DROP_COMMAND_PUFF = 4,
    DROP_COMMAND_PUFF_AWAY = 5, // it was left behind: the battle goes on without it
};
/// `PUFF` takes the creature and whether it goes away; what it does begins when it has landed.
template <typename Work, void (*PUFF)(Task*, bool)>
s32 dropMsgCommand(Task* task, const ActorCommand& request) {
    const bool isWaiting = task->state == DROP_TASK_WAITS;
    if (task->state == DROP_TASK_SPAWNS || task->state == DROP_TASK_DIES) {
        return 0;
    }
    Work& work = workOf<Work>(task);
    if (request.command == DROP_COMMAND_PUFF || request.command == DROP_COMMAND_PUFF_AWAY) {
        if (!isWaiting || work.drop.isFalling) {
            PUFF(task, request.command == DROP_COMMAND_PUFF_AWAY);
        }
    } else if ((request.command & 0xFF) == DROP_COMMAND_HIDE) {
        dropHide<Work>(enemyOf(task), task);
        rootOf(task).coord = {.m = {{ONE, 0, 0}, {0, ONE, 0}, {0, 0, ONE}}, .t = {}}; // out of the way
    } else if ((request.command & 0xFF) == DROP_COMMAND_COME && isWaiting) {
        dropSetBodies(work, true);
        dropBegin(enemyOf(task), task, work.drop, request.command >> 8);
    }
    return 0;
}
