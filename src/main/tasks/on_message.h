// Writes a message's handler with the parameters that the message carries:
//
//     s32 _hallwaySound(s32 cue);
//     s32 _hallwayDoor(const RoomEventMsg& request, RoomEventMsg& reply);
//     s32 _strangerPlace(Task* stranger, const ActorTransform& place);
//
//     constexpr TaskMessageEntry _gHallwayMessages[] = {
//         {ROOM_MESSAGE_SOUND, onMessage<_hallwaySound>},
//         {ROOM_EVENT_MESSAGE_RESOLVE, onMessage<_hallwayDoor>},
//         {TASK_MESSAGE_TABLE_END, nullptr},
//     };
//
// A handler whose first parameter is a Task* gets the receiver there. The others are the message's two words
// in order; whoever needs fewer leaves them out.
#pragma once

#include "main/tasks/messages.h"

#include <cstddef>
#include <type_traits>
#include <utility>

template <typename Argument> Argument messageArgument(TaskMessageWord word) {
    if constexpr (std::is_reference_v<Argument>) {
        return *reinterpret_cast<std::remove_reference_t<Argument>*>(word);
    } else if constexpr (std::is_pointer_v<Argument>) {
        return reinterpret_cast<Argument>(word);
    } else {
        return static_cast<Argument>(word);
    }
}

template <typename... Arguments>
s32 messageAnswer(s32 (*handler)(Arguments...), Task*, const TaskMessageWord* words) {
    return [&]<size_t... I>(std::index_sequence<I...>) {
        return handler(messageArgument<Arguments>(words[I])...);
    }
    (std::index_sequence_for<Arguments...>());
}

template <typename... Arguments>
s32 messageAnswer(s32 (*handler)(Task*, Arguments...), Task* receiver, const TaskMessageWord* words) {
    return [&]<size_t... I>(std::index_sequence<I...>) {
        return handler(receiver, messageArgument<Arguments>(words[I])...);
    }
    (std::index_sequence_for<Arguments...>());
}

template <auto HANDLER>
s32 onMessage(Task* receiver, s32, TaskMessageWord firstArg, TaskMessageWord secondArg) {
    const TaskMessageWord words[] = {firstArg, secondArg};
    return messageAnswer(HANDLER, receiver, words);
}
