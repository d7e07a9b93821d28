// What a room tells the placed actors, for tests in which nobody is placed.
#pragma once

#include "gameplay/scripts/script.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/messages.h"

#include <vector>

/// The commands that they have heard.
inline std::vector<u16> gToldActors;

/// For answerIn(GAME_TASK_SLOT_SCENE, TOLD_ACTORS): the room finds each actor that it looks for.
inline constexpr TaskMessageEntry TOLD_ACTORS[] = {
    {SCENE_MESSAGE_FIND_PLACED_ACTOR,
     [](Task* scene, s32, TaskMessageWord, TaskMessageWord found) -> s32 {
         *reinterpret_cast<Task**>(found) = scene;
         return 0;
     }},
    {SCENE_MESSAGE_BROADCAST_TO_ACTORS,
     [](Task*, s32, TaskMessageWord command, TaskMessageWord) -> s32 {
         gToldActors.push_back(reinterpret_cast<const ActorCommand*>(command)->command);
         return 0;
     }},
    {TASK_MESSAGE_TABLE_END, nullptr},
};
