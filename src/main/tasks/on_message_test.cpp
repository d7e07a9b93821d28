/*
 * Sends messages through a table whose handlers take a value, two references, the receiver alone,
 * or the receiver and a pointer, and checks that onMessage turns the two raw words into those
 * parameters.
 */
#include "main/tasks/on_message.h"

#include <gtest/gtest.h>

namespace {

struct Door {
    s32 area, reply;
};

s32 _sound(s32 cue) {
    return cue * 2;
}
s32 _door(const Door& request, Door& reply) {
    reply.reply = request.area + 1;
    return request.area;
}
s32 _state(Task* receiver) {
    return receiver->state;
}
s32 _place(Task* receiver, Door* door) {
    return receiver->state + door->area;
}

/// The words of a message become what its handler asks for.
TEST(OnMessage, AHandlerGetsWhatTheMessageCarries) {
    const TaskMessageEntry rows[] = {{1, onMessage<_sound>},
                                     {2, onMessage<_door>},
                                     {3, onMessage<_state>},
                                     {4, onMessage<_place>},
                                     {TASK_MESSAGE_TABLE_END, nullptr}};
    Task receiver = {};
    receiver.msgTable = rows;
    receiver.state = 30;
    Door request = {.area = 8}, reply = {};
    // 21 * 2 = 42; the handler takes one parameter, so 99 is dropped.
    EXPECT_EQ(taskMessageDispatch(&receiver, 1, 21, 99), 42);
    // The handler writes 8 + 1 into the caller's own reply through the second word.
    EXPECT_EQ(taskMessageDispatch(&receiver, 2, taskMessageWord(&request), taskMessageWord(&reply)), 8);
    EXPECT_EQ(reply.reply, 9);
    EXPECT_EQ(taskMessageDispatch(&receiver, 3, 5, 6), 30);
    // The receiver uses up no word: the door comes from the first one, 30 + 8 = 38.
    EXPECT_EQ(taskMessageDispatch(&receiver, 4, taskMessageWord(&request), 0), 38);
}

} // namespace
