// What rooms tell the heroine in their scenes, by the messages of message_ids.h:
//
//     constexpr ActorTransform _gAtTheWindow = {.pos = {1200, 0, -340}};
//
//     tellHeroine(GAME_ACTOR_MESSAGE_MOVE_TO, &_gAtTheWindow);
//     // in each later frame, until she is there
//     if (!isHeroineOnHerWay()) {
//         tellHeroine(GAME_ACTOR_MESSAGE_END_SCRIPTED);
//     }
#pragma once

#include "gameplay/areas/area.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/messages.h"
#include "main/tasks/task.h"

#include <type_traits>

/// The argument is a number or the address of a record. 0 without a heroine.
template <typename Argument = s32> s32 tellHeroine(s32 messageId, Argument argument = {}) {
    Task* const heroine = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
    if constexpr (std::is_pointer_v<Argument>) {
        return taskMessageDispatch(heroine, messageId, taskMessageWord(argument), 0);
    } else {
        return taskMessageDispatch(heroine, messageId, argument, 0);
    }
}

/// She turns on the spot; isHeroineOnHerWay() tells until when.
inline void turnHeroine(s16 yaw) {
    const ActorTransform facing = {.rot = {.vy = yaw}};
    tellHeroine(GAME_ACTOR_MESSAGE_TURN_TO_YAW, &facing);
}

/// She still turns, walks or climbs as she was told.
inline bool isHeroineOnHerWay() {
    return tellHeroine(GAME_ACTOR_MESSAGE_IS_SCRIPTED_MOTION_PENDING);
}
